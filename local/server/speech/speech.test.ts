/*
 * Follows the speech address as a player's app would and checks the file behind it.
 */
import { expect, it } from 'vitest';
import { testServer } from '../testing/server.ts';

it('gives the address of a whole WAV file for a text', async () => {
  const server = await testServer();
  const address = await server.login().get<string>('api/speech/url', { content: '白先，胜  ' });
  const file = Buffer.from(await (await fetch(server.url + address)).arrayBuffer());
  expect(file.toString('ascii', 8, 12)).toBe('WAVE');
  // The header's data length must cover all that follows it, so a cut-off file fails.
  expect(file.readUInt32LE(40)).toBe(file.length - 44);
  expect(file.subarray(44).some(Boolean)).toBe(true);
});
