import { parseInput } from '../json.ts';
import { Params } from '../params.ts';
import { refuse } from '../reply.ts';

/** The fields of a JSON text that a payment service has issued. */
export function readProof(json: string): Params {
  try {
    return new Params(parseInput(json));
  } catch {
    return refuse('支付凭证无效');
  }
}

/** The order that an answer of Alipay speaks of. */
export function alipayOrderNo(answer: string): string {
  const signed = readProof(readProof(answer).text('result', 10_000));
  return new Params(signed.raw('alipay_trade_app_pay_response')).text('out_trade_no');
}
