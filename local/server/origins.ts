import type { IncomingHttpHeaders } from 'node:http';

/** Whether a name or an address can only mean this machine. */
export function isLoopback(hostname: string): boolean {
  return /^((.+\.)?localhost|127(\.\d+){3}|\[::1\]|::1)$/.test(hostname);
}

/** Any site can point a name of its own at 127.0.0.1 and then read the answers: only `Host` gives it away. */
export function isForThisMachine({ host }: IncomingHttpHeaders): boolean {
  return isLoopback(hostnameOf(`http://${host}`));
}

/** A browser lets any page open a socket to anywhere, but says which page it is. Other clients send no `Origin`. */
export function isFromOwnPage({ host, origin }: IncomingHttpHeaders): boolean {
  if (origin === undefined) return true;
  const page = hostnameOf(origin);
  return isLoopback(page) || (page !== '' && page === hostnameOf(`http://${host}`));
}

function hostnameOf(url: string): string {
  return URL.canParse(url) ? new URL(url).hostname : '';
}
