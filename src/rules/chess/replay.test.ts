/*
 * Checks that a move played by the rules and the same move read from the shell's text give equal
 * nodes, with one position serving all the special moves.
 */
import { expect, test } from 'vitest';
import { FCGame } from './game.ts';
import { ChessMove, calculateNode, calculateNodeByMoveStr } from './native-move.ts';
import { chessReplayNode } from './replay.ts';

test.each([
  ['exd6', '36,43;-1;16;35;-1;-1'],
  ['O-O', '4,6;7,5;-1;-1;16;-1'],
  ['O-O-O', '4,2;0,3;-1;-1;-1;-1'],
  ['bxa8=Q+', '49,56;-1;12;-1;5;1'],
])('%s gives the same node from the rules as from the shell', (san, text) => {
  const game = new FCGame('r3k3/1P6/8/3pP3/8/8/8/R3K2R w KQ d6 0 1');
  game.move(san);
  expect(game.moveHistory().map(chessReplayNode)).toEqual([calculateNode(text)]);
});

test('a full move record of the shell', () => {
  // The captured code 16 is Piece.EMPTY and reads as null, just like the -1 in the short text.
  const text = '4,16;3;12,28;-1;16;-1;-1;-1;1;*';
  expect(new ChessMove(text)).toMatchObject({
    board: [4, 16],
    halfRound: 3,
    capturedPiece: null,
    pgn: '',
    isGeneral: true,
  });
  expect(calculateNodeByMoveStr(text)).toEqual(calculateNode('12,28;-1;-1;-1;-1;1'));
});
