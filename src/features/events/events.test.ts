// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { type DayTask, RewardType, TaskKind } from '#protocol/replies/events.ts';
import { UIWorkSign } from './activity-hosts.tsx';
import { UIComSignDay } from './sign-day.tsx';
import { Spin } from './spin.ts';
import { faultOfDay, standingOfCumulative, standingOfDay } from './tasks.ts';

/**
 * Uncollected unless told otherwise, since a receiveStatus of 0 is falsy and 1 marks the prize as
 * taken.
 */
const prize = (receiveStatus = 0) => ({
  prizeId: 1,
  prizeName: '金币',
  prizeQuantity: 1,
  prizeType: RewardType.goldCoin,
  icon: '',
  receiveStatus,
});
const TASK: DayTask = {
  taskId: 1,
  taskTypeOf: TaskKind.login,
  logins: 1,
  userLogins: 0,
  activityTaskPrizeVOS: [prize()],
};
/**
 * Day 9 of 7 puts the activity past its end, which the last test relies on.
 */
const DAY = { activityId: 1, currentDay: 9, totalDays: 7, activityEveryTaskDataVOs: [TASK] };

it.each([50, 70, 1000])('the light rests on the drawn slot after 7.5 to 11 s, with a call every %i ms', (gap) => {
  // Slot 3 is among the targets, so a spin that ends where it began is covered too.
  for (let slot = 0; slot < 8; slot++) {
    const spin = new Spin(3, slot);
    let elapsed = 0;
    // The cap of 60 s makes a spin that never ends fail the checks below instead of hanging the
    // test.
    while (!spin.ended && elapsed < 60_000) {
      elapsed += gap;
      spin.advanceTo(elapsed);
    }
    expect(spin.currentNum).toBe(slot);
    expect(elapsed).toBeGreaterThanOrEqual(7500);
    // The end is noticed only at a call, so it may be seen up to one gap late: below 12 s with
    // calls every 1000 ms.
    expect(elapsed).toBeLessThan(11_000 + gap);
  }
});

it('a task shows no more done than needed, and a choice is collected by any of its prizes', () => {
  expect(standingOfDay({ ...TASK, taskTypeOf: TaskKind.games, games: 3, userGames: 5 })).toEqual({
    progress: '(3/3)',
    collected: false,
    claimable: true,
  });
  expect(standingOfCumulative({ ...TASK, userLogins: 1, activityTaskPrizeVOS: [prize(), prize(1)] })).toMatchObject({
    collected: true,
    claimable: false,
  });
});

it.each([
  [[TASK], undefined],
  [[], '用户每日任务数据缺失'],
  [[{ ...TASK, userLogins: undefined }], '用户登陆数未设置'],
  [[TASK, { ...TASK, activityTaskPrizeVOS: [] }], '每日签到第2项奖励未设置'],
])('day data is checked, and no logins is not missing logins (%#)', (activityEveryTaskDataVOs, fault) => {
  // Zero logins pass while undefined ones are a fault, and the second task's fault is reported as
  // item 2, counted from one.
  expect(faultOfDay({ ...DAY, activityEveryTaskDataVOs })).toBe(fault);
});

it('past its end an activity shows its last day, whatever tab is tapped', async () => {
  const asked = vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result: DAY }));
  onTestFinished(() => asked.mockRestore());
  const host = new UIWorkSign();
  vi.spyOn(host, 'data', 'get').mockReturnValue(1);
  const days = new UIComSignDay(host);
  days.onLoadCompleted();
  await vi.waitFor(() => expect(days.selected).toBe(7));
  days.onClickTitle(3);
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(4));
  // The first request names no day. Its answer is past the end, so day 7 is asked for; the tap on
  // 3 goes out as well and is again followed by 7.
  expect(asked.mock.calls.map(([, query]) => query?.replace('activityId=1', ''))).toEqual([
    '',
    '&day=7',
    '&day=3',
    '&day=7',
  ]);
  expect(days.selected).toBe(7);
  // The day on show is asked for again only while another is on its way.
  for (const day of [7, 3, 7]) days.onClickTitle(day);
  // The first tap on 7 sends nothing, as 7 is both shown and last asked for. Then 3 goes out, and
  // 7 again because 3 is now pending: four calls plus two.
  expect(asked).toHaveBeenCalledTimes(6);
});
