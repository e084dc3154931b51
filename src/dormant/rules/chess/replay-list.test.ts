/*
 * Builds the list from a three-move game, checks that it opens on the last node, and then that
 * undoing from step 1 picks node 0.
 */
import { expect, test } from 'vitest';
import { FCGame } from '#rules/chess/game.ts';
import { ChessPgnTree } from './replay-list.ts';

test('the list starts at its end, and a step is the move that led to it', () => {
  const game = new FCGame();
  for (const san of ['e4', 'e5', 'Nf3']) game.move(san);
  const list = new ChessPgnTree(game.moveHistory());
  const [first, , last] = list.getNodeList();
  expect([list.curStep, list.maxStep, list.currentNode]).toEqual([2, 3, last]);
  list.undoMoveOne(1);
  expect(list.currentNode).toBe(first);
});
