import { type Envelope, HttpCode } from '#protocol/http.ts';

/** Thrown anywhere below a route to answer with a message for the player. It is no fault of the server. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number = HttpCode.refused,
    readonly result: unknown = null,
  ) {
    super(message);
  }
}

/** For expressions: `clubs.get(id) ?? refuse('棋社不存在')`. */
export function refuse(msg: string, code?: number, result?: unknown): never {
  throw new Refusal(msg, code, result);
}

export class Success<Result = unknown> {
  constructor(readonly envelope: Envelope<Result>) {}
}

/** A route normally returns its bare `result`; this is for a success whose `msg` or further members matter. */
export function ok<Result>(result: Result, msg = '成功', extra: object = {}): Success<Result> {
  return new Success({ ...extra, code: HttpCode.ok, msg, result });
}

export function envelopeOf(answer: unknown): Envelope {
  if (answer instanceof Refusal) return { code: answer.code, msg: answer.message, result: answer.result };
  return (answer instanceof Success ? answer : ok(answer ?? null)).envelope;
}
