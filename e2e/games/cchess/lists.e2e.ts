/*
 * Checks the hall's lists and cards: records, favourites, ranking, backpack, certification,
 * messages, live games and the app download. Games and possessions are mostly prepared on the
 * server, by test clients or services, and the pages then have to show them. Two tests use
 * holdBack to delay one tab's answer until another tab is open, which proves that late data is
 * dropped. listenToMusic publishes the music's gain as an attribute, so that ordinary page
 * assertions can follow the sound.
 */
import type { Page } from '@playwright/test';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Inventory } from '#server/shop/inventory.ts';
import { pairUp, playInTurn } from '#server/testing/games.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { expectOwnTurn, expectStep, openFromMore } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { formOf } from '../../support/forms.ts';
import { expectGlimpse } from '../../support/glimpses.ts';
import { move } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

const type = GameKind.cchess;
/**
 * The board test adds each of these once, so its items tab is expected to hold exactly one entry,
 * 锦囊X1.
 */
const PRODUCTS = { celadonBoard: 302, lacquerPieces: 602, cinnabarFrame: 403, pouch: 701 };
/**
 * The board is drawn with gradients, so finding this stop colour in the game shows that the
 * equipped board is in use.
 */
const CELADON_LIGHT = '#dcebdd';

const back = (player: Player) => player.page.keyboard.press('Escape');

/** Holds the matching requests back. The function returned lets them go, and waits for an answer. */
async function holdBack(page: Page, address: RegExp): Promise<() => Promise<unknown>> {
  // The placeholder satisfies the compiler. A promise runs its executor at once, so release is the
  // real resolver before the function goes on.
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  // Every matching request waits on the same promise. Once that is resolved, later requests pass
  // without delay, so the route needn't be removed.
  await page.route(address, (route) => released.then(() => route.continue()));
  return async () => {
    // Listening starts before the release, so a quick answer can't slip by. Waiting for finished
    // as well means the body has arrived when the caller checks that nothing changed.
    const answer = page.waitForResponse(address);
    release();
    return (await answer).finished();
  };
}

test('a rated win is in the records, replays, and moves the ranking and the card', async ({
  server,
  newPlayer,
  shot,
}) => {
  // The rated game is played by two test clients without pages. The first resigns, so the second
  // wins, and the page is later opened under the second's id.
  const { first, second } = await pairUp(server, type, GameGt.RANK);
  const query = { type, gameType: 1, offset: 0, count: 10 };
  // The place must be read before the game, because the ranking on the page is compared with it
  // afterwards.
  const before = await second.api.get<{ place: number }>('api/match/ranking', query);
  await playInTurn(first, second, ['H2-E2', 'H9-G7', 'H0-G2', 'I9-H9']);
  await first.send(GameOp.RESIGN);
  // The winner marks the game as a favourite here, so the collection tab has an entry to replay.
  await second.api.post('api/chessbook/add_favorite', { game_id: second.gameId, type });
  const me = await newPlayer({ playerId: second.playerId });
  await enterCChessHall(me);

  await me.tap('btn_go_manual');
  await expect(me.control('record_item')).toContainText(first.api.player.nickName);
  // The records tell the result from the player's side. The favourites opened next name the
  // winning colour instead, so the same game reads 黑胜 there.
  await expect(me.control('img_result')).toHaveText('胜');
  await shot('records', me);
  await me.tap('label_collect');
  await expect(me.control('img_result')).toHaveText('黑胜');
  await me.tap('record_item');
  await expectStep(me, 4);
  await expect(me.control('view_lookTitle')).toContainText('黑胜');
  await back(me);
  await expect(me.screen('CChessGame')).toHaveCount(0);
  await tapIn(me, 'CChessManual', 'btn_close');

  await me.tap('btn_rank');
  await expect(me.control('label_my_rank')).toContainText('超越了');
  // The label holds other words too, so the first run of digits is taken as the place. A smaller
  // number is a better place.
  const place = Number(/\d+/.exec(await me.control('label_my_rank').innerText()));
  expect(place).toBeLessThan(before.place);
  await back(me);

  await tapIn(me, 'HallCChess', 'view_header');
  await expect(me.control('label_current_level')).toHaveText('业1-2');
  await expect(me.control('label_match_rate_data')).toHaveText('100%');
  await expect(me.control('label_race_data')).toHaveText('0');
  await shot('card', me);
  await me.tap('btn_level_desc');
  await expect(me.control('list_level')).toContainText('学1-1≥-200');
  await shot('ladders', me);
  await me.tap('btn_integral');
  await expect(me.control('list_level')).toContainText('汉王≥3200');
});

test('the ranking loads page by page, and a slow page never lands on another tab', async ({ newPlayer, shot }) => {
  const me = await newPlayer();
  await enterCChessHall(me);
  await me.tap('btn_rank');
  const rows = me.control('rank_item');
  await expect(rows.first()).toContainText('圣');
  await shot('ranking', me);
  // Scrolling to the last row makes the next page load. The last row is looked up again on every
  // try, so each round reaches further down. The short timeout and the zero interval keep the
  // rounds quick until all 31 rows are there.
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded();
    await expect(rows).toHaveCount(31, { timeout: 300 });
  }).toPass({ intervals: [0] });

  // The points answer is held while the player moves on to the friends' ranking, which has one
  // row. After the release that single row must still stand; a list in its place would mean that
  // the late page landed on the wrong tab.
  const answer = await holdBack(me.page, /ranking.*gameType=0/);
  await me.tap('btn_points');
  await expect(me.control('state_loading')).toBeVisible();
  await tapIn(me, 'CChessRank', 'btn_rank');
  await me.tap('label_friends_rank');
  await expect(rows).toHaveCount(1);
  await answer();
  await expect(rows).toHaveText([/业1-1/]);
  await expect(me.control('label_my_rank')).toContainText('我的排名: 1 ');
});

/** Shows the music's volume as `data-music` of the page. */
function listenToMusic(page: Page) {
  // An init script runs before the page's own scripts, so the patch is in place before the first
  // sound is connected.
  return page.addInitScript(() => {
    const { prototype } = AudioBufferSourceNode;
    let music: GainNode | undefined;
    // This needs a function with its own this, which is the source being connected. The property
    // set here shadows the inherited connect, which is still called, so the sound goes on as
    // before.
    Reflect.set(prototype, 'connect', function (this: AudioBufferSourceNode, gain: GainNode) {
      // A looping source is taken for the music, which leaves out effects that play once.
      if (this.loop) music = gain;
      return Reflect.apply(AudioNode.prototype.connect, this, [gain]);
    });
    // A gain can change without any event, so it is polled. Before any music is connected the
    // attribute reads "undefined".
    setInterval(() => document.documentElement.setAttribute('data-music', String(music?.gain.value)), 50);
  });
}

test('an equipped board shows in the next game, which is silent and can be resumed', async ({
  server,
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ storage: { settingConfig: '{"bgMusic":2}' }, prepare: listenToMusic });
  for (const product of Object.values(PRODUCTS)) server.service(Inventory).add(me.playerId, product);
  const item = (name: string) => me.control('package_item').filter({ hasText: name });
  await enterCChessHall(me);
  await me.tap('btn_package');
  await item('青瓷象棋盘').click();
  // A text check on a single locator fails when several items match, so this also proves that just
  // one board is in use.
  await expect(item('使用中')).toHaveText(/青瓷象棋盘/);
  await shot('backpack', me);

  // The pieces are held back while the items tab opens. The same list is expected before and after
  // the release, so late pieces must not replace it.
  const answer = await holdBack(me.page, /backPack.*propsType=1/);
  await me.tap('btn_pieces');
  await me.tap('btn_items');
  await expect(me.control('package_item')).toHaveText(['锦囊X1']);
  await answer();
  await expect(me.control('package_item')).toHaveText(['锦囊X1']);
  await me.tap('btn_decorate');
  await expect(item('使用中')).toHaveText(/经典头像框/);
  await item('丹砂头像框').click();
  await expectToast(me, '头像框已更新');
  await expect(item('使用中')).toHaveText(/丹砂头像框/);
  await shot('frames', me);
  await tapIn(me, 'CChessPackage', 'btn_close');

  const page = me.page.locator('html');
  // A gain of 1 in the hall proves that music is playing. The 0 read during the game therefore
  // comes from the switch, and not from music that never started.
  await expect(page).toHaveAttribute('data-music', '1');
  await openFromMore(me, 'HallCChess', 'btn_setting');
  await me.tap('bgMusic');
  await tapIn(me, 'CChessSetting', 'btn_close');

  await me.tap('btn_ai_fight');
  await me.tap('btn_primary');
  const game = me.screen('CChessGame');
  await expect(game.locator(`[stop-color="${CELADON_LIGHT}"]`)).toBeAttached();
  await expectOwnTurn(me);
  // The colours are drawn by lot.
  const playsRed = (await me.control('label_current_hand').innerText()) !== '第1手';
  await move(me, playsRed ? 'A3-A4' : 'A6-A5');
  // With red, his move and the reply make 2 steps. With black, the computer's opening comes on top
  // and makes 3. Waiting for the reply also fixes the step at which the game must resume below.
  await expectStep(me, playsRed ? 2 : 3);
  await expect(page).toHaveAttribute('data-music', '0');
  await back(me);
  await expect(game).toHaveCount(0);
  await tapIn(me, 'CChessAiFight', 'btn_back');
  await me.tap('btn_ai_fight');
  await expectStep(me, playsRed ? 2 : 3);
});

test('a refused applicant reads why and applies again; the mark shows on the own card only', async ({
  server,
  newPlayer,
  shot,
}) => {
  const me = await newPlayer();
  // The form has to close first, because the server can't decide on an application that hasn't
  // been handed in. A reason means refusal, and leaving it out means approval. Entering the hall
  // anew then shows the badge.
  const review = async (reason?: string) => {
    await expect(me.screen('UIChessAuth')).toHaveCount(0);
    await server.control('review-certification', { playerId: me.playerId, type, reason });
    await back(me);
    await enterCChessHall(me);
    await expect(me.control('btn_chess_auth').getByTestId('badge')).toBeVisible();
  };
  const fillForm = async () => {
    // The fields must be empty on the second application too, so nothing from the refused one is
    // carried over.
    await expect(me.control('input_realname')).toHaveValue('');
    await me.control('input_realname').fill('李青');
    await me.control('input_phone').fill('13800000000');
    await me.control('input_id_num').fill('33010219900101123X');
    await me.control('input_rank').fill('一级棋士');
    // This first commit is meant to fail, as no certificate photo has been added yet.
    await me.tap('btn_commit');
    await expectToast(me, '请上传证书');
    await formOf(me, 'UIChessAuth').addPhoto(0);
    await shot('application', me);
    await me.tap('btn_commit');
  };
  await enterCChessHall(me);
  await me.tap('btn_chess_auth');
  await fillForm();
  await review('证书照片模糊');

  await openFromMore(me, 'HallCChess', 'btn_message');
  await expect(me.control('message_item').first()).toContainText('未通过：证书照片模糊');
  await shot('messages', me);
  await me.text('请尊重对手').click();
  await expect(me.screen('Notice')).toContainText('文明对弈公约');
  await tapIn(me, 'Notice', 'btn_close');
  await tapIn(me, 'CChessMessage', 'btn_close');

  await me.tap('btn_chess_auth');
  await expect(me.control('label_status_fail')).toHaveText('证书照片模糊');
  await shot('refusal', me);
  await me.tap('btn_auth');
  await fillForm();
  await review();
  // A locator is looked up at each use, so this one serves for the player's own card and later for
  // the card of someone else.
  const card = me.screen('CChessPersonalMessage');
  await tapIn(me, 'HallCChess', 'view_header');
  await expect(card.getByTestId('img_v')).toBeVisible();
  await back(me);

  await me.tap('btn_watch_fight');
  await expect(me.control('live_item').first()).toBeVisible();
  await shot('live', me);
  await me.control('live_item').first().click();
  await me.control('box_player_top').getByRole('button').first().click();
  await me.tap('btn_info');
  // The button is awaited first, because the absence of the mark would also hold on a card that
  // hasn't opened yet.
  await expect(card.getByTestId('btn_add_friend')).toBeVisible();
  await expect(card.getByTestId('img_v')).toHaveCount(0);
  await me.tap('btn_add_friend');
  await me.screen('UICommonSelectorBox').getByText('确定').click();
  await expectToast(me, '申请发送成功！');
});

test('the separate app downloads on Android, and not in a browser', async ({ newPlayer, shot }) => {
  const sample = 'CChessDownload';
  // The two devices differ in the phone option alone, so the same screen must refuse the browser
  // and serve the Android app.
  const [browser, android] = await Promise.all([
    newPlayer({ sample }),
    newPlayer({ sample, phone: { os: 'android' } }),
  ]);
  await browser.tap('btn_cen_dow');
  await expectToast(browser, '无法下载，请在app中下载');
  await shot('offer', browser);
  await android.tap('btn_right_dow');
  await expectGlimpse(android, 'phoneToast', '下载完成，等待安装');
  await expect(android.screen('CChessDownloadProgress')).toHaveCount(0);
  expect(await browser.api.get('api/cnchess/certificate/count')).toBe(2);
});
