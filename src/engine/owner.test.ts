/*
 * Checks that an answer, a failure or a release lets new work in, while unfinished work blocks
 * only its own key.
 */
import { expect, it, vi } from 'vitest';
import { Owner } from './owner.ts';

it('ignores further work until the first has answered, failed or been released', async () => {
  const owner = new Owner();
  const endless = vi.fn(() => new Promise(() => {}));
  await owner.oneAtATime(() => Promise.resolve());
  await expect(owner.oneAtATime(() => Promise.reject(new Error('lost')))).rejects.toThrow('lost');

  void owner.oneAtATime(endless);
  void owner.oneAtATime(endless);
  expect(endless).toHaveBeenCalledTimes(1);
  void owner.oneAtATime(endless, 'another row');
  owner.release();
  void owner.oneAtATime(endless);
  // The first call, the other key and the call after release; the second was ignored.
  expect(endless).toHaveBeenCalledTimes(3);
});
