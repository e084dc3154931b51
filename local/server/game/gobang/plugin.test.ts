/*
 * Plays gobang through real clients against a test server, from free games to the competition
 * opening with its count, swap and fifth-move candidates. Most checks compare the exact refusal
 * text, so a changed message breaks them. The steps within a test build on one another: a refused
 * move must leave the game as it was, or the next step fails.
 */
import { expect, test, vi } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GameClient, pairUp, playInTurn } from '../../testing/games.ts';
import { testServer } from '../../testing/server.ts';
import { Games } from '../games.ts';
import { pluginOf } from '../plugins.ts';
import { gobangMoves } from './samples.ts';

const kind = GameKind.gobang;
const { MOVE, HIT_COUNT, HIT_POINT, GOBANG_CHANGE } = GameOp;

/**
 * Gives the message of the reply, for requests that are expected to fail.
 */
const refusal = async (client: GameClient, op: GameOp, body?: object) => (await client.ask(op, body)).msg;

const ratedRule = () => pluginOf(kind).joinRules.find(({ gt }) => gt === GameGt.RANK)?.id;

/** Under the competition rule, with the first three stones in a column. */
async function afterThreeStones(extra = {}) {
  const server = await testServer();
  const [black, white] = [await GameClient.enter(server, kind), await GameClient.enter(server, kind)];
  const round = { kind, black: black.playerId, white: white.playerId, setup: { gr: 1 }, extra };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', round);
  for (const client of [black, white]) await client.watch(gameId);
  // The first stone must be on the centre point, `hh`; one step beside it is already outside the
  // frame.
  expect(await refusal(black, MOVE, { cmd: 'play black hg' })).toBe('请在方框内落子');
  // Black's player sends all three, the white stone `hg` among them.
  for (const cmd of gobangMoves('hh hg hj')) await black.send(MOVE, { cmd });
  return { server, black, white };
}

test('refuses bad moves, keeps passes in the record, and ends at five', async () => {
  const { first: black, second: white } = await pairUp(await testServer(), kind);
  await playInTurn(black, white, gobangMoves('aa pass ba ab ca bb da cb'));
  // In turn: the wrong colour, a point in the sixteenth column, no point, and no colour.
  for (const cmd of ['play white ee', 'play black pa', 'play black', 'ee']) {
    expect(await refusal(black, MOVE, { cmd })).toBe('落子失败');
  }
  expect(await refusal(black, MOVE, { cmd: 'play black ab' })).toBe('此处已有落子');
  expect(await refusal(black, HIT_COUNT, { hitCount: 2 })).toBe('现在不能申明打点数目');

  expect((await black.ask(GameOp.GAME)).json.b).toContain('RL[0];B[aa];W[];B[ba]');
  // Eight moves have been made, passes included, so a client that knows of eight has nothing to
  // fetch.
  expect((await black.ask(GameOp.SNAPSHOT, { stp: 8 })).code).toBe(GameRespCode.UNCHANGED);

  // The fifth in the row from `aa` to `ea`.
  await black.send(MOVE, { cmd: 'play black ea' });
  expect((await white.next(GameOp.GAME_END)).json).toMatchObject({ rs: '0-1', rr: '五子连珠，黑胜' });
});

test('two passes in a row draw', async () => {
  const { first, second } = await pairUp(await testServer(), kind);
  await playInTurn(first, second, gobangMoves('hh pass pass'));
  expect((await first.next(GameOp.GAME_END)).json.rs).toBe('1/2-1/2');
});

test('the opening runs in its order, and black then loses by a double three', async () => {
  const { server, black: opener, white: swapper } = await afterThreeStones();
  expect((await swapper.watch(swapper.gameId)).b).toContain('RL[1]HT[-]CH[false];B[hh];W[hg];B[hj]');
  expect(await refusal(opener, MOVE, { cmd: 'play white hf' })).toBe('请先申明第五手打点数目');
  // The swap has to wait until the opener has declared the count.
  expect(await refusal(swapper, GOBANG_CHANGE)).toBe('还没轮到您走棋');
  await opener.send(HIT_COUNT, { hitCount: 2 });
  await swapper.send(GOBANG_CHANGE);

  // The swap has turned the colours round: whoever opened now plays white.
  const [black, white] = [swapper, opener];
  expect(await refusal(white, GOBANG_CHANGE)).toBe('现在不能交换');
  expect(await refusal(white, MOVE, { cmd: 'play white pass' })).toBe('五步以内不能停一手');
  await white.send(MOVE, { cmd: 'play white hf' });
  // Two candidates were declared. The cases are one too few, a point given twice, a taken point,
  // one off the board, and a mirrored pair: the stones all stand in column h, so `gi` and `ii` are
  // the same move.
  for (const [dotPosition, msg] of [
    ['gi', '请打2子'],
    ['gi,gi', '落子失败'],
    ['gi,hh', '落子失败'],
    ['gi,zz', '落子失败'],
    ['gi,ii', '当前为对称点，不能落子'],
  ]) {
    expect(await refusal(black, HIT_POINT, { dotPosition })).toBe(msg);
  }
  // The mirror image of `ih` is `gh`, so these two points differ.
  await black.send(HIT_POINT, { dotPosition: 'gi,ih' });
  const record = await white.watch(white.gameId);
  expect(record.b).toContain('BH[2]HT[gi,ih]CH[true]');
  expect(record.pp?.find(({ id }) => id === black.playerId)?.c).toBe(ServerColor.Black);
  // White now picks which of the two candidates stays, and must send it as a black move.
  expect(await refusal(white, MOVE, { cmd: 'play black aa' })).toBe('请选中黑方打点的子');
  await white.send(MOVE, { cmd: 'play black ih' });

  // `gobangMoves` starts with black, but white is to move. The leading pass shifts the colours by
  // one and is then cut off. Black's last stone, `jh`, makes a three with `hh` and `ih` and
  // another with `ii` and `hj`.
  const moves = gobangMoves('pass aa ii ac jh').slice(1);
  await server.control('game/moves', { playerId: black.playerId, moves });
  expect((await black.next(GameOp.GAME_END)).json).toMatchObject({ rs: '1-0', rr: '黑方三三禁手，白胜' });
});

test('a competition may fix the count', async () => {
  const { black } = await afterThreeStones({ dot: 3 });
  expect(await refusal(black, HIT_COUNT, { hitCount: 2 })).toBe('该赛事指定为五打3手');
});

test.each([0, 0.9])('house players get through the opening and finish a rated game (lot %d)', async (lot) => {
  const server = await testServer();
  const me = await GameClient.enter(server, kind);
  vi.spyOn(Math, 'random').mockReturnValue(lot);
  await me.seek(GameGt.RANK, ratedRule());
  await server.advance(5000);
  expect((await me.take(GameOp.QUICK_JOIN)).gr).toBe(1);

  const table = server.service(Games).get(me.gameId);
  // Both seats go to the house, so the game plays itself as the clock is moved on.
  table.change(() => {
    for (const seat of table.game.seats) seat.house = true;
  });
  while (table.isPlaying) await server.advance(5000);
  // Shows that the game was played out, and did not end by a clock or a resignation.
  expect(table.game.result?.cause).toBe('rules');
  expect(table.record().b).toMatch(lot ? /BH\[2\]HT\[\w\w,\w\w\]CH\[false\]/ : /CH\[true\]/);
});
