/*
 * Derives the exam calendar from the clock alone: nothing is stored, because an id times the slot
 * length gives the start, and remainders of the id pick the rank, area, series and price.
 * `timetable` turns the present time into slot ids and maps them through `examAt`, and `stageAt`
 * then tells where one player stands with such an exam. The same id must give the same exam on
 * each call, so `examAt` reads no clock.
 */
import type { Venue } from '#protocol/replies/sudoku-exams.ts';
import { ERankType, ESudoExamLevelStage, LEVEL_LADDER, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import { range } from '#rules/range.ts';
import { MINUTE } from '../../calendar.ts';
import { beltName, danName, minutesAt } from './papers.ts';

/** An exam starts every five minutes, and its id is the number of its slot. */
const SLOT_MS = 5 * MINUTE;
export const REGISTRATION_OPENS_MS = 60 * MINUTE;
export const REGISTRATION_CLOSES_MS = 5 * MINUTE;
export const DOORS_OPEN_MS = 3 * MINUTE;
const [SLOTS_AHEAD, SLOTS_BEHIND] = [16, 12];
const SERIES = ['听雨杯', '观澜杯', '青山杯', '九宫杯', '晨光杯', '星河杯', '竹溪杯'];

const venuesOf = (firstId: number, names: string): Venue[] =>
  names.split(' ').map((name, index) => ({ orgId: firstId + index, name }));

export const VENUES: Record<ERankType, readonly Venue[]> = {
  [ERankType.WITHIN]: venuesOf(
    101,
    '枰澜数独学院考级点 听雨实验小学考级点 观澜青少年宫考级点 青山智力运动中心考级点 竹溪文化馆考级点 星河棋院考级点 晨光外国语学校数独与逻辑思维社团考级点',
  ),
  [ERankType.OUTSIDE]: venuesOf(
    201,
    '海棠华文学校考级点 南洋九宫俱乐部考级点 枫林数独之家考级点 远帆国际学校考级点 枰澜线上考级点',
  ),
};

export type ScheduledExam = ReturnType<typeof examAt>;

/** Every other exam is for a pink rank, so that a beginner never waits long. */
export function examAt(examId: number) {
  // Halving the id gives even and odd ids a counter each, so both groups of ranks are walked
  // without gaps. Id 7 is odd with turn 3, so its step is 3 past the pink ranks, wrapping at the
  // ladder's end.
  const turn = Math.floor(examId / 2);
  const pinks = PINK_RANKS.length;
  const step = examId % 2 === 0 ? turn % pinks : pinks + (turn % (LEVEL_LADDER.length - pinks));
  const area = examId % 7 < 4 ? ERankType.WITHIN : ERankType.OUTSIDE;
  const level = area ? danName(step) : beltName(step);
  const startAt = examId * SLOT_MS;
  return {
    examId,
    step,
    rank: LEVEL_LADDER[step] ?? 0,
    area,
    level,
    name: `${SERIES[examId % SERIES.length]}数独${level}考级`,
    isFree: examId % 5 === 0,
    startAt,
    endAt: startAt + minutesAt(step) * MINUTE,
  };
}

/** The coming exams, soonest first, and then those that have begun. */
export function timetable(now: number): ScheduledExam[] {
  // An exam that starts exactly now counts as begun: the coming ids run from slot + 1 to slot +
  // 16, the begun ones from slot back to slot - 11.
  const slot = Math.floor(now / SLOT_MS);
  return [...range(SLOTS_AHEAD).map((ahead) => slot + 1 + ahead), ...range(SLOTS_BEHIND).map((ago) => slot - ago)].map(
    examAt,
  );
}

export function stageAt(now: number, { startAt, endAt }: ScheduledExam, isRegistered: boolean): ESudoExamLevelStage {
  // The order of these tests matters, since each relies on the earlier ones having failed. With 4
  // minutes to wait, a registered player gets Registered and anyone else RegisteredOver; at 3
  // minutes the former becomes Ready.
  const wait = startAt - now;
  if (now >= endAt) return ESudoExamLevelStage.End;
  if (wait <= 0) return ESudoExamLevelStage.Exam;
  if (isRegistered) return wait <= DOORS_OPEN_MS ? ESudoExamLevelStage.Ready : ESudoExamLevelStage.Registered;
  if (wait <= REGISTRATION_CLOSES_MS) return ESudoExamLevelStage.RegisteredOver;
  return wait <= REGISTRATION_OPENS_MS ? ESudoExamLevelStage.Pre : ESudoExamLevelStage.Unable;
}
