/*
 * Tests the book routes with two players on one server: one saves, renames and copies a book, and
 * the other tries to change it.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { testServer } from '../testing/server.ts';

const PATH = 'api/player/chessBook';

test("a library is one player's and one game's, and nobody else can change it", async () => {
  const server = await testServer();
  const [me, other] = [server.login(), server.login()];
  const book = { type: GameKind.cchess, title: '单车', chessBook: '[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]' };
  const id = await me.post<number>(`${PATH}/save`, book);
  await me.post(`${PATH}/save`, { ...book, id, title: '改名' });
  await me.get(`${PATH}/copy`, { id });

  // All three attempts get the same message, so a stranger cannot tell that the book exists.
  const refused = { msg: '棋谱不存在' };
  expect(await other.send('POST', `${PATH}/save`, { ...book, id })).toMatchObject(refused);
  expect(await other.send('GET', `${PATH}/copy`, { id })).toMatchObject(refused);
  expect(await other.send('GET', `${PATH}/del`, { id })).toMatchObject(refused);

  // The copy was added last and so comes first. It carries the new title because it was made after
  // the renaming.
  expect(await me.get(`${PATH}/list`, { type: GameKind.cchess })).toMatchObject({
    list: [{ title: '改名 副本' }, { id, title: '改名' }],
  });
  expect(await me.get(`${PATH}/list`, { type: GameKind.chess })).toEqual({ list: [] });
  expect(await other.get(`${PATH}/list`, { type: GameKind.cchess })).toEqual({ list: [] });
});
