/*
 * Keeps the invoice details a player has saved and the invoice request of each order. A request is
 * stored as applied and handed to a review, whose verdict comes back through a callback and
 * changes the stored status. Requests are keyed by order number, so an order has one at most, and
 * a new one replaces a rejected one.
 */
import {
  type CardOrder,
  CardOrderStatus,
  type DTicketInfo,
  TicketStatus,
  TicketType,
} from '#protocol/replies/cards.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import { refuse } from '../reply.ts';
import { Review } from '../review.ts';

interface InvoiceRequest {
  playerId: string;
  orderNo: string;
  details: DTicketInfo;
  remark?: string;
  ticketStatus: TicketStatus;
  reason?: string;
}

function detailsOf(params: Params): DTicketInfo {
  const optional = (name: string) => params.optionalText(name, 200);
  // The type decides whether a taxpayer number is needed: optional for a personal invoice,
  // required for the other two.
  const type = params.oneOf('type', [TicketType.personal, TicketType.enterprise, TicketType.institution]);
  const email = params.text('email', 200);
  // Checks the shape only: one @ with text on both sides and no spaces, so "a@b" passes.
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) refuse('邮箱格式不正确');
  return {
    type,
    email,
    ticketTitle: params.text('ticketTitle', 200),
    taxpayerId: type === TicketType.personal ? optional('taxpayerId') : params.text('taxpayerId', 200),
    companyAddress: optional('companyAddress'),
    companyTel: optional('companyTel'),
    account: optional('account'),
    accountBank: optional('accountBank'),
  };
}

/** Each player's saved invoice details, and each order's request. */
export class Invoices extends Service {
  private readonly profiles = this.db.collection<DTicketInfo>('invoice_profiles');
  private readonly requests = this.db.collection<InvoiceRequest>('invoice_requests');
  /**
   * A reason means rejected, none means issued. The request may have been removed while its review
   * was open, and then the verdict is dropped.
   */
  readonly review = new Review(this.ctx, 'invoices', (orderNo, reason) => {
    const request = this.requests.get(orderNo);
    const ticketStatus = reason ? TicketStatus.rejected : TicketStatus.issued;
    if (request) this.requests.put(orderNo, { ...request, ticketStatus, reason });
  });

  profileOf(playerId: string): DTicketInfo {
    return this.profiles.get(playerId) ?? { type: TicketType.personal };
  }

  saveProfile(playerId: string, params: Params): void {
    this.profiles.put(playerId, detailsOf(params));
  }

  /**
   * Both fields are undefined for an order without a request, so the result can be spread into any
   * order.
   */
  stateOf(orderNo: string): Pick<CardOrder, 'ticketStatus' | 'reason'> {
    const { ticketStatus, reason } = this.requests.get(orderNo) ?? {};
    return { ticketStatus, reason };
  }

  request(playerId: string, { orderNo, status }: CardOrder, params: Params): void {
    if (status !== CardOrderStatus.paid) refuse('订单尚未支付');
    const earlier = this.requests.get(orderNo);
    if (earlier && earlier.ticketStatus !== TicketStatus.rejected) refuse('该订单已申请过发票');
    // The form is read before the transaction, so bad input is refused before anything is written.
    const form = { details: detailsOf(params), remark: params.optionalText('remark', 500) };
    this.db.transaction(() => {
      this.requests.put(orderNo, { playerId, orderNo, ...form, ticketStatus: TicketStatus.applied });
      this.review.open(orderNo);
    });
  }

  /**
   * Requests are keyed by order, so they are found by the playerId stored in each.
   */
  forget(playerId: string): void {
    this.profiles.remove(playerId);
    this.requests.removeWhere('playerId', playerId);
  }
}
