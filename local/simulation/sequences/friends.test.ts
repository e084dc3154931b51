// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DRoom } from '#play/model/room.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Friends } from '#server/friends/friends.ts';
import { Games } from '#server/game/games.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

it('a message shows after a lost answer, also with a full storage, and is then no longer unread', async () => {
  const world = await World.open();
  const { api, id } = await world.rival(GameKind.unknown);
  // The friendship is entered straight into the server's service, so no request and acceptance has
  // to be played through the screens before the rival may write.
  world.service(Friends).befriend(world.me.playerId, id);
  await api.get('api/friends/sendmsg', { friendsId: world.me.playerId, content: '下一盘？' });
  await world.pass(1000);
  // From here to the end of the test every read gives null and every write throws a quota error.
  // Whatever the chat shows at its three openings therefore cannot have come out of localStorage.
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem() {
      throw new DOMException('', 'QuotaExceededError');
    },
  });
  const openChat = async () => {
    uicenter.show('ChatMessage', UILayer.sceneTop, { data: { playerId: id } });
    await world.pass(1000);
    return world.text('ChatMessage').includes('下一盘？');
  };
  const unread = () => world.me.get('api/friends/news_number');

  // The first opening asks for the news, but the answer does not come back. The server has been
  // asked, yet the player has seen nothing, so the message must still count as unread.
  world.line.doom('api/friends/find_news', 'answer lost');
  expect([await openChat(), await unread()]).toEqual([false, { count: 1 }]);
  await world.back();
  // The order within the array matters: its elements are awaited from left to right, so the count
  // is read after the chat has been opened. The other way round it would still be 1.
  expect([await openChat(), await unread()]).toEqual([true, { count: 0 }]);
  await world.back();
  // By now the unread count is 0 and the storage has kept nothing, so a chat that showed only
  // unread messages would be empty at this third opening.
  expect(await openChat()).toBe(true);
});

// Each string is both the title of a case and the key that the branches below compare with. A
// title changed here but not there would fall silently into the last branch, that of the late
// push.
it.each(['its push comes late', 'the line breaks', 'the socket has died unnoticed'])(
  'a message that has arrived is not left to be sent again: %s',
  async (how) => {
    const world = await World.open();
    const { id } = await world.rival(GameKind.unknown);
    world.service(Friends).befriend(world.me.playerId, id);
    uicenter.show('ChatMessage', UILayer.sceneTop, { data: { playerId: id } });
    await world.pass(1000);
    await world.write('input_chat', '下一盘？');
    // One that has not arrived is in the field again.
    world.line.doom('api/friends/sendmsg', 'lost');
    await world.tap('btn_send');
    await world.pass(1000);
    // The first sending was lost on its way, so the text is back in the field. The second tap on
    // btn_send below relies on this, for nothing is typed again.
    expect(world.read('input_chat')).toBe('下一盘？');
    if (how === 'the line breaks') {
      world.line.cutAt(GameOp.PRIVATE_MSG, 'down');
    } else if (how === 'the socket has died unnoticed') {
      // Silencing and then restoring leaves the old socket dead on a line that works again, so the
      // message can be sent while its push goes unheard.
      world.line.silence();
      await world.pass(100);
      world.line.restore();
    } else {
      // Both signs of arrival have to be kept from the sender: the push is held back for 2000 and
      // the answer to the request is lost. With either of them he would know at once that the
      // message had arrived.
      world.line.hold(GameOp.PRIVATE_MSG, 'down', 2000);
      world.line.doom('api/friends/sendmsg', 'answer lost');
    }
    await world.tap('btn_send');
    await world.pass(500);
    world.line.restore();
    await world.until(() => world.text('ChatMessage').includes('下一盘？'));
    await world.pass(3000);
    // Splitting at the text gives one part more than there are copies: one copy gives 2, a message
    // sent twice would give 3. The wait of 3000 before this outlasts the push held for 2000, so a
    // late second copy would be counted too.
    expect([world.read('input_chat'), world.text('ChatMessage').split('下一盘？').length]).toEqual(['', 2]);
  },
);

it('a message shows though it was marked read with the one before it, and its push was lost', async () => {
  const world = await World.open();
  const { api, id } = await world.rival(GameKind.unknown);
  world.service(Friends).befriend(world.me.playerId, id);
  // The api is the rival's and friendsId is the player, so this writes as the friend to the
  // player, whose chat is open.
  const write = (content: string) => api.get('api/friends/sendmsg', { friendsId: world.me.playerId, content });
  uicenter.show('ChatMessage', UILayer.sceneTop, { data: { playerId: id } });
  await world.pass(1000);
  // The number of requests so far is noted, because opening the chat may have asked for the same
  // path already. The loop below looks only at what was requested after this point.
  const { length } = world.line.requested;
  await write('在吗');
  // Time goes on in steps of 1 to stop close to the moment when the chat asks for the first
  // message. The line is deadened right after it and before the second message is written, so the
  // push of the second cannot be heard.
  while (!world.line.requested.slice(length).includes('api/friends/find')) await world.pass(1);
  world.line.deaden();
  await write('下一盘？');
  // The two texts are sought as one string, so they have to stand next to each other and in the
  // order in which they were written.
  await world.until(() => world.text('ChatMessage').includes('在吗下一盘？'));
});

it('what a friend writes counts in the lobby and is listed, also after a break of the line, until it has been read', async () => {
  const world = await World.open();
  const { api, id } = await world.rival(GameKind.unknown);
  world.service(Friends).befriend(world.me.playerId, id);
  const write = (content: string) => api.get('api/friends/sendmsg', { friendsId: world.me.playerId, content });
  // Without a badge in the document this is NaN, which equals nothing, so a wait on it goes on
  // until the badge is there. A badge with empty text counts as 0.
  const badge = () => Number(document.querySelector('[data-name="btn_more"] [data-name="badge"]')?.textContent);
  await world.pass(1000);
  // The badge may already count other things, so the later checks are relative to this value: one
  // more after the first message, three more after the third, and back to it once the chat has
  // been opened.
  const others = badge();
  await write('在吗');
  await world.until(() => badge() === others + 1);
  uicenter.show('FriendsAdd', UILayer.sceneTop, { data: undefined });
  await world.until(() => world.text('FriendsAdd').includes('在吗'));
  await write('来一盘？');
  await world.until(() => world.text('FriendsAdd').includes('来一盘？'));
  world.line.cut();
  // Written while the line is cut, so no push can bring it. It has to be fetched once the line is
  // back.
  await write('下一盘？');
  await world.pass(1000);
  world.line.restore();
  await world.until(() => world.text('FriendsAdd').includes('下一盘？'));
  // All three messages still count although FriendsAdd has shown them. Being listed there does not
  // make a message read; opening the chat below does.
  await world.until(() => badge() === others + 3);
  uicenter.show('ChatMessage', UILayer.sceneTop, { data: { playerId: id } });
  await world.until(() => badge() === others);
});

it('a friend whose acceptance got no answer is in the list', async () => {
  const world = await World.open();
  const { api } = await world.rival(GameKind.unknown, { nickName: '听雨' });
  uicenter.show('Friends', UILayer.sceneTop);
  await world.pass(1000);
  // The rival asks the player, after the Friends screen was opened. The list drawn there at first
  // cannot hold the new friend, so it has to be brought up to date on the way back.
  await api.get('api/friends/add', { friend_id: world.me.playerId });
  await world.tap('btn_menu');
  await world.tap('btn_messages');
  await world.pass(1000);
  world.line.doom('api/friends/save', 'answer lost');
  expect(await world.tap('btn_accept')).toBe(true);
  await world.pass(1000);
  // The request has to leave this list even though the answer to its acceptance was lost, and the
  // name has to turn up in the other list after the back key.
  expect(world.text('FriendsAdd')).not.toContain('听雨');
  await world.back();
  await world.pass(1000);
  expect(world.text('Friends')).toContain('听雨');
});

/**
 * The text is checked and not just the screen, because UISystemMessage puts other questions as
 * well, such as the one about a game still running.
 */
const isInvited = (world: World) => world.text('UISystemMessage').includes('对弈邀请');

// The first entry is the title and also selects the extra steps below, the second brings the
// player into the state in which the invitation finds him.
it.each<[string, (world: World) => Promise<unknown>]>([
  ['lost with the line', async (world) => world.line.cut()],
  ['during a search', (world) => world.tapThrough('btn_chess', 'btn_fast_fight')],
  ['during a puzzle', (world) => world.tapThrough('btn_chess', 'btn_everyday', 'item_question')],
  [
    'during a sudoku puzzle',
    (world) => world.tapThrough('btn_sudoku', 'btn_skip', 'btn_save', 'btn_daily', 'img_topic1'),
  ],
  ['during a capture level', (world) => world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1')],
])('an invitation reaches its guest, also if it came %s', async (when, begin) => {
  const world = await World.open();
  const host = await world.rival(GameKind.checkers);
  await begin(world);
  await world.pass(1000);
  host.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.pass(1000);
  // Needed for the case that cut the line before the invitation was made. The other cases have cut
  // nothing.
  world.line.restore();
  // An invitation that comes during a search is held back, so the search has to be called off
  // before the question can be expected.
  if (when === 'during a search') await world.tap('btn_cancel_matching');
  await world.until(() => isInvited(world));
  if (when === 'lost with the line') {
    // The invitation has not been answered yet, so it has to be put to the guest again after the
    // app has been started anew.
    await world.reload();
    await world.until(() => isInvited(world));
  }
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'UICheckersConfirmJoin');
  // However busy the guest was, his app must not have declined on his behalf before he was asked.
  expect(host.heard(GameOp.REFUSE_INVITE)).toBeUndefined();
});

it('whoever has agreed to an invitation on a dead line is asked only for that once more', async () => {
  const world = await World.open();
  const host = await world.rival(GameKind.sudoku);
  host.say(GameOp.NEW, { tm: 600, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.tapThrough('btn_ok');
  await world.until(() => world.screens.at(-1) === 'ConfirmJoin');
  await world.pass(500);
  // The socket dies after the confirmation has opened, so the first agreement below goes nowhere.
  // The second tap finds its button only if the player is still asked to agree, without the
  // invitation being put to him from the start.
  world.line.silence();
  world.line.restore();
  for (let agreed = 0; agreed < 2; agreed++) {
    await world.tapThrough('btn_agree');
    await world.pass(1000);
  }
  await world.until(() => world.game);
  await world.pass(1000);
  expect(world.screens.at(-1)).toBe('SudokuGame');
});

it('an invitation that comes during a search is refused by the game that is found', async () => {
  const world = await World.open();
  const [host, rival] = [await world.rival(GameKind.checkers), await world.rival(GameKind.chess)];
  await world.tapThrough('btn_chess', 'btn_fast_fight');
  // The host must not invite before the search has gone up to the server, or the invitation would
  // meet a player who is not yet searching.
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  host.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND, friendId: world.me.playerId });
  await world.pass(1000);
  // The rival joins under the id of the rule that the player's own search uses, so that the two
  // are matched.
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => host.heard(GameOp.REFUSE_INVITE));
  expect([world.screens.at(-1), isInvited(world)]).toEqual(['ChessGame', false]);
});

it('an invitation that comes during a search is not put to him once its room has gone', async () => {
  const world = await World.open();
  const [host, other] = [await world.rival(GameKind.checkers), await world.rival(GameKind.checkers)];
  await world.tapThrough('btn_chess', 'btn_fast_fight');
  const terms = { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND, friendId: world.me.playerId };
  const room = host.say(GameOp.NEW, terms);
  await world.pass(1000);
  // The host gives his room up while the search still holds the invitation back. When the search
  // is called off there is nothing left to be invited to.
  host.say(GameOp.DEL, undefined, { groupId: room?.group_id });
  await world.tap('btn_cancel_matching');
  await world.pass(3000);
  expect(isInvited(world)).toBe(false);
  // A second host invites on the same terms. That this one is shown proves that the silence before
  // it was not due to invitations having stopped altogether.
  other.say(GameOp.NEW, terms);
  await world.until(() => isInvited(world));
});

it('an invitation that could not be sent is not said to be', async () => {
  const world = await World.open();
  const guest = await world.rival(GameKind.checkers);
  world.service(Friends).befriend(world.me.playerId, guest.id);
  await world.tapThrough(
    'btn_more',
    'btn_friends',
    'btn_fight',
    'btn_fight_checkers',
    'btn_middle',
    'btn_invite_again',
  );
  await world.until(() => world.toasts.includes('已发送邀请'));
  // The toast of the first, successful invitation is removed, otherwise the last check would find
  // it and fail.
  world.toasts.splice(0);
  world.line.cut();
  await world.pass(200);
  await world.tap('btn_invite_again');
  await world.pass(200);
  expect(world.toasts).toContain('网络连接失败，请稍后再试');
  expect(world.toasts).not.toContain('已发送邀请');
});

it.each(['heard', 'lost with the line', 'lost with the app'])(
  'whoever has invited a friend does not wait in vain after a refusal that was %s',
  async (fate) => {
    const world = await World.open();
    const guest = await world.rival(GameKind.checkers);
    // The room is looked up on the server at each call, so the same function serves to wait for
    // its making and, at the end, for its going.
    const room = () => world.service(Games).waitingRoomOf(world.me.playerId);
    world.service(Friends).befriend(world.me.playerId, guest.id);
    await world.tapThrough('btn_more', 'btn_friends', 'btn_fight', 'btn_fight_checkers', 'btn_middle');
    await world.until(room);
    await world.pass(1000);
    // The socket is dead: nothing is heard, and what is sent is lost.
    if (fate === 'lost with the line') world.line.silence();
    await world.pass(100);
    if (fate === 'lost with the line') world.line.restore();
    await world.tap('btn_invite_again');
    // Only the last four decimal digits of an op are compared, so a code with something added
    // above them still counts as an invitation.
    const invitations = () => guest.socket.inbox.filter(({ op }) => op % 10_000 === GameOp.FIGHT_INVITE).length;
    await world.until(() => invitations() === 2);
    // The line is cut only after the second invitation has reached the guest. Cut any earlier, it
    // would be the invitation that is lost and not the refusal.
    if (fate !== 'heard') world.line.cut();
    await world.pass(500);
    guest.say(GameOp.REFUSE_INVITE, undefined, { groupId: room()?.id });
    await world.pass(500);
    world.line.restore();
    // After a reload no toast is waited for. What has to hold in every case is that the room goes
    // and that no screen about it stays open.
    if (fate === 'lost with the app') await world.reload();
    else await world.until(() => world.toasts.includes('好友已拒绝'));
    await world.until(() => !room());
    await world.pass(1000);
    expect(world.screens.filter((name) => /Success|SystemMessage/.test(name))).toEqual([]);
  },
);
