/*
 * Browser tests of club play, run by one to three players against a real server whose clock the
 * tests move. A player reaches a club through the hall, sits at a table, gets ready and plays once
 * the countdown is over, so each advance adds up the server's own delays instead of sleeping. What
 * a scenario merely needs is set up through the API or a server control, and what it is about is
 * done by tapping. Players in one test share that server, so an action by one is often checked on
 * another's screen.
 */
import { GameKind } from '#protocol/kinds.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { NEWCOMERS_MS } from '#server/clubs/house-members.ts';
import { COUNTDOWN_MS, HOUSE_READY_MS } from '#server/clubs/seating.ts';
import { HOUSE_JOIN_DELAY } from '#server/game/house.ts';
import type {} from '../../local/shell/phone.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { chooseFromMenu, expectResult, expectStep, hallStep, resign } from '../support/board-game.ts';
import { enterClub, getReady, sitDown, tableOf } from '../support/clubs.ts';
import { expectGlimpse } from '../support/glimpses.ts';
import { move, pieceAt } from '../support/pieces.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * Takes a player or the promise of one: tests pass newPlayer() straight in, and later send a
 * player who has left a game back to the hall.
 */
const inCChessHall = hallStep('cchess', 'HallCChess');
const inChessHall = hallStep('chess', 'ChessHall');

/**
 * Keys of fields are test ids, looked up inside the named screen because the same id, such as
 * input_password, occurs on more than one. Ends by pressing that screen's btn_agree, so callers
 * check the outcome and not the form.
 */
async function fill(player: Player, screen: string, fields: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await player.screen(screen).getByTestId(name).fill(text);
  await tapIn(player, screen, 'btn_agree');
}

/**
 * Leaving asks for confirmation in a shared selector box, so its question is checked before
 * agreeing; another question in the same box would otherwise be accepted unseen.
 */
async function leaveTable(player: Player): Promise<void> {
  await chooseFromMenu(player, 'btn_leave');
  await expect(player.screen('UICommonSelectorBox')).toContainText('是否退出？');
  await tapIn(player, 'UICommonSelectorBox', 'btn_agree');
}

test('one person joins a club, and plays two games against a member', async ({ newPlayer, advance, shot }) => {
  test.slow();
  const me = await inCChessHall(newPlayer());
  await enterClub(me, 200001, 'btn_hot');
  await tapIn(me, 'UIClubInside', 'btn_join');
  await expectToast(me, '入社成功');
  await shot('inside');
  await sitDown(me, 1, 'right', { first: true });
  await expect(me.control('label_rule')).toHaveText(/局时：10分钟\s步时：1分钟\s加秒：3秒/);
  await getReady(me);
  await shot('waiting');
  // A house member first sits down, then gets ready, and only then does the countdown run, so the
  // clock must cover the sum of all three.
  await advance(HOUSE_JOIN_DELAY + HOUSE_READY_MS + COUNTDOWN_MS);
  await expect(me.screen('UIClubSuccess')).not.toBeAttached();
  await move(me, 'H2-E2');
  await expect(pieceAt(me, 'E2')).toBeAttached();
  // Leaves the member time to answer. Step 2 is the player's own move plus that reply.
  await advance(2500);
  await expectStep(me, 2);
  await shot('playing');

  // The reload drops everything the page held. Step 2 after re-entering therefore shows that the
  // game was restored, not restarted.
  await me.page.reload();
  await me.page.getByRole('button', { name: '进入对局' }).click();
  await expectStep(me, 2);
  await resign(me);
  await expectResult(me, '失败');
  await me.tap('btn_fight_again');
  await expectToast(me, '已通知对方再来一局');
  await getReady(me);
  // No join delay this time, as the member is still at the table. The extra 2500 ms let it move,
  // and step 1 is reached without a move by the player, so the member opens the second game.
  await advance(HOUSE_READY_MS + COUNTDOWN_MS + 2500);
  await expectStep(me, 1);
  await resign(me);
  await tapIn(me, 'CChessResult', 'btn_back');
  await expect(me.screen('UIClubCChessGame')).not.toBeAttached();

  // Entered without 'btn_hot' now that the player belongs to the club. Two free seats at table 1
  // show that the finished game has let go of both.
  await enterClub(await inCChessHall(me), 200001);
  await expect(tableOf(me, 1).getByLabel('入座')).toHaveCount(2);
  await me.tap('btn_games');
  // Filtering by nickname keeps games of other members out of the count.
  const own = me.control('row_game').filter({ hasText: me.nickName });
  await expect(own).toHaveCount(2);
  await shot('games');
  // The first game ended after two steps and the second after one, so the 2 expected below
  // identifies the last row as the older game.
  await own.last().click();
  await expect(me.screen('CChessGame').getByTestId('label_current_step')).toHaveText('2');
});

test('an owner founds a club, and manages its members, tables and notice', async ({ newPlayer, advance, shot }) => {
  test.slow();
  const [owner, guest] = await Promise.all([inCChessHall(newPlayer()), inCChessHall(newPlayer())]);
  for (const player of [owner, guest]) await player.tap('btn_association');
  await owner.tap('btn_create');
  await tapIn(owner, 'UIClubCreate', 'btn_agree');
  // The number given to the new club is relied on further down: the guest types it to apply, and
  // the owner's list entry is found as club_200007.
  await expect(owner.screen('UIClubInside')).toContainText('（棋社号：200007）');
  await advance(NEWCOMERS_MS);

  // Someone who runs no club may not open the requests, and applying does not admit the guest
  // until the owner agrees.
  await tapIn(guest, 'UIClubHall', 'btn_examine');
  await expectToast(guest, '暂无权限');
  await tapIn(guest, 'UIClubHall', 'btn_join');
  await fill(guest, 'UIClubJoin', { input_room: '200007' });
  await expectToast(guest, '等待社长审核');

  await owner.tap('btn_gift');
  await owner.tap('btn_count3');
  await expect(owner.control('label_price')).toHaveText('x210');
  await owner.tap('btn_pay');
  await expectToast(owner, '购买成功');
  await expect(owner.control('label_free')).toHaveText('空闲桌数：7');
  await owner.tap('btn_edit');
  await expect(owner.control('input_title')).toHaveValue(/的棋社/);
  // Both texts contain markup that has to appear as typed. The marquee must show the literal <i>
  // and join the two lines without a space, since toHaveText would turn a surviving line break
  // into one.
  await fill(owner, 'UIClubNotice', { input_title: '<b>听澜</b>', input_notice: '周六<i>开赛\n欢迎' });
  await expect(owner.screen('UIClubInside').getByTestId('marquee')).toHaveText('周六<i>开赛欢迎');
  await shot('own-club', owner);

  await tapIn(owner, 'UIClubInside', 'btn_back');
  await owner.tap('btn_examine');
  // A locator is resolved anew at each use, so this one finds the guest first among the requests
  // and later among the members.
  const guestRow = owner.control('row_person').filter({ hasText: guest.nickName });
  await expect(owner.control('row_person')).toHaveCount(3);
  await shot('requests', owner);
  await guestRow.getByTestId('btn_agree').click();
  await expectToast(owner, '操作成功');
  await tapIn(owner, 'UIClubExamine', 'btn_back');
  await owner.tap('club_200007');
  await owner.tap('btn_member');
  // Four members but three delete buttons: the owner's own row offers none.
  await expect(owner.screen('UIClubMember')).toContainText('棋社成员（4人）');
  await expect(owner.control('btn_del')).toHaveCount(3);
  await shot('members', owner);
  await guestRow.getByTestId('btn_del').click();
  await expectToast(owner, '删除成功');

  await tapIn(owner, 'UIClubMember', 'btn_back');
  await owner.tap('btn_exit');
  await tapIn(owner, 'UICommonSelectorBox', 'btn_agree');
  await expectToast(owner, '解散成功');
  // The club is gone by now, yet both histories keep the removal, each worded from its reader's
  // side and with the title's markup still literal.
  for (const player of [owner, guest]) await tapIn(player, 'UIClubHall', 'btn_history');
  await expect(owner.screen('UIClubHistory')).toContainText(`将${guest.nickName} 踢出<b>听澜</b>`);
  await expect(guest.screen('UIClubHistory')).toContainText('被踢出<b>听澜</b> (棋社号：200007)');
  await shot('history', owner);
});

test('a friend follows an invitation to a locked table', async ({ newPlayer, shot }) => {
  test.slow();
  // The friend needs the phone shell, because the invitation arrives later through window.phone.
  const [owner, friend] = await Promise.all([inCChessHall(newPlayer()), newPlayer({ phone: { os: 'android' } })]);
  const type = GameKind.cchess;
  const { roomId } = await owner.api.post<{ roomId: number }>('api/chessroom/create', { type });
  // Set before the friend joins, as no approval step follows in this test.
  await owner.api.post('api/chessroom/audit/set', { roomId, audit: 1 });
  await friend.api.post('api/chessroom/join', { type, roomId });

  await enterClub(owner, roomId);
  await owner.tap('btn_set');
  // Table 2 is the one locked here, searched for by its number below, and named again in the
  // invitation.
  await owner.tap('set_2');
  await fill(owner, 'UIClubSetChange', { input_description: '好友专桌', input_password: '135790' });
  await expectToast(owner, '修改成功');
  await tapIn(owner, 'UIClubSet', 'btn_back');
  await owner.tap('btn_find');
  await owner.control('input_serial').fill('2');
  await owner.tap('btn_search');
  await expect(owner.screen('UIClubFinde').getByTestId('img_lock')).toBeVisible();
  await shot('search', owner);
  await tapIn(owner, 'UIClubFinde', 'btn_left');
  // The password is asked of the owner too, although the owner has just set it.
  await fill(owner, 'UIClubPassword', { input_password: '135790' });
  await owner.tap('select_awardTime');
  await shot('rule', owner);
  await owner.page.getByRole('option', { name: '60秒' }).click();
  await tapIn(owner, 'UIClubGameBefore', 'btn_agree');
  await expect(owner.control('btn_invite')).toBeVisible();

  // The JSON travels as one query value, so its quotes, braces and Chinese text have to be
  // percent-encoded.
  const route = encodeURIComponent(
    JSON.stringify({ t: 12, m: owner.nickName, n: 2, c: roomId, d: type, e: '棋社', f: 'RIGHT' }),
  );
  await friend.page.evaluate((url) => window.phone.openLink(url), `pinglan://?param=${route}`);
  await friend.page.getByRole('button', { name: '同意', exact: true }).click();
  // An invitation does not replace the password. After a wrong one the form can be filled again
  // without following the link anew.
  await fill(friend, 'UIClubPassword', { input_password: '111111' });
  await expectToast(friend, '密码错误');
  await fill(friend, 'UIClubPassword', { input_password: '135790' });
  // The 60 seconds were picked by the owner on sitting down, so the second player receives the
  // first one's rule.
  await expect(friend.screen('UIClubSuccess')).toContainText('加秒：60秒');
  await expect(friend.control('btn_book')).not.toBeAttached();
  await expect(owner.control('label_top_name')).toHaveText(friend.nickName);
  await expect(owner.control('btn_invite')).not.toBeAttached();

  await tapIn(owner, 'UIClubSuccess', 'btn_close');
  await tapIn(owner, 'UICommonSelectorBox', 'btn_agree');
  await expect(friend.control('img_other_ready')).toHaveText('对方未入座');
  // Choosing a record belongs to whoever holds the table: the friend had no such button while the
  // owner sat there, and gets it once the owner leaves.
  await expect(friend.control('btn_book')).toBeVisible();
});

test('two play chess from a chosen record, while a stranger comes and goes', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  test.slow();
  // Keeps house members away, so both seats stay open for the two players and no house delay has
  // to be waited out.
  await server.control('game/house', { joins: false });
  const [white, black, stranger] = await Promise.all([
    inChessHall(newPlayer()),
    inChessHall(newPlayer()),
    inChessHall(newPlayer()),
  ]);
  const [type, roomId] = [GameKind.chess, 300005];
  // White has a pawn on a7, one step from promotion, and Black is to move. One black move is thus
  // enough to bring White to the promotion dialog.
  const chessBook = writeBook('Chess', '8/P6p/6k1/8/8/8/8/4K3 b - - 0 1', []);
  await white.api.post('api/player/chessBook/save', { type, title: '升变练习', chessBook });
  for (const player of [white, black]) await player.api.post('api/chessroom/join', { type, roomId });
  await Promise.all([enterClub(white, roomId), enterClub(black, roomId), enterClub(stranger, roomId, 'btn_hot')]);

  await tableOf(stranger, 1).getByTestId('btn_left').click();
  await expectToast(stranger, '不是本棋社成员无法使用');
  await sitDown(white, 1, 'left', { first: true });
  await white.tap('btn_book');
  await white.tap('row_book');
  await shot('books', white);
  await tapIn(white, 'UIClubChessBook', 'btn_agree');
  await expectToast(white, '选择成功');
  await sitDown(black, 1, 'right');
  await expect(tableOf(stranger, 1)).toContainText(black.nickName);
  // A non-member may not sit down but may watch, though only once the game has begun.
  await tableOf(stranger, 1).getByTestId('btn_table').click();
  await expectToast(stranger, '对局未开始');
  for (const player of [white, black]) await getReady(player);
  // The countdown is visible only briefly, so it is checked as a glimpse before the clock moves
  // past it.
  await expectGlimpse(black, 'clubCountdown', '3');
  await advance(COUNTDOWN_MS);

  await move(black, 'h7-h5');
  await tableOf(stranger, 1).getByTestId('btn_table').click();
  await expect(stranger.control('label_bottom_name')).toHaveText(white.nickName);
  await move(white, 'a7-a8');
  await white.control('view_promote').getByRole('button').first().click();
  await expect(pieceAt(stranger, 'a8')).toBeAttached();
  await expect(black.control('label_count')).toHaveText('1');
  await shot('black', black);
  // Stepping back changes only the watcher's view: the pawn is on a7 again for the stranger while
  // the game itself stands after the promotion.
  await tapIn(stranger, 'UIClubChessGame', 'btn_left');
  await expect(pieceAt(stranger, 'a7')).toHaveAttribute('data-piece', 'P');
  await shot('watching', stranger);
  await leaveTable(stranger);
  await expect(stranger.screen('UIClubChessGame')).not.toBeAttached();
  await expect(black.control('label_count')).toHaveText('0');

  await chooseFromMenu(black, 'btn_peace');
  await tapIn(white, 'ChessSummationApply', 'btn_refuse');
  await expectToast(black, '对方已拒绝');
  await move(black, 'h5-h4');
  // Counts h7-h5, a7-a8 and h5-h4; the refused offer adds no step and leaves the game running.
  await expectStep(white, 3);

  // Whoever stays to watch is taken into the next game, but cannot concede it.
  await tableOf(stranger, 1).getByTestId('btn_table').click();
  await expectStep(stranger, 3);
  await resign(black);
  await expect(stranger.screen('GoGameOverBox')).toBeVisible();
  for (const player of [white, black]) await player.tap('btn_fight_again');
  for (const player of [white, black]) await getReady(player);
  await advance(COUNTDOWN_MS);
  await expectStep(stranger, 0);
  await expect(stranger.screen('GoGameOverBox')).not.toBeAttached();
  // Comparing with an array fixes the number and order of the entries, so an extra one for
  // resigning would fail here.
  await tapIn(stranger, 'UIClubChessGame', 'btn_more');
  await expect(stranger.control('view_more').getByRole('button')).toHaveText(['离开', '设置', '刷新']);
});
