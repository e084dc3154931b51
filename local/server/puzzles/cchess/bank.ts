/*
 * Builds the bank of Chinese chess puzzles from its table, with each row's books written from its
 * start and its line.
 */
import { writeBook } from '#rules/pgn/writer.ts';
import { movesOfAnswer } from '../answer.ts';
import { bankOf } from '../table.ts';
import { judgeCChess } from './judge.ts';
import table from './table.json' with { type: 'json' };

const GAME_TAG = 'Chinese Chess';

export const cchessBank = bankOf(table, ({ title, player, start, line }, mode) => ({
  title,
  // A level's line serves its hints; a daily puzzle's stays here.
  fields: { playerColor: player, chessBook: writeBook(GAME_TAG, start, mode === 'level' ? line : []) },
  solution: writeBook(GAME_TAG, start, line),
  moves: Math.ceil(line.length / 2),
  // Whatever position the answer names, its moves are played from `start`.
  judge: (answer) => judgeCChess(start, movesOfAnswer(answer)),
}));
