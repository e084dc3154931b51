import { gzipSync } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';
import { embedBrush } from './pictures/lettering.ts';

const TEXT = /^text\/|javascript|json|svg/;
/** Less than this fits one packet anyway. */
const WORTH_PACKING = 1000;
/** The build names these after their content. */
const HASHED = /^\/(assets\/|cfg\/.+-[0-9a-f]{10}\.)/;

/** By path. The same name is the same content, so all servers of a process can share them. */
const packedFiles = new Map<string, Uint8Array<ArrayBuffer>>();

/** The last step of every answer: drawings get their lettering, text is compressed, and hashed files may be kept. */
export const deliver: MiddlewareHandler = async (c, next) => {
  await next();
  const { status, headers } = c.res;
  const { path, method } = c.req;
  if (status !== 200 || method === 'HEAD') return;
  const isHashed = HASHED.test(path);
  if (isHashed) headers.set('Cache-Control', 'public, max-age=31536000, immutable');
  const type = headers.get('Content-Type') ?? '';
  if (!TEXT.test(type)) return;

  let body: Uint8Array<ArrayBuffer> = type.includes('svg')
    ? Buffer.from(await embedBrush(await c.res.text()))
    : Buffer.from(await c.res.arrayBuffer());
  if (body.length >= WORTH_PACKING && c.req.header('Accept-Encoding')?.includes('gzip')) {
    body = packedFiles.get(path) ?? gzipSync(body);
    if (isHashed) packedFiles.set(path, body);
    headers.set('Content-Encoding', 'gzip');
  }
  headers.set('Vary', 'Accept-Encoding');
  headers.set('Content-Length', String(body.length));
  c.res = new Response(body, { headers });
};
