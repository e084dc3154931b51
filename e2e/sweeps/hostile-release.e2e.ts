/*
 * Builds the app in release mode against a running test server, then checks the result twice: as
 * files, for traces of local tooling and inline code, and in a browser, under a script policy. The
 * fixtures depend on each other in order: the folder, then the server that serves it, then the
 * build, which needs that server's address and keys. The browser part logs in and opens a game
 * against the computer in four halls, while listeners collect the guarded responses and the policy
 * violations.
 */
import { execFile } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { Page } from '@playwright/test';
import { Secrets } from '#server/secrets.ts';
import { Harness } from '#server/testing/harness.ts';
import { test as base, CONSENTED, expect } from '../fixtures.ts';
import { chooseLevel, enterHall, expectOwnTurn, expectStep } from '../support/board-game.ts';
import { atLobby, findWayOut } from '../support/way-out.ts';

/**
 * Scripts may come from the page's own origin alone, which also bars inline scripts and `eval`.
 */
const POLICY = "script-src 'self'";
const MOBILE = '13812345678';

/** The server hands out a release that was built for it, as a deployment would build one. */
const test = base.extend<{ releaseDir: string }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads a fixture's needs from this pattern
  releaseDir: async ({}, use) => {
    const folder = mkdtempSync(join(tmpdir(), 'pinglan-release-'));
    await use(folder);
    // Runs after the server has closed, since fixtures are torn down in reverse order.
    rmSync(folder, { recursive: true });
  },
  server: async ({ releaseDir }, use) => {
    // Starts on a folder that is still empty, because the build below needs its URL and keys.
    const server = await Harness.start({ appDir: releaseDir, appPolicy: POLICY });
    const keys = server.service(Secrets).shared;
    const env = {
      ...process.env,
      NODE_ENV: 'production',
      VITE_RELEASE_API: `${server.url}/`,
      VITE_RELEASE_WS: server.url.replace('http', 'ws'),
      VITE_PSW_AES_KEY: keys.aesKey,
      VITE_AES_IV: keys.aesIv,
      VITE_AES_SEC: keys.aesSec,
      VITE_INIT_SEC: keys.initSec,
      VITE_RSA_PUBLIC_KEY: keys.rsaPubKey,
      VITE_APP_ID: keys.KORVEN_APP_ID,
      VITE_APP_SIGNATURE: keys.AppSignature,
      VITE_SUDOKU_ANSWER_KEY: keys.privateKey,
    };
    const build = ['node_modules/vite/bin/vite.js', 'build', '--mode', 'release', '--outDir', releaseDir];
    // Rejects when the build exits with an error, so no test runs on a half-made release. The
    // script's path is relative, so the tests must be started from the project's root.
    await promisify(execFile)(process.execPath, build, { env });
    await use(server);
    await server.close();
  },
});

async function watchScripts(page: Page, guarded: string[], violations: string[]): Promise<void> {
  // Only a header equal to POLICY to the letter counts as guarded.
  page.on(
    'response',
    (response) => response.headers()['content-security-policy'] === POLICY && guarded.push(response.url()),
  );
  page.on('console', (line) => line.text().includes('Content Security Policy') && violations.push(line.text()));
  // One that the code catches is not written to the console.
  await page.addInitScript(() =>
    addEventListener('securitypolicyviolation', ({ blockedURI, sourceFile, lineNumber, columnNumber }) =>
      console.log(`Content Security Policy: ${blockedURI} at ${sourceFile}:${lineNumber}:${columnNumber}`),
    ),
  );
}

const WORKER_GAMES = [
  ['cchess', 'HallCChess'],
  ['chess', 'ChessHall'],
  ['checkers', 'CheckersHall'],
  ['gobang', 'GoBangHall'],
] as const;

test(`a release holds nothing local, and runs under ${POLICY}`, async ({ releaseDir, server, newDevice, advance }) => {
  const files = readdirSync(releaseDir, { recursive: true, encoding: 'utf8' });
  expect(files.filter((file) => /phone|gallery|sample|exhibit|\.map$/.test(file))).toEqual([]);
  for (const file of files.filter((name) => /\.(js|css|html|json)$/.test(name))) {
    const text = readFileSync(join(releaseDir, file), 'utf8');
    const local =
      /PINGLAN_|\blocal\/(control|settings|server|shell|gallery|page|monitor)|sms_notification|phone-keychain|[`'"]sample[`'"]/;
    expect(local.exec(text)?.[0], file).toBeUndefined();
    // In HTML, a script tag passes only with a `src`; other text files are searched for direct
    // calls of `eval`.
    const inline = file.endsWith('.html') ? /<script(?![^>]*\bsrc=)|\son[a-z]+=|javascript:/ : /\beval\(/;
    expect(inline.exec(text)?.[0], file).toBeUndefined();
  }

  const guarded: string[] = [];
  const violations: string[] = [];
  server.login({ mobile: MOBILE });
  const me = await newDevice({
    storage: CONSENTED,
    prepare: (page) => watchScripts(page, guarded, violations),
  });
  // A first login, because only that seals a request with RSA.
  await me.control('input_phone').fill(MOBILE);
  // The wait starts together with the tap, so a quick response is not missed. The code is read
  // from the server only after that response.
  await Promise.all([me.page.waitForResponse(/api.*(sms|code)/i), me.tap('button_code')]);
  await me.control('input_code').fill(await server.control<string>('sms', { mobile: MOBILE }));
  await me.control('checkbox_rule').check();
  await me.tap('button_login');
  expect(await me.page.evaluate('nativePacketModule.default')).toMatch(/^\d{12}$/);
  for (const [game, hall] of WORKER_GAMES) {
    await enterHall(me, game, hall);
    // The lot that lets the computer open.
    await chooseLevel(me, 'btn_primary', game === 'gobang' ? 'low' : 'high');
    // One step played and the turn with the player means that the computer has opened, so its code
    // has run under the policy.
    await expectStep(me, 1);
    await expectOwnTurn(me);
    // The next hall is entered from the lobby. The search answers false instead of throwing, hence
    // the check.
    expect(await findWayOut(me.page, advance, atLobby)).toBe(true);
  }
  // The leading slash tells `/chess-` from `/cchess-`. Each chunk must have been loaded, and with
  // the policy on its response.
  for (const chunk of ['rsa', ...WORKER_GAMES.map(([game]) => game)]) expect(guarded.join()).toContain(`/${chunk}-`);
  expect(guarded).toContain(`${server.url}/`);
  // The wire library asks once whether it may use WebAssembly, and does without.
  expect(violations.filter((line) => !/wasm-eval|WebAssembly/.test(line))).toEqual([]);
});
