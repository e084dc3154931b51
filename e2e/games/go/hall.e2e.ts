/*
 * Sets up Go rooms and opens the hall's side screens in the browser. For each entry of ROOMS a
 * host creates a room with two handicap stones, and a guest enters the code shown to the host,
 * checks the terms and makes the first move with white. A separate test walks from HallGo to a
 * list of screens and back.
 */
import { expect, type Player, test } from '../../fixtures.ts';
import { expectStep, typeCode } from '../../support/board-game.ts';
import { inGoHall, playStone, stoneAt } from '../../support/go.ts';
import { tapIn } from '../../support/steps.ts';

/**
 * The two stones lie in opposite corners: on 19 lines at the crossings of the 16th and of the 4th
 * lines, on 9 lines at those of the 7th and of the 3rd.
 */
const ROOMS = [
  { lines: 19, stones: ['Q16', 'D4'] },
  { lines: 9, stones: ['G7', 'C3'] },
];

async function joinByCode(guest: Player, host: Player): Promise<void> {
  const code = host.screen('GoCreateRoomSuccess').getByTestId('box_create');
  // The text is read once below, so the six digits must be on the screen first; whatever follows
  // them is cut off.
  await expect(code).toContainText(/\d{6}/);
  await guest.tap('btn_friends_fight');
  await guest.tap('btn_join_room');
  await typeCode(guest, (await code.textContent())?.slice(0, 6) ?? '');
}

for (const { lines, stones } of ROOMS) {
  test(`a friend joins a two-stone room of ${lines} lines, and moves first with white`, async ({
    newPlayer,
    server,
    shot,
  }) => {
    await server.control('game/house', { joins: false });
    const [host, guest] = await Promise.all([inGoHall(newPlayer({ phone: {} })), inGoHall(newPlayer())]);
    for (const control of ['btn_friends_fight', 'btn_create_room', `check_${lines}`, 'check_black']) {
      await host.tap(control);
    }
    // A double click sends two click events, which must bring the label to two stones.
    await host.control('label_give_up').getByTestId('btn_add').click({ clickCount: 2 });
    await expect(host.control('label_give_up')).toHaveText('2子/黑贴2目');
    await shot('room-rules', host);
    await tapIn(host, 'GoCreateRoom', 'btn_create_room');

    await joinByCode(guest, host);
    const invitation = guest.screen('UIConfimJoin');
    await expect(invitation).toContainText(new RegExp(`${host.nickName}\\(.+\\)邀请你对战`));
    for (const term of [`棋盘：${lines}路盘`, '黑白选择：你执白', '读秒：60秒 3次', '贴目设置：让2子/黑贴2目']) {
      await expect(invitation).toContainText(term);
    }
    await shot('invitation', guest);
    await guest.tap('btn_agree');

    // Handicap stones lie on the board but are no moves: the step stays 0 and no stone carries a
    // number.
    await expectStep(host, 0);
    for (const point of stones) await expect(stoneAt(host, point)).toHaveAttribute('data-piece', 'black');
    await expect(host.page.locator('[data-number]')).toHaveCount(0);
    await playStone(guest, 'E5');
    await expect(stoneAt(host, 'E5')).toHaveAttribute('data-piece', 'white');
  });
}

test("the hall's side screens open with go's own content", async ({ newPlayer, shot }) => {
  const me = await inGoHall(newPlayer({ phone: {} }));
  const visits = [
    { taps: ['btn_rank'], screen: 'GoRank', text: /我的排名.*\d[KD段]/ },
    { taps: ['btn_package'], screen: 'GoPackage', text: '棋盘' },
    { taps: ['btn_ai_fight'], screen: 'GoAiFight', text: '分先/黑贴7.5目' },
    { taps: ['btn_more', 'btn_message'], screen: 'GoMessage', text: '消息' },
    { taps: ['btn_more', 'btn_setting'], screen: 'GoSetting', text: '棋子手数' },
    { taps: ['btn_more', 'btn_hallrule'], screen: 'UIGameRule', text: '吃子赛' },
  ];
  for (const { taps, screen, text } of visits) {
    for (const control of taps) await tapIn(me, 'HallGo', control);
    await expect(me.screen(screen)).toContainText(text);
    await shot(screen, me);
    // Each path starts in HallGo, so a screen is closed before the next visit.
    await tapIn(me, screen, 'btn_close');
  }
});
