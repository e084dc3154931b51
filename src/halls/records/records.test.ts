// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { open } from '../testing/screen.ts';
import type { RecordReader } from './record-view.ts';
import { RecordsPanel } from './records.tsx';

/**
 * The smallest panel that works: its views have a time and no sides, and the titles come from the
 * rows themselves.
 */
class Records extends RecordsPanel {
  protected readonly kind = GameKind.cchess;
  protected readonly reader: RecordReader = {
    history: ({ crt }) => ({ time: crt, sides: [] }),
    favourite: ({ crt }) => ({ time: crt, sides: [] }),
  };
}

/**
 * Times fall from 100 to 86, newest first. The angle brackets let the titles be picked out of the
 * list's whole text.
 */
const GAMES = Array.from({ length: 15 }, (_, index) => ({ id: `g${index}`, crt: 100 - index, tt: `<${index}>` }));

it.each([
  ['label_current_fight', 'label_collect', 'list_current_fight'],
  ['label_collect', 'label_current_fight', 'list_collect'],
])('asks under %s for the games before the oldest shown', async (tab, otherTab, list) => {
  new TestTable(GameKind.cchess);
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(async (_path, query) => {
    // A request without `older` lets every game through and gets times 100 to 91. The next one
    // asks below 91 and gets the remaining five, 90 to 86.
    const older = Number(new URLSearchParams(query).get('older') ?? Number.POSITIVE_INFINITY);
    return resultOf({ code: 1, result: GAMES.filter(({ crt }) => crt < older).slice(0, 10) });
  });
  const { control, tap } = await open(new Records(), undefined);
  // The panel opens on the current games, so only the collection has to be tapped to get its first
  // page.
  if (!control(list)) await tap(tab);
  await tap(otherTab);
  // Coming back brings the second page below the ten rows kept, which makes all 15 in order, none
  // twice.
  await tap(tab);
  expect(control(list)?.textContent.match(/<\d+>/g)).toEqual(GAMES.map(({ tt }) => tt));
});
