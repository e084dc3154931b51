import { HttpCode } from '#protocol/http.ts';
import { uicenter } from '#ui/uicenter.ts';
import { netPorts } from '../ports.ts';
import { credentials } from '../session/credentials.ts';
import { abandoned, failure, type HttpFailure, type HttpResult } from './result.ts';

type Attempt<T> = () => Promise<HttpResult<T>>;

/** The automatic login under way, with the token that the server did not know. Requests that meet it share it. */
let restoring: { staleToken: string | undefined; done: Promise<boolean> } | undefined;

function isAuthFailure(result: HttpResult): boolean {
  return !result.ok && [HttpCode.tokenExpired, HttpCode.notLoggedIn, HttpCode.authExpired].includes(result.code);
}

/** Of several requests that are refused together, only the first logs out. */
function endSession(era: number): HttpFailure {
  const result = abandoned();
  if (era !== credentials.era) return result;
  uicenter.createWaitBox(result.msg, 3);
  netPorts.forceExitLogin();
  return result;
}

/** An answer that outlives its session is dropped, so one logout is not followed by another, nor by old data. */
function tiedToSession<T>(attempt: Attempt<T>): Attempt<T> {
  const era = credentials.era;
  return async () => {
    const result = era === credentials.era ? await attempt() : undefined;
    return result && era === credentials.era ? result : abandoned();
  };
}

/** Sends a request; when the server asks for it, renews the session and sends it once more. */
export async function withRenewal<T>(attempt: Attempt<T>): Promise<HttpResult<T>> {
  const send = tiedToSession(attempt);
  const { accessToken, era } = credentials;
  const first = await send();
  if (first.ok || first.abandoned || !isAuthFailure(first)) return first;
  // Sent before any login, which it must not end: a stored token may be logging in at this moment.
  if (!accessToken && !credentials.accessToken) return first;
  if (first.code === HttpCode.authExpired || !credentials.refreshToken) return endSession(era);

  let startedLogin = false;
  let renewed: boolean;
  if (first.code === HttpCode.tokenExpired || (!restoring && credentials.accessToken !== accessToken)) {
    renewed = await netPorts.renewToken(accessToken);
  } else {
    // The automatic login's own request, refused with a token fresh from the server.
    const isFresh = restoring && restoring.staleToken !== accessToken && credentials.accessToken === accessToken;
    if (isFresh) return endSession(era);
    startedLogin = !restoring;
    restoring ??= { staleToken: accessToken, done: netPorts.restoreSession() };
    renewed = await restoring.done;
    restoring = undefined;
  }
  if (era !== credentials.era) return abandoned();
  if (!renewed) return failure();

  const repeat = send();
  if (startedLogin) netPorts.sessionRestored();
  const second = await repeat;
  return !second.ok && !second.abandoned && isAuthFailure(second) ? endSession(era) : second;
}

/** The renewal itself starts no other. A dead refresh token ends its own session, but not that of another account. */
export async function asRenewal<T>(attempt: Attempt<T>, refreshToken: string): Promise<HttpResult<T>> {
  const { era } = credentials;
  const result = await tiedToSession(attempt)();
  const isOwn = (credentials.refreshToken ?? refreshToken) === refreshToken;
  return !result.ok && !result.abandoned && isAuthFailure(result) && isOwn ? endSession(era) : result;
}
