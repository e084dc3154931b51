/** What every HTTP reply is wrapped in. */
export interface Envelope<T = unknown> {
  code: number;
  msg?: string;
  /** An exam's end has a text of its own for a refusal. */
  err?: unknown;
  result: T;
}

/** The reply codes that the HTTP client handles itself. Any other code is a refusal with a `msg` for the player. */
export enum HttpCode {
  ok = 1,
  refused = 2,
  notLoggedIn = 9,
  /** Made by the client, never sent by a server. */
  timeout = 408,
  /** Made by the client when no readable answer came. */
  unreachable = 500,
  authExpired = 1010,
  tokenExpired = 1011,
}
