import type { MiddlewareHandler } from 'hono';

const FILE = /(\\*"|,)(?=\/local\/[^"\\,]+\.(?:svg|png|jpg|gif|webp|webm|mp4)\b)/g;

/**
 * A release has its pictures, films and files on another host than its pages. So the server names them by its second
 * name, and takes such an address back when a form sends it.
 */
export const filesElsewhere: MiddlewareHandler = async (c, next) => {
  const { url, method, headers } = c.req.raw;
  const { port } = new URL(url);
  // The test itself calls without a connection.
  if (!port) return next();
  // Plain, encoded as a form's value, or escaped before that.
  const ours = new RegExp(`http(?::|%(?:25)?3A)(?:/|%(?:25)?2F){2}localhost(?::|%(?:25)?3A)${port}`, 'g');
  const isCall = c.req.path.startsWith('/api/');
  if (isCall) {
    const body = method === 'POST' ? (await c.req.raw.text()).replace(ours, '') : undefined;
    c.req.raw = new Request(url.replace(ours, ''), { method, headers, body });
  }
  await next();
  if (isCall) {
    const text = (await c.res.text()).replace(FILE, `$1http://localhost:${port}`);
    c.res = new Response(text, { status: c.res.status, headers: c.res.headers });
  } else c.header('Access-Control-Allow-Origin', '*');
};
