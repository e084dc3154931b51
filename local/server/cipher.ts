import { createCipheriv, createDecipheriv, createHash, randomBytes, randomInt } from 'node:crypto';

export function md5(text: string): string {
  return createHash('md5').update(text).digest('hex');
}

/** How tokens are stored: the file alone lets nobody in. */
export function fingerprint(secret: string): string {
  return createHash('sha256').update(secret).digest('hex');
}

/** `length` hexadecimal digits. */
export function randomText(length: number): string {
  return randomBytes(length).toString('hex').slice(0, length);
}

export function randomDigits(length: number): string {
  return Array.from({ length }, () => randomInt(10)).join('');
}

const aesOf = (key: string) => `aes-${Buffer.byteLength(key) * 8}-cbc`;

export function aesEncode(text: string, key: string, iv: string): string {
  const cipher = createCipheriv(aesOf(key), key, iv);
  return Buffer.concat([cipher.update(text), cipher.final()]).toString('base64');
}

/** Throws on a wrong key or a damaged text. */
export function aesDecode(text: string, key: string, iv: string): string {
  const cipher = createDecipheriv(aesOf(key), key, iv);
  return Buffer.concat([cipher.update(text, 'base64'), cipher.final()]).toString();
}
