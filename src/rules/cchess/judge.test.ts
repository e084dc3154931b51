import { expect, it } from 'vitest';
import { judge } from './judge.ts';
import { CCColor } from './model.ts';
import { iccs2Move, START_FEN } from './notation.ts';
import { F_CCPos } from './position.ts';

const thrice = (cycle: string) => Array(3).fill(cycle).join(' ');
/** Fifty rounds of two rooks on circuits of seven and three points, so that no position comes a fourth time. */
const ROOK_WALK = Array.from(
  { length: 50 },
  (_, round) => `A${round % 7}-A${(round + 1) % 7} I${7 + (round % 3)}-I${7 + ((round + 1) % 3)}`,
).join(' ');

it.each([
  ['mate', CCColor.RED, '4k4/R8/9/9/9/9/9/9/9/1R1K5 w', 'B0-B9'],
  ['repetition', CCColor.EMPTY, START_FEN, thrice('H0-G2 H9-G7 G2-H0 G7-H9')],
  ['perpetualCheck', CCColor.BLACK, '4k4/R8/9/9/9/9/9/9/9/3K5 w', thrice('A8-A9 E9-E8 A9-A8 E8-E9')],
  ['perpetualCheck', CCColor.BLACK, 'R3k4/9/9/9/9/9/9/9/9/3K5 b', thrice('E9-E8 A9-A8 E8-E9 A8-A9')],
  ['noAttackers', CCColor.EMPTY, '4k4/4P4/9/9/9/9/9/9/9/3K5 b', 'E9-E8'],
  ['moveLimit', CCColor.EMPTY, '4k4/9/8r/9/9/9/9/9/9/R2K5 w', ROOK_WALK],
])('ends by %s on the last move and no sooner', (reason, winner, fen, moves) => {
  const pos = new F_CCPos(fen);
  pos.distance = 150; // as late in a long game
  for (const move of moves.split(' ')) {
    expect(judge(pos)).toBeUndefined();
    expect(pos.tryMove(iccs2Move(move))).toBe(true);
  }
  expect(judge(pos)).toEqual({ reason, winner });
});
