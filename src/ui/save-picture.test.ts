// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { downloadPicture } from './save-picture.ts';

afterEach(() => vi.restoreAllMocks());

// The columns after the title are fetch's answer, a pattern for the link's download name, and its
// target. The pattern `^$` means that no download name was set.
it.each([
  [
    'its bytes are downloaded',
    async () => new Response('<svg/>', { headers: { 'Content-Type': 'image/svg+xml' } }),
    /^cer_\d+\.svg$/,
    '',
  ],
  ['it opens beside the app where they are forbidden', () => Promise.reject(new TypeError('CORS')), /^$/, '_blank'],
])('a picture from another origin never takes the place of the app: %s', async (_, answer, name, target) => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(answer);
  // The links are caught at the click, since `follow` removes each from the page right afterwards.
  const followed: HTMLAnchorElement[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    followed.push(this);
  });
  await downloadPicture('https://pictures.example/a.png');
  expect(followed.map((link) => [name.test(link.download), link.target])).toEqual([[true, target]]);
});
