/** Paying a feather order, from its confirmation, its row or its detail. */
import { DUser } from '#core/user.ts';
import { settlingEach, type ToldResult, telling } from '#net/http/failure.ts';
import { CMall } from '#net/pay/mall.ts';
import type { MoneyChannel } from '#protocol/pay.ts';
import { MARKET_SHORTAGE } from '#protocol/replies/market.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { readPayment } from './payment-state.ts';

/**
 * Sent as the channel when feathers alone pay for the order and no money channel is chosen.
 */
const NO_CHANNEL = -1;

export const featherShortage = (brief: boolean | undefined) => (brief ? '羽毛不足' : '您的羽毛剩余数量不足，兑换失败');

/**
 * Only a shortage gets its message replaced, by the wording the caller passed in. Its code is
 * kept, and other replies pass through untouched.
 */
async function reqFeatherPay(orderNo: string, channel: number, shortage: string) {
  const reply = await CMall.reqFeatherPay(orderNo, channel);
  return reply.ok || reply.code !== MARKET_SHORTAGE ? reply : { ...reply, msg: shortage };
}

const payInFeathers = settlingEach(reqFeatherPay, { readAgain: readPayment });

function keepFeathers(reply: ToldResult<ReplyOf<'reqFeatherPay'>>): void {
  // A reply without a balance keeps the known one. Because of `??`, a balance of 0 is taken over
  // as a real value.
  if (reply.ok) DUser.feather = reply.data?.feather ?? DUser.feather;
}

/** For an order without freight. Resolves to whether it is paid. */
export async function payFeathers(orderNo: string, shortage: string): Promise<boolean> {
  // This goes through the settling wrapper with readPayment as its second look, while payFreight
  // below wraps the same request in telling.
  const reply = await payInFeathers(orderNo, NO_CHANNEL, shortage);
  keepFeathers(reply);
  if (reply.ok) uicenter.createWaitBox('兑换成功');
  return reply.ok;
}

/** The feathers go with the request that signs the freight's payment. */
export function payFreight(
  { orderNo, expire, freight }: { orderNo: string; expire?: number; freight: number },
  shortage: string,
  sceneCallFun: () => unknown,
): void {
  // MallPay supplies the channel the player picked. The reply is returned even when it failed, so
  // the payment screen receives the outcome too.
  const payCallFun = async (channel: MoneyChannel) => {
    const reply = await telling(reqFeatherPay(orderNo, channel, shortage));
    keepFeathers(reply);
    return reply;
  };
  // The freight is both the amount and the shown price, as it is the part paid in money.
  const data = { orderNo, expire, money: freight, price: freight, sceneCallFun, payCallFun };
  uicenter.show('MallPay', UILayer.sceneTop, { data });
}
