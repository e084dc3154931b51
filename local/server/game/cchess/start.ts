import { BOARD_SQUARES, PIECE_BISHOP, PIECE_KING, SIDE_TAG } from '#rules/cchess/geometry.ts';
import { judge } from '#rules/cchess/judge.ts';
import { iccs2Move, START_FEN } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import type { PgnRecord } from '#rules/pgn/parser.ts';
import { refuse } from '../../reply.ts';

/** Every piece stands where it could have come, both kings are there, and neither can be taken at once. */
function isLegal({ squares, sdPlayer }: F_CCPos): boolean {
  const rebuilt = new F_CCPos();
  for (const square of BOARD_SQUARES) {
    const code = squares[square];
    if (!code) continue;
    const [side, type] = [code >> 4, code & 7];
    rebuilt.checkPieceNum();
    if (!rebuilt.comparePieceNum(code, type) || !rebuilt.checkPosCanAddPiece(square, side, type)) return false;
    rebuilt.addPiece(square, code);
  }
  // The test for check looks at the side to move, so the turn goes to the other one.
  if (sdPlayer === 0) rebuilt.changeSide();
  return [0, 1].every((side) => squares.includes(SIDE_TAG(side) + PIECE_KING)) && !rebuilt.checked();
}

export function lastPosition({ fen, moves }: PgnRecord): string {
  const position = new F_CCPos(fen || START_FEN);
  if (!isLegal(position) || !moves.every((move) => position.tryMove(iccs2Move(move)))) refuse('该棋谱的局面不合法');
  const hasAttacker = position.squares.some((code) => (code & 7) > PIECE_BISHOP);
  if (!hasAttacker || judge(position)) refuse('该棋谱的对局已经结束');
  return position.toFen();
}
