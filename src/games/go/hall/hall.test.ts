// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { DRAWN_COLOR, ServerColor } from '#protocol/game.ts';
import { Screen } from '#ui/screen.ts';
import { BoardRuleChoice } from './board-rule.tsx';
import { CaptureContest, countdownText } from './capture-contest.ts';

// Rows and stones are separate numbers. Row 4 is the last that fits 9 lines and row 5 the last for
// 13, so the cases stand on both sides of the limit; the last one shows a row dropped although it
// would fit.
it.each([
  { keeps: true, row: 4, size: 9, ha: 4 },
  { keeps: true, row: 5, size: 9, ha: 0 },
  { keeps: true, row: 5, size: 13, ha: 5 },
  { keeps: false, row: 4, size: 13, ha: 0 },
] as const)('has $ha stones after row $row and $size lines (keeping: $keeps)', ({ keeps, row, size, ha }) => {
  const choice = new BoardRuleChoice(keeps);
  choice.chooseColor(ServerColor.Black);
  choice.handicapIdx = row;
  choice.chooseSize(size);
  // A handicap row has as much `km` as stones, so 4 stones give 4, while the row without stones
  // has 7.5.
  expect(choice.rule).toEqual({ bs: size, c: ServerColor.Black, ha, km: ha || 7.5 });
  choice.chooseColor(DRAWN_COLOR);
  expect(choice.rule.ha).toBe(0);
});

it('words the wait for capture go', () => {
  expect([90_061, 3600, 59].map(countdownText)).toEqual(['1天1小时1分钟1秒', '1小时0秒', '59秒']);
});

it('keeps capture go shut until its seconds have come and run out', async () => {
  class Hall extends Screen {
    render() {
      return null;
    }
  }
  // The clock is replaced before the hall and its timer exist, so that no real timer is started.
  vi.useFakeTimers();
  const hall = new Hall();
  onTestFinished(() => {
    hall.release();
    vi.useRealTimers();
  });
  vi.spyOn(LHttpAPI, 'reqGoCaptureSeconds').mockResolvedValue({ ok: true, data: 2, reply: { code: 1, result: 2 } });
  const contest = new CaptureContest(hall);
  contest.start();
  void contest.ask();
  const shown = [];
  // The first step of half a second puts the later looks at 1.5, 2.5 and 3.5 seconds, midway
  // between ticks.
  for (const ms of [500, 1000, 1000, 1000]) {
    await vi.advanceTimersByTimeAsync(ms);
    shown.push(contest.countdown);
  }
  expect(shown).toEqual(['99天99小时99分钟', '2秒', '1秒', undefined]);
});
