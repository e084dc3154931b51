// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { uicenter } from '#ui/uicenter.ts';
import { fakeFetch } from '../testing/fake-fetch.ts';
import { FUploader } from './upload.ts';

/**
 * `pick` must have run before, since it puts the input into the page. The list of files is defined
 * over the input's own, configurable so that a second call can replace it, and the change event
 * makes the uploader take it.
 */
function choose(bytes: number): void {
  const input = document.querySelector('input');
  const files = [new File([new Uint8Array(bytes)], 'a.png', { type: 'image/png' })];
  Object.defineProperty(input, 'files', { value: files, configurable: true });
  input?.dispatchEvent(new Event('change'));
}

afterEach(() => {
  vi.restoreAllMocks();
  // No uploader here is disposed of, so its input would stay and `querySelector` would find the
  // old one first.
  document.body.replaceChildren();
});

it('takes a browser’s file up to the size limit and uploads it on request', async () => {
  const sent = fakeFetch(() => ({ code: 1, result: '/p.png' }));
  const loaded = vi.fn();
  const uploader = new FUploader(loaded);
  uploader.pick();
  // One byte over the limit: the file is not kept, so `upFile` gives undefined and sends nothing.
  choose(512_001);
  expect(await uploader.upFile()).toBeUndefined();

  choose(512_000);
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledOnce(), 10_000);
  expect(uploader.base64ToBlob(loaded.mock.calls[0]?.[0])).toMatchObject({ size: 512_000, type: 'image/png' });
  await uploader.upFile();
  expect(uploader).toMatchObject({ url: '/p.png', uploading: false });
  // Ten digits are seconds; a time in milliseconds would have thirteen.
  expect(sent[0]?.headers.get('t')).toMatch(/^\d{10}$/);
});

// A readable refusal shows nothing, an unreadable body shows the bare error, and an HTTP error
// adds its status and text.
it.each([
  [{ code: 0 }, []],
  [new Response('<html>'), [['上传服务器错误']]],
  [Response.json({}, { status: 500, statusText: 'x' }), [['上传服务器错误 err:{"status":500,"statusText":"x"}']]],
])('keeps no address from a failed upload (%#)', async (reply, shown) => {
  const sent = fakeFetch(() => reply);
  const box = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const uploader = new FUploader();
  expect((await uploader.upload('QQ==')).ok).toBe(false);
  expect(sent[0]?.line).toContain('imgStr=data%3Aimage%2Fpng%3Bbase64%2CQQ%3D%3D');
  expect([uploader.url, box.mock.calls]).toEqual(['', shown]);
});

it('hands on a phone’s picture, and shows any other answer of its picker', () => {
  vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
  const box = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const loaded = vi.fn();
  // Only the data URL may reach `loaded`; the other answer goes to the box word for word.
  for (const answer of ['data:image/png;base64,QQ==', '没有相册权限']) {
    vi.spyOn(FNative, 'showPhotoPicker').mockImplementation((done) => done?.(answer));
    new FUploader(loaded).pick();
  }
  expect([loaded.mock.calls, box.mock.calls]).toEqual([[['data:image/png;base64,QQ==']], [['没有相册权限']]]);
});
