import { gcm } from '@noble/ciphers/aes.js';
import { bytesToHex, concatBytes, hexToBytes } from '@noble/ciphers/utils.js';
import { Logger } from '../log/log.ts';

const SEALED = 'sealed:';
const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const DATABASE = 'pinglan-vault';
const STORE = 'keys';
const RECORD = 'device';

interface KeyRecord {
  /** Cannot be exported: the page can use it but never read it. */
  wrapper: CryptoKey;
  iv: Uint8Array<ArrayBuffer>;
  wrapped: ArrayBuffer;
}

const randomBytes = (length: number) => crypto.getRandomValues(new Uint8Array(length));

async function newKeyRecord(): Promise<KeyRecord> {
  const wrapper = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  const iv = randomBytes(NONCE_BYTES);
  const wrapped = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, wrapper, randomBytes(KEY_BYTES));
  return { wrapper, iv, wrapped };
}

/** Reads and adds in one transaction, so that two tabs that start together end up with the same record. */
function storedOr(candidate: KeyRecord): Promise<KeyRecord> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(DATABASE);
    opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const transaction = opening.result.transaction(STORE, 'readwrite');
      const store = transaction.objectStore(STORE);
      const reading: IDBRequest<KeyRecord | undefined> = store.get(RECORD);
      reading.onsuccess = () => reading.result ?? store.put(candidate, RECORD);
      transaction.oncomplete = () => resolve(reading.result ?? candidate);
      transaction.onabort = () => reject(transaction.error);
      opening.result.close();
    };
  });
}

async function loadDeviceKey(): Promise<Uint8Array> {
  const { wrapper, iv, wrapped } = await storedOr(await newKeyRecord());
  return new Uint8Array(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, wrapper, wrapped));
}

/**
 * Seals credentials for local storage. The device key is unwrapped into memory once, so that reads and writes are
 * synchronous and a reload right after a login or logout cannot lose the write.
 */
export class Vault {
  private key: Uint8Array | undefined;

  constructor(private readonly loadKey = loadDeviceKey) {}

  async unlock(): Promise<void> {
    try {
      this.key = await this.loadKey();
    } catch (error) {
      Logger.warn(this, 'no protected storage: logins will not be remembered', error);
    }
  }

  /** False where the browser cannot keep a device key, or has failed to give it this time. */
  get isUnlocked(): boolean {
    return this.key !== undefined;
  }

  isSealed(stored: string): boolean {
    return stored.startsWith(SEALED);
  }

  seal(text: string): string {
    if (!this.key) throw new Error('no device key');
    const nonce = randomBytes(NONCE_BYTES);
    return SEALED + bytesToHex(concatBytes(nonce, gcm(this.key, nonce).encrypt(new TextEncoder().encode(text))));
  }

  /** What is damaged, or was sealed under another key, gives the empty text. */
  open(stored: string): string {
    if (!this.key) return '';
    try {
      const bytes = hexToBytes(stored.slice(SEALED.length));
      return new TextDecoder().decode(gcm(this.key, bytes.slice(0, NONCE_BYTES)).decrypt(bytes.slice(NONCE_BYTES)));
    } catch {
      return '';
    }
  }
}
