/*
 * Sends pictures through the upload route and fetches the result back over HTTP, as an app would.
 */
import { expect, test } from 'vitest';
import { testServer } from '../testing/server.ts';

const UPLOAD = 'api/picture/uploadByBase64';
const PNG = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';

test('a picture is served back as it came, and anything else is refused', async () => {
  const server = await testServer();
  const me = server.login();
  // The data URL claims JPEG but the bytes are PNG, so the expected type can come only from the
  // bytes.
  const served = await fetch(server.url + (await me.post(UPLOAD, { imgStr: `data:image/jpeg;base64,${PNG}` })));
  expect(served.headers.get('Content-Type')).toBe('image/png');
  expect(Buffer.from(await served.arrayBuffer()).toString('base64')).toBe(PNG);
  // Bare Base64 this time; `<svg` matches none of the known starts.
  await expect(me.post(UPLOAD, { imgStr: btoa('<svg onload="alert(1)"/>') })).rejects.toThrow('图片格式不正确');
});
