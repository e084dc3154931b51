// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure, resultOf } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { challenge } from './challenge.tsx';
import { UIFriends } from './friends.tsx';
import { UIFriendsAdd } from './messages.tsx';
import { UIPopularityRank } from './popularity.tsx';

/**
 * Records the screens that the code under test opens, so the tests can check them by name.
 */
let table: TestTable;
/** Any other path fails. */
let answers: Record<string, unknown>;

beforeEach(() => {
  table = new TestTable(GameKind.unknown);
  // The mock looks at this variable on each request, so a test may add or replace answers after a
  // screen has opened.
  answers = {};
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(async (path) =>
    path in answers ? resultOf({ code: 1, result: answers[path] }) : failure(),
  );
});

afterEach(() => {
  vi.restoreAllMocks();
  DUser.reset();
});

// Being offline wins: with online 0 and onGaming 1 the row says offline. Only an online friend
// shows either the challenge button or the game he is in.
it.each([
  [0, 1, '听雨离线'],
  [1, 0, '听雨在线约战'],
  [1, 1, '听雨在线五子棋'],
])('shows a friend with online %i and onGaming %i as %s', async (online, onGaming, text) => {
  answers['api/friends/list'] = { list: [{ nickName: '听雨', online, onGaming, gameType: GameKind.gobang }] };
  const { control } = await open(new UIFriends(), undefined);
  expect(control('Friends_Item')?.textContent).toBe(text);
});

it('keeps a player under a comment ban out of the chat', async () => {
  answers['api/friends/list'] = { list: [{ playerId: 'friend' }] };
  // The ban is a time in milliseconds, here one second ahead, so it still holds when the button is
  // tapped.
  DUser.noComment = Date.now() + 1000;
  const { tap } = await open(new UIFriends(), undefined);
  await tap('btn_chat');
  expect([...table.screens.keys()]).toEqual(['UISystemMessage']);
});

// The first call finds no answer for the rules and must open nothing. In the second, one rule of
// three is left: the chess rule falls out by its type and the FAST rule by its gt.
it('opens no set-up without rules, and hands sudoku only its friend-room rules', async () => {
  await challenge(GameKind.chess, 'friend');
  expect(table.screens.size).toBe(0);
  const room = { type: GameKind.sudoku, gt: GameGt.FRIEND };
  answers['api/game/join_rule'] = [{ ...room, type: GameKind.chess }, { ...room, gt: GameGt.FAST }, room];
  await challenge(GameKind.sudoku, 'friend');
  expect(table.screens.get('SudokuCreateRoom')?.data).toEqual({ friendId: 'friend', resp: [room] });
});

// 乙 is sent twice, with ranks 2 and 6, and the first copy must stand. Places 1 to 3 are shown
// apart from the list, which therefore starts at 4.
it('ranks by place whatever the order sent, and a repeated player by his first copy', async () => {
  const sent = [
    ['丁', 4],
    ['乙', 2],
    ['戊', 5],
    ['甲', 1],
    ['丙', 3],
    ['乙', 6],
  ];
  const popularityDTOList = sent.map(([nickName, rank]) => ({
    playerId: nickName,
    nickName,
    rank,
    popularityScore: 9,
  }));
  answers['api/gift/rank'] = { popularityDTOList };
  const { control } = await open(new UIPopularityRank(), undefined);
  expect(control('box_place')?.textContent).toBe('甲1人气值：9');
  // The texts run together: 95 is the score 9 of the fourth followed by the place 5 of the next.
  expect(control('list_rank')?.textContent).toBe('4丁人气值：95戊人气值：9');

  // The page was not full, so a pull asks for it again.
  const more = { playerId: '己', nickName: '己', rank: 6, popularityScore: 8 };
  answers['api/gift/rank'] = { popularityDTOList: [...popularityDTOList, more] };
  // happy-dom does no layout, so the panel is given a height by hand before the wheel event.
  const panel = Object.defineProperty(control('list_rank'), 'clientHeight', { value: 500 });
  panel?.dispatchEvent(new WheelEvent('wheel', { deltaY: 1 }));
  await vi.waitFor(() => expect(panel?.textContent).toContain('6己人气值：8'));
  // The first page held 6 rows of a possible 20, so page 1 is asked for again instead of page 2.
  expect(vi.mocked(LHttpAPI.httpReq).mock.lastCall?.[1]).toBe('page=1&size=20');
});

// Either answer leaves the request in the list with its outcome in place of the buttons; onAdded
// is called once for accepting and not at all for refusing.
it.each([
  ['btn_accept', 'api/friends/save', '听雨在线已接受', 1],
  ['btn_refuse', 'api/friends/refuse', '听雨在线已拒绝', 0],
])('answers a friend request by %s', async (button, path, text, added) => {
  answers = { 'api/friends/applyList': [{ playerId: 'p7', nickName: '听雨', online: 1, onGaming: 1 }], [path]: null };
  const onAdded = vi.fn();
  const { control, tap } = await open(new UIFriendsAdd(), { onAdded });
  await tap(button);
  expect(vi.mocked(LHttpAPI.httpReq).mock.lastCall?.slice(0, 2)).toEqual([path, 'friend_id=p7']);
  expect([control('FriendsAddItem')?.textContent, onAdded.mock.calls.length]).toEqual([text, added]);
});
