/*
 * Plays through the chess engine by its text commands, with the rules' own opponent answering in
 * place, and reads the payloads back with the parsers from the rules.
 */
import { expect, it } from 'vitest';
import { ChessMove, calculateNode } from '#rules/chess/native-move.ts';
import { chessOpponent } from '#rules/chess/opponent.ts';
import { Piece } from '#rules/chess/piece.ts';
import { ChessEngine } from './chess-engine.ts';

function setUp() {
  const env = { random: Math.random, now: Date.now };
  const engine = new ChessEngine({ ask: async (question) => chessOpponent(question, env) });
  // Strips the name and bar, so a refusal reads as an empty string.
  return async (command: string, order = {}) => (await engine.answer(command, order)).replace(`${command}|`, '');
}

it('names the square of a capture only when it is en passant, and refuses what the rules do', async () => {
  const ask = setUp();
  const { board, halfRound, move } = new ChessMove(await ask('start', { pgn: '1. e4 a6#2. e5 d5' }));
  expect([board[0], board[8 * 3], halfRound, move]).toEqual([Piece.WR, Piece.EMPTY, 4, null]);
  // Native squares count from a1 = 0 along the ranks. The rook on a1 is shut in, so it has no
  // moves, and a3 (16) is out of its reach.
  expect([await ask('getCanMoves', { point: 0 }), await ask('play', { from: 0, to: 16 })]).toEqual(['', '']);
  // The pawn goes from e5 (36) to d6 (43), but the pawn it takes stands on d5, which is 35.
  expect(new ChessMove(await ask('play', { from: 36, to: 43, promotionTo: 0 })).eatLocation).toBe(35);
  // The queen on d8 (59) takes back on the target square itself, so this capture names no extra
  // square.
  await ask('play', { from: 59, to: 43 });
  const [last = '', before = '', pgn] = (await ask('undoMove')).split('$');
  expect(calculateNode(last).ui).toMatchObject({ capturedPiece: Piece.WP, epSquare: null });
  expect(calculateNode(before).ui).toMatchObject({ capturedPiece: null, epSquare: 35 });
  expect(pgn).toMatch(/e5 d5$/);
});

it('finds a mate and reports it', async () => {
  const ask = setUp();
  await ask('start', { level: 1, pgn: '1. f3 e5 2. g4' });
  // Black has mate in one here, queen to h4.
  expect(new ChessMove(await ask('aiPlay'))).toMatchObject({ isGeneral: true, result: '0-1' });
});
