/*
 * Turns texts into cipher texts, digests and Base64, and back. Everything passes through bytes: a
 * text becomes UTF-8, is worked on, and leaves as Base64 or hex; opening goes the other way. AES
 * and MD5 answer at once, whereas the RSA methods return promises because their module is loaded
 * on demand.
 */
import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { KeyPair } from '#protocol/rsa.ts';

const AES_IV_PARAMETER: string = import.meta.env.VITE_AES_IV ?? '';
const PSW_AES_KEY: string = import.meta.env.VITE_PSW_AES_KEY ?? '';

/**
 * `btoa` accepts only characters up to 255, so each byte becomes one character: '中' goes in as
 * three.
 */
const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));
const toText = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
/**
 * AES needs a key of 16, 24 or 32 bytes and CBC an IV of 16, counted after the UTF-8 encoding;
 * other lengths throw.
 */
const aes = (key: string) => cbc(utf8ToBytes(key), utf8ToBytes(AES_IV_PARAMETER));

/** RSA is fetched on first use. Once it is here, sealing and opening are synchronous. */
export const loadRsa = () => import('#protocol/rsa.ts');

/** Texts go in as UTF-8; cipher texts come out as Base64, digests as hex. Opening with a wrong key throws. */
export const PCrypto = {
  get PSW_AES_KEY(): string {
    return PSW_AES_KEY;
  },

  md5: (text: string): string => bytesToHex(md5(utf8ToBytes(text))),

  aesEncode: (text: string, key: string): string => toBase64(aes(key).encrypt(utf8ToBytes(text))),
  aesDecode: (text: string, key: string): string => toText(aes(key).decrypt(fromBase64(text))),
  aci_encryptWithAES: (text: string): string => PCrypto.aesEncode(text, PSW_AES_KEY),
  aci_decryptWithAES: (text: string): string => PCrypto.aesDecode(text, PSW_AES_KEY),

  getPubPriKey: async (): Promise<KeyPair> => (await loadRsa()).generateKeyPair(),
  RSA_encode: async (text: string, publicKey: string): Promise<string> => (await loadRsa()).rsaSeal(text, publicKey),
  RSA_decode: async (text: string, privateKey: string): Promise<string> => (await loadRsa()).rsaOpen(text, privateKey),

  Base64Encode: (text: string): string => toBase64(utf8ToBytes(text)),
  Base64Decode: (text: string): string => toText(fromBase64(text)),
};
