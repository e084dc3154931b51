// @vitest-environment happy-dom
import { readFile } from 'node:fs/promises';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { loader } from '#engine/loader.ts';
import { corePorts } from '../ports.ts';
import { CDataTableMgr } from '../tables.ts';
import { FUtils } from '../util/utils.ts';
import { Build, compareVersion, D_Version, DEnv, versionCodeOf } from './build.ts';
import { D_NetCfg } from './config.ts';

/**
 * Reads the real files under `public/`, so a change to a shipped table can fail these tests. The
 * path is relative, so they have to run from the project root.
 */
const readShipped = async (path: string): Promise<unknown> => JSON.parse(await readFile(`public/${path}`, 'utf8'));

/**
 * Sets the build kind before a line is read, as start-up does. Passing `false` makes the lines
 * come from the table even though the tests may count as a local build.
 */
async function deployed(build: Build): Promise<D_NetCfg> {
  DEnv.build = build;
  const lines = new D_NetCfg(false);
  await lines.loadCfg();
  return lines;
}

// The settings are stubbed before any `loadCfg`, because `$` names are resolved while the table
// loads. Storage is cleared because a chosen line outlives its `D_NetCfg`.
beforeEach(() => {
  localStorage.clear();
  vi.spyOn(loader, 'json').mockImplementation(readShipped);
  vi.stubEnv('VITE_RELEASE_WS', 'wss://play.example');
  vi.stubEnv('VITE_RELEASE_SHARE', 'https://share.example/');
});

describe('versions', () => {
  it('compares part by part and makes the code', () => {
    // Against 3.0.9 the last part is compared as a number, 10 > 9, where text order would say the
    // opposite. A missing part or `x` parses to NaN, which is neither above nor below zero, so it
    // counts as equal.
    const others = ['3.0.9', '3.0.12', '3.0', '3.x.10'];
    expect(others.map((other) => compareVersion('3.0.10', other))).toEqual([1, -1, 0, 0]);
    expect(['3.0.2', '3.0.12', '3.10.1'].map(versionCodeOf)).toEqual([30002, 30012, 31001]);
  });

  it.each([
    ['huawei', '3.0.9', false, false],
    ['huawei', '3.0.10', true, false],
    ['veku', '3.0.10', true, true],
    ['veku-cchess-tv', '3.0.12', false, true],
  ])('%s %s: review %s, partner %s', (um_channel, app_version_name, review, partner) => {
    const version = Object.assign(new D_Version(), { um_channel, app_version_name });
    expect([version.checkAndoridReview(), version.checkIsVeku()]).toEqual([review, partner]);
  });
});

describe('server lines', () => {
  // The release build ignores the stored name, the debug build takes it, and the text `undefined`
  // counts as no choice.
  it.each([
    [Build.RELEASE, 'ack', 'release'],
    [Build.DEBUG, 'ack', 'ack'],
    [Build.DEBUGTEST, 'undefined', 'devtest'],
    [Build.UNKNOW, '', 'dev'],
  ])('build %i with "%s" stored chooses %s', async (build, stored, line) => {
    localStorage.setItem('selectedServer', stored);
    expect((await deployed(build)).line).toBe(line);
  });

  it('replaces a stored line that is gone by the first, and the socket follows', async () => {
    vi.stubEnv('VITE_DEV_WS', 'wss://dev.example');
    const follow = vi.spyOn(corePorts, 'setSocketUrl');
    localStorage.setItem('selectedServer', 'gone');
    // Reading `urlcfg` is what triggers the replacement. The setter reads the socket address
    // through `urlcfg` again, but by then the line exists, so the socket is told exactly once.
    expect((await deployed(Build.DEBUG)).urlcfg).toHaveProperty('api');
    expect(localStorage.getItem('selectedServer')).toBe('dev');
    expect(follow.mock.calls).toEqual([['wss://dev.example/chat']]);
  });

  it('takes its hosts from the build settings, or in a local build from the page', async () => {
    const lines = await deployed(Build.RELEASE);
    expect([lines.ws, lines.testApi]).toEqual(['wss://play.example/chat', '']);
    // No table is loaded here: a local build takes its addresses from the page alone.
    expect(new D_NetCfg(true).ws).toBe(`ws://${location.host}/chat`);
  });

  it('builds share links that the scanner reads back', async () => {
    const lines = await deployed(Build.RELEASE);
    const invite = lines.get_Url_Share_InviteGame('g7', 2, '123456');
    expect(invite).toBe('https://share.example/game/g7/2.html?roomId=123456');
    // The scanner returns the path parts without the room code, and nothing for a news link.
    expect(FUtils.getValueFromStr(invite)).toEqual(['game', 'g7', '2']);
    expect(FUtils.getValueFromStr(lines.get_Url_Share_News(3))).toEqual([]);
    expect(lines.get_Url_Ele_InviteGame('棋 &', 1, 2)).toContain('game?title=%E6%A3%8B%20%26&game_id=1&game_type=2');
  });
});

it('loads the shipped tables, and goes on past one that fails', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // Only the path of one table is made unreadable. `done` still has to be called, or the promise
  // below would never resolve.
  vi.mocked(loader.json).mockImplementation((path) => readShipped(path.replace('exposs', 'missing')));
  const tables = new CDataTableMgr();
  await new Promise<void>((done) => tables.initialize(done));
  expect([tables.loadedCounter, tables.expossLevel]).toEqual([9, undefined]);
  expect(tables.gobangScoreRule?.ability.right.at(-1)).toEqual({ level: '九段', score: '3540' });
});
