/** Paying a feather order, from its confirmation, its row or its detail. */
import { DUser } from '#core/user.ts';
import { tellFailure } from '#net/http/failure.ts';
import { CMall } from '#net/pay/mall.ts';
import type { MoneyChannel } from '#protocol/pay.ts';
import { MARKET_SHORTAGE } from '#protocol/replies/market.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const NO_CHANNEL = -1;

export const featherShortage = (brief: boolean | undefined) => (brief ? '羽毛不足' : '您的羽毛剩余数量不足，兑换失败');

async function request(orderNo: string, shortage: string, channel?: MoneyChannel) {
  const reply = await CMall.reqFeatherPay(orderNo, channel ?? NO_CHANNEL);
  if (reply.ok) DUser.feather = reply.data?.feather ?? DUser.feather;
  else tellFailure(reply, reply.code === MARKET_SHORTAGE ? shortage : reply.msg);
  return reply;
}

/** For an order without freight. Resolves to whether it is paid. */
export async function payFeathers(orderNo: string, shortage: string): Promise<boolean> {
  const { ok } = await request(orderNo, shortage);
  if (ok) uicenter.createWaitBox('兑换成功');
  return ok;
}

/** The feathers go with the request that signs the freight's payment. */
export function payFreight(
  { orderNo, expire, freight }: { orderNo: string; expire?: number; freight: number },
  shortage: string,
  sceneCallFun: () => unknown,
): void {
  const payCallFun = (channel: MoneyChannel) => request(orderNo, shortage, channel);
  const data = { orderNo, expire, money: freight, price: freight, sceneCallFun, payCallFun };
  uicenter.show('MallPay', UILayer.sceneTop, { data });
}
