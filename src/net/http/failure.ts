import type { Owner } from '#engine/owner.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { HttpCode } from '#protocol/http.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type HttpFailure, type HttpResult, type HttpSuccess, success } from './result.ts';

export const ASK_AGAIN_MS = 5000;

type Request<Args extends unknown[], Reply> = (...args: Args) => Promise<HttpResult<Reply>>;

type ToldFailure = Omit<HttpFailure, 'told'> & { told: true };

/** A result whose failure the player has been told of. */
export type ToldResult<Reply = unknown> = HttpSuccess<Reply> | ToldFailure;

type ToldRequest<Args extends unknown[], Reply> = (...args: Args) => Promise<ToldResult<Reply>>;

interface SettlingTerms<Args extends unknown[], Reply> {
  /**
   * Fetches what the request changes, and shows it. With an `answer` the server has carried the request out, and the
   * caller goes on as if that had arrived. The arguments are those of the lost call.
   */
  readAgain(...args: Args): Promise<{ ok: boolean } | { ok: true; answer: NoInfer<Reply> }>;
  /** Said once that has been shown without an `answer`. */
  text?: string;
  /** Tells of a refusal in another way than by a toast. */
  refused?(refusal: HttpFailure): unknown;
}

/** The server has answered, and said no: neither a time-out nor a lost connection. */
export function isRefusal(result: HttpResult | ToldResult): boolean {
  return !result.ok && result.reply !== undefined && result.code !== HttpCode.timeout;
}

/** The request may have been carried out, but its answer never came. */
export function isMissing(result: HttpResult | ToldResult): boolean {
  return !result.ok && !result.abandoned && !isRefusal(result);
}

/** Asks until somebody answers, for as long as `owner` lives: for what the player would learn from nothing else. */
export async function untilAnswered<Reply>(
  owner: Owner,
  request: () => Promise<HttpResult<Reply>>,
): Promise<HttpResult<Reply>> {
  const reply = await owner.own(request());
  if (!isMissing(reply)) return reply;
  await owner.delay(ASK_AGAIN_MS);
  return untilAnswered(owner, request);
}

/** Shows a failure as a toast, unless its session has ended. */
export function tellFailure(failure: HttpFailure, text = failure.msg): void {
  if (!failure.abandoned) uicenter.createWaitBox(text);
}

/** The same answer, or the same method, with a failure told before the caller hears of it. */
export function telling<Reply>(answer: Promise<HttpResult<Reply>>): Promise<ToldResult<Reply>>;
export function telling<Args extends unknown[], Reply>(method: Request<Args, Reply>): ToldRequest<Args, Reply>;
export function telling(request: Promise<HttpResult<unknown>> | Request<unknown[], unknown>) {
  if (typeof request === 'function') return (...args: unknown[]) => telling(request(...args));
  return request.then((result) => (result.ok ? result : told(result)));
}

/**
 * For a method that spends or submits. A refusal is told. When no answer comes, the server may have carried the request
 * out all the same: its state is read again before the caller hears of it, and until that has succeeded, the next
 * call does no more than that. A call while one is under way sends nothing.
 */
export function settling<Args extends unknown[], Reply>(
  method: Request<Args, Reply>,
  { readAgain, text = '网络不稳定，请以当前显示为准', refused = tellFailure }: SettlingTerms<Args, Reply>,
): ToldRequest<Args, Reply> {
  let underWay = false;
  let lost: { args: Args; failure: HttpFailure } | undefined;

  const settle = async (...args: Args): Promise<ToldResult<Reply>> => {
    if (underWay) return told({ ok: false, code: HttpCode.unreachable, msg: '正在处理，请稍候' });
    if (!lost) {
      underWay = true;
      const result = await method(...args).finally(() => (underWay = false));
      if (result.ok) return result;
      if (!isMissing(result)) {
        if (!result.abandoned) refused(result);
        return { ...result, told: true };
      }
      lost = { args, failure: result };
    }
    const { failure } = lost;
    const state = await readAgain(...lost.args);
    if (!state.ok) return told(failure);
    lost = undefined;
    if (!('answer' in state)) return told(failure, text);
    return success(state.answer);
  };
  return (...args) => uiloading.hearOut(settle(...args));
}

/** `settling` for a method whose first argument names what it is about, such as an order: each is settled by itself. */
export function settlingEach<Args extends [key: Id, ...more: unknown[]], Reply>(
  method: Request<Args, Reply>,
  terms: SettlingTerms<Args, Reply>,
): ToldRequest<Args, Reply> {
  const methods = new Map<Id, ToldRequest<Args, Reply>>();
  return (...args) => {
    const settled = methods.get(args[0]) ?? settling(method, terms);
    methods.set(args[0], settled);
    return settled(...args);
  };
}

/**
 * `settling` for what is named by all that is sent, such as a form: after a lost answer another one, or the same one
 * corrected, does not pass for the first.
 */
export function settlingForm<Args extends unknown[], Reply>(
  method: Request<Args, Reply>,
  terms: SettlingTerms<Args, Reply>,
): ToldRequest<Args, Reply> {
  const send = settlingEach((_content: string, ...args: Args) => method(...args), {
    ...terms,
    readAgain: (_content, ...args) => terms.readAgain(...args),
  });
  return (...args) => send(JSON.stringify(args), ...args);
}

/** For `readAgain`, where `shows` knows by what has been read whether the request was carried out. */
export function arrivedIf<State>(read: HttpResult<State> | ToldResult<State>, shows: (state: State) => boolean) {
  return read.ok && shows(read.data) ? ({ ok: true, answer: undefined } as const) : read;
}

function told(failure: HttpFailure, text?: string): ToldFailure {
  tellFailure(failure, text);
  return { ...failure, told: true };
}
