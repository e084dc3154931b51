import { DCache } from '#core/storage/cache.ts';
import { type Advertisement, DUser } from '#core/user.ts';
import { getJson, isRecord } from '#core/util/objects.ts';
import { LHttpAPI } from '#net/http/api.ts';

const KEY = 'openAdvertosingData';

function advertOf(record: unknown): Advertisement | undefined {
  if (!isRecord(record) || typeof record.cover !== 'string' || !record.cover) return undefined;
  return { ...record, id: Number(record.id) || 0, cover: record.cover };
}

function cachedAdvert(): Advertisement | undefined {
  return advertOf(getJson(DCache.getGlobalDataByString(KEY)));
}

/** Offers the stored advertisement to the splash, but only once its picture is in: a blank one is never shown. */
export async function reLoadAdvertosong(): Promise<void> {
  const advert = cachedAdvert();
  if (!advert) return;
  const [picture] = await Promise.allSettled([Object.assign(new Image(), { src: advert.cover }).decode()]);
  if (picture.status === 'fulfilled') DUser.openAdvertisingMsg = advert;
}

/** Stores the advertisement for the next start. */
export async function loadAdvertosong(): Promise<void> {
  const reply = await LHttpAPI.screenDetail_API(cachedAdvert()?.id ?? 0);
  if (!reply.ok) return;
  const text = advertOf(reply.data) ? JSON.stringify(reply.data) : '';
  if (text === DCache.getGlobalDataByString(KEY)) return;
  DCache.setGlobalDataByString(KEY, text);
  await reLoadAdvertosong();
}
