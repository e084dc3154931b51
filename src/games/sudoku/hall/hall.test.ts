// @vitest-environment happy-dom
import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DPcContrl } from '#core/config/build.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { CGameMgr } from '#play/router.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { VARIANT_RULES } from '#rules/sudoku/variants.ts';
import { UISudokuCreateRoom } from './friend-rooms.tsx';
import { UIHallSudoku } from './hall.ts';
import { coinBand, formLevel, scoreBand } from './tiers.ts';

const type = GameKind.sudoku;
const times = { gameTime: 600, stepTime: 0, preStepTime: 0, awardTime: 0, byoyomi: 0, countdownCount: 0 };
/**
 * Starts from a quick match rule of sudoku; the given fields are spread last and win over the
 * defaults.
 */
const rule = (fields: Partial<JoinRule>): JoinRule => ({ id: 0, type, gt: GameGt.FAST, ...times, ...fields });
/**
 * Rule 1 belongs to another game and rule 4 to the coin rooms, while 2 and 3 differ in ad alone. A
 * quick match of sudoku can therefore offer only 2 or 3, depending on the age group.
 */
const RULES = [
  rule({ id: 1, ad: 0, type: GameKind.go }),
  rule({ id: 2, ad: 0 }),
  rule({ id: 3, ad: 1 }),
  rule({ id: 4, ad: 0, gt: GameGt.GOLD }),
];

let table: TestTable;
let answers: Record<string, unknown>;

beforeEach(() => {
  table = new TestTable(type);
  answers = { 'api/notice/number': { number: 0 }, 'api/game/join_rule': RULES };
  // The answer is looked up by path at the time of the request, so a test may change answers after
  // this setup. A path without an entry succeeds with an undefined result.
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(async (path) => resultOf({ code: 1, result: answers[path] }));
});

// DUser and DPcContrl are shared between the tests, so coins or the court flag set in one would
// otherwise reach the next.
afterEach(() => {
  vi.restoreAllMocks();
  DUser.reset();
  DPcContrl.isChessCourt = false;
});

const openHall = () => open(new UIHallSudoku(), undefined);

// The age answer is a JSON string, as askAgeGroup parses it itself. State 0 leads to rule 2 and
// state 2 to rule 3; the text null parses to nothing, so no screen opens and a toast appears.
it.each([
  ['{"state":0}', [{ id: 2 }], []],
  ['{"state":2}', [{ id: 3 }], []],
  ['null', undefined, ['获取不到是否成年']],
])('offers the quick rules of the age group %s', async (age, rules, toasts) => {
  answers['api/adult/find'] = age;
  await (await openHall()).tap('btn_fast_fight');
  expect([table.screens.get('SudokuFastFight')?.data, table.toasts]).toMatchObject([rules, toasts]);
});

// An athlete who is not attested and has no application gets the form, while an application or an
// attestation leads to the result page. A level exam needs an organisation's user info, without
// which the contact page opens.
it.each([
  ['btn_athlete', 'api/sportsman/find', { attestation: 0 }, 'AthleteAuth'],
  ['btn_athlete', 'api/sportsman/find', { attestation: 0, sportsmanApply: {} }, 'AthleteAuthResult'],
  ['btn_athlete', 'api/sportsman/find', { attestation: 1 }, 'AthleteAuthResult'],
  ['btn_exam_level', 'api/org/user/info', null, 'UIExamContact'],
  ['btn_exam_level', 'api/org/user/info', { orgId: '7' }, 'SudoExamLevelHall'],
])('%s goes by the answer of %s: %j', async (name, path, answer, screen) => {
  answers[path] = answer;
  await (await openHall()).tap(name);
  // A Map keeps its keys in the order of insertion, so the last key is the screen opened last.
  expect([...table.screens.keys()].at(-1)).toBe(screen);
});

it('has no backpack, more panel or friend rooms in the court build', async () => {
  DPcContrl.isChessCourt = true;
  const { control, tap } = await openHall();
  // The filter keeps the names for which the hall has a control, so a hidden button drops out of
  // the list.
  expect(['btn_package', 'btn_more', 'btn_rank'].filter(control)).toEqual(['btn_rank']);
  await tap('btn_friends_fight');
  await tap('btn_gold_fight');
  // The single toast comes from the friend rooms; the coin rooms stay open in this build, as the
  // next expectation shows.
  expect(table.toasts).toEqual([expect.stringContaining('当前模式不支持此功能')]);
  expect(table.screens.get('SudokuGoldFight')?.data).toMatchObject([{ id: 4 }]);
});

it('words the difficulty and the band of a tier', () => {
  // Levels are flattened and reduced to lowest and highest. The last three inputs hold no levels:
  // '1,2' is not valid JSON, '[]' is empty and undefined falls back to the default.
  expect(['[[1,2],[3]]', '[[4]]', '1,2', '[]', undefined].map(formLevel)).toEqual(['1-3级', '4级', '', '', '']);
  // mic and mac are ranks counted from 1. Tier 2 covers ranks 4 to 6, so it begins at the fourth
  // score, 800, and ends one below the seventh, 2200.
  const tiers = [rule({ si: 1, mic: 1, mac: 3 }), rule({ si: 2, mic: 4, mac: 6 }), rule({ si: 3, mic: 7, mac: 12 })];
  const scores = [0, 200, 500, 800, 1200, 1600, 2200];
  expect(tiers.map((tier) => scoreBand(tier, scores))).toEqual(['799分以下', '800-2199分', '2200分以上']);
  expect(coinBand(rule({ si: 1, mic: 1000, mac: 10_000 }))).toBe('1千-1万金币');
});

it('creates a room for the stake that is shown, in whatever order the rules come', async () => {
  const create = vi.spyOn(CGameMgr, 'startCreate').mockResolvedValue();
  // The junior rule stands first although its si is higher, so picking a rule by its position in
  // the list would create the room for the wrong stake.
  const resp = [rule({ id: 11, gt: GameGt.FRIEND, si: 1, mic: 1000 }), rule({ id: 10, gt: GameGt.FRIEND, si: 0 })];
  const { tap } = await open(new UISudokuCreateRoom(), { resp });
  DUser.goldCoin = 999;
  await tap('btn_create');
  expect(table.toasts).toEqual(['金币太少，请充值']);
  DUser.goldCoin = 1000;
  // Lets the tap guard open again after the refused attempt.
  vi.advanceTimersByTime(2000);
  // One step up sets the time to 900, and the second create tap falls to the guard, which leaves a
  // single call.
  for (const name of ['btn_add', 'btn_create', 'btn_create']) await tap(name);
  expect(create.mock.calls).toMatchObject([[{ ruleId: 11, tm: 900, le: '1,2' }]]);
});

it('states the rule of every variant on the rule page', () => {
  const page = readFileSync('public/html/sudoku.html', 'utf8');
  const variants = Object.entries(VARIANT_RULES).map(([mode, text]) => [
    ComSystemFun.getSpecialModeCn(Number(mode)),
    text,
  ]);
  // Modes without a name are skipped. The page must hold the name in bold, a full-width colon and
  // the rule text exactly as the game words it.
  for (const [name, text] of variants) if (name) expect(page).toContain(`<b>${name}</b>：${text}`);
});
