// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { DUser } from '#core/user.ts';
import { GameGt } from '#protocol/kinds.ts';
import { type GameRow, SPEED_ROW, VOID_TAG } from '#protocol/replies/game-lists.ts';
import { scoreText } from './player-card.tsx';
import { SUDOKU_RECORDS } from './records.ts';

/**
 * The default pair is [me, rival] and the view reverses it, so the rival's detail comes first: 0,
 * as no count is given, then 12.
 */
const me = { playerId: 'me', result: '负', score: -30, correctCount: 12, color: 0 };
const rival = { playerId: 'rival', result: '胜', score: 30, color: 1 };
/**
 * A row counts as a speed game only with SPEED_ROW and a single seat, so this replaces the pair.
 * 3700 seconds are 1 hour, 1 minute and 40 seconds.
 */
const speed = (figures: object) => ({ mode: SPEED_ROW, pp: [{ ...me, ...figures }] });

test.each<[Partial<GameRow>, string, string[], number | undefined]>([
  [{ gt: GameGt.GOLD }, '负', ['正确数:0', '正确数:12'], -30],
  [{ gt: GameGt.FRIEND, pp: [rival, { ...me, score: 0 }], rh: '平局' }, '和', ['正确数:12', '正确数:0'], 0],
  [{ gt: GameGt.FAST, tg: VOID_TAG }, '无效', ['正确数:0', '正确数:12'], undefined],
  [{ gt: GameGt.GOLD, pp: [me] }, '胜', ['正确数:12'], undefined],
  [speed({ rt: 'complete', playTime: 3700 }), '胜', ['完成 耗时01:01:40'], undefined],
  [speed({ rt: 'abandon' }), '负', ['放弃 耗时未知'], undefined],
])('history row %# has its badge, lines and coins', (fields, badge, lines, coins) => {
  // The reader finds the player's own seat, and with it the coins, by this id.
  DUser.playerId = 'me';
  const view = SUDOKU_RECORDS.history({ id: '1', crt: 0, on: 0, rn: 0, pp: [me, rival], ...fields });
  expect([view.badge?.text, view.sides.map(({ detail }) => detail), view.coins]).toEqual([badge, lines, coins]);
});

test('the card names the next threshold only strictly between two, or below the first', () => {
  // 200 and 0 sit on a threshold and 12000 is past the last, so they stand alone.
  const texts = ['350', '200', '0', '12000', '-50'].map((score) => scoreText(score, [0, 200, 500]));
  expect(texts).toEqual(['350/500', '200', '0', '12000', '-50/200']);
});
