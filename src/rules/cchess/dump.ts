import { BOARD_SQUARES } from './geometry.ts';
import { move2Iccs } from './notation.ts';
import type { F_CCPos } from './position.ts';

/** By piece code. */
const FACES = '一一一一一一一一帅仕相馬車砲兵一将士象马车炮卒';

/** The move is 0 before the first one. */
export function recordLastMove({ mvList }: F_CCPos): { mv: number; text: string; round: number } {
  const mv = mvList.at(-1) ?? 0;
  return { mv, text: mv ? move2Iccs(mv) : '', round: mvList.length >> 1 };
}

/** Ten lines of nine characters, as red sees the board unless it is turned. */
export function boardPicture(pos: F_CCPos, turned = false): string {
  const faces = BOARD_SQUARES.map((sq) => FACES.charAt(pos.squares[sq] ?? 0));
  return (turned ? faces.reverse() : faces).join('').replace(/.{9}(?!$)/g, '$&\n');
}

/** The last move, numbered when it opens a round, and the board. */
export function printBoard(pos: F_CCPos): string {
  const { text, round } = recordLastMove(pos);
  const heading = pos.mvList.length % 2 ? text : `${round}. ${text}`;
  return [heading, boardPicture(pos)].filter(Boolean).join('\n');
}
