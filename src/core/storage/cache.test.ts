// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { DVersion } from '../config/build.ts';
import { FNative } from '../native/native.ts';
import { DUser } from '../user.ts';
import { D_Cache } from './cache.ts';
import { Vault } from './vault.ts';

/**
 * Each call acts as a fresh start of the app: memory is new, while `localStorage` stays. The same
 * `deviceKey` means the same device, another number a different one.
 */
async function startRun(deviceKey = 1): Promise<D_Cache> {
  const cache = new D_Cache(new Vault(async () => new Uint8Array(32).fill(deviceKey)));
  await cache.initialize();
  return cache;
}

const readNative = (cache: D_Cache, key: string) => new Promise((done) => cache.getNativeDataByString(done, key));
/**
 * The two ids differ so that a stored key shows which of them it was built from.
 */
const logIn = (uid: string) => Object.assign(DUser, { uid, playerId: `p${uid}` });
const everythingStored = () => JSON.stringify({ ...localStorage });

beforeEach(() => {
  localStorage.clear();
  DUser.reset();
});

describe('scopes', () => {
  it('keeps accounts apart, and closes the player scope at logout', async () => {
    const cache = await startRun();
    logIn('a');
    cache.setLocalDataByJson('game', { level: 2 });
    cache.user.setItem('bgm', '1');
    DUser.reset();
    // Nobody is logged in, so this write must leave no trace, neither under the old player nor
    // under an empty id.
    cache.user.setItem('tip', '1');
    expect(cache.user.item('bgm')).toBeUndefined();
    logIn('b');
    expect(cache.getLocalDataByJson('game')).toBeUndefined();
    // Local data puts the `uid` straight before the key, and the player scope puts the `playerId`
    // and an underscore there.
    expect({ ...localStorage }).toEqual({ agame: '{"level":2}', pa_bgm: '1' });
  });

  it('reads damaged values as absent', async () => {
    localStorage.setItem('settingConfig', '{oops');
    // This is valid JSON, but its entry is no user, so the list must come back empty rather than
    // with a null in it.
    localStorage.setItem('localUsers', '[null]');
    const cache = await startRun();
    expect(cache.getGlobalDataByJson('settingConfig')).toBeUndefined();
    expect(cache.getLocalUsers()).toEqual([]);
  });

  it('shows the certificate form only to the account that filled it in', async () => {
    const cache = await startRun();
    logIn('a');
    cache.setNativeDataByString('applyCertificateInformation', 'form');
    logIn('b');
    expect(await readNative(cache, 'applyCertificateInformation')).toBe('');
    logIn('a');
    expect(await readNative(cache, 'applyCertificateInformation')).toBe('form');
  });

  // The parts of a version must be compared as numbers: as text, 3.0.10 would sort before 3.0.7
  // and miss the item store.
  it.each([
    ['3.0.7', 0],
    ['3.0.10', 1],
  ])('on iOS %s makes %i writes to the item store', async (version, writes) => {
    vi.spyOn(FNative, 'isIos', 'get').mockReturnValue(true);
    const write = vi.spyOn(FNative, 'setIosItemData').mockImplementation(() => {});
    DVersion.app_version_name = version;
    (await startRun()).setNativeDataByString('PromotionAuthStatus', '0');
    // The value goes to exactly one place: 0 item writes leave 1 entry in `localStorage`, and 1
    // write leaves none.
    expect([write.mock.calls.length, localStorage.length]).toEqual([writes, 1 - writes]);
  });
});

it('keeps for the run what a full storage refuses', async () => {
  const cache = await startRun();
  cache.setGlobalDataByString('note', 'old');
  const store = localStorage;
  const setItem = () => {
    throw new DOMException('', 'QuotaExceededError');
  };
  // Reads still reach the real store, through `store`, because the global name now means the stub.
  // Only writes fail, as they do when the quota is used up.
  vi.stubGlobal('localStorage', { getItem: (key: string) => store.getItem(key), setItem });
  cache.setGlobalDataByString('note', 'new');
  // The run sees the new value though the stored one is still old, so the copy in memory has to be
  // read first.
  expect([cache.getGlobalDataByString('note'), localStorage.getItem('note')]).toEqual(['new', 'old']);
  vi.unstubAllGlobals();
  cache.setGlobalDataByString('note', 'newer');
  // Once a write succeeds, the copy kept in memory must no longer hide what is stored.
  expect([cache.getGlobalDataByString('note'), localStorage.getItem('note')]).toEqual(['newer', 'newer']);
});

describe('credentials', () => {
  const saved = [{ playerId: 'a', nickName: '小枰', refreshToken: 'TOKEN' }];

  it('are unreadable at rest, and come back only with the same device key', async () => {
    const cache = await startRun();
    cache.setNativeDataByString('refreshToken', 'TOKEN');
    cache.setGlobalDataByJson('localUsers', saved);
    expect(everythingStored()).not.toContain('TOKEN');

    const next = await startRun();
    expect([await readNative(next, 'refreshToken'), next.getLocalUsers()]).toEqual(['TOKEN', saved]);
    const elsewhere = await startRun(2);
    // A wrong key makes credentials read as absent; it must not throw or yield garbled text.
    expect([await readNative(elsewhere, 'refreshToken'), elsewhere.getLocalUsers()]).toEqual(['', []]);
  });

  it('outlast a run in which the browser fails to give the device key', async () => {
    const cache = await startRun();
    cache.setNativeDataByString('refreshToken', 'TOKEN');
    cache.setGlobalDataByJson('localUsers', saved);

    // This vault never gets its key, so the run can neither open the sealed values nor seal new
    // ones.
    const locked = new D_Cache(new Vault(() => Promise.reject(new Error('UnknownError'))));
    await locked.initialize();
    expect([await readNative(locked, 'refreshToken'), locked.getLocalUsers()]).toEqual(['', []]);
    locked.setNativeDataByString('refreshToken', 'OTHER');
    locked.setGlobalDataByJson('localUsers', []);
    // The new token lives in this run's memory only. Storing it would replace the sealed one,
    // which the next run can still open.
    expect(await readNative(locked, 'refreshToken')).toBe('OTHER');
    const next = await startRun();
    expect([await readNative(next, 'refreshToken'), next.getLocalUsers()]).toEqual(['TOKEN', saved]);

    // A logout counts in any run.
    locked.setNativeDataByString('refreshToken', '');
    // Clearing needs no key, so it reaches the storage even from the locked run. Otherwise the old
    // login would return at the next start.
    expect(await readNative(await startRun(), 'refreshToken')).toBe('');
  });

  it('left readable by an earlier version are sealed at start', async () => {
    localStorage.setItem('refreshToken', 'TOKEN');
    localStorage.setItem('localUsers', JSON.stringify(saved));
    // `initialize` does the sealing, before anything is read or written through the cache, and the
    // values themselves must survive it.
    const cache = await startRun();
    expect(everythingStored()).not.toContain('TOKEN');
    expect([await readNative(cache, 'refreshToken'), cache.getLocalUsers()]).toEqual(['TOKEN', saved]);
  });
});
