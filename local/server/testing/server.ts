import { expect, onTestFinished } from 'vitest';
import type { ServerOptions } from '../context.ts';
import { Harness } from './harness.ts';

/**
 * A fresh server for the running unit test: in memory, listening on a free port, with a clock that moves only by
 * `advance`. It is closed after the test, which fails if the server met a fault.
 */
export async function testServer(options: ServerOptions = {}): Promise<Harness> {
  const server = await Harness.start({ manualClock: true, ...options });
  onTestFinished(async () => {
    await server.close();
    expect(server.ctx.faults).toEqual([]);
  });
  return server;
}
