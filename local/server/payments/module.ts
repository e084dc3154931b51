import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { Payments } from './payments.ts';
import { alipayOrderNo } from './proof.ts';

export default function paymentRoutes(routes: Routes, ctx: Context): void {
  const payments = ctx.service(Payments);

  // Stands for the notice that Alipay and WeChat Pay send a merchant: the simulated shell's pay sheet calls it.
  routes.unsigned('POST', 'local/pay/settle', ({ params }) =>
    payments.settle({ orderNo: params.text('out_trade_no'), sign: params.text('sign') }),
  );

  routes.post('api/pay/getAlipayResult', ({ player, params }) =>
    payments.confirm(player.playerId, alipayOrderNo(params.text('resp', 10_000))),
  );

  routes.post('api/wx_pay/orderQuery', ({ player, params }) =>
    payments.confirm(player.playerId, params.text('orderNo')),
  );
}
