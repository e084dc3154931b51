/*
 * Plays the life of submitted books through the routes: refusals first, then a stored pair, its
 * reviews, and the deletion of the player.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import type { SubmittedPuzzle } from '#protocol/replies/books.ts';
import { Books } from '../books/module.ts';
import { Players } from '../players/players.ts';
import { REVIEW_MS } from '../review.ts';
import { testServer } from '../testing/server.ts';
import { Submissions } from './submissions.ts';
import { certify } from './testing/certify.ts';

const type = GameKind.chess;
const chessBook = '[FEN "7k/8/8/8/8/8/R7/K7 b - - 0 1"]';

test('takes a certified player’s own books, all or none, and reviews each', async () => {
  const server = await testServer();
  const [me, other] = [server.login(), server.login()];
  const book = (playerId: string, kind: GameKind = type) =>
    server.service(Books).add(playerId, { type: kind, title: '车王杀单王', chessBook });
  const submit = async (...ids: number[]) => {
    const body = ids.map((id) => ({ id, bookId: id, chessBook, knowledgeName: '底线杀', playerColor: 0, type }));
    return (await me.send('POST', 'api/daily/player/submitBook', JSON.stringify(body))).msg;
  };
  const states = async () =>
    (await me.get<{ list: SubmittedPuzzle[] }>('api/daily/player/list', { type })).list.map(({ status }) => status);

  const own = book(me.playerId);
  expect(await submit(own)).toBe('你不是认证棋手无法出题');
  certify(server, me.playerId, type);
  // The player's own book would pass by itself; the other player's book beside it sinks the whole
  // batch.
  expect(await submit(own, book(other.playerId))).toBe('棋谱不存在');
  expect(await submit(book(me.playerId, GameKind.cchess))).toBe('棋谱不存在');
  // Repeating one book is enough, as the number of offers is checked before any of them is looked
  // up.
  expect(await submit(...Array(51).fill(own))).toBe('每次上传棋谱最多50个');
  await submit(own, book(me.playerId));
  // Two waiting records and no more: the refused batches left nothing behind.
  expect(await states()).toEqual([0, 0]);
  // The first stored submission has number 1, because the refusals came before any number was
  // taken.
  await server.control('review-puzzle', { id: 1, reason: '无解' });
  server.advance(REVIEW_MS);
  // Newest first, so the 1 belongs to the second book, which passed undecided once the time was
  // over, and the 2 to the refused first.
  expect(await states()).toEqual([1, 2]);

  server.service(Players).deleted.fire(me.playerId);
  expect(server.service(Submissions).list(me.playerId, type)).toEqual([]);
});
