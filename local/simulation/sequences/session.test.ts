// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { seededRandom } from '#rules/opponent.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { lifecycle } from '../../../src/app/lifecycle.ts';
import { connect } from '../rival.ts';
import { moveForRival } from '../roam/people.ts';
import { makeMove } from '../roam/rules.ts';
import { World } from '../world.ts';

/**
 * Breaks, silences or slows the connection of a simulated player, or lets a second device take his
 * session, and checks that he is logged in again without losing his game or his text.
 * CSocket.checkLoginOff tells whether the client is logged off, so most tests end by waiting for
 * it to turn false. The tests about moves share waitForMove, which leaves the turn with the rival,
 * and read from the page whether the player may move.
 */
const canMove = () => document.querySelector('[data-can-move="true"]') !== null;

it('a socket whose expired token could not be renewed at once logs in all the same', async () => {
  const world = await World.open();
  world.line.cut();
  await world.pass(200);
  // The access token runs out while the line is down, so the login after the return needs a new
  // one, and the first attempt to fetch it is lost.
  world.service(Sessions).expireAccess(world.me.playerId);
  world.line.restore();
  world.line.doom('auth/refresh', 'lost');
  await world.until(() => !CSocket.checkLoginOff());
});

/** A running game of Chinese chess in which the rival is to move. */
async function waitForMove() {
  const world = await World.open();
  const rival = await world.rival(GameKind.cchess);
  await world.tapThrough('btn_cchess', 'btn_fast_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => world.screens.at(-1) === 'CChessGame');
  await world.pass(3000);
  // Who begins is not fixed. If it is the player, he makes his move here, so the turn is with the
  // rival in either case. The fixed seed keeps the choice the same from run to run.
  if (canMove()) await makeMove(world, seededRandom(1));
  return world;
}

it.each([0, 30_000])(
  'a game goes on after its connection has died unnoticed, and the network for %i ms',
  async (ms) => {
    const world = await waitForMove();
    world.line.silence();
    await world.pass(ms);
    world.line.restore();
    // The rival moves while the client still holds its dead connection. That canMove is false
    // right afterwards shows that the move was not heard; it can turn true only once the client
    // has noticed and caught up.
    await moveForRival(world);
    expect(canMove()).toBe(false);
    await world.until(canMove);
    expect(await makeMove(world, seededRandom(1))).toBe(true);
  },
);

it('a login that is refused once does not cost the game', async () => {
  const world = await waitForMove();
  // The real handler is kept before the spy replaces it, and is called with CSocket as its this,
  // so that all messages still get through.
  const handle = CSocket.handlerMessage;
  let refusals = 1;
  vi.spyOn(CSocket, 'handlerMessage').mockImplementation((message) => {
    // The count goes down only for LOGIN messages, because && skips the right side for others. The
    // first login sees 1 > 0 and is refused, the second sees 0 > 0 and passes.
    const isRefused = message.op === GameOp.LOGIN && refusals-- > 0;
    handle.call(CSocket, isRefused ? { ...message, code: GameRespCode.FAIL, msg: '服务器繁忙' } : message);
  });
  world.line.cut();
  await world.pass(500);
  world.line.restore();
  // The toast has to come first: it proves that the refusal was delivered before the test waits
  // for the login that succeeds.
  await world.until(() => world.toasts.includes('服务器繁忙'));
  await world.until(() => !CSocket.checkLoginOff());
});

it('a line that answers late is not hung up', async () => {
  const world = await World.open();
  const { up } = world.line.passed;
  // The list is read again at each call, so logins made later are counted too. A line that was
  // hung up would show as one more LOGIN than before.
  const logins = () => up.filter((name) => name === 'LOGIN').length;
  const before = logins();
  world.line.hold(GameOp.HEART, 'down', 8000);
  await world.pass(30_000);
  expect(logins()).toBe(before);
});

it('a device whose line was down does not drive its player from the one where he has gone on', async () => {
  const world = await World.open();
  world.line.cut();
  await world.pass(1000);
  const other = await connect(world.server, world.server.loginAs(world.me.playerId));
  // OFFLINE in the other device's inbox is the sign that it was driven out.
  const isSentAway = () => other.inbox.some(({ op }) => op === GameOp.OFFLINE);
  world.line.restore();
  await world.until(() => world.text('UISystemMessage').includes('您的账号在另一个设备被登录'));
  await world.pass(10_000);
  // Ten seconds after the line is back, this device is still logged off and the other undisturbed.
  // Only the tap on btn_ok below turns both round.
  expect([CSocket.checkLoginOff(), isSentAway()]).toEqual([true, false]);
  await world.tap('btn_ok');
  await world.until(() => !CSocket.checkLoginOff() && isSentAway());
});

it('a game that has begun on another device is found once he has the session back', async () => {
  const world = await World.open();
  const rival = await world.rival(GameKind.gobang);
  await connect(world.server, world.server.loginAs(world.me.playerId));
  await world.until(() => world.text('UISystemMessage').includes('您的账号在另一个设备被登录'));
  // The game is started on the server while this device is without the session, so it can learn of
  // it only after btn_ok has brought the session back.
  await world.server.control('game/competition', { kind: rival.kind, white: world.me.playerId, black: rival.id });
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
});

it('neither the back key nor a return to the app settles which device has the session, and the answer does', async () => {
  const world = await World.open();
  await connect(world.server, world.server.loginAs(world.me.playerId));
  const isAsked = () => world.text('UISystemMessage').includes('您的账号在另一个设备被登录');
  await world.until(isAsked);
  await world.back();
  lifecycle.appDidEnterBackground();
  await world.pass(5000);
  lifecycle.appWillEnterForeground();
  await world.pass(15_000);
  // Both must hold: no login was made behind the question, and the question is still open for the
  // tap that decides.
  expect([CSocket.checkLoginOff(), isAsked()]).toEqual([true, true]);
  await world.tap('btn_ok');
  await world.until(() => !CSocket.checkLoginOff());
});

it.each([
  ['a text that he has not sent', 'Complain', 'input_content', '一篇写了很久的长文', 0],
  ['nothing written', 'Complain', 'input_content', '', 1],
  ['a search word', 'FriendsSearch', 'input_search', '听雨', 1],
] as const)('whoever comes back after a long absence to %s logs in again without losing a text', async (...row) => {
  const [, screen, field, text, reloads] = row;
  const world = await World.open();
  // The reload is replaced by a stub, so it can be counted while the page lives on. That is why
  // the login and the text can be checked in the rows that expect a reload as well.
  const reload = vi.spyOn(location, 'reload').mockReturnValue();
  uicenter.show(screen, UILayer.sceneTop);
  await world.pass(1000);
  await world.write(field, text);
  lifecycle.appDidEnterBackground();
  world.line.cut();
  await world.pass(11 * 60_000);
  world.line.restore();
  lifecycle.appWillEnterForeground();
  await world.tapThrough('btn_ok');
  // Only the unsent complaint holds the reload back (0 calls). An empty field or a search word
  // does not count as work to be kept, so there it is called once.
  expect(reload).toHaveBeenCalledTimes(reloads);
  await world.until(() => !CSocket.checkLoginOff());
  expect(world.read(field)).toBe(text);
});
