/*
 * Checks which text, status and winner come out of a stored result, for several kinds of game and
 * for a game with one player.
 */
import { expect, it } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { resultOf } from './result.ts';

const { Black, White } = ServerColor;
const pp = [{ c: Black }, { c: White }];

// The server's words in rh count where rs is filled but not understood, as with "void"; an empty
// rs stays 未知 whatever rh says.
it.each([
  [GameKind.cchess, '1-0', '', '红胜', 'win', White],
  [GameKind.cchess, '0-1', '', '黑胜', 'win', Black],
  [GameKind.gobang, '1-0', '', '白胜', 'win', White],
  [GameKind.sudoku, '0-1', '', '蓝胜', 'win', Black],
  [GameKind.chess, '1/2-1/2', '', '平局', 'peace', undefined],
  [GameKind.chess, '0-0', '双负', '双负', 'other', undefined],
  [GameKind.checkers, '*', '', '未知', 'other', undefined],
  [GameKind.checkers, '', '白胜', '未知', 'other', undefined],
  [GameKind.go, '= W+R', '', '白中盘胜', 'win', White],
  [GameKind.go, 'b+2', '', '黑胜利2子', 'win', Black],
  [GameKind.go, '0', '', '平局', 'peace', undefined],
  [GameKind.go, 'void', '无效', '无效', 'other', undefined],
] as const)('kind %i reads "%s" (%s) as %s', (kind, rs, rh, text, status, winner) => {
  // toEqual treats an undefined winner like a missing one.
  expect(resultOf(kind, { rs, rh, pp })).toEqual({ text, status, winner });
});

it("gives a lone player's result in the server's words", () => {
  const game = { rs: '1/2-1/2', rh: '完成', pp: pp.slice(1) };
  // The lone player's draw score is overruled and counts as a win.
  expect(resultOf(GameKind.sudoku, game)).toEqual({ text: '完成', status: 'win' });
});
