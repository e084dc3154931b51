/** Reads what the payment services answer through the shell. Every screen that takes money shares these. */
import { parseJsonObject } from '#protocol/envelope.ts';

export const PAY_FAILED = '支付失败';
export const PAY_SUCCEEDED = '支付成功';
export const PAY_UNCONFIRMED = '支付确认中';

/** `pending`: the service does not know yet. `repeated`: the first request brings the real answer. */
export type Unpaid = 'failed' | 'cancelled' | 'pending' | 'repeated';

/** `paid` is only the service's word: the server has still to confirm it. An empty `msg` shows nothing. */
export type PayAnswer = { paid: true; proof: string } | { paid: false; why: Unpaid; msg: string };

const ALIPAY_PAID = '9000';
const FAILED: PayAnswer = { paid: false, why: 'failed', msg: PAY_FAILED };
const CANCELLED: PayAnswer = { paid: false, why: 'cancelled', msg: '支付取消' };
const ALIPAY_REFUSALS = new Map<string, PayAnswer>([
  ['8000', { paid: false, why: 'pending', msg: '支付处理中' }],
  ['5000', { paid: false, why: 'repeated', msg: '' }],
  ['6001', CANCELLED],
  ['6004', { paid: false, why: 'pending', msg: PAY_UNCONFIRMED }],
]);

/** Some shells paste Alipay's signed block into a JSON text without escaping it. */
function escapeSignedBlock(text: string): string {
  const from = Math.max(0, text.indexOf('alipay_trade_app_pay_response') - 1);
  const to = Math.max(from, text.indexOf('RSA2') + 'RSA2"'.length);
  return text.slice(0, from) + text.slice(from, to).replace(/["/]/g, '\\$&') + text.slice(to);
}

/** The proof is the whole answer, repaired if need be. */
export function readAlipayAnswer(text: string): PayAnswer {
  const proof = parseJsonObject(text) ? text : escapeSignedBlock(text);
  const status = String(parseJsonObject(proof)?.resultStatus);
  if (status === ALIPAY_PAID) return { paid: true, proof };
  return ALIPAY_REFUSALS.get(status) ?? FAILED;
}

export function readWeChatAnswer(text: string): PayAnswer {
  const result = parseJsonObject(text)?.result;
  if (result === 0 || result === '0') return { paid: true, proof: text };
  return result === 1 ? CANCELLED : FAILED;
}

/** The proof is the receipt. */
export function readAppleAnswer(text: string): PayAnswer {
  const answer = parseJsonObject(text);
  if (!answer) return FAILED;
  const { receiptData, msg } = answer;
  if (typeof receiptData === 'string' && receiptData) return { paid: true, proof: receiptData };
  return { paid: false, why: 'failed', msg: typeof msg === 'string' ? msg : '' };
}
