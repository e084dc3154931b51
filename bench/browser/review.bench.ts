/*
 * Times three ways of moving through the review of a 300-move game of go: dragging the slider,
 * jumping along it and tapping a button. The moves are made up here and handed to the server in
 * one call, after which one side resigns and opens the review. A single finger does all the
 * touching, and its laps are told apart by the answer name set before each group of touches. The
 * budgets come first, while the app is not yet open.
 */
import { pointName } from '#play/stones/position.ts';
import { playOn, readGoRecord, startBoard } from '#rules/go/replay.ts';
import { seededRandom } from '#rules/opponent.ts';
import { range } from '#rules/range.ts';
import { StoneColor } from '#rules/stones/model.ts';
import { expect, test } from '../../e2e/fixtures.ts';
import { Bout } from '../../e2e/support/network/bout.ts';
import { go } from '../../e2e/support/network/games.ts';
import { allowedGoPoints, pick } from '../../local/simulation/moves.ts';
import { median, print } from '../frame.ts';
import { boxOf, Finger } from './support/finger.ts';
import { floorPlus } from './support/floor.ts';

const MOVES = 300;
const SIZE = 19;
/** Shares of the slider's length. */
const JUMPS = [0.05, 0.95, 0.5, 0.1, 0.9, 0.3, 0.7, 0.2, 0.99];
/** From the end to the start and back, some thirty moves at a time. */
const DRAG = range(19).map((index) => 0.05 + 0.1 * Math.abs(9 - index));
const STEPS = 9;
const POSITION = '[data-at]';
/**
 * Row by row: index 20 is x 1, y 1.
 */
const POINTS = range(SIZE * SIZE).map((index) => ({ x: index % SIZE, y: Math.floor(index / SIZE) }));

/**
 * Picks each move from the points allowed on the board as the moves before it have left it, so the
 * board must be played on at every step. The fixed seed gives the same game in every run.
 */
function randomGame(): string[] {
  const random = seededRandom(1);
  let board = startBoard(readGoRecord(`(;SZ[${SIZE}])`));
  return range(MOVES).map((index) => {
    const color = index % 2 ? StoneColor.WHITE : StoneColor.BLACK;
    const pt = pick(allowedGoPoints(board, color, POINTS), random);
    board = playOn(board, [{ pt, color }]);
    return `play ${index % 2 ? 'white' : 'black'} ${pointName(pt, SIZE).toLowerCase()}`;
  });
}

test('the review of a long game of go', async ({ browser, server, stage }) => {
  // The keys are also the answer names set on the finger below, by which the last loop finds the
  // times.
  const budgets = {
    drag: await floorPlus(browser, 'drag', 1),
    jump: await floorPlus(browser, 'landing', 1),
    step: await floorPlus(browser, 'button', 1),
  };
  const bout = await Bout.open(go, server, stage, seededRandom(1));
  const [mine, theirs] = bout.sides;
  const me = mine.player;
  await Promise.all(bout.sides.map((side) => bout.search(side)));
  await bout.expectInStep();
  await server.control('game/moves', { playerId: me.playerId, moves: randomGame() });
  // Resigning before the last move has arrived would leave a shorter game to review.
  await expect(me.control('label_current_hand')).toHaveText(`第${MOVES}手`, { timeout: 120_000 });
  await bout.resign(mine);
  await me.tap('btn_review');
  // Its result would go on moving, on the same processors.
  await theirs.player.page.close();

  const finger = await Finger.on(me);
  const slider = me.control('hslider_step');
  finger.answers = { drag: POSITION };
  // The finger lands at 0.95 without being timed; the 18 moves after that, to 0.05 and back, give
  // a lap each.
  await finger.drag(slider, DRAG);
  finger.answers = { jump: POSITION };
  const { width, height } = await boxOf(slider);
  for (const share of JUMPS) await finger.press(slider, { x: width * share, y: height / 2 });
  finger.answers = { step: POSITION };
  for (let step = 0; step < STEPS; step++) await finger.tap('btn_left');
  for (const [answer, budget] of Object.entries(budgets)) {
    const times = finger.times(answer);
    print({ what: `go, ${MOVES} moves: median ${answer}`, value: median(times), unit: 'ms', budget });
    print({ what: `go, ${MOVES} moves: worst ${answer}`, value: Math.max(...times), unit: 'ms' });
  }
});
