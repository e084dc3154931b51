/*
 * Plays one gobang game to its end over the API and follows it into the table of games: it counts
 * for neither player while it runs, then for both, and the loser's certificate can be found and
 * read.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DRankInfo } from '#protocol/replies/number-rank.ts';
import { gobangMoves } from '../game/gobang/samples.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { pairUp, playInTurn } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';

test('a finished game ranks both players, the winner first, and earns them certificates', async () => {
  const server = await testServer();
  const { first: black, second: white } = await pairUp(server, GameKind.gobang);
  const loser = white.api;
  // The angle brackets let the last check see that the certificate escapes the name.
  server.service(Players).update(white.playerId, { nickName: '<听雨>' });
  await playInTurn(black, white, gobangMoves('hh hi'));
  expect(await loser.get('api/game/activity/rank/my')).toEqual({ rank: -1, gameTotal: 0 });
  expect(await loser.get('api/game/activity/my/cert')).toBe('');

  // White gives up, so black gets 2 points for the win and white 0.
  await white.send(GameOp.RESIGN);
  const { list } = await loser.get<{ list: DRankInfo[] }>('api/game/activity/rank', { page: 1, size: 50 });
  const [won, lost] = [black, white].map(({ api }) => list.find(({ nickName }) => nickName === api.player.nickName));
  expect([won, lost]).toMatchObject([
    { total: 1, score: 2 },
    { total: 1, score: 0, rank: list.length },
  ]);
  // One game without points is the lowest possible row, so the loser's rank equals the length of
  // the list, which has to fit on one page of 50.
  expect(await loser.get('api/game/activity/rank/my')).toEqual({ rank: list.length, gameTotal: 1 });

  const address = await loser.get<string>('api/game/activity/my/cert');
  const picture = server.service(Pictures).find(address.split('/').at(-1) ?? '');
  expect(Buffer.from(picture?.base64 ?? '', 'base64').toString()).toContain('>&#60;听雨&#62;<');
});
