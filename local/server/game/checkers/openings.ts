import type { DrawnOpening } from '#protocol/draw-lots.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';

/** White's number gives the first move, of which the small board has just seven. */
const FIRST_MOVES = [
  { lot: 'V', cmd: 'a3-b4', name: '左翼局' },
  { lot: 'VI', cmd: 'c3-b4', name: '斜出局' },
  { lot: 'VII', cmd: 'c3-d4', name: '中路局' },
  { lot: 'VIII', cmd: 'e3-d4', name: '抢中局' },
  { lot: 'IX', cmd: 'e3-f4', name: '侧锋局' },
  { lot: 'X', cmd: 'g3-f4', name: '右翼局' },
  { lot: 'XI', cmd: 'g3-h4', name: '靠边局' },
];
/** Black's number gives the moves after it, up to white's third. */
const FURTHER_PLIES = 3;

export const WHITE_LOTS = FIRST_MOVES.map(({ lot }) => lot);
export const BLACK_LOTS = Array.from({ length: 36 }, (_, index) => String(index + 1));

function fenOf(game: FCKGame): string {
  const squares = (man: CK_PIECE) => game.getPieces().flatMap(({ square, piece }) => (piece === man ? square : []));
  return `W:W${squares(CK_PIECE.WP)}:B${squares(CK_PIECE.BP)}`;
}

/** The positions reached without either side ever having a capture. */
function quietPositions(game: FCKGame, plies: number): string[] {
  const moves = game.getCKMoves();
  if (moves.some(({ captured }) => captured)) return [];
  if (plies === 0) return [fenOf(game)];
  return moves.flatMap(({ ckmove }) => {
    game.do_move(ckmove);
    const positions = quietPositions(game, plies - 1);
    game.undo_move(ckmove);
    return positions;
  });
}

/** The same two numbers always give the same position, with white to move. */
export function openingOf(x: string, y: string): DrawnOpening {
  const first = FIRST_MOVES.find(({ lot }) => lot === x);
  const game = FCKGame.start({ is64: true });
  if (!first || !game.play(first.cmd)) throw new Error(`No opening has the number ${x}`);
  const positions = [...new Set(quietPositions(game, FURTHER_PLIES))];
  const book = positions[Math.floor((BLACK_LOTS.indexOf(y) * positions.length) / BLACK_LOTS.length)];
  return { bookName: `${first.name} ${x}-${y}`, book };
}
