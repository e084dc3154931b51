// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DUser, EClubRole } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { LoginMgr } from '#net/session/login.ts';
import { CSocket } from '#net/socket/socket.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FRout } from './routes.ts';

// Links wait two seconds before they act, so the tests move the clock by hand.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * A successful result as the API methods resolve it, with the data both unwrapped and inside the
 * raw reply.
 */
const answer = <T>(data: T) => ({ ok: true as const, data, reply: { code: 1, result: data } });

it('carries out a readable game link two seconds later, once its game has been found', async () => {
  vi.spyOn(LoginMgr, 'isLogin', 'get').mockReturnValue(true);
  vi.spyOn(uicenter, 'preload').mockResolvedValue(true);
  const send = vi.spyOn(CSocket, 'send').mockReturnValue('request');
  const join = vi.spyOn(CGameMgr, 'startJoin').mockResolvedValue();
  const watch = vi.spyOn(CGameMgr, 'startWatch').mockReturnValue();
  // Follows one link to its end: nothing may be sent after 1999 ms, the request goes out one
  // millisecond later, and the pushed reply bears the id that the mocked send returned. Clearing
  // the mock lets the next link start from zero calls.
  const follow = async (link: Parameters<typeof FRout.webReq>[0], kind: PlayableKind) => {
    FRout.webReq(link);
    await vi.advanceTimersByTimeAsync(1999);
    expect(send).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    CSocket.handlerMessage({ op: localToSvrOp(GameOp.GAME, kind), code: 1, request_id: 'request' });
    await vi.advanceTimersByTimeAsync(0);
    send.mockClear();
  };
  // A broken escape, broken JSON, a web address and a number must all be passed over; the lists of
  // calls at the end have no entry for them.
  for (const url of ['%', 'pinglan://?param={', 'https://example.com/', 7]) FRout.webReq({ url });
  // The address is encoded as a whole, and the plus within its JSON has to be read as a space.
  // With m "2" the link joins the game.
  await follow({ url: encodeURIComponent('pinglan://?param={"t":"2",+"m":"2","n":"123456"}') }, GameKind.cchess);
  // A link may also come as ready fields, with numbers in place of texts; m 3 leads to watching.
  await follow({ t: '2', m: 3, n: '12345' }, GameKind.chess);
  expect([join.mock.calls, watch.mock.calls]).toEqual([[['123456', 2]], [['12345', 3]]]);
  expect(CGameMgr.gameFromWeb).toBe(true);
});

// The rows run through the checks in the order in which they can stop the player. A table without
// players counts as dissolved, so the later rows seat somebody: on the right, which leaves the
// wanted left seat free, or on the left, which blocks it.
it.each<[seats: Partial<DClubTableInfo> | null, role: EClubRole, outcome: string]>([
  [null, EClubRole.people, '房间不存在'],
  [{}, EClubRole.people, '房间已解散'],
  [{ avatarRight: 'a' }, EClubRole.other, '不是本棋社成员无法使用'],
  [{ avatarLeft: 'a' }, EClubRole.people, '座位有人'],
  [{ avatarRight: 'a', hasPassword: true }, EClubRole.people, 'UIClubPassword'],
  [{ avatarRight: 'a', password: '1234' }, EClubRole.people, 'UIClubPassword'],
  [{ avatarRight: 'a', status: 0 }, EClubRole.master, 'UIClubGameBefore'],
  [{ avatarRight: 'a' }, EClubRole.people, 'UIClubCChessGame'],
])('a club invitation to the left seat of %j as role %i ends in %s', async (seats, role, outcome) => {
  DUser.playerId = 'me';
  // A null row stays null and plays the table that was not found. The others override these
  // defaults, as status 0 does in the row for the master.
  const table = seats && { roomId: 7, tableId: 8, tableSerial: 3, status: 1, ...seats };
  vi.spyOn(LHttpAPI, 'reqFindClubTable').mockResolvedValue(answer(table));
  vi.spyOn(LHttpAPI, 'reqClubRole').mockResolvedValue(answer({ role }));
  const seat = vi.spyOn(CSocket, 'reqClubSeat').mockReturnValue('');
  const tip = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue();
  const show = vi.spyOn(uicenter, 'show').mockReturnValue();

  FRout.gotoPageByRout({ t: '12', m: '听雨', n: '3', c: '7', d: '2', e: '松风社', f: 'LEFT' }, true);
  expect(tip.mock.lastCall?.[0].tip).toBe('您的好友听雨\n邀请您进入松风社（象棋）对弈');
  // Awaiting the consent lets the lookups and the request for the seat finish before the seat
  // messages arrive.
  await tip.mock.lastCall?.[0].okCall?.();
  // The table opens on the player's own seat, and only once.
  const seated = (from_id: string) =>
    CSocket.handlerMessage({ op: localToSvrOp(GameOp.CLUB_SEAT, 2), code: 1, from_id });
  // Somebody else's seat must open nothing, and the player's own, reported twice, must open the
  // table once.
  if (seat.mock.lastCall) for (const playerId of ['other', DUser.playerId, DUser.playerId]) seated(playerId);

  // Toasts and screens are counted together, so each row proves that its outcome is the sole thing
  // shown.
  expect([...toast.mock.calls, ...show.mock.calls].map(([first]) => first)).toEqual([outcome]);
  expect(seat.mock.calls).toEqual(outcome === 'UIClubCChessGame' ? [[7, 8, 'LEFT', null, 2, '7']] : []);
});

// The link arrives before login and must survive two attempts to open it: the two-second timer
// while logged out, and a check while a screen is still loading.
it('keeps a link until the lobby is open; a card invitation leads to the competitions once it is taken', async () => {
  const isLogin = vi.spyOn(LoginMgr, 'isLogin', 'get').mockReturnValue(false);
  // The nickname holds a direction override and a line break; the prompt must show both together
  // as one space.
  const sent = fakeFetch(() => ({ code: 1, result: { nickName: '听\u202e\n雨' } }));
  const tip = vi.spyOn(uicenter, 'showSystemTip').mockReturnValue();
  const enterHall = vi.spyOn(uicenter, 'enterHall').mockReturnValue();
  vi.spyOn(uicenter, 'createWaitBox').mockReturnValue();
  FRout.webReq({ t: '11', n: 'p7', c: '3' });
  await vi.advanceTimersByTimeAsync(2000);
  expect(sent).toEqual([]);

  isLogin.mockReturnValue(true);
  // Every screen that is asked about now counts as shown, which keeps the link waiting even though
  // the player is logged in.
  const loading = vi.spyOn(uicenter, 'checkShowUI').mockReturnValue(true);
  FRout.checkUnhandedLinks();
  expect(sent).toEqual([]);
  loading.mockReturnValue(false);
  FRout.checkUnhandedLinks();
  await vi.waitFor(() => expect(tip.mock.lastCall?.[0].tip).toBe('您的好友听 雨\n邀请您参加比赛'));
  await tip.mock.lastCall?.[0].okCall?.();
  // The link's c becomes the activity and its n the inviting player.
  expect(sent.at(-1)?.line).toBe('POST api/card/addMyInvitation activityId=3&fromPlayerId=p7');
  expect(enterHall).toHaveBeenCalledWith(EHallBtnType.COMPETITION);
});
