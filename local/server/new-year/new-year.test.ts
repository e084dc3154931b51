/*
 * Plays quick games between two players through the `Games` service and checks the ranking and the
 * red packet through the routes. The steps build on each other, since every finished game stays in
 * the tallies that later expectations read.
 */
import { expect, test } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Games } from '../game/games.ts';
import { usualTerms } from '../game/join-rules.ts';
import { pluginOf } from '../game/plugins.ts';
import { testServer } from '../testing/server.ts';

test('three quick wins earn a place in their pool and one red packet', async () => {
  const server = await testServer();
  const [me, rival] = [server.login({ goldCoin: 0 }), server.login()];
  const { playerId } = me.player;
  const type = GameKind.cchess;
  const games = server.service(Games);
  // The first player always sits as White, so a win for White is a win for `me`.
  const begin = () => {
    const seats = [
      { playerId, color: ServerColor.White },
      { playerId: rival.player.playerId, color: ServerColor.Black },
    ];
    return games.begin(games.open(usualTerms(pluginOf(type), GameGt.FAST), seats));
  };
  const play = (winner: ServerColor) => begin().finish({ winner, cause: 'resign' });
  const head = async (since: number) =>
    (await me.get<ReplyOf<'reqNewYearRank'>>('api/player/activity/game/rank', { page: 1, since, size: 10, type }))
      .list?.[0];
  const open = () => me.send('GET', 'api/player/red/envelope/bonus');

  // Two wins and a loss leave the player one win short of a packet.
  for (const winner of [ServerColor.White, ServerColor.Black, ServerColor.White]) play(winner);
  expect(await open()).toMatchObject({ msg: '没有可领取的红包' });
  play(ServerColor.White);
  // Three wins in four games make 0.75; these terms belong to the second shortest pool.
  expect(await head(2)).toMatchObject({ playerId, winCount: 3, winRate: 0.75 });
  // The same wins must not show in the shortest pool.
  expect((await head(1))?.playerId).not.toBe(playerId);

  // A running game holds the prize back, and losing it leaves the three wins intact.
  const running = begin();
  expect(await me.get('api/player/red/envelope')).toMatchObject({ hasPrize: false });
  running.finish({ winner: ServerColor.Black, cause: 'resign' });
  expect(await me.get('api/player/red/envelope')).toMatchObject({ hasPrize: true });
  const before = me.player.goldCoin;
  // Two requests at once must pay the bonus only once.
  await Promise.all([open(), open()]);
  expect(me.player.goldCoin).toBe(before + 888);
  expect(await me.get('api/player/red/envelope')).toMatchObject({ hasPrize: false });
});
