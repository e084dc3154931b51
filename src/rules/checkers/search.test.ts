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
  expect(score('W:W8:B38')).toBe(field + men + mobility - 45);
});

it('scores a position alike when the board is turned and the colours exchanged', () => {
  const white = [24, 27, 28, 32, 33, 35, 37, 38, 40, 43, 45, 48];
  const black = [3, 6, 8, 12, 13, 14, 16, 18, 21, 23, 25, 26];
  const turned = (squares: number[]) => squares.map((square) => 51 - square);
  expect(score(`B:W${turned(black)}:BK5,${turned(white)}`)).toBe(score(`W:WK46,${white}:B${black}`));
});

it('gives up a man to take two, and has no text without a move', () => {
  expect(checkersOpponent({ fen: 'W:W33,38,42,47:B1,22,24', moves: [], depth: 3 })).toBe('33-28');
  expect(checkersOpponent({ fen: 'W:W46:B41,37', moves: [], depth: 3 })).toBe('');
});

it.each([1, 2, 3])('beats random play with legal moves (seed %i)', (seed) => {
  const random = seededRandom(seed);
  const game = FCKGame.start();
  const moves: string[] = [];
  for (let offered = game.getCKMoves(); offered.length > 0 && !game.check_over(); offered = game.getCKMoves()) {
    const cmd =
      moves.length % 2 === 0
        ? checkersOpponent({ fen: DEFAULT_POSITION, moves, depth: 3 })
        : (offered[Math.floor(random() * offered.length)]?.cmd ?? '');
    expect(game.play(cmd)).toBeDefined();
    moves.push(cmd);
  }
  expect(game.check_over() ?? (moves.length % 2 === 1 && '1-0')).toBe('1-0');
});
