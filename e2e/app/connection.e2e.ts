/*
 * Checks how a session survives trouble on its line: dropped sockets, a lost network, a second
 * device, maintenance, garbled data and slow answers. The tests steer the server through its
 * control calls and the page through a clock that they advance themselves. Where frames must be
 * forged or held back, a WebSocket route is set up before the page opens its socket.
 */
import type { Page, WebSocketRoute } from '@playwright/test';
import { GameRequest } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Hub } from '#server/socket/hub.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { expectResult, expectStep, quickGame, resign } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { move } from '../support/pieces.ts';
import { expectToast, online } from '../support/steps.ts';

const HEARTBEAT_MS = 3000;

const answer = (player: Player, name: string) => player.screen('UISystemMessage').getByRole('button', { name }).click();

test('a lost connection comes back by itself, or at a tap once three attempts have failed', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await newPlayer();
  // The page notices the drop by itself; one heartbeat of its clock is enough to bring it back.
  await server.control('socket/drop', { playerId: me.playerId });
  await advance(HEARTBEAT_MS);
  await online(server, me);

  await server.control('socket/accept', { accepting: false });
  await server.control('socket/drop', { playerId: me.playerId });
  // The notice is there only while attempts are being made, so the test looks for it while the
  // clock moves, not afterwards. Any of the three attempts will do.
  await Promise.all([expect(me.text(/^\([123]\/3\)自动重连中\.\.\./)).toBeVisible(), advance(HEARTBEAT_MS)]);
  await shot('reconnecting');
  // Four more heartbeats, 12 seconds of the page's clock, use up the remaining attempts.
  await advance(4 * HEARTBEAT_MS);
  await expect(me.text('网络连接已断开,请检查网络设置')).toBeVisible();
  await shot('disconnected');

  await server.control('socket/accept', { accepting: true });
  await answer(me, '重新连接');
  await online(server, me);
  await expect(me.screen('UISystemMessage')).not.toBeAttached();
});

test('a page without the platform’s keys, as on plain HTTP from another machine, reaches its game server', async ({
  newPlayer,
  server,
}) => {
  // Runs inside the page before its own scripts. Browsers offer crypto.subtle only in secure
  // contexts, so removing it gives the page what it would find on plain HTTP.
  const withoutKeys = () => Reflect.deleteProperty(Crypto.prototype, 'subtle');
  const me = await newPlayer({ prepare: (page) => page.addInitScript(withoutKeys) });
  await online(server, me);
});

test('a phone that loses its network hangs up, and returns with the network', async ({
  newPlayer,
  server,
  advance,
}) => {
  const me = await newPlayer({ phone: {} });
  const setOnline = (onLine: boolean) =>
    me.page.evaluate((value) => {
      // The event alone would not do, as code may also read navigator.onLine. The property is
      // configurable so that the second call can define it again.
      Object.defineProperty(navigator, 'onLine', { value, configurable: true });
      dispatchEvent(new Event(value ? 'online' : 'offline'));
    }, onLine);
  // The listener has to be in place before the network goes, or the hang-up could pass unseen and
  // the wait would last until the timeout.
  const hungUp = new Promise((resolve) => server.service(Hub).onDisconnect(resolve));
  await setOnline(false);
  await hungUp;
  await setOnline(true);
  await advance(HEARTBEAT_MS);
  await online(server, me);
});

test('two devices take the session from each other until one logs out', async ({ newPlayer, server, shot }) => {
  const first = await newPlayer();
  // The same player id on another device is what pushes the first one out.
  const second = await newPlayer({ playerId: first.playerId });
  await expect(first.text('您的账号在另一个设备被登录')).toBeVisible();
  await shot('elsewhere');

  await answer(first, '重新登录');
  await expect(second.text('您的账号在另一个设备被登录')).toBeVisible();
  await answer(second, '退出登录');
  await expect(second.screen('UILogin')).toBeVisible();
  await expect(first.screen('UISystemMessage')).not.toBeAttached();
  await online(server, first);
});

test('maintenance ends the session and stops the app at its notice', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer();
  await server.control('maintenance', { status: 2 });
  await expect(me.text('游戏正在进行服务器维护')).toBeVisible();
  await answer(me, '确定');

  const notice = me.screen('Notice');
  await expect(notice).toContainText('停服维护公告');
  await expect(notice.getByRole('button')).toHaveCount(0);
  // The notice has no button, and Escape must not get past it either.
  await me.page.keyboard.press('Escape');
  await expect(notice).toContainText('服务器正在维护');
  await shot('maintenance');

  // The status outlives the page, so it has to be lifted before the reload can reach the lobby.
  await server.control('maintenance', { status: 0 });
  await me.page.reload();
  await expect(me.screen('HallScene')).toBeAttached();
  await online(server, me);
});

test('garbled frames and replies leave the session working', async ({ newPlayer, server }) => {
  let line: WebSocketRoute | undefined;
  const me = await newPlayer({
    prepare: (page) =>
      page.routeWebSocket('**/chat', (socket) => {
        // This is the page's end of the socket: what is sent on it reaches the app as if the
        // server had sent it, while the real traffic still flows.
        line = socket;
        socket.connectToServer();
      }),
  });
  const frames = ['', '<html>', 'null', '{"op":"2"}', '{"op":7,"body":"AAAA"}', '{"op":201,"code":1,"body":"@@"}'];
  // The list goes from empty text over broken JSON to envelopes with unusable bodies. The last
  // frame is binary, and its byte 0xff cannot occur in UTF-8.
  for (const frame of [...frames, Buffer.of(0xff, 0)]) line?.send(frame);

  // Properly sealed, but not what any listener expects. The session's own operations need no body.
  const ops = Object.values(GameOp).filter((op) => typeof op === 'number');
  // Each remaining operation is pushed with four bodies: none, a text, a list holding null and an
  // empty object. Operations below 1000 go out without a game kind, the others as Chinese chess.
  for (const op of ops.filter((op) => op > GameOp.OUT && op !== GameOp.GAME_NOTICE)) {
    for (const body of [undefined, 'text', [null], {}]) {
      server.service(Hub).push(me.playerId, { op, kind: op < 1000 ? GameKind.unknown : GameKind.cchess, body });
    }
  }

  const second = await newPlayer({ playerId: me.playerId });
  for (const body of ['<html>', '{"code":1,"result":', '{"code":1,"result":{}}']) {
    // Each bad reply is served once: no JSON at all, JSON cut short, and a result without its
    // fields. Every time the page has to fall back to the login screen.
    await second.page.route('**/api/player/detail', (route) => route.fulfill({ body }), { times: 1 });
    await second.page.reload();
    await expect(second.screen('UILogin')).toBeVisible();
  }
  await answer(me, '重新登录');
  await online(server, me);
  // One of the messages was an invitation, from nobody to nothing.
  await answer(me, '拒绝');
  await me.tap('btn_cchess');
  await expect(me.screen('HallCChess')).toBeVisible();
});

test('a second move waits for the answer to the first, and the game’s steps are recorded', async ({
  newPlayer,
  server,
}) => {
  const sent: number[] = [];
  const held: (() => void)[] = [];
  const holdMoves = (page: Page) =>
    page.routeWebSocket('**/chat', (socket) => {
      const line = socket.connectToServer();
      // With a handler set, Playwright no longer forwards the page's frames, so each one must be
      // passed on here. Frames from the server still arrive by themselves.
      socket.onMessage((frame) => {
        const { op } = GameRequest.decode(Buffer.from(frame));
        sent.push(op);
        // A held frame is kept as a function that sends it later, so the server does not know of
        // the move until the test lets it go.
        if (op === 21006) held.push(() => line.send(frame));
        else line.send(frame);
      });
    });
  await server.control('game/house', { joins: false });
  const [one, other] = await Promise.all([newPlayer({ prepare: holdMoves }), newPlayer({ prepare: holdMoves })]);
  await Promise.all([one, other].map(enterCChessHall));
  const [red, black] = await quickGame(one, other, 'CChessGame');

  await move(red, 'H2-E2');
  // The hold lasts five seconds, which a busy machine may spend between two moves.
  await expect(async () => {
    await move(red, 'B2-E2');
    await expectToast(red, '请等待上一手走子');
  }).toPass();
  expect(sent).toContain(21002);
  // Releases the first frame alone. Any that the repeated tries added stay held.
  held[0]?.();
  await expectStep(black, 1);
  await resign(black);
  await expectResult(red, '胜利');

  const recorded = async () => {
    const { steps } = await server.control<{ steps: { module: string }[] }>('behavior', { playerId: red.playerId });
    return steps.map(({ module }) => module);
  };
  // Polled because the steps may be recorded after the result shows; other steps may stand between
  // these.
  await expect.poll(recorded).toEqual(expect.arrayContaining(['LOBBY', 'MATCHING', 'MATCHING_SUCCESS', 'ENDGAME']));
});
