import { setTimeout as pause } from 'node:timers/promises';

const PATIENCE = 60_000;

/** Asks again until there is an answer. A throw counts as none, and is told if time runs out. */
export async function until<T>(what: string, ask: () => Promise<T | false | null | undefined>): Promise<T> {
  const deadline = Date.now() + PATIENCE;
  let cause: unknown;
  while (Date.now() < deadline) {
    try {
      const answer = await ask();
      if (answer) return answer;
    } catch (error) {
      cause = error;
    }
    await pause(100);
  }
  throw new Error(`Waited in vain until ${what}`, { cause });
}
