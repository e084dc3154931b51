/*
 * Times, for each online game, how soon a tap shows as a selection or as a move. One side's moves
 * are tapped by the finger and timed; the other side's are made by the bout and are not. Both
 * sides must be in step before the next move, so that a late change from the last one is not taken
 * for an answer.
 */
import { seededRandom } from '#rules/opponent.ts';
import { test } from '../../e2e/fixtures.ts';
import { Bout } from '../../e2e/support/network/bout.ts';
import { ONLINE_GAMES } from '../../e2e/support/network/games.ts';
import { median, print } from '../frame.ts';
import { Finger } from './support/finger.ts';
import { floorPlus } from './support/floor.ts';

const MOVES = 18;
/**
 * The stopwatch tries the answers in the order written, so when a tap changes both, it counts as a
 * move.
 */
const ON_BOARD = { move: '[data-at], [data-pending]', selection: '[data-selected], [data-cursor]' };
const IN_CELLS = { move: '[data-name^="cell_"]', selection: '[data-name^="cell_"][aria-pressed="true"]' };

for (const game of ONLINE_GAMES) {
  test(game.name, async ({ browser, server, stage }) => {
    // These moves are online ones, which wait for the server.
    const budgets = { selection: await floorPlus(browser, 'lift', 1), move: await floorPlus(browser, 'lift', 2) };
    const bout = await Bout.open(game, server, stage, seededRandom(1));
    const [mine] = bout.sides;
    await Promise.all(bout.sides.map((side) => bout.search(side)));
    await bout.expectInStep();
    const finger = await Finger.on(mine.player);
    finger.answers = game.name === 'sudoku' ? IN_CELLS : ON_BOARD;
    // Counts the moves of both sides, so fewer than eighteen are timed.
    for (let move = 0; move < MOVES; move++) {
      if (bout.mover === mine) await bout.tapMove(mine, finger);
      else await bout.move();
      await bout.expectInStep();
    }
    for (const [answer, budget] of Object.entries(budgets)) {
      const times = finger.times(answer);
      print({ what: `${game.name}: median tap to ${answer}`, value: median(times), unit: 'ms', budget });
      print({ what: `${game.name}: worst tap to ${answer}`, value: Math.max(...times), unit: 'ms' });
    }
  });
}
