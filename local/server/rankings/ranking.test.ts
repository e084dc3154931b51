/*
 * Checks the match ranking through the API: which scale orders a ladder, how place and percentage
 * are told when the page does not reach them, and whom the friends and age filters let in.
 */
import { expect, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { type RankingPage, RankType } from '#protocol/replies/standing.ts';
import { perGame } from '../players/player.ts';
import { Players } from '../players/players.ts';
import type { Fields, PlayerCaller } from '../testing/caller.ts';
import { testServer } from '../testing/server.ts';

const ranking = (me: PlayerCaller, query: Fields = {}) =>
  me.get<RankingPage>('api/match/ranking', {
    type: GameKind.cchess,
    gameType: RankType.ability,
    offset: 0,
    count: 10,
    ...query,
  });
const names = (page: RankingPage) => page.top100?.map(({ nickName }) => nickName);

test('each ladder has its own order, and a place beyond the hundred listed is still told', async () => {
  const server = await testServer();
  for (let made = 0; made < 80; made++) server.service(Players).create();
  // High by ability and low by position in every game, so a mixed-up scale would show in the
  // place.
  const me = server.login({ nickName: '青山', ratings: perGame(() => ({ ability: 9000, position: -5 })) });

  const ability = await ranking(me);
  expect(ability).toMatchObject({ place: 1, mrank: { place: 1, rank: '圣2-3' }, placePercent: '99%' });
  expect(names(ability)?.[0]).toBe('青山');

  const lastPage = await ranking(me, { gameType: RankType.points, offset: 95 });
  // Place 111 lies beyond the list, so it must come from the whole ranking; 0% means that fewer
  // than one in a hundred score less.
  expect(lastPage).toMatchObject({ place: 111, placePercent: '0%' });
  expect(lastPage.top100).toHaveLength(5);
});

test('the friends list holds the player and those who agreed; an age group holds only its own', async () => {
  const server = await testServer();
  // Nine or ten years old by the server's clock, so the age group does not depend on when the test
  // runs.
  const born = new Date(server.ctx.clock.now()).getFullYear() - 10;
  const me = server.login({ nickName: '青山', birthday: `${born}-6-1` });
  const other = server.login({ nickName: '听雨' });

  await me.get('api/friends/add', { friend_id: other.playerId });
  expect(names(await ranking(me, { friend: 1 }))).toEqual(['青山']);
  // Only this second request, in the other direction, makes the two friends.
  await other.get('api/friends/add', { friend_id: me.playerId });
  expect(names(await ranking(me, { friend: 1 }))).toEqual(['青山', '听雨']);

  const adults = await ranking(me, { friend: 1, state: 0 });
  // The caller is a minor and so missing from the adults: place 0.
  expect([adults.place, names(adults)]).toEqual([0, ['听雨']]);
  expect(names(await ranking(me, { friend: 1, state: 1 }))).toEqual(['青山']);
});
