/*
 * The evaluator is held to exact scores, first with the window shut to leave material alone, then
 * for small positions worked out by hand and crowded ones with fixed totals. The search is asked
 * for single moves and then plays whole games. There the game object supplies the legal moves and
 * the result, while the search gets the start and the growing list of move texts.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '../opponent.ts';
import { FCKEval } from './evaluation/evaluator.ts';
import { FCKGame } from './game.ts';
import { DEFAULT_POSITION } from './model.ts';
import { checkersOpponent } from './search.ts';

function score(fen: string, alpha = -1e6): number {
  const { position, playerColor } = FCKGame.start({ fen });
  return new FCKEval(position).evalboard(playerColor, alpha, 1e6);
}

it.each([
  ['W:K1,K2,K3,K4:BK50', 12000],
  ['W:W31,32:B1', 300],
  ['B:W31,32:B1', -330],
  ['W:K1,31,32,33:BK50', 3000],
  ['W:K1,31:BK50', 1000 / 128],
])('gives only the material of %s far outside the window', (fen, material) => {
  // Exact equality works for fractions here, as 1000 / 128 is 7.8125, which binary holds without
  // rounding.
  expect(score(fen, 100_000)).toBe(material);
});

it('scores the start by the running count of safe steps alone', () => {
  expect(score(DEFAULT_POSITION)).toBe(6 * (7 - 26));
});

it('scores a race of two men term by term', () => {
  // White crowns at ply 1 with 3 squares; black at ply 4 with 6. Each has a free run on both flanks.
  const field = 7 * (3 - 6) + 1300 - 1195;
  const men = 30 + (40 + 16) + 20 - (4 + (40 + 14) + 20);
  const mobility = 6 * (-22 - -12);
  // The parts are 84 + 28 - 60 - 45, which makes 7.
  expect(score('W:W8:B38')).toBe(field + men + mobility - 45);
});

// Between them these positions meet every pattern, formation and mobility rule.
it.each([
  ['B:W10,16,18,22,25,27,28,29,35,38,40,44,45,48,50:B1,4,7,8,9,11,13,15,17,23,30,31,32,33,41', -864.5],
  ['B:W19,27,28,31,32,33,36,37,38,40,45,46,47:B5,6,11,12,14,17,23,29,30,35,41,42', 255.75],
  ['W:W6,32,K47,48:B8,12,K30,36,K44', -1125.5],
  ['B:WK1,6,K11,K13,K14,17,K18,23,26,28,30,K32,35,43,44,49:BK3,K7,9,15,K22,24,27,31,34,K38,40', -4678.75],
  ['W:W7,9,12,18,22,23,27,30,33,37,38,43,49,50:B2,8,14,19,24,25,26,29,31,41,45', 3090],
  ['W:W23,25,35,K38,K39,41,K44,K45,46,47,49,50:B3,6,10,12,13,14,K16,17,20,21,K22,24,26,27,34,K37', -1204],
  ['B:W12,23,25,31,32,33,37,40,43,44,46,48:B4,5,6,7,8,14,15,20,21,22,26,28,30,35', 1954.75],
  ['B:W6,7,21,26,31,32,33,35,36,47,50:B1,2,12,19,37,38,41,43', -1140.5],
  ['B:W8,11,20,25,K26,K30,33,35,37,39,42,45,47,48,49:B2,3,6,15,K16,17,21,23,36,40,43,44', -2726.5],
  ['W:W28,K48:BK18,37,42', -13.90625],
  ['W:W9,23,24,29,31,33,34,37,38,39,43,44,45,46,K47,50:BK1,2,8,10,K13,14,17,19,20,K26,27,K30,K35,K36', -4481.375],
])('scores %s as %d', (fen, value) => expect(score(fen)).toBe(value));

it('scores a position alike when the board is turned and the colours exchanged', () => {
  const white = [24, 27, 28, 32, 33, 35, 37, 38, 40, 43, 45, 48];
  const black = [3, 6, 8, 12, 13, 14, 16, 18, 21, 23, 25, 26];
  // Turning the board sends square n to 51 - n, so the king on 46 lands on 5. The side to move
  // changes too, because the score is given from its point of view.
  const turned = (squares: number[]) => squares.map((square) => 51 - square);
  expect(score(`B:W${turned(black)}:BK5,${turned(white)}`)).toBe(score(`W:WK46,${white}:B${black}`));
});

it('gives up a man to take two, and has no text without a move', () => {
  // After 33-28 black must capture 22x33, and 38x29x20 then takes the men on 33 and 24. That is
  // three plies, just within the depth.
  expect(checkersOpponent({ fen: 'W:W33,38,42,47:B1,22,24', moves: [], depth: 3 })).toBe('33-28');
  expect(checkersOpponent({ fen: 'W:W46:B41,37', moves: [], depth: 3 })).toBe('');
});

it.each([1, 2, 3])('beats random play with legal moves (seed %i)', (seed) => {
  const random = seededRandom(seed);
  const game = FCKGame.start();
  const moves: string[] = [];
  // A side left without a move ends the loop as well, since `check_over` does not judge that case.
  for (let offered = game.getCKMoves(); offered.length > 0 && !game.check_over(); offered = game.getCKMoves()) {
    const cmd =
      moves.length % 2 === 0
        ? checkersOpponent({ fen: DEFAULT_POSITION, moves, depth: 3 })
        : (offered[Math.floor(random() * offered.length)]?.cmd ?? '');
    // `play` gives nothing for a text that is not on offer, so an illegal answer from the search
    // fails here.
    expect(game.play(cmd)).toBeDefined();
    moves.push(cmd);
  }
  // With no result from `check_over`, an odd number of moves means white moved last and black is
  // stuck. An even number gives false, and a draw gives its own text, so both fail.
  expect(game.check_over() ?? (moves.length % 2 === 1 && '1-0')).toBe('1-0');
});
