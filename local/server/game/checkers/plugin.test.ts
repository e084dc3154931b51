/*
 * Tests checkers on the server through game clients, from forced captures and a complete sample
 * game to the drawing of lots that fixes the opening of a match. Time passes only as the tests
 * advance the server's clock, so the limits of the drawing can be checked exactly.
 */
import { expect, it } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { DrawLotsState } from '#protocol/draw-lots.ts';
import { checkersRule } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import { Players } from '../../players/players.ts';
import { GameClient, pairUp, playInTurn } from '../../testing/games.ts';
import { testServer } from '../../testing/server.ts';
import { BLACK_LOTS, openingOf, WHITE_LOTS } from './openings.ts';
import { SAMPLES } from './samples.ts';

const kind = GameKind.checkers;
const extra = { r: checkersRule.checkers64draw, gameRule: 2, drawLots: 1 };

it('insists on a capture, and judges a game to its end', async () => {
  const server = await testServer();
  const declined = await pairUp(server, kind);
  // After 19-23 the man on 28 can take the one on 23, so the quiet move 31-27 must be refused.
  await playInTurn(declined.first, declined.second, ['32-28', '19-23', '31-27']);
  const replies = [];
  // Each of the three moves brings a reply, and the refusal is in the last.
  for (let count = 0; count < 3; count++) replies.push(await declined.first.next(GameOp.MOVE));
  expect(replies.at(-1)?.msg).toBe('有吃必吃，有多吃多');

  const { first, second } = await pairUp(server, kind);
  await server.control('game/moves', { playerId: first.playerId, moves: SAMPLES[4]?.moves });
  expect((await second.next(GameOp.GAME_END)).json.rs).toBe('1-0');
});

it('has a full, quiet position with white to move for every pair of numbers', () => {
  for (const x of WHITE_LOTS) {
    const books = BLACK_LOTS.map((y) => openingOf(x, y).book);
    // No two of Black's numbers may lead to the same position for a given first move.
    expect(new Set(books).size).toBe(BLACK_LOTS.length);
    const game = FCKGame.start({ is64: true, fen: books.at(-1) });
    // White to move, all twelve men left on each side and no capture waiting.
    expect([game.playerColor, game.getPieces().length, game.getCKMoves()[0]?.captured]).toEqual([0, 24, false]);
  }
});

it('holds moves and clocks for the drawing, draws for the absent, and keeps the opening for game 2', async () => {
  const server = await testServer();
  const [white, black] = await Promise.all([GameClient.enter(server, kind), GameClient.enter(server, kind)]);
  const round = { kind, white: white.playerId, black: black.playerId, extra };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', round);
  await white.watch(gameId);
  // The whole 30 seconds are left. Asking also records White as informed, which matters for the
  // result further down.
  expect((await white.ask(GameOp.DRAW_LOTS_STATUS)).json).toEqual({ status: DrawLotsState.Open, leftTime: 30 });
  const { x } = (await white.ask(GameOp.DRAW_LOTS)).json;
  // Drawing again must not give a second chance at another number.
  expect((await white.ask(GameOp.DRAW_LOTS)).json).toEqual({ x });
  expect((await white.ask(GameOp.MOVE, { cmd: 'c3-d4' })).code).toBe(GameRespCode.OUT_OF_STEP);

  // Goes past the 30 second limit without Black having drawn, so the server draws for him.
  server.advance(32_000);
  const { book, bookName } = (await white.next(GameOp.DRAW_LOTS_END)).json;
  const opened = { b: expect.stringContaining(`[FEN "${book}"]`) };
  // Main time is still full after 32 seconds, because no clock runs during the drawing.
  expect(await black.watch(gameId)).toMatchObject({ ...opened, pp: [{ t: 600, stl: 120 }, {}] });
  expect((await white.ask(GameOp.DRAW_LOTS_STATUS)).json.result).toBe(1);
  // Black never asked while the drawing was open, so his first status carries no result, unlike
  // White's.
  const late = (await black.ask(GameOp.DRAW_LOTS_STATUS)).json;
  expect(late).toEqual({ status: DrawLotsState.Over, x, y: expect.any(String), book, bookName });

  await white.send(GameOp.RESIGN);
  server.advance(30_000);
  // The second game starts from the drawn position again instead of holding a new drawing.
  expect(await black.take(GameOp.JOIN_MATCH_ARRANGE)).toMatchObject({ ...opened, gn: 2 });
});

it('has a house player draw his number and play on the small board', async () => {
  const server = await testServer();
  const me = await GameClient.enter(server, kind);
  const round = { kind, white: server.service(Players).house()[0]?.playerId, black: me.playerId, extra };
  await me.watch((await server.control<{ gameId: string }>('game/competition', round)).gameId);
  await me.ask(GameOp.DRAW_LOTS);
  // Far less than the 30 seconds is needed, since the drawing closes within 3 seconds once both
  // numbers are there.
  server.advance(11_000);
  // The small board writes squares as a letter and a digit, unlike the plain numbers in the first
  // test.
  expect((await me.next(GameOp.MOVE)).json).toMatchObject({ s: 1, cmd: expect.stringMatching(/^[a-h]\d-[a-h]\d$/) });
});
