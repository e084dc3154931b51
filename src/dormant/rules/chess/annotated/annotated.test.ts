/*
 * Checks how annotated games are read and written: move texts are matched against one crafted
 * position, the children of a tree are verified there, and game texts go through the scanner into
 * the writer. The matching and tree tests share that position.
 */
import { expect, test } from 'vitest';
import { FCGame } from '#rules/chess/game.ts';
import { ChessPGNNode } from '#rules/chess/replay.ts';
import { testPosition } from '../testing/position.ts';
import { moveToUCIString, stringToMove } from './move-match.ts';
import { ChessPgnScanner, ChessPgnText, ChessPgnTokenType } from './tokens.ts';
import { ChessPgnTree, verifyChildren } from './tree.ts';

/**
 * Black is to move: both knights reach d7, the b2 pawn can promote, the c5 pawn can advance or
 * capture, and both castlings are open.
 */
const pos = testPosition(new FCGame('r3k2r/8/1n3n2/2p5/3P4/8/1p6/4K3 b kq - 0 1').position);

test.each([
  ['O-O', 'e8h8'],
  ['0-0-0+', 'e8a8'],
  ['b1=Q+', 'b2b1q'],
  ['cxd4', 'c5d4'],
  ['Nbd7', 'b6d7'],
  ['a8-a1', 'a8a1'],
  ['Nd7', null],
  ['Kh8', null],
  ['b1', null],
  ['?!', null],
])('%s names %s', (text, expected) => {
  // Nd7 fits two knights, b1 lacks its promotion letter, and `?!` gives no square at all, so it
  // fits both moves of the c5 pawn.
  const move = stringToMove(pos, text);
  expect(move && moveToUCIString(move)).toBe(expected);
});

test('verification drops impossible children and keeps the order', () => {
  const tree = new ChessPgnTree(pos, () => new Date(2024, 2, 5));
  for (const moveStr of ['b1=Q', 'e4', '--']) tree.rootNode.addChild(Object.assign(new ChessPGNNode(), { moveStr }));
  // The first pass drops e4, which Black cannot play; the second finds nothing left to drop.
  expect([verifyChildren(tree.rootNode, pos), verifyChildren(tree.rootNode, pos)]).toEqual([true, false]);
  // The queen is type 5, b2 is square 9 and b1 is square 1; the null move packs to 0.
  expect(tree.rootNode.children.map(({ moveNum }) => moveNum)).toEqual([(5 << 12) | (9 << 6) | 1, 0]);
  expect(tree.variations()).toHaveLength(1);
  tree.reset(pos);
  expect([tree.variations(), tree.date]).toEqual([[], '2024.03.05']);
});

function rewrite(text: string): string {
  const scanner = new ChessPgnScanner(text);
  const writer = new ChessPgnText();
  for (let next = scanner.nextToken(); next.type !== ChessPgnTokenType.EOF; next = scanner.nextToken())
    writer.processToken(null, next.type, next.token);
  return writer.getPgnString();
}

test('the writer gives back what the scanner read, in lines under 80', () => {
  const game = '[Event "A \\"b\\""]\n\n1. e4 {good} e5 $1 *\n\n';
  // The `%` line is removed and the unclosed comment ends the scan, so neither leaves a trace.
  expect(rewrite(`%skipped\n${game}{never closed`)).toBe(game);
  // Twenty-six moves take 26 * 3 - 1 = 77 characters; one more would make 80, so four are left for
  // the second line.
  expect(
    rewrite('e4 '.repeat(30))
      .trim()
      .split('\n')
      .map((line) => line.length),
  ).toEqual([77, 11]);
});
