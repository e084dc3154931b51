// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { DUser } from '#core/user.ts';
import { GameGt } from '#protocol/kinds.ts';
import { type GameRow, VOID_TAG } from '#protocol/replies/game-lists.ts';
import { twoLadderRecords } from './record-view.ts';

/**
 * The two ladders have different fields with different texts in the players below, so an expected
 * level also tells which ladder was read.
 */
const reader = twoLadderRecords({
  ability: 'cnChessRank',
  points: 'cnchessPositionRank',
  lightWon: '红胜',
  unlisted: undefined,
});
const rival = { playerId: 'rival', result: '胜', cnChessRank: '业9-1', cnchessPositionRank: '汉王' };
const me = { playerId: 'me', result: '负', cnChessRank: '业1-1', cnchessPositionRank: '白衣' };

// Levels stand in the order drawn, the reverse of `pp`. A ranked game with a single player is a
// bye: it counts as won although his own result says "负", and it shows the points level rather
// than the ability.
test.each<[Partial<GameRow>, string | undefined, string[]]>([
  [{ gt: GameGt.RANK }, '负', ['业1-1', '业9-1']],
  [{ gt: GameGt.FAST, pp: [me, rival] }, '负', ['汉王', '白衣']],
  [{ gt: GameGt.MATCH, rh: '平局' }, '和', ['业1-1', '业9-1']],
  [{ rh: '双方缺席' }, '双负', ['白衣', '汉王']],
  [{ rh: '平局', tg: VOID_TAG }, '无效', ['白衣', '汉王']],
  [{ gt: GameGt.RANK, pp: [me] }, '胜', ['白衣']],
  [{ pp: [] }, undefined, []],
  [{ pp: undefined }, undefined, []],
])('history row %# has its badge and levels', (fields, badge, levels) => {
  DUser.playerId = 'me';
  // The case's fields come last, so they can replace the two players, even with undefined.
  const view = reader.history({ id: '1', crt: 0, on: 0, rn: 0, pp: [rival, me], ...fields });
  expect([view.badge?.text, view.sides.map(({ detail }) => detail)]).toEqual([badge, levels]);
});
