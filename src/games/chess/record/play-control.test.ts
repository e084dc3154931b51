// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { START_PLACEMENT } from '#rules/chess/record.ts';
import { UITeachChessBoard } from '../board/teach-board.tsx';
import { ManualPiece } from '../editor/set-manual.tsx';
import { FChessPlayControl } from './play-control.ts';

function setUp() {
  const { toasts } = new TestTable(GameKind.chess);
  const board = new UITeachChessBoard();
  return { board, control: new FChessPlayControl(board), toasts };
}

// `Ke5` cannot be played after 1. e4 e5, so reading stops there: the record has two steps and
// `Nc6` is dropped.
it('counts only the moves that could be played, and changes nothing for an unreadable one', () => {
  const { board, control } = setUp();
  control.startData('1. e4 e5 2. Ke5 Nc6');
  expect([control.chessMove('Qh8'), control.curStep, control.maxStep]).toEqual([false, 2, 2]);
  // Step 3 lies past the end and is refused, so the board stays at step 2 until the next call
  // takes it to step 1.
  control.moveStep(3);
  control.moveStep(1);
  expect([board.fen, board.canTouch]).toEqual(['rnbqkbnr/pppppppp/8/8/4P3/8/PPPP1PPP/RNBQKBNR', false]);
  // The move joins the end of the record, not the shown step 1, so it becomes step 3.
  control.chessMove('Nf3');
  expect(control.curStep).toBe(3);
  expect(control.getPgnStr()).toMatch(/^\[Game " Chess"\]\n.+KQkq - 0 1"\] 1\. e4 e5 2\. Nf3$/s);
});

// The fourth row starts with a half-move clock of 99; the quiet rook move makes it 100, a draw by
// the fifty-move rule. In the third, the capture leaves bare kings.
it.each([
  ['7k/8/6K1/8/8/8/8/R7 w - - 0 1', 'Ra8', 'Checkmate', 'Checkmate'],
  ['7k/8/6K1/8/8/8/8/5Q2 w - - 0 1', 'Qf7', 'Stalement', 'GenerateDeath'],
  ['7k/6R1/8/8/8/8/8/K7 b', 'Kxg7', 'Draw', 'Draw'],
  ['7k/8/8/8/8/8/8/KR6 w - - 99 80', 'Rb2', 'Draw', 'Draw'],
  [START_PLACEMENT, 'e4', undefined, undefined],
])('from %s, %s ends as %s', (fen, san, end, endOfLevel) => {
  const { control } = setUp();
  control.startFen(fen);
  expect([control.chessMove(san), control.gameOver(), control.endGameOver()]).toEqual([true, end, endOfLevel]);
});

it('edits a position, and says where a piece may not go', () => {
  const { board, control, toasts } = setUp();
  control.startFen(START_PLACEMENT);
  // `x` counts rows from the eighth rank and `y` files from a, so this takes the king off e8; the
  // next call replaces the queen on d1.
  control.setManualAddPiece({ x: 0, y: 4 }, ICColor.COLOR_NONE, ManualPiece.EMPTY, false);
  control.setManualAddPiece({ x: 7, y: 3 }, ICColor.BLACK, ManualPiece.BKNIGHT, true);
  expect([board.fen, control.checkKing()]).toEqual(['rnbq1bnr/pppppppp/8/8/8/8/PPPPPPPP/RNBnKBNR', false]);
  // e8 is empty by now but on an edge row, closed to pawns; e7 is taken; e6 is free. The toasts
  // keep that order.
  expect([0, 1, 2].map((x) => control.checkCanAddPiece({ x, y: 4 }, ICColor.WHITE, ManualPiece.WPAWN))).toEqual([
    false,
    false,
    true,
  ]);
  expect(toasts).toEqual(['落子位置错误', '该位置上已经有棋子了']);
});
