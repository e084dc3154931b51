/*
 * Shared fixtures for tests of the level modes: a chapter, a builder of successful replies, and a
 * check that leaving a map brings the player back to an updated list of chapters.
 */
import { expect, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { TestTable } from '#play/testing/table.ts';
import { PointStatus } from '#protocol/replies/levels.ts';
import type { ScreenName } from '#ui/registry.ts';
import type { ChapterHall } from '../hall.tsx';
import { UIComEndgameLevel } from '../map/list.tsx';
import type { MapData } from '../map/model.ts';

export const CHAPTER = {
  bigPointCode: 'A',
  pointStatus: PointStatus.open,
  currentPoint: 'A3',
  totalCount: 25,
  stopCount: 0,
};

/**
 * `true as const` keeps the literal type, so that the result fits the successful side of a union
 * told apart by `ok`.
 */
export const answer = <T>(data: T) => ({ ok: true as const, data, reply: { code: 1, result: data } });

const isMapData = (data: unknown): data is MapData => data instanceof Object && 'sceneData' in data;

/** Enters a hall's first chapter, and leaves the map by its back button. */
export async function expectReturnToChapters(hall: ChapterHall, screens: TestTable['screens'], name: ScreenName) {
  // Differs from `CHAPTER` only in the current level, A4 instead of A3. The last check can
  // therefore pass only if the chapters were fetched again, not if the old list was reused.
  const fresh = [{ ...CHAPTER, currentPoint: 'A4' }];
  vi.spyOn(LHttpAPI, 'reqCheckPointSamllList').mockResolvedValue(answer({ smallPoints: [] }));
  vi.spyOn(LHttpAPI, 'reqCheckPointList').mockResolvedValue(answer(fresh));
  await (await open(hall, [CHAPTER])).tap('btn_pass0');
  const data = screens.get('ComEndgameLoopLevel')?.data;
  if (!isMapData(data)) throw new Error('No map was opened');
  await (await open(new UIComEndgameLevel(), data)).tap('btn_back');
  expect(screens.get(name)?.data).toEqual(fresh);
}
