import fc from 'fast-check';
import { beforeEach } from 'vitest';
import { seededRandom } from '#rules/opponent.ts';

// Every run draws the same lots, so that a test that passes once passes again. Trying other lots is the soak's job.
fc.configureGlobal({ seed: 1 });
beforeEach(() => {
  Math.random = seededRandom(1);
});

// Nobody looks at a test's page, and it paints no frames to wait for.
if (typeof document !== 'undefined') Object.defineProperty(document, 'hidden', { get: () => true, configurable: true });
