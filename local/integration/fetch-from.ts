import type { Harness } from '#server/testing/harness.ts';

/** A `fetch` for the app's code that this server answers, whatever origin the address has. */
export function fetchFrom(server: Harness) {
  return async (url: string, { method, headers, body }: RequestInit): Promise<Response> => {
    const { pathname, search } = new URL(url, server.url);
    const verb = method === 'POST' ? 'POST' : 'GET';
    const signed = Object.fromEntries(Object.entries(headers ?? {}));
    return Response.json(await server.guest.send(verb, pathname.slice(1), String(body ?? search.slice(1)), signed));
  };
}
