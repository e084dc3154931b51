/*
 * Measures the chess rules and search by a perft count, by reply times per level on fixed middle
 * games, and by a match of the top level against the simple one. Timed replies start from a new
 * game and a sum of 0, while the match carries each side's sum from move to move.
 */
import { DEFAULT_POSITION } from '#rules/chess/constants.ts';
import { readFen, validateFen } from '#rules/chess/fen.ts';
import { FCGame } from '#rules/chess/game.ts';
import { ChessLevel } from '#rules/chess/model.ts';
import { makeBestMove } from '#rules/chess/search.ts';
import { perft } from '#rules/chess/testing/perft.ts';
import type { ThinkEnv } from '#rules/opponent.ts';
import { benchEnv, type Figure, matchFigure, perftFigures, replyFigures } from '../frame.ts';

const { Level_Simple, Level_Middle, Level_Super } = ChessLevel;
const MIDDLE_GAMES = [
  'r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1',
  'r1bq1rk1/2p1bppp/p1np1n2/1p2p3/4P3/1BP2N1P/PP1P1PP1/RNBQR1K1 b - - 0 9',
  'r2q1rk1/pp2bppp/2n1bn2/3p4/3N4/2N1B1P1/PP2PPBP/R2Q1RK1 w - - 4 12',
  '2rq1rk1/pp1bppbp/3p1np1/4n3/3NP2P/1BN1BP2/PPPQ2P1/2KR3R b - - 0 12',
  '3r2k1/1q3pp1/p3pn1p/1p6/3P4/P1N2Q1P/1P3PP1/3R2K1 w - - 0 24',
];

export const perfts = {
  chess(depth: number, fen = DEFAULT_POSITION): number {
    const pos = readFen(fen);
    if (!pos) throw new Error(validateFen(fen).error);
    return perft(pos, depth);
  },
};

function playGame(topSide: number, { random }: ThinkEnv): number {
  const game = new FCGame();
  // Each side hands the sum from its last search to its next one. A shared entry would mix the two
  // players' evaluations.
  const sums = [0, 0];
  while (!game.game_over()) {
    const side = game.position.side;
    const level = side === topSide ? Level_Super : Level_Simple;
    const { move, globalSum } = makeBestMove(game, level + 1, sums[side] ?? 0, random);
    // The game is not over at this point, so a missing or refused move is an engine error and must
    // not be scored as a result.
    if (!move || !game.move(move)) throw new Error(`No legal answer in ${game.fen()}`);
    sums[side] = globalSum;
  }
  // After checkmate the side to move is the loser: with topSide 0 and side 1 to move, the top
  // level scores 1.
  return game.in_checkmate() ? Number(game.position.side !== topSide) : 0.5;
}

export function* figures(): Iterable<Figure> {
  yield* perftFigures(perfts.chess, 5, 1000);
  for (const level of [Level_Simple, Level_Middle, Level_Super]) {
    const reply = (fen: string) => makeBestMove(new FCGame(fen), level + 1, 0, benchEnv(level).random);
    yield* replyFigures(`level ${level}`, MIDDLE_GAMES, reply, 3000);
  }
  yield matchFigure(4, playGame);
}
