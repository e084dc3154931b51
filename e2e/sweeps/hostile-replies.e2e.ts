import type { Page } from '@playwright/test';
import type { ScreenName } from '#ui/registry.ts';
import type {} from '../../local/gallery/open-screen.ts';
import { CONSENTED, expect, test } from '../fixtures.ts';
import { damage, look } from '../support/inspect.ts';
import { allowMischief, corruptStorage, MISCHIEFS, type Mischief, ROT, setMischief } from '../support/mischief.ts';
import { screenNames } from '../support/tour.ts';
import { findWayOut } from '../support/way-out.ts';

/** These stand in place of the lobby, or log out when they are left. The start has a journey of its own, below. */
const OUTSIDE_THE_LOBBY: readonly string[] = ['SplashScreen', 'LoadScene', 'UILogin', 'Agreement', 'Auth'];
/** The lobby stays, and the others are closed by the shell, by the server or by the end of a CSS animation. */
const NOT_LEFT = /^HallScene$|DownloadProgress$|^UICheckersDrawDialog$|^UIMarquee$|ExamGame$/;
/** These lack nothing that the player has asked for when their requests fail. */
const QUIET: readonly string[] = [
  'HallScene',
  'SudokuCreateRoomSuccess',
  'SudokuWaitTable',
  'UIChessIssue',
  'WalletHall',
  'CheckersExamGame',
  'UIClubCChessGame',
  'UIClubChessGame',
];
const FAILURES: readonly Mischief[] = ['down', 'refused', 'silent'];
const NONSENSE: readonly Mischief[] = ['nothing', 'text', 'scrambled'];
const TIME_OUT = 10_100;
const ROTS = process.env.ONLY ? ROT.slice(0, 1) : [...ROT, ...ROT, ...ROT];
const SHARES = ROTS.length;

/** Opens a screen with its requests struck. Answers whether it made any. */
function showUnder(page: Page, name: ScreenName, kind: Mischief): Promise<boolean> {
  return page.evaluate(
    async (job) => {
      window.gallery.backToLobby();
      await settlePage();
      // Most samples need good replies to open their screen at all; hostile ones are good replies.
      Object.assign(mischief, { kind: job.kind === 'hostile' ? job.kind : undefined, struck: 0 });
      await window.gallery.show(job.name, () => (mischief.kind = job.kind));
      let struck: number;
      do {
        struck = mischief.struck;
        await settlePage();
        await new Promise(requestAnimationFrame);
      } while (mischief.underWay > 0 || struck !== mischief.struck);
      return struck > 0;
    },
    { name, kind },
  );
}

/** Runs in the page. Lets the last replies have their effect, so that none is blamed on the next screen. */
async function settle(): Promise<void> {
  do {
    await settlePage();
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  } while (mischief.underWay > 0);
}

for (const [share, rot] of ROTS.entries()) {
  test(`every screen stands failures, nonsense, hostile text and corrupt storage (${share + 1} of ${SHARES})`, async ({
    newPlayer,
    advance,
    stage,
    shot,
  }) => {
    test.slow();
    // As a picture's address it only fails to load.
    stage.problems.allow(/^Failed to load.*: javascript:/);
    // Nonsense is fetched like any other address of a spoken text.
    stage.problems.allow(/\/(胡言|%E8%83%A1%E8%A8%80)$/);
    const { page } = await newPlayer({
      sample: 'UICommonSelectorBox',
      stillClock: true,
      prepare: (opening) => Promise.all([allowMischief(opening), corruptStorage(opening, rot)]),
    });
    await page.waitForFunction(() => window.gallery);
    await advance(500);
    const names = (await screenNames(page))
      .filter((name) => !OUTSIDE_THE_LOBBY.includes(name))
      .filter((_, index) => index % SHARES === share);

    const findings: string[] = [];
    async function check(name: ScreenName, kind: Mischief): Promise<boolean> {
      const note = (finding: string) => findings.push(`${name}, ${kind}: ${finding}`);
      const asked = await showUnder(page, name, kind);
      if (asked && kind === 'silent') await advance(TIME_OUT);
      let sight = await page.evaluate(look);
      // One request may follow another, and some wait for a timer.
      for (let round = 0; sight.waiting && round < 25; round++) {
        await advance(round < 3 ? 100 : 1000);
        sight = await page.evaluate(look);
      }
      if (sight.waiting) note('still waiting');
      // A reply of the wrong shape may well throw: what counts is that the player is told and can go on. An error may
      // have come since the last look, so look again.
      const thrown = stage.problems.take(/^Uncaught/);
      if (thrown.length > 0 && !sight.told && !(await page.evaluate(look)).told) note('an error without a message');
      if (asked && FAILURES.includes(kind) && !sight.told && !QUIET.includes(name)) note('no message');
      if (asked && (kind === 'hostile' || kind === 'refused'))
        for (const harm of await page.evaluate(damage)) note(harm);
      if (asked && kind === 'hostile') await shot(name);
      const isOut = (screens: string[]) => NOT_LEFT.test(name) || !screens.includes(name);
      if (!(await findWayOut(page, advance, isOut))) note('no way out');
      expect((await page.evaluate(look)).screens, `the lobby after ${name}, ${kind}`).toContain('HallScene');
      await setMischief(page, undefined);
      await page.evaluate(settle);
      thrown.push(...stage.problems.take(/^Uncaught/));
      if (!NONSENSE.includes(kind)) for (const error of thrown) note(error);
      return asked;
    }

    for (const name of names) {
      if (!(await check(name, 'hostile'))) continue;
      for (const kind of MISCHIEFS) if (kind !== 'hostile') await check(name, kind);
    }
    expect(findings).toEqual([]);
  });
}

for (const kind of ['down', 'silent', 'nothing', 'scrambled'] as const) {
  test(`a start whose requests are all struck (${kind}) ends at the login, with a message`, async ({
    newDevice,
    server,
    advance,
    allowProblem,
  }) => {
    if (NONSENSE.includes(kind)) allowProblem(/^Uncaught/);
    const app = await newDevice({
      storage: { ...CONSENTED, refreshToken: server.login().tokens.refresh_token },
      stillClock: true,
      prepare: (page) => allowMischief(page, kind),
    });
    const atLogin = async () => {
      await advance(kind === 'silent' ? 5000 : 500);
      return app.screen('UILogin').isVisible();
    };
    await expect.poll(atLogin, { intervals: [0], timeout: 60_000 }).toBe(true);
    await app.control('input_phone').fill('13812345678');
    await app.control('input_code').fill('123456');
    await app.control('checkbox_rule').check();
    await app.tap('button_login');
    const told = async () => {
      await advance(900);
      return app.page.evaluate(look);
    };
    await expect.poll(told, { intervals: [0] }).toMatchObject({ told: true, waiting: false });

    await setMischief(app.page, undefined);
    await app.tap('button_code');
    await expect(app.control('sms_code')).toBeVisible();
  });
}
