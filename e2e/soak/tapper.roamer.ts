/*
 * Taps about the app at random, like a careless user on a changing network, and checks after each
 * tap that neither the page nor the server has come to harm. An outing starts from wherever the
 * last one ended or from a sample hall, goes on for a number of steps and must then find its way
 * home. The trail of what was tapped steers the choice towards new controls and explains a
 * failure. Meanwhile the balances of the server's players are held against their bills.
 */
import { expect, type Page } from '@playwright/test';
import type { Random } from '#rules/opponent.ts';
import { Ledger, PAY_TYPES } from '#server/players/ledger.ts';
import type { Currency, Player } from '#server/players/player.ts';
import { Players } from '#server/players/players.ts';
import type { Harness } from '#server/testing/harness.ts';
import type { PlayerOptions, Player as Tapper } from '../fixtures.ts';
import { damage, look } from '../support/inspect.ts';
import { allowMischief, HOSTILE_TEXT, MARKUP, setMischief } from '../support/mischief.ts';
import { screenNames, visit } from '../support/tour.ts';
import { findWayOut, outwaitingExams } from '../support/way-out.ts';
import { soak } from './frame.ts';

const OUTINGS = 6;
const STEPS = 40;
const TEXTS = ['', '0', '208816', '13812345678', '青山', MARKUP, HOSTILE_TEXT];
/**
 * Repeats act as weights: half the pauses last 50 ms, a quarter 400 ms, and the two long ones come
 * up once in eight each.
 */
const PAUSES = [50, 50, 50, 50, 400, 400, 1600, 5000];
const CURRENCIES = ['goldCoin', 'goldIngot', 'diamond', 'feather'] as const;
/**
 * Recognised later by identity, so it must stay one shared object and not be written out again
 * where it is picked.
 */
const GALLERY = { sample: 'HallScene' };
const HALLS = /Hall|^(Mall|Ambitus|EndgameType|GoSolveType)$/;
/**
 * Four of the seven choices leave the network as it is.
 */
const NETWORKS = [undefined, undefined, undefined, undefined, 'down', 'refused', 'silent'] as const;

interface Target {
  x: number;
  y: number;
  name: string;
  takesText: boolean;
}

/** Runs in the page: what a finger can reach, by kind, so that a board's many points count as one control. */
function targets(): Target[][] {
  // This function is sent to the page as source text, so it can use nothing from this module
  // except types.
  const kinds = new Map<string, Target[]>();
  for (const element of document.querySelectorAll(
    '#stage :is(button:enabled, input, textarea, a, [role="img"]:has([data-points]))',
  )) {
    const { x, y, width, height } = element.getBoundingClientRect();
    // A board is sampled on a grid of 10 by 10, other controls at their centre. On a board 200
    // wide, index 13 falls in column 3 of row 1, so its x lies 70 from the left edge.
    const across = element.matches('[role="img"]') ? 10 : 1;
    const spots = Array.from({ length: across ** 2 }, (_, index) => ({
      x: x + (width * ((index % across) + 0.5)) / across,
      y: y + (height * (Math.floor(index / across) + 0.5)) / across,
    })).filter((spot) => element.contains(document.elementFromPoint(spot.x, spot.y)));
    // Spots that something else covers, or that lie outside the window, have been filtered out. A
    // control with none left cannot be tapped.
    if (spots.length === 0) continue;
    const screen = element.closest('[data-screen]')?.getAttribute('data-screen');
    // Controls without a data-name go by the first 8 characters of their text. Those with the same
    // name on the same screen fall together, so a long list of like rows weighs no more than one
    // button.
    const name = `${screen} ${element.closest('[data-name]')?.getAttribute('data-name') ?? element.textContent.slice(0, 8)}`;
    const takesText = element.matches('textarea, input:not([type="checkbox"], [type="radio"], [type="range"])');
    kinds.set(name, [...(kinds.get(name) ?? []), ...spots.map((spot) => ({ ...spot, name, takesText }))]);
  }
  return [...kinds.values()];
}

/**
 * Gives undefined for an empty list, which is why callers supply a fallback.
 */
const pick = <T>(random: Random, choices: readonly T[]) => choices[Math.floor(random() * choices.length)];

/** Answers what it did. It prefers what it has not tried yet, or it would hardly leave the lobby. */
async function act(page: Page, random: Random, trail: readonly string[]): Promise<string> {
  const all = await page.evaluate(targets);
  const untried = all.filter((kind) => kind.some(({ name }) => !trail.includes(name)));
  // Chooses a kind first and a spot within it second, or a board's hundred points would crowd out
  // the buttons. Four times in five it keeps to untried kinds, if there are some. With nothing to
  // tap, the empty list leaves target undefined.
  const target = pick(random, pick(random, untried.length > 0 && random() < 0.8 ? untried : all) ?? []);
  // Goes back when nothing can be tapped, and now and then even though something can.
  if (!target || random() < 0.04) {
    // Only the phone's own key closes what the shell has laid over the app.
    const key = page.getByRole('button', { name: '手机返回键' });
    await (!target && (await key.isVisible()) ? key.dispatchEvent('click') : page.keyboard.press('Escape'));
    return 'back key';
  }
  await page.mouse.click(target.x, target.y, { clickCount: random() < 0.1 ? 2 : 1 });
  // The click has put the cursor in the field, so the text goes where it landed.
  if (target.takesText) await page.keyboard.insertText(pick(random, TEXTS) ?? '');
  return target.name;
}

/**
 * The rule covers the whole browser context, so it holds for new windows as well until they are
 * closed.
 */
async function keepOnLoopback(page: Page): Promise<void> {
  await page.context().route(
    (url) => !/^(127\.0\.0\.1|localhost)$/.test(url.hostname),
    (route) => route.abort('aborted'),
  );
  page.on('popup', (popup) => void popup.close());
  // With a listener, no file dialog opens.
  page.on('filechooser', () => {});
}

/** From now on. The check that it answers holds every player's balances to their start plus their bills. */
function keepAccounts(server: Harness): () => void {
  const players = server.service(Players);
  const billed = ({ playerId }: Player, currency: Currency) =>
    server
      .service(Ledger)
      .bills(playerId, PAY_TYPES[currency])
      .reduce((sum, { count }) => sum + count, 0);
  // Balance less bills must stay constant. From 50000 without bills, a purchase of 2500 leaves
  // 47500 and a bill of -2500, and 47500 less -2500 is 50000 again. A change without its bill, or
  // a bill without its change, shifts the result.
  const unbilled = (player: Player) => CURRENCIES.map((currency) => player[currency] - billed(player, currency));
  const starts = new Map(players.all().map((player) => [player.playerId, unbilled(player)]));
  // Players who join later are held to what they had when they were created.
  players.created.add((player) => void starts.set(player.playerId, unbilled(player)));
  return () => {
    for (const [playerId, start] of starts)
      expect(unbilled(players.get(playerId)), `${CURRENCIES.join(', ')} of ${playerId}, less the bills`).toEqual(start);
  };
}

/** Random taps from the lobby seldom get as far as a shop's order, an exam or a club's table. */
async function jumpToHall(player: Tapper, random: Random, advance: (ms: number) => Promise<void>): Promise<string> {
  const halls = (await screenNames(player.page)).filter((name) => HALLS.test(name));
  const name = pick(random, halls) ?? 'HallScene';
  await visit(player, name, advance);
  // Goes into the trail, so that a failure shows where the outing began.
  return `the sample of ${name}`;
}

soak({
  name: 'tapper',
  figures: ['taps', 'screens visited', 'ways out'],
  async roam({ random, stage, server, newPlayer, count }) {
    // Comes before the new player is made, so that their creation is noticed.
    const checkAccounts = keepAccounts(server);
    // Half the rounds use the gallery, and a quarter each a plain browser and an Android phone.
    const device = pick<PlayerOptions>(random, [{}, { phone: { os: 'android' } }, GALLERY, GALLERY]);
    const player = await newPlayer({
      ...device,
      record: { goldCoin: pick(random, [0, 50_000]) },
      stillClock: true,
      prepare: (opening) => Promise.all([allowMischief(opening), keepOnLoopback(opening)]),
    });
    const { page } = player;
    const advance = (ms: number) => stage.advance(ms);
    const isOut = (screens: string[]) => screens.includes('UILogin');
    // The hall counts as home only when it is the topmost screen, that is, the last in the list. A
    // login screen counts too, as there is nothing further to leave.
    const isHome = (screens: string[]) => screens.at(-1) === 'HallScene' || isOut(screens);
    const visited = new Set<string>();
    const trail: string[] = [];
    // Worked out when a check needs it, from the last ten steps at that moment.
    const after = () => `after ${trail.slice(-10).join(' > ')}`;

    // Six outings of 40 steps make at most 240 taps in a round.
    for (let outing = 0; outing < OUTINGS; outing++) {
      const network = pick(random, NETWORKS);
      if (device === GALLERY) trail.push(await jumpToHall(player, random, advance));
      for (let step = 0; step < STEPS; step++) {
        // Not from the first step, or a bad network would never let it past the lobby.
        if (step === STEPS / 4) await setMischief(page, network);
        trail.push(await act(page, random, trail));
        count('taps');
        await advance(pick(random, PAUSES) ?? 0);
        // A game's refresh row reloads the page.
        await page.locator('[data-screen]').first().waitFor({ state: 'attached' });
        const { screens } = await page.evaluate(look);
        for (const screen of screens.filter((name) => !visited.has(name))) {
          visited.add(screen);
          count('screens visited');
        }
        // Checked after each step, so that the trail ends with the tap that did the damage.
        expect([...stage.problems.unexpected(server.ctx.faults), ...(await page.evaluate(damage))], after()).toEqual(
          [],
        );
        // It has logged itself out.
        if (isOut(screens)) return checkAccounts();
      }
      // The network is put right first, so that a screen with no way out is not mistaken for one
      // that is waiting for an answer.
      await setMischief(page, undefined);
      expect(await findWayOut(page, outwaitingExams(page, stage, server), isHome), `a way out ${after()}`).toBe(true);
      count('ways out');
      // The back key on the real-name form logs out.
      if (isOut((await page.evaluate(look)).screens)) break;
    }
    // Also reached after leaving the loop early. The return inside the steps makes this check
    // itself.
    checkAccounts();
  },
});
