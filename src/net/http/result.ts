import { type Envelope, HttpCode } from '#protocol/http.ts';

export interface HttpSuccess<T> {
  ok: true;
  /** The envelope's `result`. */
  data: T;
  reply: Envelope<T>;
}

export interface HttpFailure {
  ok: false;
  code: number;
  /** Always fit to be shown: the server's text, else a general one. */
  msg: string;
  /** Absent when no readable answer came. `reply?.msg` is the server's own text, for callers with a fallback. */
  reply?: Envelope;
  /** The session ended while the request was under way: clean up and show nothing. */
  abandoned?: true;
  /** The player has not been told of it: see `ToldResult`. */
  told?: never;
}

export type HttpResult<T = unknown> = HttpSuccess<T> | HttpFailure;

/** An answer that has been put together from others. */
export function success<T>(data: T): HttpSuccess<T> {
  return { ok: true, data, reply: { code: HttpCode.ok, result: data } };
}

export function failure(reply?: Envelope): HttpFailure {
  if (!reply) return { ok: false, code: HttpCode.unreachable, msg: '网络连接失败，请稍后再试' };
  return { ok: false, code: reply.code, msg: reply.msg || '请求失败，请稍后再试', reply };
}

export function abandoned(): HttpFailure {
  return { ok: false, code: HttpCode.authExpired, msg: '用户认证已过期，请重新登录', abandoned: true };
}

/** The payload's type is the caller's word: only the envelope around it is checked. */
function isEnvelope<T>(value: unknown): value is Envelope<T> {
  return typeof value === 'object' && value !== null && 'code' in value && typeof value.code === 'number';
}

export function resultOf<T>(body: unknown): HttpResult<T> {
  if (!isEnvelope<T>(body)) return failure();
  if (body.code === HttpCode.ok) return { ok: true, data: body.result, reply: body };
  // Callers show a failure's `msg` as it is, so nothing but text passes for one.
  return failure(body.msg && typeof body.msg !== 'string' ? { ...body, msg: '' } : body);
}
