import { CChessLevel } from '#rules/cchess/model.ts';
import { START_FEN } from '#rules/cchess/notation.ts';
import { cchessOpponent } from '#rules/cchess/opponent.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { thinkingMillis } from '#rules/cchess/question.ts';
import { perft } from '#rules/cchess/testing/perft.ts';
import { WIN_VALUE } from '#rules/cchess/values.ts';
import type { ThinkEnv } from '#rules/opponent.ts';
import { benchEnv, type Figure, matchFigure, perftFigures, replyFigures } from '../frame.ts';

const { Level_Simple, Level_Middle, Level_Super } = CChessLevel;
const MIDDLE_GAMES = [
  'r1b1kabr1/4a3c/1cn3n2/p1p1p1R1p/6p2/2P6/P3P1P1P/1CN1C1N2/9/R1BAKAB2 w',
  '2bakab2/3r5/2n1c1n2/p3p1p1p/2p6/5NP2/P1P1P3P/2N1C4/7R1/2BAKAB2 b',
  '3akab2/9/2n1b1c2/p3p3p/2r3p2/1R7/P3P1P1P/4C1N2/4A4/2B1KAB2 w',
  '1rbaka3/9/1cn1b1nc1/p3p3p/2p3p2/7R1/P1P1P1P1P/NC2C1N2/9/2BAKAB2 w',
  '2baka3/9/4b1n2/p1N1p3p/6p2/2Pr5/P3c1P1P/2C1B4/4A4/1R2KAB2 b',
];
const MAX_PLIES = 200;

export const perfts = {
  cchess(depth: number, fen = START_FEN): number {
    const pos = new F_CCPos(fen);
    // The reader skips what it cannot read, so a mistyped text would be counted as some other board.
    if (!/K.*k|k.*K/.test(pos.toFen())) throw new Error(`Not a Chinese chess position with both kings: ${fen}`);
    return perft(pos, depth);
  },
};

function playGame(topSide: number, env: ThinkEnv): number {
  const pos = new F_CCPos(START_FEN);
  while (pos.distance < MAX_PLIES) {
    const topToMove = pos.sdPlayer === topSide;
    if (pos.isMate()) return topToMove ? 0 : 1;
    const repetition = pos.repStatus(3);
    if (repetition !== 0) {
      const value = pos.repValue(repetition);
      return Math.abs(value) < WIN_VALUE ? 0.5 : Number(value > 0 === topToMove);
    }
    // A tenth of each level's time keeps the match short and the odds the same.
    const millis = thinkingMillis(topToMove ? Level_Super : Level_Simple) / 10;
    pos.makeMove(cchessOpponent({ fen: START_FEN, moves: pos.mvList.slice(1), millis }, env));
  }
  return 0.5;
}

/** An iteration once begun is finished, so the budget is the time limit plus the longest one. */
function levelFigures(level: CChessLevel): Figure[] {
  const millis = thinkingMillis(level);
  let longest = 0;
  const figures = replyFigures(`level ${level} (${millis} ms)`, MIDDLE_GAMES, (fen) => {
    let last = performance.now();
    // The search reads the clock between iterations only.
    const now = () => {
      const before = last;
      last = performance.now();
      longest = Math.max(longest, last - before);
      return last;
    };
    return cchessOpponent({ fen, moves: [], millis }, { ...benchEnv(level), now });
  });
  return figures.map((figure) => ({ ...figure, budget: Math.ceil(millis + longest) }));
}

export function* figures(): Iterable<Figure> {
  yield* perftFigures(perfts.cchess, 4, 1000);
  for (const level of [Level_Simple, Level_Middle, Level_Super]) {
    yield* levelFigures(level);
  }
  yield matchFigure(2, playGame);
}
