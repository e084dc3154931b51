import { onTestFinished, vi } from 'vitest';

export interface SentRequest {
  /** Verb, address below the base, and body: "POST api/feedback content=x". */
  line: string;
  headers: Headers;
}

/** For unit tests: answers every request of the running test, with a `Response` or a JSON body, and lists them. */
export function fakeFetch(answer: (line: string) => unknown = () => ({ code: 1 })): SentRequest[] {
  const sent: SentRequest[] = [];
  const spy = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const line = [init?.method, String(url).replace(/^(https?:\/\/localhost[^/]*)?\//, ''), init?.body]
      .filter(Boolean)
      .join(' ');
    sent.push({ line, headers: new Headers(init?.headers) });
    const reply = await answer(line);
    return reply instanceof Response ? reply : Response.json(reply);
  });
  onTestFinished(() => spy.mockRestore());
  return sent;
}
