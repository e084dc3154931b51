/*
 * Turns activity records into what a view shows: a prize's skin, the progress and claim state of a
 * task, a product's stock, and the fault that keeps a list from being drawn. Prizes are read
 * through `prizesOf`, so a task without a prize list counts as one with an empty list. Nothing
 * here keeps state or changes its arguments.
 */
import { ComSystemFun } from '#core/text/names.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import {
  type ActivityDay,
  type ActivityProduct,
  type ActivityTask,
  type DayTask,
  TaskKind,
  type TaskPrize,
} from '#protocol/replies/events.ts';

// The rules that every view applies to an activity's records.

export function prizesOf(task: ActivityTask): readonly TaskPrize[] {
  return task.activityTaskPrizeVOS ?? [];
}

export function skinOf({ icon, prizeType }: TaskPrize): string {
  return ComSystemFun.getRewardSkinByPrizeType(icon, prizeType);
}

/**
 * With 7 done of 5 needed the progress is capped at `(5/5)`. One received prize makes the whole
 * task collected, which ends `claimable`.
 */
function standing(prizes: readonly TaskPrize[], done = 0, needed = 0) {
  const collected = prizes.some(({ receiveStatus }) => receiveStatus);
  return { progress: `(${Math.min(done, needed)}/${needed})`, collected, claimable: done >= needed && !collected };
}

/** A day task pays only its first prize. */
export function standingOfDay(task: DayTask) {
  const prizes = prizesOf(task).slice(0, 1);
  return task.taskTypeOf === TaskKind.games
    ? standing(prizes, task.userGames, task.games)
    : standing(prizes, task.userLogins, task.logins);
}

export function standingOfCumulative(task: ActivityTask) {
  return standing(prizesOf(task), task.userLogins, task.logins);
}

export const hasCollected = (tasks: readonly ActivityTask[] | undefined | null, prizeId: Id): boolean =>
  !!tasks?.some((task) => prizesOf(task).some((prize) => prize.prizeId === prizeId && prize.receiveStatus));

/**
 * Gives new tasks and leaves the old ones as they were; a prize with another id stays the same
 * object.
 */
export function withCollected<Task extends ActivityTask>(tasks: readonly Task[], prizeId: Id): Task[] {
  const mark = (prize: TaskPrize) => (prize.prizeId === prizeId ? { ...prize, receiveStatus: 1 } : prize);
  return tasks.map((task) => ({ ...task, activityTaskPrizeVOS: prizesOf(task).map(mark) }));
}

export function stockOf({ exchangeQuantity, maxExchangeQuantity: limit }: ActivityProduct) {
  return { soldOut: exchangeQuantity >= limit, count: `${Math.min(exchangeQuantity, limit)}/${limit}` };
}

/** Why a day cannot be drawn, if so. */
export function faultOfDay(day: Partial<ActivityDay> | null): string | undefined {
  // The checks go from the outer record inwards and the first fault wins, so `tasks[0]` is known
  // to exist when its logins are read.
  if (!day) return '每日签到列表数据缺失';
  const tasks = day.activityEveryTaskDataVOs ?? [];
  if (!tasks[0]) return '用户每日任务数据缺失';
  // Tested by type because 0 logins is a valid count, while a day number of 0 counts as missing.
  if (typeof tasks[0].userLogins !== 'number') return '用户登陆数未设置';
  if (!day.currentDay) return '当前第几天未设置';
  if (!day.totalDays) return '活动总天数未设置';
  const bare = tasks.findIndex((task) => !prizesOf(task)[0]);
  return bare < 0 ? undefined : `每日签到第${bare + 1}项奖励未设置`;
}

/**
 * Null is a fault, but an empty list is not.
 */
export function faultOfCumulative(tasks: readonly ActivityTask[] | null): string | undefined {
  if (!tasks) return '累计签到列表数据缺失';
  return tasks.some((task) => !prizesOf(task)[0]) ? '累计签到奖励缺失' : undefined;
}
