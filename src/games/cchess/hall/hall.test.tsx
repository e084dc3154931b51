// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DPcContrl, DVersion } from '#core/config/build.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { UIAiFight, UICChessCreateRoomParamter, UICChessType } from './choices.ts';
import { UICChessHall } from './hall.ts';

/**
 * The ranked case below expects this stepTime of 60 back as stepSecond 60.
 */
const times = { stepTime: 60, preStepTime: 30, awardTime: 0, byoyomi: 0, countdownCount: 0 };
/**
 * For the timed pools `gt` is the number of minutes: rule(3, 10) gets a gameTime of 600 seconds,
 * the figure that the fast search carries as gameMinute.
 */
const rule = (id: number, gt: number, type = GameKind.cchess): JoinRule => ({
  id,
  gt,
  type,
  gameTime: gt * 60,
  ...times,
});
/**
 * The first rule has a gt of 10 like the third but belongs to go, so a search that ignored the
 * kind could end up with id 1 instead of 3.
 */
const RULES = [rule(1, 10, GameKind.go), rule(2, 5), rule(3, 10), rule(4, GameGt.RANK)];

let table: TestTable;
let answers: Record<string, unknown>;

beforeEach(() => {
  table = new TestTable(GameKind.cchess);
  answers = { 'api/notice/number': { number: 0 }, 'api/game/join_rule': RULES };
  // The answer is looked up when the request is made, so a test can change an entry between two
  // taps. A path without an entry succeeds with an undefined result.
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(async (path) => resultOf({ code: 1, result: answers[path] }));
  vi.spyOn(calculate, 'sendEvent').mockReturnValue();
  // With the search itself stubbed out, a test can check the room that was prepared and count how
  // often a search was started.
  vi.spyOn(CGameMgr, 'startFast').mockResolvedValue();
});

// The user, the build flag and the local storage outlive a test, so they are put back by hand;
// restoring the mocks covers the spies alone.
afterEach(() => {
  vi.restoreAllMocks();
  DUser.reset();
  DPcContrl.isChessCourt = false;
  localStorage.clear();
});

const openHall = () => open(new UICChessHall(), undefined);

// Each button is tapped three times: with a matching rule, under a ban and without a rule. Just
// the first tap may reach startFast.
it.each([
  ['btn_fast_fight', RoomType.FAST, { id: 3, gameMinute: 600, ruleType: 1 }, '没有符合要求的规则'],
  ['btn_rank_fight', RoomType.RANK, { id: 4, stepSecond: 60 }, '暂未开放'],
])('%s searches under its rule, but not without one or under a ban', async (name, roomType, joinRule, refusal) => {
  const { tap } = await openHall();
  await tap(name);
  expect(DRoom).toMatchObject({ roomType, joinRule, rule: { joinRule } });

  // A ban is a time up to which the player may not play; this one has a second left.
  DUser.noPlay = Date.now() + 1000;
  await tap(name);
  expect(table.screens.has('UISystemMessage')).toBe(true);

  DUser.noPlay = undefined;
  // This keeps ids 1 and 2, a go rule and a five-minute rule. Neither a ten-minute pool nor a
  // ranked one is left for Chinese chess, so each button answers with its own refusal.
  answers['api/game/join_rule'] = RULES.slice(0, 2);
  await tap(name);
  expect(table.toasts).toEqual([refusal]);
  expect(CGameMgr.startFast).toHaveBeenCalledOnce();
});

it('shows unread messages and an unseen certification verdict until they are opened', async () => {
  answers['api/notice/number'] = { number: 100 };
  // A verdict with `remind` at 0 counts as not yet seen.
  answers['api/playerCertification/getLastAuditStatus'] = { status: 1, remind: 0 };
  answers['api/playerCertification/getRank'] = { rank: '一级棋士' };
  const { control, tap } = await openHall();
  const badges = () => ['btn_more', 'btn_chess_auth'].map((name) => control(name)?.querySelector('[data-name=badge]'));
  // The message badge stops at 99+ for 100 unread messages, while the certification badge is there
  // without text.
  expect(badges().map((badge) => badge?.textContent)).toEqual(['99+', '']);
  expect(control('img_v')).not.toBeNull();

  // The messages sit behind btn_more, so that has to be tapped before btn_message can be found.
  for (const name of ['btn_more', 'btn_message', 'btn_chess_auth']) await tap(name);
  expect(badges()).toEqual([null, null]);
  expect(table.screens.get('UIChessAuth')?.data).toMatchObject({ status: 1, gameType: GameKind.cchess });
});

it('refuses friend rooms in the court build, and leaves closing to its window', async () => {
  DPcContrl.isChessCourt = true;
  window.courtHost = { send: vi.fn() };
  const hall = new UICChessHall();
  const { tap } = await open(hall, undefined);
  await tap('btn_friends_fight');
  await tap('btn_back');
  // The system's back action has to reach the window just as the button does, which makes two
  // `close` messages in all.
  hall.onBackPress();
  expect(table.toasts).toEqual([expect.stringContaining('当前模式不支持此功能')]);
  // A refused tap must not be counted as an event.
  expect(calculate.sendEvent).not.toHaveBeenCalled();
  expect(vi.mocked(window.courtHost.send).mock.calls).toEqual([['close'], ['close']]);
});

it("matches at once, without guide or shop, in the partner's multi-game edition", async () => {
  vi.spyOn(DVersion, 'checkIsVeku').mockReturnValue(true);
  vi.spyOn(DVersion, 'checkIsVekuSpecail').mockReturnValue(true);
  // In the ordinary edition this value brings up the guide, as the next test shows, so its absence
  // here is due to the edition.
  DUser.guidance = 0;
  const { control } = await openHall();
  // The match is started by a timer, so the clock has to move before the call can be seen.
  await vi.advanceTimersByTimeAsync(200);
  expect(CGameMgr.startFast).toHaveBeenCalledOnce();
  expect(['guidance', 'box_coin', 'btn_mall', 'btn_package'].filter(control)).toEqual([]);
});

it('guides a newcomer only until he has played, also when a link led him past the guide', async () => {
  DUser.guidance = 0;
  const { control } = await openHall();
  await vi.advanceTimersByTimeAsync(200);
  expect(control('guidance')).not.toBeNull();
  // The value is set directly, without going through the guide, so the hall has to notice the
  // change by itself within the next 20 ms.
  DUser.guidance = 1;
  await vi.advanceTimersByTimeAsync(20);
  expect(control('guidance')).toBeNull();
});

it('opens the running games though there are none', async () => {
  const { tap } = await openHall();
  // No answer is set for this request, so its result is undefined; the screen must still get an
  // empty list.
  await tap('btn_watch_fight');
  expect(table.screens.get('CChessWatchFight')?.data).toEqual([]);
});

it('offers an unfinished club game before the clubs', async () => {
  const { tap } = await openHall();
  answers['api/game/getGaming'] = { gt: GameGt.CLUB, type: GameKind.cchess, roomId: 88 };
  await tap('btn_association');
  expect(table.screens.get('UISystemMessage')?.data).toMatchObject({ tip: expect.stringContaining('象棋-棋社房间88') });
  expect(table.screens.has('UIClubHall')).toBe(false);

  // A game of another kind, here without a room number, does not keep the player from the clubs.
  answers['api/game/getGaming'] = { gt: GameGt.CLUB, type: GameKind.chess };
  await tap('btn_association');
  expect(table.screens.has('UIClubHall')).toBe(true);
});

it('resumes the saved game only at its own level', async () => {
  const saved = { level: 2, color: 1, pgn: '1. H2-E2' };
  DCache.setLocalDataByJson(UserCacheType.cchessLocalData, saved);
  // The saved game has level 2, which is that of btn_middle, so the first tap must bring back the
  // saved rule unchanged.
  const { tap } = await open(new UIAiFight(), undefined);
  await tap('btn_middle');
  expect(DRoom.rule).toEqual(saved);
  // Level 3 does not match the saved 2, so a new game is made with a random colour and the
  // starting FEN, where red, `r`, moves first.
  await tap('btn_high');
  expect(DRoom.rule).toEqual({ level: 3, color: expect.any(Number), fen: expect.stringMatching(/ r - - 0 1$/) });
});

it('creates one room for a double tap, and none without a rule', async () => {
  const create = vi.spyOn(CGameMgr, 'startCreate').mockResolvedValue();
  const { tap } = await open(new UICChessCreateRoomParamter(), { resp: RULES, friendId: 'friend' });
  await tap('btn_middle');
  // Follows at once, and although it is another button it must not create a second room.
  await tap('btn_primary');
  // After two seconds a tap is no longer taken for a double one, so the missing room for btn_high
  // is due to the missing rule alone.
  vi.advanceTimersByTime(2000);
  await tap('btn_high');
  expect(create.mock.calls).toMatchObject([[{ t: GameKind.cchess, gt: GameGt.FRIEND, tm: 600, friendId: 'friend' }]]);
});

it('joins the pool of the chosen minutes, and the last of several rated ones', async () => {
  // Two ranked rules are on offer, ids 4 and 5, to show that the later one wins.
  const { tap } = await open(new UICChessType(), [...RULES, rule(5, GameGt.RANK)]);
  await tap('btn_test');
  expect(DRoom).toMatchObject({ roomType: RoomType.RANK, joinRule: { id: 5 } });
  await tap('btn_five');
  expect(DRoom.joinRule).toMatchObject({ id: 2, ruleType: 2 });
  // The rules hold pools of five and ten minutes but none of twenty.
  await tap('btn_twenty');
  expect(table.toasts).toEqual(['没有符合要求的规则']);
});
