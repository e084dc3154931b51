/*
 * Holds the Go opponent and its scoring to the rules and to sensible play. The fast Field is
 * compared with GoGame move by move, while the opponent, the area count and the estimate run on
 * drawn boards or from an empty one. Seeds and a clock fixed at 0 make the runs repeatable.
 */
import { expect, test } from 'vitest';
import { seededRandom } from '../../opponent.ts';
import { colorToSign, NO_POINT } from '../../stones/model.ts';
import { FGoBoard } from '../board.ts';
import { GoGame } from '../game.ts';
import { GoColor } from '../model.ts';
import { Field } from './field.ts';
import { chooseGoMove } from './opponent.ts';
import { countArea, estimate, resultText } from './score.ts';

/**
 * Rows run from the top, separated by spaces.
 */
const drawn = (rows: string) => new FGoBoard(rows.split(' ').map((row) => [...row].map((at) => 'O.X'.indexOf(at) - 1)));

function blackMove(rows: string, seed: number) {
  const board = drawn(rows);
  const env = { random: seededRandom(seed), now: () => 0 };
  const { x, y } = chooseGoMove({ board, color: GoColor.BLACK, komi: 0, level: 3 }, env);
  // A point off the board has no name, which is read here as a pass.
  return board.stringifyVertex([x, y]) || 'pass';
}

test('the fast field agrees with the rules through a random game', () => {
  const random = seededRandom(7);
  const game = new GoGame(7, 0);
  const field = new Field(7);
  for (let move = 0; move < 400; move++) {
    const color = game.toMove;
    const legal = field.points.filter((at) => field.isLegal(at, colorToSign(color)));
    expect(legal).toEqual(field.points.filter((at) => game.allows({ pt: field.pointOf(at), color })));
    // With no legal point the index finds nothing, and the game records a pass.
    const at = legal[Math.floor(random() * legal.length)];
    game.play({ pt: at ? field.pointOf(at) : NO_POINT, color });
    // Index 0 lies on the rim, so a legal point is truthy. Field has no pass of its own, which is
    // why the ko is otherwise cleared by hand.
    if (at) field.play(at, colorToSign(color));
    else field.ko = 0;
    expect(field.points.map((point) => field.colorAt(point))).toEqual(game.board.signMap.flat());
  }
});

test.each([
  ['captures', '....... ..XX... .XOO... ..XX... ....... ....O.. .......', 'E5'],
  ['saves its stones', '....... ..OO... .OXX... ..OO... ....... ....X.. .......', 'E5'],
  ['keeps its eyes and passes', '.XXOO.O XXXOOOO .XXOO.O XXXOOOO XXXOOOO XXXOOOO XXXOOOO', 'pass'],
  ['leaves finished territory alone', '..XO... ..XO... ..XO... XXXOOOO ..XO... ..XO... ..XO...', 'pass'],
])('the opponent %s', (_, rows, move) => {
  // The choice must not hang on the seed, so three of them have to agree.
  expect([1, 2, 3].map((seed) => blackMove(rows, seed))).toEqual([move, move, move]);
});

test.each([
  ['dead stones go to their captor', '...XO.. .O.XO.. ...XO.. XXXXOOO ...XO.. ...XO.X ...XO..', 28, 21, 'W+0.25'],
  ['a neutral point is shared', '..X.O.. ..XXO.. ...XO.. XXXXOOO ...XO.. ...XO.. ...XO..', 27.5, 21.5, 'W+0.75'],
  ['a group with one eye is dead', '.OOX... OOOX... XXXX... ....... XXXXXXX OOOOOOO .O.O.O.', 35, 14, 'B+6.75'],
])('counting: %s', (_, rows, black, white, result) => {
  const score = countArea(drawn(rows), GoColor.BLACK);
  // The result is half the margin after komi: 28 - 21 - 7.5 is -0.5, hence W+0.25.
  expect([score.black, score.white, resultText(score, 7.5)]).toEqual([black, white, result]);
});

test('the estimate gives open ground to the side that stands around it', () => {
  const { owners } = estimate(drawn('....... ..X.O.. ..X.O.. ..X.O.. ..X.O.. ..X.O.. .......'), GoColor.BLACK);
  // The two ends of row 3, each behind one of the facing walls.
  expect([owners[3 * 7], owners[3 * 7 + 6]]).toEqual([1, -1]);
});

test.each([1, 2, 3])('the opponent opens in the corners and then on the sides (seed %i)', (seed) => {
  const game = new GoGame(19, 0);
  const env = { random: seededRandom(seed), now: () => 0 };
  for (let move = 0; move < 10; move++) {
    const color = game.toMove;
    const pt = chooseGoMove({ board: game.board, color, komi: 7.5, level: 1, last: game.plays.at(-1)?.pt }, env);
    const lines = [pt.x, pt.y].map((place) => Math.min(place, 18 - place) + 1);
    expect([3, 4]).toContain(Math.min(...lines));
    // Both coordinates within four lines of an edge means a corner.
    if (move < 4) expect(Math.max(...lines)).toBeLessThanOrEqual(4);
    game.play({ pt, color });
  }
});
