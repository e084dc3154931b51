/*
 * Checks the ciphers and digests of `PCrypto` against Node's own crypto module and against fixed
 * values. Comparing with Node catches a change that would still open its own output but no longer
 * match what other implementations seal.
 */
import { constants, createCipheriv, generateKeyPairSync, publicEncrypt } from 'node:crypto';
import { expect, it, vi } from 'vitest';
import { PCrypto } from './cipher.ts';

const aesIv = '0123456789abcdef';
vi.stubGlobal('PINGLAN_LOCAL', { aesIv });

// Padding is always added: the empty text seals to one block of 16 bytes, and the text of exactly
// 16 bytes to two.
it.each([
  ['', 16],
  ['枰澜 😀', 24],
  ['x'.repeat(16), 32],
])('seals %j under a key of %i bytes as the platform does', (text, keyBytes) => {
  const key = 'k'.repeat(keyBytes);
  const cipher = createCipheriv(`aes-${keyBytes * 8}-cbc`, key, aesIv);
  const sealed = Buffer.concat([cipher.update(text), cipher.final()]).toString('base64');
  expect(PCrypto.aesEncode(text, key)).toBe(sealed);
  expect(PCrypto.aesDecode(sealed, key)).toBe(text);
});

it('takes texts as UTF-8 for digests and Base64', () => {
  expect(PCrypto.md5('中文')).toBe('a7bac2239fcdcb3a067903d8077c4a07');
  expect(PCrypto.Base64Encode('中文')).toBe('5Lit5paH');
  expect(PCrypto.Base64Decode('5Lit5paH')).toBe('中文');
});

it('seals a long text in RSA blocks, even where a block ends inside a character', async () => {
  const { publicKey, privateKey } = await PCrypto.getPubPriKey();
  expect(publicKey + privateKey).toMatch(/^[\w+/=]+$/);
  // This is 1 + 100 × 3 = 301 bytes. A 1024-bit key with PKCS #1 padding takes at most 117 per
  // block, hence three blocks, and a full first one ends two bytes into a character.
  const text = `a${'枰'.repeat(100)}`;
  const sealed = await PCrypto.RSA_encode(text, publicKey);
  expect(atob(sealed)).toHaveLength(3 * 128);
  expect(await PCrypto.RSA_decode(sealed, privateKey)).toBe(text);
});

it("opens what the platform's own RSA has sealed", async () => {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
  const sealed = publicEncrypt({ key: publicKey, padding: constants.RSA_PKCS1_PADDING }, Buffer.from('答案'));
  const key = privateKey.export({ type: 'pkcs8', format: 'der' }).toString('base64');
  expect(await PCrypto.RSA_decode(sealed.toString('base64'), key)).toBe('答案');
});
