/*
 * Checks against a test server that a profile update is all or nothing, and that older records are
 * filled up when a game is added.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { testServer } from '../testing/server.ts';

test('a profile update takes only sound values, and only of the fields that a player may edit', async () => {
  const me = (await testServer()).login();
  const before = me.player;
  // Each bad field travels with a sound city, so a half-done update would show up in the last
  // comparison.
  for (const fields of [
    { nick_name: 'a b' },
    { nick_name: '官方客服' },
    { sex: 3 },
    { birthday: '2023-2-29' },
    { birthday: '2999-1-1' },
    { avatar: 'https://elsewhere.example/a.png' },
  ])
    await expect(me.post('api/player/update', { city: '杭州市', ...fields })).rejects.toThrow();
  // `goldCoin` and `authStatus` are sent too and must be passed over without an error. The year
  // 2000 was a leap year, so the birthday exists.
  await me.post('api/player/update', { sex: 2, birthday: '2000-2-29', goldCoin: 1, authStatus: 1 });
  expect(me.player).toEqual({ ...before, sex: '女', birthday: '2000-2-29' });
});

test('whoever was stored before a game was added has its first level after the next start', async () => {
  // The data needs a directory on disk to outlast the restart.
  const dataDir = mkdtempSync(join(tmpdir(), 'players-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const me = server.login({ goldCoin: 7 });
  const before = me.player;
  const { db } = server.ctx;
  // Cuts Gobang's ratings and skin out of the stored records, which leaves them as they were
  // before that game.
  const fields = ['ratings', 'skins'].map((field) => `$.${field}.${GameKind.gobang}`);
  db.run('UPDATE players SET record = json_remove(record, ?, ?)', ...fields);
  // Without its mark the filling step runs again at the next start.
  db.run("DELETE FROM settings WHERE name LIKE 'seeded:games:%'");
  await server.restart();
  // A fresh player stands at the first level in Gobang, so the refilled record must equal the old
  // one.
  expect(me.player).toEqual(before);
  expect(await me.get('api/player/detail')).toMatchObject({ goldCoin: 7 });
});
