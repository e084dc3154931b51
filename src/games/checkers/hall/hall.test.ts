// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DPcContrl, DVersion } from '#core/config/build.ts';
import { open } from '#halls/testing/screen.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure, resultOf } from '#net/http/result.ts';
import { LoginMgr } from '#net/session/login.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UICheckersHall } from './hall.ts';
import { UICheckersPersonalMessage, UICheckersReviewFight } from './panels.tsx';

let table: TestTable;

/**
 * Gives every request the same successful answer, whatever it asks for. Calling it again within a
 * test replaces the answer.
 */
const answer = (result: unknown) => vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result }));

beforeEach(() => {
  table = new TestTable(GameKind.checkers);
  // Keeps the taps in these tests from sending analytics.
  vi.spyOn(calculate, 'sendEvent').mockReturnValue();
});

afterEach(() => {
  vi.restoreAllMocks();
  // Restoring the mocks does not undo a plain assignment, so the flag is reset by hand and cannot
  // leak into the next test.
  DPcContrl.isChessCourt = false;
});

it('greys friend rooms and the exam in the court build, and refuses only the rooms', async () => {
  DPcContrl.isChessCourt = true;
  const { control, tap } = await open(new UICheckersHall(), undefined);
  const entries = ['btn_create_fight', 'btn_online_exam', 'btn_review_fight'];
  expect(entries.map((name) => control(name)?.className.includes('grey'))).toEqual([true, true, false]);
  // `filter` keeps the names that are found, so the empty list means that neither button is on the
  // screen.
  expect(['btn_more', 'btn_package'].filter(control)).toEqual([]);
  for (const name of entries) await tap(name);
  // The friend rooms are absent although they were tapped, while the exam, just as grey, still
  // opens its tip. Being grey does not by itself block a tap.
  expect([...table.screens.keys()]).toEqual(['UICheckersExamTip', 'CheckersManual']);
});

it("logs out when the partner's TV edition is left", async () => {
  vi.spyOn(DVersion, 'checkIsVekuTV').mockReturnValue(true);
  // Replaced by an empty function, so that the test records the call without really logging out.
  const exitLogin = vi.spyOn(LoginMgr, 'exitLogin').mockImplementation(vi.fn());
  const { tap } = await open(new UICheckersHall(), undefined);
  await tap('btn_back');
  expect(exitLogin).toHaveBeenCalledOnce();
});

it("shows nothing of the last player on another's card that fails to load", async () => {
  // The same card is opened twice on purpose, since a new one could not show whether the first
  // player's name lingers.
  const card = new UICheckersPersonalMessage();
  answer({ nickName: '听雨' });
  expect((await open(card, { id: 'one' })).control('label_name')?.textContent).toBe('听雨');
  card.end();
  vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(failure());
  expect((await open(card, { id: 'other' })).control('label_name')).toBeNull();
});

it('starts the records from the newest game at every opening', async () => {
  // Also one object for both openings: a list kept from the first would still show the old game.
  const records = new UICheckersReviewFight();
  answer([{ id: 'old', crt: 1, tt: '旧局', pp: [] }]);
  await open(records, undefined);
  records.end();
  answer([{ id: 'new', crt: 2, tt: '新局', pp: [] }]);
  expect((await open(records, undefined)).control('record_item')?.textContent).toContain('新局');
});
