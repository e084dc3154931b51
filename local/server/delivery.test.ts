/*
 * Starts a test server and fetches over HTTP, so the assertions see the headers and bodies that a
 * client gets from the delivery step. One test covers the font put into a drawing, the other
 * compression and cache headers for files in a temporary app directory.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { brushStyle } from './pictures/lettering.ts';
import { Pictures } from './pictures/pictures.ts';
import { testServer } from './testing/server.ts';

it('sends a drawing with a font of its own few characters', async () => {
  const server = await testServer();
  const address = server.service(Pictures).drawn(`<svg>${brushStyle('冬季象棋公开赛')}</svg>`);
  // The subset font sits in the SVG as base64, ending at the bracket that closes its url().
  const [, font = ''] = /base64,([^)]+)/.exec(await (await fetch(server.url + address)).text()) ?? [];
  expect(atob(font)).toMatch(/^wOF2/);
  expect(atob(font).length).toBeGreaterThan(2000);
  expect(atob(font).length).toBeLessThan(6000);
});

it('compresses for those who ask, and lets only hashed files be kept', async () => {
  const appDir = mkdtempSync(join(tmpdir(), 'pinglan-'));
  onTestFinished(() => rmSync(appDir, { recursive: true }));
  // These 2000 characters take 6000 bytes in UTF-8, well above the 1000 from which a body is
  // compressed.
  const text = '枰澜'.repeat(1000);
  mkdirSync(join(appDir, 'assets'));
  for (const file of ['index.html', 'assets/main-Ab12Cd34.js']) writeFileSync(join(appDir, file), text);
  const server = await testServer({ appDir });
  const get = async (path: string, encoding: string) => {
    const response = await fetch(server.url + path, { headers: { 'Accept-Encoding': encoding } });
    expect(await response.text()).toBe(text);
    return [response.headers.get('Content-Encoding'), response.headers.get('Cache-Control')];
  };
  const kept = expect.stringContaining('immutable');
  expect(await get('/', 'gzip')).toEqual(['gzip', null]);
  expect(await get('/assets/main-Ab12Cd34.js', 'gzip')).toEqual(['gzip', kept]);
  // This asks for a path just served as gzip, so it also shows that a packed copy is not sent to a
  // client that didn't ask for one.
  expect(await get('/assets/main-Ab12Cd34.js', 'identity')).toEqual([null, kept]);
});
