/*
 * Runs the game lists and some neighbouring routes against a test server whose clock is moved by
 * hand. The cases cover seeded games, paging of history and favourites, a relayed board, and two
 * things that may happen once only. Players act through socket clients and the API, and the stored
 * games are compared where the replies do not tell enough.
 */
import { expect, it } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { FavouriteRow, GameRow } from '#protocol/replies/game-lists.ts';
import { GameClient, pairUp } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { PLUGINS } from './plugins.ts';
import { GameStore } from './store.ts';

const type = GameKind.cchess;

it('seeds every game, and plays a house game only while somebody watches', async () => {
  const server = await testServer();
  const watcher = await GameClient.enter(server);
  await watcher.api.get('api/game/list');
  const store = server.service(GameStore);
  // Asking for the list without a type seeds every plugin, so the store must hold as many games as
  // there are samples.
  expect(store.list({})).toHaveLength(PLUGINS.flatMap(({ samples = [] }) => samples).length);
  expect(await watcher.api.get('api/elecBoard/list', { type })).toMatchObject([{ rs: '1-0' }, { rs: '0-1' }]);
  expect(await watcher.api.get('api/game/list', { type })).toHaveLength(4);

  const [row] = await watcher.api.get<GameRow[]>('api/game/list', { type, size: 1, page: 1 });
  const { id = '', stp = 0 } = row ?? {};
  server.advance(3_600_000);
  // An hour without a watcher has not moved the game, so its step is still the one from the list.
  expect((await watcher.watch(id)).stp).toBe(stp);
  server.advance(9000);
  // With a watcher present, nine seconds are enough for the next step.
  expect((await watcher.next(GameOp.MOVE)).json.s).toBe(stp + 1);
  expect(await watcher.api.get('api/game/nickName', { type, nickName: row?.pp?.[0]?.nn })).toMatchObject([
    { id, rn: 1 },
  ]);

  await watcher.send(GameOp.LEAVE);
  const left = store.get(id);
  // Once the only watcher has left, another hour must leave the stored game unchanged.
  server.advance(3_600_000);
  expect(store.get(id)).toEqual(left);
});

it('pages history and favourites, also when they share a moment', async () => {
  const server = await testServer();
  const { first, second } = await pairUp(server);
  const { api, gameId: older } = first;
  // The first player wins this game and resigns the next, which gives the tally of one win and one
  // loss below.
  await second.send(GameOp.RESIGN);
  await first.send(GameOp.AGAIN);
  await second.send(GameOp.AGAIN);
  const { id: newer } = await first.take(GameOp.START);
  await first.send(GameOp.RESIGN);
  // The newer game is added twice on purpose; the favourites below must still have just two rows.
  for (const game_id of [older, newer, newer]) await api.post('api/chessbook/add_favorite', { game_id, type });

  // Takes one row, then those older than its `crt`. The clock is not advanced between the two
  // games, so they must still differ in `crt`, or the second page would lose or repeat a row.
  async function pages<Row extends { crt: number }>(path: string) {
    const rows = await api.get<Row[]>(path, { type, size: 1 });
    return [...rows, ...(await api.get<Row[]>(path, { type, size: 10, older: rows[0]?.crt }))];
  }
  expect(await pages<GameRow>('api/game/history')).toMatchObject([
    { id: newer, pp: [{ playerId: first.playerId, result: '负' }, { result: '胜' }] },
    { id: older, rh: '红胜' },
  ]);
  expect(await pages<FavouriteRow>('api/chessbook/chessbook_list')).toMatchObject([
    { gameId: newer, playerBlack: api.player.nickName },
    { gameId: older, result: '1-0' },
  ]);
  expect(server.service(GameStore).tally(first.playerId, type)).toEqual({ win: 1, loss: 1, draw: 0, void: 0 });

  await api.post('api/chessbook/cancel_favoritebook', { game_id: newer, type });
  expect(await api.get('api/game/ext', { id: newer, type })).toEqual({ favorite: false });
  expect(await api.get('api/game/ext', { id: older, type })).toEqual({ favorite: true });
  // A favourite belongs to the player who added it, so the rival in the same game sees none.
  expect(await second.api.get('api/game/ext', { id: older, type })).toEqual({ favorite: false });
});

it('relays an electronic board', async () => {
  const server = await testServer();
  const watcher = await GameClient.enter(server);
  const { gameId } = await server.control<{ gameId: string }>('game/relay/start', { kind: type });
  expect(await watcher.watch(gameId)).toMatchObject({ s: 2, eleStatus: 1, chessBooks: [{ step: 0 }] });
  // A relay must outlast an hour of silence, as the push that follows still has to reach the
  // watcher.
  server.advance(3_600_000);
  await server.control('game/relay/push', { gameId, moves: ['H2-E2'], clocks: [{ colorType: 1, timeLeft: 42 }] });
  // One pushed move takes the book from step 0 to step 1.
  expect((await watcher.take(GameOp.LIVE)).chessBooks).toEqual([{ book: expect.stringContaining('H2-E2'), step: 1 }]);
  expect((await watcher.next(GameOp.LIVE_TIME)).body).toContain('42');
  await server.control('game/relay/end', { gameId, winner: 1 });
  expect((await watcher.next(GameOp.LIVE_GAME_END)).json).toMatchObject({ s: 8, rs: '1-0' });
});

it('pays the guide reward once, and lets a go rank be named once', async () => {
  const server = await testServer();
  const player = server.login({ guideState: 0, goldCoin: 0 });
  // State 2 is reached twice, with a step back to 0 between, yet the coins go from 0 to 10,000 and
  // no further.
  for (const state of [1, 2, 0, 2]) await player.post('api/game/guide', { state });
  expect(player.player).toMatchObject({ guideState: 2, goldCoin: 10_000 });

  const go = { type: GameKind.go };
  // The check answers 1064 until a rank is named and 1 afterwards; a later attempt to name another
  // is rejected.
  expect(await player.get('api/rank/check', go)).toMatchObject({ code: 1064 });
  await player.post('api/rank/update', { ...go, rank: '5K' });
  expect(await player.get('api/rank/check', go)).toEqual({ code: 1 });
  expect(await player.get('api/player/detail')).toMatchObject({ rank: '5K' });
  await expect(player.post('api/rank/update', { ...go, rank: '3D' })).rejects.toThrow('不能修改');
});
