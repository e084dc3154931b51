/*
 * Tries the parts of the lobby that bring content to the player: news, activities, red packets and
 * the new-year ranking. Lists are read a page at a time, so the tests scroll or drag to the end
 * and count the rows that follow. Articles and activity pages open inside an iframe, where their
 * headings are checked.
 */
import { expect, type Player, test } from '../fixtures.ts';
import { enterHall } from '../support/board-game.ts';
import { tapIn } from '../support/steps.ts';

/**
 * The heading belongs to the document inside the iframe, which a locator on the outer page would
 * not search.
 */
const webHeading = (player: Player) => player.page.frameLocator('iframe').getByRole('heading');

test('the news: pulls for older entries, a tab, and an article', async ({ newPlayer, advance, shot }) => {
  const me = await newPlayer({ phone: {} });
  const items = me.control('news_item');
  await me.tap('btn_news');
  await expect(items).toHaveCount(10);
  await expect(me.screen('HallNews').getByTestId('label_page')).toBeVisible();
  await shot('news');

  // Hovering puts the pointer on the last entry. The drag then goes in four steps, so that the
  // list receives moves along the way, as from a finger, and not a single jump.
  await items.last().hover();
  await me.page.mouse.down();
  await me.page.mouse.move(195, 200, { steps: 4 });
  await me.page.mouse.up();
  await expect(items).toHaveCount(20);

  await advance(3000);
  await items.last().hover();
  await me.page.mouse.wheel(0, 800);
  // The third page is a short one: 10 + 10 + 4 entries.
  await expect(items).toHaveCount(24);

  await me.page.getByRole('tab', { name: '五子棋' }).click();
  // An array makes Playwright compare the number of entries too, so exactly three must be left,
  // each naming the chosen game.
  await expect(items).toHaveText([/五子棋/, /五子棋/, /五子棋/]);
  await items.nth(1).click();
  await expect(webHeading(me)).toHaveText('三分钟看懂禁手');
  await shot('article');
});

test("an activity's dot clears, and its picture opens its page", async ({ newPlayer, shot }) => {
  const me = await newPlayer({ phone: {} });
  await me.tap('btn_more');
  await expect(me.control('btn_activity').getByTestId('badge')).toHaveText('3');
  await me.tap('btn_activity');
  const dots = me.screen('Activity').getByTestId('badge');
  // Opening the screen shows one activity at once and clears its dot, so three in the menu become
  // two here.
  await expect(dots).toHaveCount(2);
  await expect(me.control('img_activity')).toBeVisible();
  await shot('activity');

  await me.page.getByRole('tab', { name: '名手直播' }).click();
  await expect(dots).toHaveCount(1);
  // The server learns of the visit separately from the dot that vanishes on the page, so its count
  // is polled until it also says 1.
  await expect.poll(() => me.api.get('api/activity/getActivityNumber')).toBe(1);
  await me.tap('img_activity');
  await expect(webHeading(me)).toHaveText('名手邀请赛电子棋盘直播');
});

test('a red packet opens to its amount, and one that was taken elsewhere is refused', async ({
  newPlayer,
  server,
  shot,
}) => {
  // This first visit exists to create the account, whose id is needed to send a packet before the
  // phone opens the app.
  const first = await newPlayer({ record: { goldCoin: 100 } });
  const { playerId } = first;
  await first.page.close();
  await server.control('red-packet', { playerId });
  const me = await newPlayer({ playerId, phone: {} });
  await expect(me.control('btn_open')).toBeVisible();
  await shot('packet', me);
  // A double click must still open the packet only once. The coins below prove it: 100 + 888 =
  // 988.
  await me.control('btn_open').dblclick();
  await expect(me.control('box_value')).toHaveText('888');
  await shot('packet-open', me);
  await me.text('开心收下').click();
  await expect(me.screen('UINewYearRedPacketDlg')).not.toBeAttached();
  await expect(me.text('988')).toBeVisible();

  await server.control('red-packet', { playerId });
  await me.page.reload();
  await expect(me.control('btn_open')).toBeVisible();
  // The packet is taken through the API while the page still offers it, so the tap that follows
  // comes too late.
  await me.api.get('api/player/red/envelope/bonus');
  await me.tap('btn_open');
  await expect(me.text('没有可领取的红包')).toBeVisible();
  await me.text('确定').click();
  // Confirming the refusal closes the dialog as well, so the player is not left with a packet that
  // cannot be opened.
  await expect(me.screen('UINewYearRedPacketDlg')).not.toBeAttached();
});

test("a hall's new-year ranking goes on past its first ten places", async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await enterHall(me, 'go', 'HallGo');
  await me.tap('btn_fast_fight');
  await tapIn(me, 'GOModifyLevel', 'btn_confirm');
  await expect(me.control('btn_rank3')).toBeVisible();
  await shot('new-year-pools');
  await me.tap('btn_rank3');
  const rows = me.control('rank_item');
  await expect(rows.first()).toBeVisible();
  await shot('new-year-rank');
  // Index 9 is the tenth row. Bringing it into view loads the places after it, and index 10 must
  // then begin with rank 11.
  await rows.nth(9).scrollIntoViewIfNeeded();
  await expect(rows.nth(10)).toContainText(/^11/);
  await tapIn(me, 'UINewYearRank', 'btn_close');
  await expect(me.screen('UINewYearRank')).not.toBeAttached();
});
