import { DCache } from '#core/storage/cache.ts';
import { isRecord } from '#core/util/objects.ts';
import type { MoneyChannel } from '#protocol/pay.ts';

/** The proof of a purchase that has been charged for. */
export interface Receipt {
  /** The App Store's receipt, Alipay's answer, or the order number of a payment by WeChat. */
  receiptData: string;
  orderNo?: string;
  /** None is the App Store. */
  channel?: MoneyChannel;
}

const KEY = 'unverifiedReceipts';

/** The receipts that the server has still to accept. Each account keeps its own. */
export const unverifiedReceipts = {
  /** Whether some account's lie under this key. */
  areAt: (key: string): boolean => key.endsWith(KEY),

  list(): readonly Receipt[] {
    const kept = DCache.getLocalDataByJson(KEY);
    return Array.isArray(kept) ? kept.filter(isReceipt) : [];
  },

  /** One that is kept already stays as it is: the shell hands it over again without its order number. */
  add(receipt: Receipt): void {
    const kept = unverifiedReceipts.list();
    if (!kept.some(isSameAs(receipt))) DCache.setLocalDataByJson(KEY, [...kept, receipt]);
  },

  remove(receipt: Receipt): void {
    const isSame = isSameAs(receipt);
    const others = unverifiedReceipts.list().filter((kept) => !isSame(kept));
    if (others.length > 0) DCache.setLocalDataByJson(KEY, others);
    else DCache.removeLocalData(KEY);
  },
};

const isReceipt = (kept: unknown): kept is Receipt => isRecord(kept) && typeof kept.receiptData === 'string';

const isSameAs =
  ({ receiptData }: Receipt) =>
  (other: Receipt) =>
    other.receiptData === receiptData;
