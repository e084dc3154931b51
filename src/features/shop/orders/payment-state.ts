import { reloadPlayer } from '#net/pay/balance.ts';
import { DAmbitus } from '#net/pay/goods.ts';
import { OrderStatus } from '#protocol/replies/market.ts';

/** The order tells whether it has been paid when the answer to its payment is lost. */
export async function readPayment(orderNo: string): Promise<{ ok: boolean } | { ok: true; answer: null }> {
  const order = await DAmbitus.reqAmbitusSignDetail(orderNo);
  if (!order.ok) return order;
  const { status } = order.data;
  if (status === OrderStatus.waiting || status >= OrderStatus.cancelled) return order;
  reloadPlayer();
  return { ok: true, answer: null };
}
