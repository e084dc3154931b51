/*
 * Keeps two separate logs, one for currencies and one for props, in which each row ties a bill to
 * its player. Writers leave out the time, which is stamped here, and readers get the bare bills
 * back. The class only adds rows; it neither changes nor removes one.
 */
import type { CurrencyBill, PropBill } from '#protocol/replies/bills.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import { Service } from '../context.ts';
import type { Currency } from './player.ts';

/**
 * A new currency does not compile until it has its pay type here.
 */
export const PAY_TYPES: Record<Currency, EPayType> = {
  goldCoin: EPayType.MONEY,
  goldIngot: EPayType.INGOT,
  feather: EPayType.FEATHER,
  diamond: EPayType.DIAMOND,
};

/**
 * The owner stands beside the bill, so rows can be found by player while replies carry the bill
 * alone.
 */
interface Owned<Bill> {
  playerId: string;
  bill: Bill;
}

/** The bills. `Players` writes one with every change of a balance, so a balance is its start plus its bills. */
export class Ledger extends Service {
  private readonly currencyBills = this.db.collection<Owned<CurrencyBill>>('currency_bills');
  private readonly propBills = this.db.collection<Owned<PropBill>>('prop_bills');

  write(playerId: string, bill: Omit<CurrencyBill, 'createTime'>): void {
    this.currencyBills.add(() => ({ playerId, bill: { ...bill, createTime: this.clock.now() } }));
  }

  writeProp(playerId: string, bill: Omit<PropBill, 'createTime'>): void {
    this.propBills.add(() => ({ playerId, bill: { ...bill, createTime: this.clock.now() } }));
  }

  /** Newest first. */
  bills(playerId: string, currency: EPayType): CurrencyBill[] {
    return newestFirst(this.currencyBills.where('playerId', playerId)).filter((bill) => bill.currency === currency);
  }

  /** Newest first. */
  props(playerId: string): PropBill[] {
    return newestFirst(this.propBills.where('playerId', playerId));
  }
}

/**
 * Turns the stored order round and does not compare times, so it counts on rows coming in the
 * order they were written. `map` makes a new array, so `reverse` leaves the caller's rows as they
 * were.
 */
function newestFirst<Bill>(rows: Owned<Bill>[]): Bill[] {
  return rows.map(({ bill }) => bill).reverse();
}
