// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { failure } from '#net/http/result.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { type DClubGameRecord, TableStatus } from '#protocol/replies/clubs.ts';
import type { Screen } from '#ui/screen.ts';
import { DClubApi } from './api.ts';
import { UIClubGameHistory } from './histories.tsx';
import { UIClubGift } from './purchase.tsx';
import { UIClubExamine } from './requests.tsx';
import { UIClubGameBefore } from './rule-setup.tsx';
import { UIClubNotice } from './settings.tsx';
import { UIClubSuccess } from './table/waiting-room.tsx';

/**
 * Shared by the tests as the club every screen is opened for, spread into the data where a screen
 * needs more fields.
 */
const CLUB = { gameType: GameKind.cchess, roomId: 7 } as const;
const REFUSED = { code: GameRespCode.FAIL, msg: '不行', from_id: ME };

/**
 * Wraps data as a successful reply, for the DClubApi methods that the tests replace.
 */
const answer = <T,>(data: T) => ({ ok: true as const, data, reply: { code: 1, result: data } });

/**
 * Begins the screen on a fresh TestTable and ends it when the test finishes. The spy replaces
 * close(), so a test can count the calls while the screen goes on running.
 */
function open<Data>(screen: Screen<Data>, data: Data) {
  const table = new TestTable(GameKind.cchess);
  const root = document.createElement('div');
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  screen.begin(data);
  onTestFinished(() => screen.end());
  // Each call renders again before it looks, so the element found reflects the state of that
  // moment. It gives null for a control that is not shown.
  const control = (name: string) => {
    render(screen.render(), root);
    return root.querySelector<HTMLElement>(`[data-name="${name}"]`);
  };
  return { table, close, control };
}

// Tapping again while a purchase is unanswered must send nothing, and only the answer to the
// player's own request may end the wait.
it("pays once at a time, and takes nobody else's purchase for its own", async () => {
  const { table, close, control } = open(new UIClubGift(), { ...CLUB, fee: 10 });
  const pay = () => control('btn_pay')?.click();
  pay();
  // Someone else's purchase arrives here. If the screen took it for its own, the second tap would
  // send another request and the list below would hold two.
  table.push(GameOp.CLUB_BUY_DESK);
  pay();
  expect(table.sent().map(({ body }) => body)).toEqual([{ roomId: 7, quatity: 1, duration: 7 }]);
  table.push(GameOp.CLUB_BUY_DESK, undefined, REFUSED);
  // Advancing by 0 ms moves no clock forward but lets the pending promise callbacks run, so the
  // refusal has been handled before the next tap.
  await vi.advanceTimersByTimeAsync(0);
  pay();
  // Reading the sent requests also takes them away: the first purchase was read above, so just the
  // repeated one is left.
  expect([table.sentOps(), table.toasts, close.mock.calls]).toEqual([['CLUB_BUY_DESK'], ['不行'], []]);
  // This answer names no sender and is recognised by its request id alone.
  table.push(GameOp.CLUB_BUY_DESK, undefined, { request_id: 'request', from_id: undefined });
  await vi.advanceTimersByTimeAsync(0);
  expect([table.toasts, close.mock.calls.length]).toEqual([['不行', '购买成功'], 1]);
});

it('keeps the text of a notice until the server has taken it', async () => {
  const info = { roomId: 7, title: '松风', notice: '周六内赛' };
  vi.spyOn(DClubApi, 'reqChessRoomInfo').mockResolvedValue(answer(info));
  const { table, close, control } = open(new UIClubNotice(), CLUB);
  await vi.advanceTimersByTimeAsync(0);
  // The answer has to come between the tap and the timer step, while the screen is waiting for it.
  const save = async (answering: () => void) => {
    control('btn_agree')?.click();
    answering();
    await vi.advanceTimersByTimeAsync(0);
  };
  await save(() => table.push(GameOp.CLUB_CHANGE_NOTICE, undefined, REFUSED));
  // A new login ends the wait without an answer, which the screen reports as a failed connection.
  await save(() => table.login());
  expect([table.toasts, close.mock.calls]).toEqual([['不行', '网络连接失败，请稍后再试'], []]);
  await save(() => table.push(GameOp.CLUB_CHANGE_NOTICE, info, { from_id: ME }));
  // Three taps gave three requests, and only the accepted one closed the screen.
  expect([table.sent().length, close.mock.calls.length]).toEqual([3, 1]);
});

it('turns the review switch back when the change is refused', async () => {
  const list = [{ roomId: 7, title: '松风', nickName: '我', members: 1, audit: 0 }];
  vi.spyOn(DClubApi, 'reqMyRoom').mockResolvedValue(answer({ list }));
  vi.spyOn(DClubApi, 'reqAuditList').mockResolvedValue(answer({}));
  vi.spyOn(DClubApi, 'reqAuditSet').mockResolvedValue({ ...failure(), told: true });
  const { control } = open(new UIClubExamine(), CLUB.gameType);
  const isOn = () => control('check_audit')?.getAttribute('aria-checked');
  await vi.advanceTimersByTimeAsync(0);
  // The switch starts off, as audit is 0. It shows the new state at once, before the server has
  // answered, and goes back when the refusal comes in.
  control('check_audit')?.click();
  expect(isOn()).toBe('true');
  await vi.advanceTimersByTimeAsync(0);
  expect(isOn()).toBe('false');
});

it('lists a game once that a newer one has pushed onto the next page', async () => {
  // happy-dom does no layout and would report a height of 0, so the list is given a fixed one.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(100);
  // Page 1 holds games a and b, page 2 holds b and c, as if a new game had moved b down between
  // the two loads.
  const pages = ['ab', 'bc'].map((page) => [...page].map((gameId) => ({ gameId, startAt: 0 }) as DClubGameRecord));
  vi.spyOn(DClubApi, 'reqGameRecord').mockImplementation(async (_, page) => answer({ list: pages[page - 1] }));
  const { control } = open(new UIClubGameHistory(), CLUB);
  // Three rounds: one for each page and one more for the request past the end, whose list is
  // undefined. Rendering in each round lets the list go on loading.
  for (const _ of [...pages, 'end']) {
    await vi.advanceTimersByTimeAsync(0);
    control('row_game');
  }
  // Four records were loaded, but b is shown once, which leaves a, b and c.
  expect(control('row_game')?.parentElement?.children).toHaveLength(3);
});

it.each([
  [{ playerIdLeft: ME, avatarLeft: 'face' }, 'RIGHT'],
  [{ playerIdRight: ME, avatarRight: 'face' }, 'LEFT'],
])('invites a friend from %o to the free seat', (seats, free) => {
  // One seat is taken by the player, so the link in the share screen has to name the other side.
  const info = () => ({ ...seats, roomId: 7, tableId: 8, tableSerial: 3, status: TableStatus.seated });
  const { table, control } = open(new UIClubSuccess(), { ...CLUB, info, callFun() {} });
  control('btn_invite')?.click();
  for (const part of ['roomId=7', 'tableSerial=3', `otherDirection=${free}`])
    expect(table.screens.get('ShareBottom')?.data).toMatchObject({ url: expect.stringContaining(part) });
});

it('sets a rule without added seconds, and asks for the seat once the rule stands', () => {
  const info = { roomId: 7, tableId: 8, tableSerial: 1, status: TableStatus.free };
  const { table, close, control } = open(new UIClubGameBefore(), {
    info,
    type: CLUB.gameType,
    direction: 'RIGHT',
    password: null,
  });
  control('btn_all')?.click();
  // With this choice there is no field for added seconds, yet the rule sent below must still carry
  // awardTime as 0.
  expect(control('select_awardTime')).toBeNull();
  control('btn_agree')?.click();
  const rule = { roomId: 7, tableId: 8, gameTime: 600, stepTime: 60, awardTime: 0, showType: 0 };
  expect(table.sent().map(({ body }) => body)).toEqual([rule]);
  // The seat is requested only after the server has confirmed the rule, and for the side given
  // when the screen was opened.
  table.push(GameOp.CLUB_CREATE_RULE, {}, { from_id: ME });
  expect(table.sent()).toMatchObject([{ op: GameOp.CLUB_SEAT, body: { direction: 'RIGHT' } }]);
  expect(close).toHaveBeenCalledOnce();
});
