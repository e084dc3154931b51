import { expect, test } from 'vitest';
import { testServer } from '../testing/server.ts';

test('a profile update takes only sound values, and only of the fields that a player may edit', async () => {
  const me = (await testServer()).login();
  const before = me.player;
  for (const fields of [
    { nick_name: 'a b' },
    { nick_name: '官方客服' },
    { sex: 3 },
    { birthday: '2023-2-29' },
    { birthday: '2999-1-1' },
    { avatar: 'https://elsewhere.example/a.png' },
  ])
    await expect(me.post('api/player/update', { city: '杭州市', ...fields })).rejects.toThrow();
  await me.post('api/player/update', { sex: 2, birthday: '2000-2-29', goldCoin: 1, authStatus: 1 });
  expect(me.player).toEqual({ ...before, sex: '女', birthday: '2000-2-29' });
});
