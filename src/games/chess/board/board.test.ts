// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { TouchType } from '#play/marks/annotator.ts';
import { MarkType } from '#play/marks/model.ts';
import { lineUpTo } from '#play/model/line.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ICColor, Piece } from '#rules/chess/piece.ts';
import { gameOf, readLine } from '../line.ts';
import { BoardMode, UIChessBoard } from './chess-board.ts';
import { takeMoves } from './input.ts';
import { UITeachChessBoard } from './teach-board.tsx';

/**
 * Shows `record` on a board and sends its moves to the `play` mock. The mock does not extend the
 * line, so `gameOf(line)` keeps answering for the same position.
 */
function setUp(record: string, color = ICColor.WHITE, board = new UIChessBoard()) {
  const { toasts } = new TestTable(GameKind.chess);
  const line = readLine(record);
  const play = vi.fn();
  board.mineColor = color;
  board.canTouch = true;
  board.showLine(line);
  takeMoves(board, { game: () => gameOf(line), play });
  onTestFinished(() => board.onDestroy());
  const tap = (...names: string[]) => {
    // "g8" gives x 103 - 97 = 6 and y 8 - 8 = 0, as rows count down from the eighth rank. `locate`
    // allows for a turned board, so the names hold for Black too.
    for (const name of names) board.onTouch(board.locate({ x: name.charCodeAt(0) - 97, y: 8 - Number(name[1]) }));
  };
  return { board, line, play, tap, toasts };
}

it('steps back and forth through en passant, a capturing promotion and castling on both wings', () => {
  const { board, line } = setUp('e4 d5 e5 f5 exf6 Nc6 fxg7 Be6 gxh8=N Qd7 Nf3 O-O-O Be2 a6 O-O');
  // 15 half-moves give the steps 0 to 15, so 16 of them.
  const steps = [...line.moves.keys(), line.moves.length];
  expect(steps).toHaveLength(16);
  // Goes back from 15 to 0 one move at a time, forward again, and then jumps to 2 and to 15, so
  // that taking back and replaying several moves at once is covered as well.
  for (const step of [...steps.toReversed(), ...steps, 2, 15]) {
    const shown = lineUpTo(line, step);
    board.showLine(shown);
    // The board knows the placement alone, which is the first field of a full FEN. At step 0 there
    // is no last move to mark.
    expect([board.fen, !!board.lastMove]).toEqual([gameOf(shown).fen().split(' ')[0], step > 0]);
  }
  expect(board.lastMove).toEqual({ from: { x: 4, y: 7 }, to: { x: 6, y: 7 } });
});

it('keeps the selection when the same line is shown again, and turns for Black', () => {
  const { board, play, tap } = setUp('e4', ICColor.BLACK);
  tap('e4');
  // The pawn on e4 is White's, and Black's player cannot select it.
  expect(board.selectPos).toBeNull();
  tap('g8');
  // A new line object with the same moves: the knight stays selected, so the next tap plays it.
  board.showLine(readLine('1. e4'));
  tap('f6');
  expect(play.mock.calls).toEqual([['Nf6']]);
  // Black is at the bottom, which for Black's player is not turned.
  expect([board.flip, board.isFlip]).toEqual([true, false]);
});

it('reports a promotion only once its piece is chosen, and a stale choice not at all', () => {
  const { board, play, tap } = setUp('[FEN "8/P6k/8/8/8/8/8/K7 w - - 0 1"]');
  tap('a7');
  // Four promotions are legal, but they share the square a8.
  expect(board.targets).toHaveLength(1);
  tap('a8');
  expect(play).not.toHaveBeenCalled();
  // The first choice clears the waiting promotion, so the queen after it finds none to complete.
  board.promoteTo(Piece.WN);
  board.promoteTo(Piece.WQ);
  expect(play.mock.calls).toEqual([['a8=N']]);
});

it("tells a player in check why a piece cannot move, against the phone's engine only", async () => {
  const { board, line, play, tap, toasts } = setUp('e4 f5 Qh5+', ICColor.BLACK);
  tap('g7', 'a7');
  // Without `targetsOf` the warning is not given, though a7 has no legal move here.
  expect(toasts).toEqual([]);
  takeMoves(board, { game: () => gameOf(line), play, targetsOf: async () => [] });
  tap('b7');
  // The targets come through a promise, so the message appears only after the tap has returned.
  await expect.poll(() => toasts).toEqual(['您正在被将军，请应将']);
});

it('places and removes in edit mode, but no pawn on the far rank', () => {
  const { board, tap, toasts } = setUp('', ICColor.WHITE, new UIChessBoard(BoardMode.edit));
  const edits: string[] = [];
  board.resetBoard();
  board.editPieceCallBack = (tool, replaced) => edits.push(tool + replaced);
  // Each entry is a tool and a square. "x" is no FEN letter, so it removes.
  for (const [tool = '', square = ''] of ['P a8', 'P a7', 'k a7', 'K h1', 'x h1'].map((edit) => edit.split(' '))) {
    board.editPiece = tool;
    tap(square);
  }
  // The pawn on a8 is refused with a message and no callback; the king then replaces the pawn on
  // a7, hence "kP".
  expect([board.fen, edits, toasts]).toEqual(['8/k7/8/8/8/8/8/8', ['P', 'kP', 'K', 'xK'], ['请勿在对方底线落兵']]);
});

// Counts are in the order P R N B Q K. With seven pawns and a full set one pawn is spare, and it
// may become any officer; a second queen uses it up, so the third row is all zero.
it.each([
  ['8/8', [8, 10, 10, 10, 9, 1]],
  ['PPPPPPP1/RNBQKBNR', [1, 1, 1, 1, 1, 0]],
  ['PPPPPPPQ/RNBQKBNR', [0, 0, 0, 0, 0, 0]],
  ['PPPPPPPP/1NBQ1BNR', [0, 1, 0, 0, 0, 1]],
])('counts what White may still place after %s', (ranks, counts) => {
  const board = new UITeachChessBoard();
  board.startFen(`8/8/8/8/8/8/${ranks}`);
  expect([...'PRNBQK'].map((kind) => board.getCountCanUsePieces().get(`W${kind}`))).toEqual(counts);
});

it('marks the tapped square of a turned board in place of selecting, and keeps a drawn arrow', () => {
  const board = new UITeachChessBoard();
  const { marks } = board;
  setUp('', ICColor.BLACK, board);
  // This board does not turn when its colour is set, so it is turned by hand.
  board.flipRefresh();
  onTestFinished(() => marks.clearMarks());
  marks.touchType = TouchType.MARK;
  board.onSelectCallBack = (point, _selected, _isTarget, from) =>
    marks.showMark({ ...point, fromX: from?.x, fromY: from?.y, type: marks.isArrow ? MarkType.ARROW : MarkType.FORK });
  const g8 = board.locate({ x: 6, y: 0 });
  // Marks need `canTouch` too, so the first touch leaves none; the second lies on the rim, out of
  // reach of a square.
  board.canTouch = false;
  marks.onTouch(g8);
  board.canTouch = true;
  marks.onTouch({ x: g8.x, y: 1 });
  expect(marks.getMarkList(0)).toEqual([]);
  marks.onTouch(g8);
  // An arrow runs between free points instead of squares, and its fractions are dropped: 100.5
  // becomes 100.
  marks.isArrow = true;
  marks.onTouchDown({ x: 100.5, y: 100 });
  marks.onTouch({ x: 300, y: 200.5 });

  expect(marks.getMarkList(0).map(({ cmd }) => cmd)).toEqual([
    '{"x":0,"y":6}',
    '{"fromX":100,"fromY":100,"x":300,"y":200}',
  ]);
  // The mark holds a chess point, row 0 and column 6, and is turned only for drawing.
  expect(board.grid.coordToLocal(marks.ways.toShown({ x: 0, y: 6 }))).toEqual(g8);
  expect([board.selectPos, marks.selectArrow]).toEqual([null, undefined]);
});
