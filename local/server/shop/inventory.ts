/*
 * Keeps two separate records per player and product: a lasting count, and a loan with the time at
 * which it ends. Each loan has a timer on the clock, which removes it and, if need be, puts the
 * standard board back. Both collections use the key `playerId:productId`.
 */
import { isPlayableKind } from '#protocol/kinds.ts';
import { PropBillState } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { Ledger } from '../players/ledger.ts';
import { Players } from '../players/players.ts';
import { PROPS, Shelf, STANDARD_STYLE } from './catalogue.ts';

interface Loan {
  playerId: string;
  productId: number;
  until: number;
}

/** How many of each shop product a player holds, and the boards that are his only for a time. */
export class Inventory extends Service {
  private readonly counts = this.db.collection<number>('inventory');
  private readonly loans = this.db.collection<Loan>('inventory_loans');

  constructor(ctx: Context) {
    super(ctx);
    // Timers do not outlive the process but loans do, so each start sets the timers again.
    for (const loan of this.loans.all()) this.endInTime(loan);
  }

  /** A loan does not count. */
  count(playerId: string, productId: number): number {
    return this.counts.get(`${playerId}:${productId}`) ?? 0;
  }

  /** A negative `count` uses some up, which the bills do not list. */
  add(playerId: string, productId: number, count = 1, state = PropBillState.system): void {
    this.counts.put(`${playerId}:${productId}`, this.count(playerId, productId) + count);
    const productName = PROPS.find((prop) => prop.productId === productId)?.productName ?? '道具';
    if (count > 0) this.ctx.service(Ledger).writeProp(playerId, { state, productName, quantity: count });
  }

  /** In milliseconds; 0 without a loan. */
  timeLeft(playerId: string, productId: number): number {
    return Math.max(0, (this.loans.get(`${playerId}:${productId}`)?.until ?? 0) - this.clock.now());
  }

  /** A running loan is made longer. */
  lend(playerId: string, productId: number, ms: number): void {
    // What is left is added to the new time: with 2 hours to run, a loan of 24 hours ends 26 hours
    // from now.
    const until = this.clock.now() + this.timeLeft(playerId, productId) + ms;
    this.endInTime(this.loans.put(`${playerId}:${productId}`, { playerId, productId, until }));
  }

  private endInTime({ playerId, productId, until }: Loan): void {
    const key = `${playerId}:${productId}`;
    this.clock.at(until, () => {
      // A lengthened loan still has its earlier timer. That one finds another `until` here and
      // does nothing, so only the latest end counts.
      if (this.loans.get(key)?.until !== until) return;
      this.loans.remove(key);
      // A player who holds the board for good by now keeps it on.
      if (this.count(playerId, productId) === 0) this.takeOff(playerId, productId);
    });
  }

  private takeOff(playerId: string, productId: number): void {
    const board = PROPS.find((prop) => prop.productId === productId && prop.shelf === Shelf.boards);
    if (!board || !isPlayableKind(board.chessType)) return;
    const players = this.ctx.service(Players);
    // Another board that he has put on since is left alone.
    const inUse = players.get(playerId).skins[board.chessType].boardNum === board.style;
    if (inUse) players.equip(playerId, board.chessType, { boardNum: STANDARD_STYLE });
  }
}
