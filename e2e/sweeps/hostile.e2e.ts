/*
 * Feeds hostile text, a script address and a misshapen save into the app through a player's
 * record, chat, a notice and local storage, and presses the entries of the halls. Text is judged
 * by `damage`, which runs in the page and must come back empty. `findWayOut` leaves what a step
 * has opened and answers whether the wanted screen was reached. The last two tests walk through
 * HALLS, so a game added there is tried by both.
 */
import { MaintenanceStatus } from '#protocol/replies/notices.ts';
import { CONSENTED, type Device, expect, test } from '../fixtures.ts';
import { enterHall, quickGame } from '../support/board-game.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { damage, look } from '../support/inspect.ts';
import { HOSTILE_TEXT, MARKUP, MISSHAPEN_GAME, SCRIPT_ADDRESS } from '../support/mischief.ts';
import { tapIn } from '../support/steps.ts';
import { atLobby, findWayOut } from '../support/way-out.ts';

/**
 * Game to the screen of its hall. The key also goes into the storage key of the game's save, so it
 * has to be spelled as the app spells it there.
 */
const HALLS = {
  cchess: 'HallCChess',
  chess: 'ChessHall',
  checkers: 'CheckersHall',
  gobang: 'GoBangHall',
  go: 'HallGo',
  sudoku: 'SudokuHall',
};

async function expectUnharmed(...players: Device[]): Promise<void> {
  for (const { page } of players) expect(await page.evaluate(damage)).toEqual([]);
}

test('a hostile nickname and hostile chat stay text through a game', async ({ newPlayer, server, shot }) => {
  // The house stays out, so that the two players meet each other and the hostile name reaches the
  // other one's page.
  await server.control('game/house', { joins: false });
  const record = { nickName: HOSTILE_TEXT, avatar: SCRIPT_ADDRESS };
  const [villain, me] = await Promise.all([newPlayer({ record }), newPlayer()]);
  await expectUnharmed(villain);
  await Promise.all([villain, me].map(enterCChessHall));
  await quickGame(villain, me, 'CChessGame');
  await expect(me.control('box_player_top')).toContainText(MARKUP);

  await tapIn(villain, 'CChessGame', 'btn_message');
  const input = villain.control('input_chat');
  await input.fill(HOSTILE_TEXT);
  // Read back from the field, which may cut or change what was filled in. The chat list below is
  // compared with what was really sent.
  const said = await input.inputValue();
  await villain.tap('btn_send');
  // Only the first 20 characters are looked for, so a bubble that shortens its text passes too.
  await expect(me.control('view_chat_up')).toContainText(MARKUP.slice(0, 20));
  await shot('bubble', me);
  await expectUnharmed(villain, me);
  await tapIn(me, 'CChessGame', 'btn_message');
  await expect(me.screen('GameChat').getByTestId('label_content')).toHaveText(said);
  await shot('chat', me);
  await expectUnharmed(me);

  await tapIn(me, 'GameChat', 'btn_close');
  await me.tap('view_top_header');
  await expect(me.screen('UIGiftHead')).toContainText(MARKUP);
  await shot('head', me);
  await expectUnharmed(me);
});

test('a hostile notice can be read, and its link runs nothing', async ({ newDevice, shot }) => {
  const appTip = `<p><a href="${SCRIPT_ADDRESS}">查看详情</a></p>${HOSTILE_TEXT}`;
  const result = { status: MaintenanceStatus.stopped, title: HOSTILE_TEXT, appTip };
  const app = await newDevice({
    storage: CONSENTED,
    prepare: (page) =>
      page.route('**/announcementStopServer/*', (route) => route.fulfill({ json: { code: 1, result } })),
  });
  // Playwright clicks the middle of an element unless told otherwise. Near the top left corner the
  // click still meets the text if the element is much wider than its words.
  await app
    .screen('Notice')
    .getByText('查看详情')
    .click({ position: { x: 4, y: 4 } });
  await shot('notice');
  await expectUnharmed(app);
  // A link that opened a window would have added a second page to the context.
  expect(app.page.context().pages()).toHaveLength(1);
});

test('a saved game that has rotted is dropped, and the computer can be played again', async ({
  newPlayer,
  advance,
  allowProblem,
}) => {
  // Reading the misshapen save may throw. What counts here is that the board appears and that no
  // `undefined` or `NaN` is shown.
  allowProblem(/^Uncaught/);
  const me = await newPlayer({ phone: {} });
  for (const [game, hall] of Object.entries(HALLS).filter(([key]) => key !== 'sudoku')) {
    await enterHall(me, game, hall);
    const entry = { key: `${me.api.player.uid}${game}LocalData`, rot: MISSHAPEN_GAME };
    await me.page.evaluate(({ key, rot }) => localStorage.setItem(key, rot), entry);
    // A locator is resolved anew at each use, so `top` follows whichever screen is uppermost as
    // the clicks below lead on. The wait box is left out because it would otherwise count as the
    // last screen.
    const top = me.page.locator('[data-screen]:not([data-screen="UICommonWaitBox"])').last();
    const start = top.getByTestId(/^btn_(ai_fight|primary)$/).or(top.getByRole('button', { name: '开始对局' }));
    // One click may only lead to the next screen with a start button. Each round clicks if there
    // is one, gives the board 200 ms, and begins again at once, for a minute at most.
    await expect(async () => {
      if (await start.isVisible()) await start.click();
      await expect(me.control('img_board')).toBeVisible({ timeout: 200 });
    }).toPass({ intervals: [0], timeout: 60_000 });
    await expect(top).not.toContainText(/undefined|NaN/);
    expect(await findWayOut(me.page, advance, atLobby)).toBe(true);
  }
});

test('every entry of every hall leads somewhere or says why not', async ({ newPlayer, advance }) => {
  const me = await newPlayer({ stillClock: true });
  await advance(500);
  const findings: string[] = [];
  for (const [game, hall] of Object.entries(HALLS)) {
    await enterHall(me, game, hall);
    // The hall must be the uppermost screen, not merely open beneath another one.
    const atHall = (screens: string[]) => screens.at(-1) === hall;
    await advance(500);
    await findWayOut(me.page, advance, atHall);
    const entries = me.screen(hall).locator('button[data-name]:enabled');
    for (const name of await entries.evaluateAll((all) => all.map(({ dataset }) => dataset.name ?? ''))) {
      if (/back|fast_fight/.test(name)) continue;
      // A dispatched event skips Playwright's checks for visibility and cover, so an entry that is
      // scrolled away or overlaid is pressed as well.
      await me.screen(hall).getByTestId(name).first().dispatchEvent('click');
      await advance(200);
      const toast = (await me.screen('UICommonWaitBox').allInnerTexts()).join();
      const sight = await me.page.evaluate(look);
      if (sight.waiting) findings.push(`${hall} ${name}: still waiting`);
      if (!(await findWayOut(me.page, advance, atHall))) findings.push(`${hall} ${name}: no way out`);
      // Gives the toast time to go, so that it is not read again as the answer of the next entry.
      if (toast) await advance(1600);
    }
    await findWayOut(me.page, advance, atLobby);
  }
  expect(findings).toEqual([]);
});
