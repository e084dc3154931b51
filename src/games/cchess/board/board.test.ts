// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { TouchType } from '#play/marks/annotator.ts';
import { MarkType } from '#play/marks/model.ts';
import { ServerColor } from '#protocol/game.ts';
import { CCColor, CChessPIECE, PIECE } from '#rules/cchess/model.ts';
import { START_BOARD } from '#rules/cchess/notation.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FCChessPlayControl, MoveKind } from '../record/play-control.ts';
import { UICChessBoard } from './play-board.ts';
import { BoardMode, UICNChessBoard } from './position-board.ts';
import { UITeachCnChessBoard } from './teach-board.tsx';

/**
 * The last two moves are captures: the cannon takes the pawn on E6, then the horse takes the
 * cannon there.
 */
const CAPTURE = ['H2-E2', 'H9-G7', 'E2-E6', 'G7-E6'];
const lineOf = (count: number) => ({
  start: START_BOARD,
  moves: CAPTURE.slice(0, count),
  turn: ServerColor.White,
  text: '',
});
const toasts = () => vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => undefined);

vi.useFakeTimers();
afterEach(() => vi.restoreAllMocks());

/**
 * `tap` takes the point as it appears on the screen, so on a turned board it differs from the
 * board's own point. The listener is attached after the line is shown, so it hears only what
 * follows.
 */
function playBoard(color: CCColor, moves = 0) {
  const board = new UICChessBoard();
  board.mineColor = color;
  board.canTouch = true;
  board.showLine(lineOf(moves));
  const heard = vi.fn();
  board.onSelectCallBack = heard;
  return { board, heard, tap: (x: number, y: number) => board.onTouch(board.grid.coordToLocal({ x, y })) };
}

test('black taps a turned board: only own pieces are picked up, and a target reports the move', () => {
  const { board, heard, tap } = playBoard(CCColor.BLACK);
  // On the turned board this is row 9, column 4, where the red general stands. Black may not pick
  // it up, so the report has no selection and no start.
  tap(4, 0);
  expect(heard).toHaveBeenLastCalledWith({ x: 9, y: 4 }, false, false, null);
  tap(0, 9);
  board.showCanMoveStep([{ second: { x: 1, y: 8 } }]);
  // Shown point (0, 9) is row 0, column 8, a black rook. A second tap on it keeps it selected and
  // now gives it as the start too.
  tap(0, 9);
  expect(heard).toHaveBeenLastCalledWith({ x: 0, y: 8 }, true, false, { x: 0, y: 8 });
  tap(0, 8);
  expect(heard).toHaveBeenLastCalledWith({ x: 1, y: 8 }, false, true, { x: 0, y: 8 });
  expect([board.selectPos, board.targets]).toEqual([null, []]);
});

test('leaving the board is a tap only under a press, and a tap off the points drops the selection', () => {
  const { board, heard } = playBoard(CCColor.RED);
  const corner = board.locate({ x: 0, y: 9 });
  board.onTouchOut(corner, false);
  expect(board.selectPos).toBeNull();
  board.onTouchOut(corner, true);
  expect(board.selectPos).toEqual({ x: 9, y: 0 });
  // 41 units from the corner is one more than the click range of 40, so the touch meets no point.
  // The selection goes without a report, which leaves the pick-up as the single call.
  board.onTouch({ x: corner.x - 41, y: corner.y });
  expect(board.selectPos).toBeNull();
  expect(heard).toHaveBeenCalledOnce();
});

test('a slide reports its end, unless a reset cuts it short', () => {
  const { board } = playBoard(CCColor.RED);
  const ended = vi.fn();
  board.onMoveAnimOverCallBack = ended;
  board.showLine(lineOf(1));
  expect(board.checkPieceIsAnim()).toBe(true);
  vi.advanceTimersByTime(200);
  expect([board.checkPieceIsAnim(), ended.mock.calls.length]).toEqual([false, 1]);
  board.showLine(lineOf(2));
  // The second slide is still running here, and its end must not be reported once the time has
  // passed.
  board.resetBoard();
  vi.advanceTimersByTime(200);
  expect(ended).toHaveBeenCalledOnce();
});

test('any walk along a line, even in mid-slide, shows the same pieces and marks as a fresh board', () => {
  const { board } = playBoard(CCColor.RED);
  // Steps forward and back, jumps and a return to the start are all covered. No timer is advanced
  // between them, so each line arrives while earlier slides may still be running.
  for (const count of [1, 4, 3, 2, 3, 4, 2, 4, 0]) {
    board.showLine(lineOf(count));
    const fresh = playBoard(CCColor.RED, count).board;
    expect([board.typePoints, board.lastMove]).toEqual([fresh.typePoints, fresh.lastMove]);
  }
  // The comparison covers identities as well as kinds: the rook at column 8 is the second in
  // reading order and must still be `B_ROOK2` after the walk.
  expect(board.typePoints[0]?.[8]).toBe(CChessPIECE.B_ROOK2);
});

test('edit mode keeps to the placement rule on a turned board', () => {
  const said = toasts();
  const board = Object.assign(new UICNChessBoard(), { boardMode: BoardMode.edit, editPieceChar: 'B', flip: true });
  // Row 6 is no place for a red elephant, but row 7 of the same column is. One message and one
  // piece are therefore expected.
  board.onTouch(board.locate({ x: 4, y: 6 }));
  board.onTouch(board.locate({ x: 4, y: 7 }));
  expect(said.mock.calls).toEqual([['落子位置错误']]);
  expect(board.fen).toBe('9/9/9/9/9/9/9/4B4/9/9');
});

function controlOf(record: string) {
  const control = new FCChessPlayControl(new UITeachCnChessBoard());
  control.startData(record);
  control.renderBoard();
  return control;
}

test('the control skips unreadable moves, steps over captures and writes what it can read again', () => {
  // The move number and "A0-A10" cannot be read as moves, which leaves the four of `CAPTURE`.
  const control = controlOf(`1. ${CAPTURE.join(' ')} A0-A10`);
  const end = control.board.fen;
  expect(control.maxStep).toBe(4);
  expect(controlOf(control.getPgnStr()).board.fen).toBe(end);
  control.moveStep(0);
  expect(control.board.fen).toBe(START_BOARD);
  control.moveStep(4);
  control.undoMove2(3);
  expect([control.maxStep, control.board.curColor, control.board.canTouch]).toEqual([3, CCColor.BLACK, false]);
  const heard = vi.fn();
  control.moveEndCallFun = heard;
  // These points are column first: (6, 2) to (4, 3) is G7-E6, the move just undone. Playing it
  // again must give the same final position and report a capture.
  control.chessMove({ x: 6, y: 2 }, { x: 4, y: 3 });
  expect([control.board.fen, heard.mock.calls]).toEqual([end, [[MoveKind.capture]]]);
});

test('a mate is not reported as a move', () => {
  const control = controlOf('[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]');
  control.moveEndCallFun = vi.fn();
  // The rook goes from A1 to D1 and checks the general on D9. D8 is on the same file, and E9 would
  // face the red general along the open E file, so it is mate.
  control.chessMove({ x: 0, y: 8 }, { x: 3, y: 8 });
  expect(control.moveEndCallFun).not.toHaveBeenCalled();
});

// The board holds two red rooks, in the corners of row 9. A third rook exceeds the limit, the
// cannon's point is occupied, and (3, 8) is in the palace but not on its diagonals.
test.each([
  [PIECE.ROOK, { x: 4, y: 4 }, '该类型棋子数量已达上限'],
  [PIECE.CANNON, { x: 0, y: 9 }, '该位置上已经有棋子了'],
  [PIECE.ADVISOR, { x: 3, y: 8 }, '落子位置错误'],
])('placing type %i on %o is refused', (type, point, message) => {
  const said = toasts();
  expect(controlOf('[FEN "9/9/9/9/9/9/9/9/9/R7R w"]').checkCanAddPiece(point, CCColor.RED, type)).toBe(false);
  expect(said).toHaveBeenCalledWith(message);
});

test('a point holds one tag, a drawn arrow is listed after the tags, and a locked board is marked too', () => {
  const board = new UITeachCnChessBoard();
  const { marks } = board;
  board.onSelectCallBack = (end, _selected, _isTarget, start) =>
    marks.showMark({ ...end, fromX: start?.x, fromY: start?.y, type: MarkType.ARROW });
  marks.isArrow = true;
  marks.onTouchDown({ x: 10.7, y: 10 });
  marks.onTouch({ x: 200, y: 300.2 });
  // All three go to one point: the square replaces the fork, and the eraser passed this way leaves
  // the square in place.
  for (const type of [MarkType.FORK, MarkType.SQUARE, MarkType.ERASER]) marks.showMark({ x: 1, y: 2, type });
  // The fractions of both ends are dropped, so 10.7 becomes 10 and 300.2 becomes 300.
  const arrow = '{"fromX":10,"fromY":10,"x":200,"y":300}';
  expect(marks.getMarkList(5)).toEqual([
    { markName: null, type: MarkType.SQUARE, cmd: '{"x":1,"y":2}', step: 5, count: 1 },
    { markName: null, type: MarkType.ARROW, cmd: arrow, step: 5, count: 2 },
  ]);
  // (100, 100) is about 26 units off the arrow's line and still finds it, while (400, 100) finds
  // nothing.
  expect([marks.checkArrowTouch(100, 100), marks.checkArrowTouch(400, 100)]).toEqual([arrow, null]);

  const heard = vi.fn();
  Object.assign(marks, { isArrow: false, touchType: TouchType.MARK });
  Object.assign(board, { onSelectCallBack: heard, canTouch: false, flip: true });
  const tap = board.grid.coordToLocal({ x: 1, y: 2 });
  // In mark mode the reported point is not turned back: the tap gives (1, 2) although the board is
  // flipped. The fourth argument is the local touch position instead of a start.
  marks.onTouch(tap);
  expect(heard).toHaveBeenCalledWith({ x: 1, y: 2 }, false, false, tap);
});
