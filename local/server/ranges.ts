/** A file's bytes, or the one range of them that the request asks for: a player can seek in a film only by ranges. */
export function serveBytes(request: Request, bytes: Uint8Array<ArrayBuffer>, contentType: string): Response {
  const size = bytes.length;
  const answer = (status: number, body: Uint8Array<ArrayBuffer>, range?: string) =>
    new Response(body, {
      status,
      headers: {
        'Content-Type': contentType,
        'Content-Length': String(body.length),
        'Accept-Ranges': 'bytes',
        ...(range && { 'Content-Range': `bytes ${range}/${size}` }),
      },
    });

  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get('Range') ?? '') ?? [];
  if (!first && !last) return answer(200, bytes);
  // "-500" is the last 500 bytes.
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1;
  if (start > end) return answer(416, new Uint8Array(), '*');
  return answer(206, bytes.subarray(start, end + 1), `${start}-${end}`);
}
