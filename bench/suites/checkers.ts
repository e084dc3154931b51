/*
 * Measures the checkers rules and search. It yields a perft count, then reply times for three
 * levels on fixed middle games, then the top level on boards with kings, and last the score of a
 * match between the top and the simple level. Apart from the match, each position starts a fresh
 * game from its text.
 */
import { FCKGame } from '#rules/checkers/game.ts';
import { CheckersAILevel } from '#rules/checkers/model.ts';
import { aiPlay } from '#rules/checkers/search.ts';
import { perft } from '#rules/checkers/testing/perft.ts';
import { type Figure, matchFigure, perftFigures, replyFigures } from '../frame.ts';

const { Level_Simple, Level_Middle, Level_Super } = CheckersAILevel;
const MIDDLE_GAMES = [
  'W:W27,28,32,33,34,35,36,37,38,39,40,42,43,45,47,48:B2,3,4,6,8,9,11,12,13,14,15,16,18,19,23,24',
  'B:W25,27,28,30,32,33,34,35,37,38,48:B3,12,13,14,16,18,19,21,23,24,26',
  'W:W31,33,36,38,39,41,42,43,44,46,47,49,50:B1,2,4,5,7,8,9,10,12,13,15,16,20',
  'W:W32,34,37,38,40,43,45,48:B3,7,9,12,13,14,16,20',
  'B:W28,33,36,39,42,44:B6,8,13,15,17,19',
];
const WITH_KINGS = ['W:K48,35,36,44,45:BK3,6,7,15,16', 'B:K47,K49,35,45:BK2,K4,6,16', 'W:K47,K48,K50:BK1,K3,15'];

export const perfts = {
  checkers: (depth: number, fen?: string) => perft(FCKGame.start({ fen }), depth),
  checkers64: (depth: number, fen?: string) => perft(FCKGame.start({ fen, is64: true }), depth),
};

function playGame(topSide: number): number {
  const game = FCKGame.start();
  // Only a draw ends the loop here. A side that cannot play has lost, which shows below as a
  // refused move: the top side scores 0 if it was to move, otherwise 1.
  while (game.check_over() !== '1/2-1/2') {
    const topToMove = game.playerColor === topSide;
    if (!game.play(aiPlay(game, topToMove ? Level_Super : Level_Simple))) return topToMove ? 0 : 1;
  }
  return 0.5;
}

export function* figures(): Iterable<Figure> {
  yield* perftFigures(perfts.checkers, 8, 2000);
  // Takes the level first, so that one function serves both sets of positions.
  const reply = (level: number) => (fen: string) => aiPlay(FCKGame.start({ fen }), level);
  for (const level of [Level_Simple, Level_Middle, Level_Super]) {
    yield* replyFigures(`level ${level}`, MIDDLE_GAMES, reply(level), 3000);
  }
  yield* replyFigures(`level ${Level_Super}, with kings`, WITH_KINGS, reply(Level_Super), 3000);
  yield matchFigure(2, playGame);
}
