/*
 * Covers two ways of handling game records: the tree that loads, steps through and writes a
 * record, and the reader that turns Chinese move text into coordinates. `load` gives the tree a
 * board made of stubs, so a test can ask which moves were shown without drawing anything.
 */
import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { ChineseMoveReader } from './chinese-notation.ts';
import { CChessPIECE } from './model.ts';
import { START_BOARD } from './notation.ts';
import { FPGN, type PgnBoard } from './pgn-tree.ts';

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
  // The braces, the bracketed variation, the stray words, `$1` and the result all drop out, which
  // leaves three moves.
  const { pgn, board } = load('[FEN "4k4/9 w"] 1. C3-C4 {x} B7-E7 (H7-E7) Event e2e4 2. B0-C2 $1 1-0');
  expect(board.defaultFen).toBe('4k4/9 w');
  expect(board.onPGNMove).toHaveBeenNthCalledWith(1, { x: 6, y: 2 }, { x: 5, y: 2 });
  expect(pgn.getPGN()).toBe('\n 1. C3-C4 B7-E7\n 2. B0-C2 ');
  expect(load(pgn.getPGN()).pgn.getPgnMoveList()).toEqual(pgn.getPgnMoveList());
});

test('moves taken back stay in the record until a new one replaces them', () => {
  const { pgn, board } = load('1. C3-C4 B7-E7 2. B0-C2 B9-C7');
  expect([pgn.undoMove(), pgn.nowStep(), pgn.getLastNode().index]).toEqual([true, 2, 4]);
  pgn.nextMove();
  expect(board.onMove).toHaveBeenCalledWith({ x: 9, y: 1 }, { x: 7, y: 2 });
  pgn.undoMoveOne();
  pgn.addMove({ x: 7, y: 7 }, { x: 7, y: 4 });
  expect(pgn.getPGN()).toBe('\n 1. C3-C4 B7-E7\n 2. H2-E2 ');
  // The record now holds three moves and `undoMove` takes back two: it goes from 3 to 1, then
  // refuses and stays there.
  expect([pgn.undoMove(), pgn.undoMove(), pgn.nowStep()]).toEqual([true, false, 1]);
});

test('a rejected record leaves the board and the tree alone', () => {
  const { pgn, board } = load('1. C3-C4');
  expect(() => pgn.setPgnString(board, '[1 "x"]')).toThrow('Invalid pgn header');
  // That one call came from the first load, so the bad header was refused before the board was
  // touched.
  expect(board.resetBoard).toHaveBeenCalledOnce();
  expect(pgn.nowStep()).toBe(1);
});

/**
 * Pieces of one kind share a file here, so the move text must say front, rear or a number. Red's
 * pawns count from the right-hand file, front first: G7, G6, C7, C6, which makes 三兵 the pawn on
 * C7.
 */
const STACKED = '[FEN "4k4/9/2P3P2/2P3P2/R8/R8/p8/p8/3A5/3AK4 w "]';

test.each([
  ['1. 炮二平五 马８进７\n2. 相七进九 {注}', '1. H2-E2 H9-G7\n2. C0-A2'],
  [`${STACKED}1. 后车平八 前卒平２`, '1. A4-B4 A2-B2\n'],
  [`${STACKED}1. 三兵进一 后卒平２`, '1. C7-C8 A3-B3\n'],
  [`${STACKED}1. 后七平八 将５进１`, '1. C6-B6 E9-E8\n'],
  [`${STACKED}1. 仕六进五`, '1. D0-E1'],
  [`[FEN "${START_BOARD} b "]1. .... 炮８平５\n2. 兵七进一`, '1. H7-E7\n2. C3-C4'],
  ['1. 炮三平五', ''],
  ['1. 车一退一', ''],
  ['炮二平五', ''],
])('traditional notation %j', (text, lines) => {
  const reader = new ChineseMoveReader();
  expect(reader.cnPgnStrToPgn(text) === '').toBe(lines === '');
  expect(reader.getCnEuMove()).toBe(lines);
});

test('the converter never throws', () => {
  const half = fc.string({ unit: fc.constantFrom(...'前后中车马相兵一二五９进退平x'), minLength: 4, maxLength: 4 });
  fc.assert(
    fc.property(half, half, (a, b) => typeof new ChineseMoveReader().cnPgnStrToPgn(`1. ${a} ${b}`) === 'string'),
  );
});
