/*
 * Checks buying a teaching video through the routes, from the price to the address in the list.
 */
import { expect, test } from 'vitest';
import { testServer } from '../testing/server.ts';

test('a priced video is paid for once, and only by those who can', async () => {
  const server = await testServer();
  // The film costs 200. From 500 one payment leaves 300, where a second would leave 100; 199 is
  // one short.
  const [me, poor] = [server.login({ goldCoin: 500 }), server.login({ goldCoin: 199 })];
  await me.get('api/video/buy/video', { id: 3 });
  await me.get('api/video/buy/video', { id: 3 });
  expect(me.player.goldCoin).toBe(300);
  const films = /^\/local\/films\/.+\.webm$/;
  const videoUrl = expect.stringMatching(films);
  expect(await me.get('api/video/list')).toMatchObject([{ price: 0 }, { price: 0 }, { status: 1, videoUrl }]);
  expect(await poor.send('GET', 'api/video/buy/video', { id: 3 })).toMatchObject({ msg: '金币不足' });
  expect(await poor.get('api/video/list')).toMatchObject([{ videoUrl }, { videoUrl }, { status: 0, videoUrl: '' }]);
});
