import { GameGt } from '#protocol/kinds.ts';
import type { GameOp } from '#protocol/operations.ts';
import type { Cancel } from '../clock.ts';
import { refuse } from '../reply.ts';
import type { Seat } from './game.ts';
import type { Table } from './table.ts';

/** A second longer than the clients count down, so that an answer at the last moment arrives. */
export const OFFER_WAIT = 16_000;
const HOUSE_ANSWER_DELAY = 1500;

/** Something that needs the other player's consent: a draw, a rematch, a count. */
export interface Offer {
  ask: GameOp;
  answer: GameOp;
  houseAgrees(seat: Seat): boolean;
  /** It tells the players itself. If it refuses, the offer stays open and lapses. */
  accepted(by: Seat): void;
}

/** The one open offer of a table. It stops the clock, goes to the players only, and lapses into a refusal. */
export class Offers {
  private open: { offer: Offer; from: Seat; cancel: Cancel } | undefined;

  constructor(private readonly table: Table) {}

  get isOpen(): boolean {
    return !!this.open;
  }

  make(from: Seat, offer: Offer): void {
    const { table, open } = this;
    if (open) {
      // Two who ask for the same thing at once agree.
      if (open.from === from || open.offer.ask !== offer.ask) refuse('正在等待确认，请稍候');
      this.answer(from, offer.answer, true);
      return;
    }
    const rival = table.rivalOf(from);
    const agrees = () => rival.house && offer.houseAgrees(rival);
    const wait = rival.house ? HOUSE_ANSWER_DELAY : OFFER_WAIT;
    const cancel = table.ctx.clock.after(wait, () => this.answer(rival, offer.answer, agrees()));
    this.open = { offer, from, cancel };
    // At a club table the clocks run on.
    table.holdClock(table.game.terms.gt === GameGt.CLUB ? 0 : OFFER_WAIT);
    table.tellPlayers(offer.ask, undefined, from);
  }

  answer(by: Seat, op: GameOp, agreed: boolean): void {
    const { table, open } = this;
    if (!open || open.offer.answer !== op || open.from === by) {
      if (agreed) refuse('对方的请求已失效');
      return;
    }
    if (agreed) open.offer.accepted(by);
    else table.tellPlayers(op, { id: open.from.playerId, a: false }, by);
    this.drop();
    table.holdClock(0);
    table.tellOfReferee();
  }

  /** Playing on turns down the other's offer, and withdraws one's own. */
  lapse(): void {
    if (this.open) this.answer(this.table.rivalOf(this.open.from), this.open.offer.answer, false);
  }

  drop(): void {
    this.open?.cancel();
    this.open = undefined;
  }
}
