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
