import { storage } from '#engine/storage.ts';
import { DVersion } from '../config/build.ts';
import { FNative } from '../native/native.ts';
import { DUser } from '../user.ts';
import { getJson, isRecord } from '../util/objects.ts';
import { Vault } from './vault.ts';

/** @public */
export enum GlobalCacheType {
  refreshToken = 'refreshToken',
  localUsers = 'localUsers',
  voiceMute = 'voiceMute',
  goAiComposition = 'goAiComposition',
  picCaches = 'picCaches',
}

export enum UserCacheType {
  goLocalData = 'goLocalData',
  cchessLocalData = 'cchessLocalData',
  chessLocalData = 'chessLocalData',
  chatLocalData = 'chatLocalData',
  netWorkMsgLocalData = 'netWorkMsgLocalData',
  checkersLocalData = 'checkersLocalData',
  gobangLocalData = 'gobangLocalData',
}

/** Follows a notice's id in the key that holds when it was last shown. */
export const HallNoticeTimeStamp = 'HallNoticeTimeStamp';

export const DAccount = { limitSaveAccountCount: 4 } as const;

/** A saved account. */
export interface D_LocalUser {
  /** The account's `uid`, not the player id that is shown. */
  playerId: string;
  nickName: string;
  refreshToken: string;
}

const CREDENTIAL_KEYS: readonly string[] = [GlobalCacheType.refreshToken, GlobalCacheType.localUsers];

/** Native keys that hold personal data: one value a device, shown only to the account that wrote it. */
const PERSONAL_KEYS: readonly string[] = ['applyCertificateInformation'];
const writerKeyOf = (key: string) => `${key}Writer`;

/** The JSON reads give back what the caller once wrote under that key, so the caller names its type. */
function parseStored<T>(text: string | undefined): T | undefined {
  return (getJson(text) ?? undefined) as T | undefined;
}

function isLocalUser(entry: unknown): entry is D_LocalUser {
  return isRecord(entry) && 'playerId' in entry && typeof entry.refreshToken === 'string';
}

/** The player scope. It is closed while nobody is logged in: logging out empties `playerId`. */
export class UserCache {
  key(key: string): string | undefined {
    return DUser.playerId ? `${DUser.playerId}_${key}` : undefined;
  }

  item(key: string): string | undefined {
    const physical = this.key(key);
    return (physical && storage.getItem(physical)) ?? undefined;
  }

  json<T = unknown>(key: string): T | undefined {
    return parseStored(this.item(key));
  }

  setItem(key: string, text: string): void {
    const physical = this.key(key);
    if (physical) storage.setItem(physical, text);
  }

  setJSon(key: string, value: unknown): void {
    this.setItem(key, JSON.stringify(value));
  }
}

/** The one door to what is kept between runs, in four scopes: global, uid ("local"), player and native. */
export class D_Cache {
  readonly user = new UserCache();
  /** Credentials of a run without the device key. What is stored then waits for a run that can read it. */
  private readonly runOnly = new Map<string, string>();

  constructor(private readonly vault = new Vault()) {}

  /** Start-up awaits this before anything reads or writes a credential. */
  async initialize(): Promise<void> {
    await this.vault.unlock();
    for (const key of CREDENTIAL_KEYS) {
      const stored = storage.getItem(key);
      // Earlier versions left these readable.
      if (stored && !this.vault.isSealed(stored)) this.setGlobalDataByString(key, stored);
    }
  }

  getGlobalDataByString(key: string): string {
    const stored = this.runOnly.get(key) ?? storage.getItem(key) ?? '';
    return CREDENTIAL_KEYS.includes(key) && this.vault.isSealed(stored) ? this.vault.open(stored) : stored;
  }

  getGlobalDataByJson<T = unknown>(key: string): T | undefined {
    return parseStored(this.getGlobalDataByString(key));
  }

  setGlobalDataByString(key: string, text: string): void {
    const isCredential = text !== '' && CREDENTIAL_KEYS.includes(key);
    if (isCredential && !this.vault.isUnlocked) {
      this.runOnly.set(key, text);
      return;
    }
    this.runOnly.delete(key);
    storage.setItem(key, isCredential ? this.vault.seal(text) : text);
  }

  setGlobalDataByJson(key: string, value: unknown): void {
    this.setGlobalDataByString(key, JSON.stringify(value));
  }

  removeGlobalData(key: string): void {
    this.runOnly.delete(key);
    storage.removeItem(key);
  }

  getOptKey(key: string): string {
    return (DUser.uid ?? '') + key;
  }

  getLocalDataByString(key: string): string {
    return this.getGlobalDataByString(this.getOptKey(key));
  }

  getLocalDataByJson<T = unknown>(key: string): T | undefined {
    return this.getGlobalDataByJson(this.getOptKey(key));
  }

  setLocalDataByString(key: string, text: string): void {
    this.setGlobalDataByString(this.getOptKey(key), text);
  }

  setLocalDataByJson(key: string, value: unknown): void {
    this.setGlobalDataByJson(this.getOptKey(key), value);
  }

  removeLocalData(key: string): void {
    this.removeGlobalData(this.getOptKey(key));
  }

  /** The saved accounts, newest first. */
  getLocalUsers(): D_LocalUser[] {
    const list = this.getGlobalDataByJson(GlobalCacheType.localUsers);
    return Array.isArray(list) ? list.filter(isLocalUser) : [];
  }

  setNativeDataByString(key: string, text: string): void {
    if (PERSONAL_KEYS.includes(key)) this.setGlobalDataByString(writerKeyOf(key), DUser.uid);
    if (this.usesItemStore()) FNative.setIosItemData(() => {}, key, text);
    else this.setGlobalDataByString(key, text);
  }

  getNativeDataByString(callback: (text: string) => void, key: string): void {
    if (PERSONAL_KEYS.includes(key) && storage.getItem(writerKeyOf(key)) !== DUser.uid) callback('');
    else if (this.usesItemStore()) FNative.getIosItemData((text) => callback(text ?? ''), key);
    else callback(this.getGlobalDataByString(key));
  }

  /** The same to await: on iOS the shell answers, in its own time. */
  readNativeData(key: string): Promise<string> {
    return new Promise((resolve) => this.getNativeDataByString(resolve, key));
  }

  /** Empties every scope but the iOS shell's item store. What `keeps` names is left alone. */
  clear(keeps?: (key: string) => boolean): void {
    this.runOnly.clear();
    storage.clear(keeps);
  }

  private usesItemStore(): boolean {
    return FNative.isIos && DVersion.reaches(DVersion.support_apple_coredata);
  }
}

export const DCache = new D_Cache();
