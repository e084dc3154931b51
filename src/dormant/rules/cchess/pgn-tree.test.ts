// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { UICChessBoard } from '#games/cchess/board/play-board.ts';
import { CChessPIECE } from '#rules/cchess/model.ts';
import { FPGN, type PgnBoard } from './pgn-tree.ts';

/**
 * The board stub reports no capture for any move and records the calls, so a test sees just what
 * the record asks of its board.
 */
function load(text: string) {
  const board = {
    defaultFen: '',
    getMoveNode: (from, to) => ({ from, to, isEat: false, eatPiece: CChessPIECE.None }),
    onMove: vi.fn(),
    onPGNMove: vi.fn(),
    onUndoMove: vi.fn(),
    resetBoard: vi.fn(),
    refreshBoard: vi.fn(),
  } satisfies PgnBoard;
  const pgn = new FPGN();
  pgn.setPgnString(board, text);
  return { pgn, board };
}

test('a record keeps its main line only and reads back what it writes', () => {
  // The comment, the variation, the two stray words, the `$1` and the result must all drop out,
  // leaving three moves.
  const { pgn, board } = load('[FEN "4k4/9 w"] 1. C3-C4 {x} B7-E7 (H7-E7) Event e2e4 2. B0-C2 $1 1-0');
  expect(board.defaultFen).toBe('4k4/9 w');
  // x counts rows from the top and y counts files, so C3 is row 9 - 3 = 6 and file 2.
  expect(board.onPGNMove).toHaveBeenNthCalledWith(1, { x: 6, y: 2 }, { x: 5, y: 2 });
  expect(pgn.getPGN()).toBe('\n 1. C3-C4 B7-E7\n 2. B0-C2 ');
  expect(load(pgn.getPGN()).pgn.getPgnMoveList()).toEqual(pgn.getPgnMoveList());
});

test('moves taken back stay in the record until a new one replaces them', () => {
  const { pgn, board } = load('1. C3-C4 B7-E7 2. B0-C2 B9-C7');
  // Four moves less two leaves the pointer at 2, while the tree's last node still has index 4.
  expect([pgn.undoMove(), pgn.nowStep(), pgn.getLastNode().index]).toEqual([true, 2, 4]);
  pgn.nextMove();
  expect(board.onMove).toHaveBeenCalledWith({ x: 9, y: 1 }, { x: 7, y: 2 });
  pgn.undoMoveOne();
  // The pointer is back at move 2, so appending there replaces its child and drops both B0-C2 and
  // B9-C7.
  pgn.addMove({ x: 7, y: 7 }, { x: 7, y: 4 });
  expect(pgn.getPGN()).toBe('\n 1. C3-C4 B7-E7\n 2. H2-E2 ');
  // The first call goes from step 3 to 1; the second needs two moves to take back and finds one.
  expect([pgn.undoMove(), pgn.undoMove(), pgn.nowStep()]).toEqual([true, false, 1]);
});

test('a rejected record leaves the board and the tree alone', () => {
  const { pgn, board } = load('1. C3-C4');
  // The text is read before the board is reset, so the single `resetBoard` call is the one from
  // `load`.
  expect(() => pgn.setPgnString(board, '[1 "x"]')).toThrow('Invalid pgn header');
  expect(board.resetBoard).toHaveBeenCalledOnce();
  expect(pgn.nowStep()).toBe(1);
});

test('it drives the board on which games are played', () => {
  const board = new UICChessBoard();
  new FPGN().setPgnString(board, '1. H2-E2 H9-G7');
  expect(board.fen).toBe('rnbakab1r/9/1c4nc1/p1p1p1p1p/9/9/P1P1P1P1P/1C2C4/9/RNBAKABNR');
});
