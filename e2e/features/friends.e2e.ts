import { Friends } from '#server/friends/friends.ts';
import { Hub } from '#server/socket/hub.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { decode } from '../support/qr-code.ts';
import { expectToast, tapIn } from '../support/steps.ts';

async function openFriends(player: Player): Promise<void> {
  await tapIn(player, 'HallScene', 'btn_more');
  await player.tap('btn_friends');
}

async function chooseFromFriendsMenu(player: Player, entry: string): Promise<void> {
  await tapIn(player, 'Friends', 'btn_menu');
  await tapIn(player, 'Friends', entry);
}

const rowOf = (player: Player, nickName: string) => player.control('Friends_Item').filter({ hasText: nickName });
const openChat = (player: Player, nickName: string) => rowOf(player, nickName).getByTestId('btn_chat').click();
const lines = (player: Player) => player.screen('ChatMessage').getByTestId('label_content');

async function say(player: Player, text: string): Promise<void> {
  await player.control('input_chat').fill(text);
  await player.tap('btn_send');
}

test('two players become friends, chat live and while away, report, and part', async ({ newPlayer, shot }) => {
  const arrive = (nickName: string) => newPlayer({ record: { nickName }, phone: {} });
  const [me, friend] = await Promise.all([arrive('寻隐者'), arrive('松下童子')]);
  await openFriends(me);
  await me.tap('btn_find');
  await me.control('input_search').fill('童子');
  await me.tap('btn_search');
  await tapIn(me, 'FriendsSearch', 'btn_add');
  await expect(me.control('FriendsSearchItem')).toHaveText('松下童子在线已发送');
  await shot('search', me);
  await tapIn(me, 'FriendsSearch', 'btn_back');

  await openFriends(friend);
  await chooseFromFriendsMenu(friend, 'btn_messages');
  await expect(friend.control('btn_accept')).toBeVisible();
  await shot('requests', friend);
  await friend.tap('btn_accept');
  await expect(friend.control('FriendsAddItem')).toContainText('已接受');
  await tapIn(friend, 'FriendsAdd', 'btn_back');
  await openChat(friend, '寻隐者');
  await tapIn(me, 'Friends', 'btn_back');
  await me.tap('btn_friends');
  await openChat(me, '松下童子');

  await me.control('input_chat').fill('<b>hi</b>');
  await me.tap('btn_emoji');
  await me.tap('emoji_7');
  await me.tap('btn_send');
  await expect(lines(friend)).toHaveText(['<b>hi</b>']);
  await expect(lines(friend).locator('svg')).toBeVisible();
  await say(friend, '只在此山中，云深不知处。改日再来手谈一局可好？');
  await expect(lines(me)).toHaveCount(2);
  await shot('chat', me);

  await tapIn(friend, 'ChatMessage', 'btn_back');
  await tapIn(friend, 'Friends', 'btn_back');
  await say(me, '还在吗@3@');
  await expect(lines(me)).toHaveCount(3);
  await friend.tap('btn_friends');
  await expect(friend.control('btn_menu').getByTestId('badge')).toBeVisible();
  await tapIn(friend, 'Friends', 'btn_menu');
  await shot('menu', friend);
  await tapIn(friend, 'Friends', 'btn_messages');
  await expect(friend.control('FriendsMsgItem').getByTestId('badge')).toHaveText('1');
  await shot('messages', friend);
  for (const _ of ['opening', 'reopening']) {
    await friend.tap('FriendsMsgItem');
    await expect(lines(friend)).toHaveText(['<b>hi</b>', /手谈/, '还在吗']);
    await tapIn(friend, 'ChatMessage', 'btn_back');
  }
  await expect(friend.control('FriendsMsgItem').getByTestId('badge')).toHaveCount(0);

  const theirs = me.control('btn_bubble').nth(1);
  await theirs.click();
  await shot('report', me);
  await me.tap('btn_report');
  await me.screen('UISystemMessage').getByRole('button', { name: '举报' }).click();
  await expect(me.text('举报已受理')).toBeVisible();
  await me.page.getByRole('button', { name: '确定' }).click();
  await expect(theirs).toHaveText('该内容已被举报');
  await theirs.click();
  await me.tap('btn_report');
  await expectToast(me, '该消息不支持举报');

  await tapIn(me, 'ChatMessage', 'btn_back');
  await rowOf(me, '松下童子').getByTestId('btn_head').click();
  await expect(me.control('label_id').last()).toHaveText(`ID:${friend.api.player.uid}`);
  await me.tap('btn_delete');
  await expect(me.control('Friends_Item')).toHaveCount(1);
  await friend.tap('FriendsMsgItem');
  await say(friend, '再会');
  await expectToast(friend, '对方不是您的好友');
  await expect(friend.control('input_chat')).toHaveValue('再会');
});

test.describe(() => {
  test.use({ onDisk: true });

  test('a chat outlasts a lost line, a restart and a reload, and stays with its account', async ({
    newPlayer,
    server,
    advance,
  }) => {
    const friend = server.login({ nickName: '松下童子' });
    const second = server.login({ nickName: '借用者' });
    const me = await newPlayer();
    for (const { playerId } of [me, second]) server.service(Friends).befriend(playerId, friend.playerId);
    await openFriends(me);
    await expect(rowOf(me, '松下童子')).toHaveText('松下童子离线');
    await openChat(me, '松下童子');
    await say(me, '明日再战');
    await expect(lines(me)).toHaveCount(1);

    server.service(Hub).drop(me.playerId);
    await friend.get('api/friends/sendmsg', { friendsId: me.playerId, content: '一言为定' });
    await advance(8000);
    await expect(lines(me)).toHaveText(['明日再战', '一言为定']);

    await me.page.goto('about:blank');
    await server.restart();
    await me.page.goto('/');
    await openFriends(me);
    await openChat(me, '松下童子');
    await expect(lines(me)).toHaveText(['明日再战', '一言为定']);

    await me.page.evaluate((token) => localStorage.setItem('refreshToken', token), second.tokens.refresh_token);
    await me.page.reload();
    await expect(me.screen('HallScene')).toContainText('借用者');
    await openFriends(me);
    await openChat(me, '松下童子');
    await expect(me.text('打个招呼吧')).toBeVisible();
  });
});

test('a scanned code makes friends, who refuse one challenge and accept the next', async ({
  newPlayer,
  advance,
  shot,
}) => {
  const [me, friend] = await Promise.all([newPlayer({ phone: {} }), newPlayer({ phone: {} })]);
  await Promise.all([me, friend].map(openFriends));
  await chooseFromFriendsMenu(friend, 'btn_invite');
  const link = await decode(friend.control('qrCode'));
  expect(link).toMatch(new RegExp(`^http.+/friend/${friend.playerId}\\.html$`));
  await shot('code', friend);
  await friend.tap('btn_weixin');
  await expect(friend.text(link)).toBeVisible();
  await friend.page.getByRole('button', { name: '微信' }).last().click();
  await expectToast(friend, '分享成功');
  await tapIn(friend, 'MyQRCode', 'btn_close');

  await chooseFromFriendsMenu(me, 'btn_scan');
  await me.page.getByLabel('二维码内容').fill(link);
  await me.page.getByRole('button', { name: '识别' }).click();
  await expect(me.text(`是否申请添加${friend.nickName}为好友?`)).toBeVisible();
  await me.tap('btn_agree');
  await expectToast(me, '申请发送成功！');
  await chooseFromFriendsMenu(friend, 'btn_messages');
  await friend.tap('btn_accept');
  await tapIn(friend, 'FriendsAdd', 'btn_back');

  const challenge = async () => {
    await rowOf(friend, me.nickName).getByTestId('btn_fight').click();
    await shot('challenge', friend);
    await friend.tap('btn_fight_cchess');
    await friend.tap('btn_middle');
    await expect(me.text(`${friend.nickName}向您发起了象棋对弈邀请`)).toBeVisible();
  };
  await challenge();
  await me.page.getByRole('button', { name: '拒绝' }).click();
  await expectToast(friend, '好友已拒绝');
  // Past the set-up screen's guard against a double tap.
  await advance(2000);
  await challenge();
  await me.page.getByRole('button', { name: '接受' }).click();
  await tapIn(me, 'UICCConfimJoin', 'btn_agree');
  await expect(friend.screen('CChessGame')).toContainText(me.nickName);
  await expect(me.screen('CChessGame')).toContainText(friend.nickName);
  expect(await me.api.get('api/friends/list')).toMatchObject({ list: [{ onGaming: 0 }, { onGaming: 1, gameType: 2 }] });
});

const CHALLENGES = [
  { game: 'go', create: 'btn_create_room', confirm: 'UIConfimJoin', screen: 'GoGame' },
  { game: 'chess', create: 'btn_middle', confirm: 'UIChessConfirmJoin', screen: 'ChessGame' },
  { game: 'checkers', create: 'btn_middle', confirm: 'UICheckersConfirmJoin', screen: 'CheckersGame' },
  { game: 'gobang', create: 'btn_create_room', confirm: 'GoBangConfimJoin', screen: 'GoBangGame' },
  { game: 'sudoku', create: 'btn_create', confirm: 'ConfirmJoin', screen: 'SudokuGame' },
];

for (const { game, create, confirm, screen } of CHALLENGES) {
  test(`a friend is challenged to ${game}`, async ({ newPlayer, server }) => {
    const [me, friend] = await Promise.all([newPlayer(), newPlayer()]);
    server.service(Friends).befriend(me.playerId, friend.playerId);
    await openFriends(me);
    await me.tap('btn_fight');
    await me.tap(`btn_fight_${game}`);
    await me.tap(create);
    await friend.page.getByRole('button', { name: '接受' }).click();
    await tapIn(friend, confirm, 'btn_agree');
    await expect(me.screen(screen)).toContainText(friend.nickName);
    await expect(friend.screen(screen)).toContainText(me.nickName);
  });
}

test('the popularity ranking and the search come in pages, and a friend’s games are shown', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ phone: {} });
  await me.tap('btn_popular');
  const ranked = me.control('UIPopularityRankItem');
  await expect(ranked).toHaveCount(17);
  await expect(me.control('box_place').first()).toContainText(/人气值：\d+/);
  await shot('popularity');
  await ranked.last().scrollIntoViewIfNeeded();
  await expect(ranked).toHaveCount(27);
  await tapIn(me, 'UIPopularityRank', 'btn_back');

  await openFriends(me);
  await tapIn(me, 'Friends', 'btn_head');
  await expect(me.control('FriendDetailItem').first()).toContainText(/\d+对局\d+%胜率/);
  await shot('detail');
  await tapIn(me, 'FriendsDetail', 'btn_back');

  await me.tap('btn_find');
  await me.tap('btn_search');
  const found = me.control('FriendsSearchItem');
  await expect(found).toHaveCount(20);
  await found.last().scrollIntoViewIfNeeded();
  await expect(found.filter({ hasText: me.nickName })).toHaveText(`${me.nickName}在线`);
  await found.last().scrollIntoViewIfNeeded();
  await expect(me.text('我是有底线的')).toBeAttached();
  await tapIn(me, 'FriendsSearch', 'btn_fight');
  await expect(me.control('box_games')).toContainText('国际象棋');
  await me.tap('btn_fight_go');
  await expect(me.screen('GoCreateRoom')).toBeVisible();
  await expect(me.screen('FightView')).toHaveCount(0);
});
