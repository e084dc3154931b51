/*
 * Sends GET and POST requests with fetch and turns each ending into an outcome with state 200, 408
 * or 500. Both public methods go through one private method, which races a clock timer against the
 * exchange, and the promise keeps whichever result comes first. The exchange catches its own
 * failures, so callers look at the state instead of catching.
 */
import { clock } from '#engine/clock.ts';
import { HttpCode } from '#protocol/http.ts';
import { normalized } from '#protocol/normalized.ts';

export type HttpHeaders = Readonly<Record<string, string>>;
export type ResponseType = 'json' | 'text' | 'arraybuffer';

/** 200 with the parsed reply, 408 with a made-up envelope, or 500 with whatever could be read. */
export interface HttpOutcome {
  state: 200 | 408 | 500;
  data?: unknown;
}

const TIMED_OUT = { msg: '网络繁忙，请稍后再试', code: HttpCode.timeout };

/** Sends single requests. Each has its own time-out and exactly one outcome; nothing is ever thrown. */
export class FHttp {
  readonly timeout = 10_000;

  get(url: string, headers: HttpHeaders, responseType: ResponseType = 'json'): Promise<HttpOutcome> {
    return this.send(url, { method: 'GET', headers }, responseType);
  }

  post(url: string, headers: HttpHeaders, body?: string, responseType: ResponseType = 'json'): Promise<HttpOutcome> {
    return this.send(url, { method: 'POST', headers, body }, responseType);
  }

  private send(url: string, init: RequestInit, responseType: ResponseType): Promise<HttpOutcome> {
    const request = new AbortController();
    return new Promise((resolve) => {
      // The controller is also the timer's owner, so clearing by it cannot touch another request's
      // timer.
      clock.once(this.timeout, request, () => {
        // Resolved before the abort: aborting ends the exchange with 500, which then comes too
        // late to count.
        resolve({ state: 408, data: TIMED_OUT });
        request.abort();
      });
      void exchange(url, { ...init, signal: request.signal }, responseType).then((outcome) => {
        clock.clearAll(request);
        resolve(outcome);
      });
    });
  }
}

async function exchange(url: string, init: RequestInit, responseType: ResponseType): Promise<HttpOutcome> {
  try {
    const response = await fetch(url, init);
    // Read as JSON whatever the response type; if that fails, the catch answers 500 without data.
    if (!response.ok) return { state: 500, data: await response.json() };
    if (responseType === 'arraybuffer') return { state: 200, data: await response.arrayBuffer() };
    if (responseType === 'text') return { state: 200, data: await response.text() };
    return { state: 200, data: normalized(await response.json()) };
  } catch {
    return { state: 500 };
  }
}

export const http = new FHttp();
