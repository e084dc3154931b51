/*
 * Checks the branch of `generateKeyPair` that works in timed steps and yields through
 * `util.setImmediate`.
 */
import forge from 'node-forge';
import { expect, it, vi } from 'vitest';
import { generateKeyPair, rsaOpen, rsaSeal } from './rsa.ts';

it('keys that the platform does not make are made in steps, between which the page goes on', async () => {
  // Comes before the calls, since `generateKeyPair` reads the global `crypto` each time it runs.
  vi.stubGlobal('crypto', undefined);
  const pause = vi.spyOn(forge.util, 'setImmediate');
  // One pair alone may be found in the first step.
  for (const { publicKey, privateKey } of await Promise.all([
    generateKeyPair(),
    generateKeyPair(),
    generateKeyPair(),
  ])) {
    expect(rsaOpen(rsaSeal('落子无悔', publicKey), privateKey)).toBe('落子无悔');
  }
  expect(pause).toHaveBeenCalled();
});
