// @vitest-environment happy-dom
import { expect, it, onTestFinished } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { UICchessDailyGame } from './daily.tsx';

/**
 * The kings stand on files D and E, so they do not face each other down an open file. Red's rook
 * is on I1, which makes I1-I2 a plain step forward.
 */
const ROOKS = '3k5/r8/9/9/9/9/9/9/8R/4K4';
const OPENING = 'rnbakabnr/9/1c5c1/p1p1p1p1p/9/9/P1P1P1P1P/1C5C1/9/RNBAKABNR';

/**
 * Reads the game back out of its own written answer, so the tests compare the start and moves that
 * would be submitted.
 */
class TestScreen extends UICchessDailyGame {
  watched = () => this.review?.line;
  state = () => ({ ...readPgnRecord(this.game.answer), canMove: this.game.canMove });
}

// The second row gives black to the player, so the side to move turns from w to b and he may move
// at once. In the last row he has red but the book says b: that stays, and he has to wait for the
// computer. The moves stay empty even where the book holds I1-I2.
it.each([
  [`[FEN "${ROOKS} w"]↵1. I1-I2`, 1, `${ROOKS} w`, true],
  [`[FEN "${ROOKS} w"]`, 0, `${ROOKS} b`, true],
  [`[FEN "${ROOKS} w"]↵1. I1-I2 ; unended`, 1, `${ROOKS} w`, true],
  ['', 0, `${OPENING} b - - 0 1`, true],
  [`[FEN "${ROOKS} b"]`, 1, `${ROOKS} b`, false],
])('starts the book %j for colour %i from its position alone', (chessBook, playerColor, fen, canMove) => {
  new TestTable(GameKind.cchess);
  const screen = new TestScreen();
  screen.begin({ questionId: 7, useDate: '', showName: '', chessBook, playerColor });
  onTestFinished(() => screen.end());
  expect(screen.state()).toMatchObject({ fen, moves: [], canMove });
});

// The book is empty here, so the expected start can come only from the submitted answer.
it('watches an answer whose lines are marked from its own position', () => {
  new TestTable(GameKind.cchess);
  const screen = new TestScreen();
  const submitAnswer = `[Game "Chinese Chess"]↵[FEN "${ROOKS} w"]↵1. I1-I2`;
  screen.begin({ questionId: 7, useDate: '', showName: '', chessBook: '', playerColor: 1, isOb: true, submitAnswer });
  onTestFinished(() => screen.end());
  expect(screen.watched()).toMatchObject({ start: `${ROOKS} w`, moves: ['I1-I2'] });
});
