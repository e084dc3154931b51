/** Paying a feather order, from its confirmation, its row or its detail. */
import { DUser } from '#core/user.ts';
import { settling, type ToldResult, tellFailure } from '#net/http/failure.ts';
import type { HttpFailure, HttpResult } from '#net/http/result.ts';
import { CMall } from '#net/pay/mall.ts';
import type { MoneyChannel } from '#protocol/pay.ts';
import { MARKET_SHORTAGE } from '#protocol/replies/market.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { readPayment } from './payment-state.ts';

const NO_CHANNEL = -1;

export const featherShortage = (brief: boolean | undefined) => (brief ? '羽毛不足' : '您的羽毛剩余数量不足，兑换失败');

const tellRefusal = (refusal: HttpFailure, shortage: string) =>
  tellFailure(refusal, refusal.code === MARKET_SHORTAGE ? shortage : refusal.msg);

function keepFeathers(reply: HttpResult<ReplyOf<'reqFeatherPay'>> | ToldResult<ReplyOf<'reqFeatherPay'>>): void {
  if (reply.ok) DUser.feather = reply.data?.feather ?? DUser.feather;
}

/** For an order without freight. Resolves to whether it is paid. */
export async function payFeathers(orderNo: string, shortage: string): Promise<boolean> {
  const refused = (refusal: HttpFailure) => tellRefusal(refusal, shortage);
  const pay = settling(CMall.reqFeatherPay, { readAgain: () => readPayment(orderNo), refused });
  const reply = await pay(orderNo, NO_CHANNEL);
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
  const payCallFun = async (channel: MoneyChannel) => {
    const reply = await CMall.reqFeatherPay(orderNo, channel);
    if (!reply.ok) tellRefusal(reply, shortage);
    keepFeathers(reply);
    return reply;
  };
  const data = { orderNo, expire, money: freight, price: freight, sceneCallFun, payCallFun };
  uicenter.show('MallPay', UILayer.sceneTop, { data });
}
