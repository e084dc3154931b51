/*
 * Breaks the link between app and server in several ways, and checks what the player is told and
 * how the session comes back. The tests cause the break through server.control or the browser's
 * own network state, move time on with advance, and answer the app's message box. Whether a player
 * is back is asked of the server's Hub, not of the page.
 */
import { Hub } from '#server/socket/hub.ts';
import type { Harness } from '#server/testing/harness.ts';
import { expect, type Player, test } from './fixtures.ts';

const HEARTBEAT_MS = 3000;

const online = (server: Harness, { playerId }: Player) =>
  expect.poll(() => server.service(Hub).isOnline(playerId), { message: 'the socket logs in' }).toBe(true);

const answer = (player: Player, name: string) => player.screen('UISystemMessage').getByRole('button', { name }).click();

test('a lost connection comes back by itself, or at a tap once three attempts have failed', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await newPlayer();
  await server.control('socket/drop', { playerId: me.playerId });
  await advance(HEARTBEAT_MS);
  await online(server, me);

  // Refusing has to begin before the drop, or the first attempt would already succeed.
  await server.control('socket/accept', { accepting: false });
  await server.control('socket/drop', { playerId: me.playerId });
  // The notice passes, so the wait for it runs beside the clock and not after it. Any of the three
  // attempts will do.
  await Promise.all([expect(me.text(/^\([123]\/3\)自动重连中\.\.\./)).toBeVisible(), advance(HEARTBEAT_MS)]);
  await shot('reconnecting');
  await advance(4 * HEARTBEAT_MS);
  await expect(me.text('网络连接已断开,请检查网络设置')).toBeVisible();
  await shot('disconnected');

  await server.control('socket/accept', { accepting: true });
  await answer(me, '重新连接');
  await online(server, me);
  await expect(me.screen('UISystemMessage')).not.toBeAttached();
});

test('a phone that loses its network hangs up, and returns with the network', async ({
  newPlayer,
  server,
  advance,
}) => {
  const me = await newPlayer({ phone: {} });
  // An own property hides the read-only getter of the prototype. It is configurable because the
  // second call defines it again, and the event is sent by hand since setting the value fires
  // none.
  const setOnline = (onLine: boolean) =>
    me.page.evaluate((value) => {
      Object.defineProperty(navigator, 'onLine', { value, configurable: true });
      dispatchEvent(new Event(value ? 'online' : 'offline'));
    }, onLine);
  // Listens before the network goes, so that the hang-up cannot be missed.
  const hungUp = new Promise((resolve) => server.service(Hub).onDisconnect(resolve));
  await setOnline(false);
  await hungUp;
  await setOnline(true);
  await advance(HEARTBEAT_MS);
  await online(server, me);
});

test('two devices take the session from each other until one logs out', async ({ newPlayer, server, shot }) => {
  const first = await newPlayer();
  // The same playerId makes this a second device of one player.
  const second = await newPlayer({ playerId: first.playerId });
  await expect(first.text('您的账号在另一个设备被登录')).toBeVisible();
  await shot('elsewhere');

  await answer(first, '重新登录');
  await expect(second.text('您的账号在另一个设备被登录')).toBeVisible();
  // Logging out, unlike logging in again, leaves the session with the first device.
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
  // With no button to press, Escape must not close the notice either.
  await me.page.keyboard.press('Escape');
  await expect(notice).toContainText('服务器正在维护');
  await shot('maintenance');

  await server.control('maintenance', { status: 0 });
  await me.page.reload();
  await expect(me.screen('HallScene')).toBeAttached();
  await online(server, me);
});
