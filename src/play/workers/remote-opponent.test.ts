/*
 * Checks when RemoteOpponent keeps, ends and replaces its worker, using message channels in place
 * of real workers. The list of spawned workers shows how many were started.
 */
import { expose } from 'comlink';
import { expect, onTestFinished, test, vi } from 'vitest';
import { RemoteOpponent } from './remote-opponent.ts';

/** Workers that double a number. Ending one leaves its port open, so a late answer really arrives. */
function doubler() {
  const workers: Worker[] = [];
  const opponent = new RemoteOpponent<number, number>(() => {
    const { port1, port2 } = new MessageChannel();
    onTestFinished(() => port1.close());
    const think = (question: number) => {
      if (question < 0) throw new Error('no such position');
      return question * 2;
    };
    expose({ think }, port2);
    const worker: Worker = Object.assign(port1, {
      terminate: vi.fn(),
      onerror: null,
      onmessage: null,
      onmessageerror: null,
    });
    workers.push(worker);
    return worker;
  });
  return { opponent, workers };
}

test('an idle worker is kept for the next question', async () => {
  const { opponent, workers } = doubler();
  expect([await opponent.ask(1), await opponent.ask(2), opponent.thinking, workers.length]).toEqual([2, 4, false, 1]);
});

test('a cancelled question ends its worker and its answer is never delivered', async () => {
  const { opponent, workers } = doubler();
  const late = vi.fn();
  opponent.ask(1).then(late, late);
  // The first ask has spawned its worker synchronously, so workers[0] exists already. The listener
  // must be in place before the next question cancels this one.
  const arrived = new Promise((resolve) => workers[0]?.addEventListener('message', resolve));
  expect(await opponent.ask(2)).toBe(4);
  await arrived;
  // One more round trip gives the late answer's callbacks time to run, so the final check means
  // something.
  await opponent.ask(3);
  expect(workers[0]?.terminate).toHaveBeenCalled();
  expect(late).not.toHaveBeenCalled();
});

test('a failure rejects, and the next question starts afresh', async () => {
  const { opponent, workers } = doubler();
  await expect(opponent.ask(-1)).rejects.toThrow('no such position');
  const unanswered = opponent.ask(1);
  // The failed question cost the first worker, so this one runs in workers[1]. A plain Event has
  // no message, which brings out the default text.
  workers[1]?.dispatchEvent(new Event('error'));
  await expect(unanswered).rejects.toThrow('could not be loaded');
  expect(await opponent.ask(5)).toBe(10);
});
