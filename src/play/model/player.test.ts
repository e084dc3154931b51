/*
 * Feeds DGamePlayer server records and simulated waits, then compares the figures its panel shows
 * with worked-out values. A countdown case expects game time, step time, periods left and seconds
 * of the current period, in that order, with -1 for a figure that is not shown. The room type is
 * set again before each test, because the number of first moves depends on that shared state.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ClockType, type GameRecord, type PlayerRecord } from '#protocol/game.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { getTimeDes } from './game.ts';
import { DGamePlayer } from './player.ts';
import { enterRoom } from './room.ts';

beforeEach(() => {
  vi.useFakeTimers();
  enterRoom(RoomType.FAST);
});
afterEach(() => vi.useRealTimers());

/**
 * The first tick only notes the time, so the second one counts the whole wait in a single step.
 */
function playerAfter(seconds: number, record: PlayerRecord, game: GameRecord): DGamePlayer {
  const player = new DGamePlayer({ tp: ClockType.GameTime, ...record });
  player.initTime(game);
  player.startCutDown(game);
  vi.advanceTimersByTime(seconds * 1000);
  player.startCutDown(game);
  return player;
}

const GO = { t: GameKind.go, byo: 30 };
const inByoyomi = { tp: ClockType.CountDown, t: 5, tms: 3 };

// With 5 s left of the first of 3 periods of 30 s, a wait of 7 s leaves 2 * 30 + 5 - 7 = 58 s,
// shown as 2 periods and 28 s. After 65 s nothing is left, which gives 0 and 0, not -1.
it.each<[string, number, PlayerRecord, GameRecord, number[]]>([
  ['no clock', 5, { tp: ClockType.None, t: 60 }, GO, [-1, -1, -1, -1]],
  ['step time never above game time', 5, { t: 20, stl: 60 }, { t: GameKind.chess, st: 60 }, [15, 15, -1, -1]],
  ['a step limit that has run out', 30, { t: 20, stl: 60 }, { t: GameKind.chess, st: 60 }, [-1, 0, -1, -1]],
  ['full byo-yomi while game time lasts', 5, { t: 60, tms: 3 }, GO, [55, -1, 3, 30]],
  ['byo-yomi within a period', 4, inByoyomi, GO, [-1, -1, 3, 1]],
  ['byo-yomi at the end of a period', 5, inByoyomi, GO, [-1, -1, 2, 30]],
  ['byo-yomi into the next period', 7, inByoyomi, GO, [-1, -1, 2, 28]],
  ['byo-yomi used up', 65, inByoyomi, GO, [-1, -1, 0, 0]],
  ["gobang's byo-yomi once game time is over", 5, { t: 3, tms: 3 }, { t: GameKind.gobang, byo: 30 }, [-1, -1, 3, 25]],
  ['gobang with a step time', 5, { t: 60, stl: 30 }, { t: GameKind.gobang, st: 30 }, [55, 25, -1, -1]],
])('counts down: %s', (_, seconds, record, game, expected) => {
  const player = playerAfter(seconds, record, game);
  expect([player.gameTime, player.stepTime, player.secondsCnt, player.seconds]).toEqual(expected);
});

it.each([
  [GameKind.chess, 105],
  [GameKind.go, 100],
])('adds the increment at the end of a turn, but not in go (kind %i)', (t, gameTime) => {
  const player = playerAfter(0, { t: 100 }, { t });
  player.stopCutDown({ t, at: 5 });
  expect(player.gameTime).toBe(gameTime);
});

it.each([
  [GameKind.chess, RoomType.FAST, 6],
  [GameKind.chess, RoomType.MATCH, 2],
  [GameKind.go, RoomType.RANK, 2],
  [GameKind.gobang, RoomType.RANK, 9],
])('kind %i in room %i has %i first moves', (t, roomType, count) => {
  enterRoom(roomType);
  const limit = (step: number) => new DGamePlayer().getStepTime({ t, pst: 30, st: 60 }, step);
  expect([limit(count - 1), limit(count)]).toEqual([30, 60]);
});

// Only null and undefined fall through to the short key, so a color of 0 and an empty nickName
// count as given.
it('lets long names win over short keys, even when they are 0 or empty', () => {
  const player = new DGamePlayer({ c: 1, color: 0, nn: '短', nickName: '', ccr: '业1', cnChessRank: '业2' });
  expect([player.c, player.nn, player.getRank(GameKind.cchess)]).toEqual([0, '', '业2']);
});

it('puts time limits into words', () => {
  expect([0, 45, 90, 3601, 5400].map(getTimeDes)).toEqual(['不限时', '45秒', '1分钟30秒', '1小时1秒', '1小时30分钟']);
});
