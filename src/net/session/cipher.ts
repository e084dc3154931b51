/*
 * Turns texts into digests, AES and RSA cipher texts and Base64, and back. Each operation works on
 * bytes: text is encoded as UTF-8 first, and binary results become Base64 or hex so that they can
 * travel as strings. AES, MD5 and Base64 answer at once, while the RSA calls return promises
 * because their code is loaded on demand.
 */
import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { DSecret } from '#core/config/config.ts';
import type { KeyPair } from '#protocol/rsa.ts';

/**
 * `btoa` takes only characters up to U+00FF, so each byte becomes one character; passing it a text
 * such as 中文 directly would throw.
 */
const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0));
const toText = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
/**
 * The key's UTF-8 form must be 16, 24 or 32 bytes long, which selects AES-128, AES-192 or AES-256;
 * the IV must be 16 bytes.
 */
const aes = (key: string) => cbc(utf8ToBytes(key), utf8ToBytes(PCrypto.AES_IV_PARAMETER));

/** RSA is fetched on first use. Once it is here, sealing and opening are synchronous. */
export const loadRsa = () => import('#protocol/rsa.ts');

/** Texts go in as UTF-8; cipher texts come out as Base64, digests as hex. Opening with a wrong key throws. */
export const PCrypto = {
  get AES_IV_PARAMETER(): string {
    return DSecret.aesIv;
  },
  get PSW_AES_KEY(): string {
    return DSecret.aesKey;
  },

  md5: (text: string): string => bytesToHex(md5(utf8ToBytes(text))),

  aesEncode: (text: string, key: string): string => toBase64(aes(key).encrypt(utf8ToBytes(text))),
  aesDecode: (text: string, key: string): string => toText(aes(key).decrypt(fromBase64(text))),
  aci_encryptWithAES: (text: string): string => PCrypto.aesEncode(text, PCrypto.PSW_AES_KEY),
  aci_decryptWithAES: (text: string): string => PCrypto.aesDecode(text, PCrypto.PSW_AES_KEY),

  getPubPriKey: async (): Promise<KeyPair> => (await loadRsa()).generateKeyPair(),
  RSA_encode: async (text: string, publicKey: string): Promise<string> => (await loadRsa()).rsaSeal(text, publicKey),
  RSA_decode: async (text: string, privateKey: string): Promise<string> => (await loadRsa()).rsaOpen(text, privateKey),

  Base64Encode: (text: string): string => toBase64(utf8ToBytes(text)),
  Base64Decode: (text: string): string => toText(fromBase64(text)),
};
