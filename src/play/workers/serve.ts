import { expose } from 'comlink';
import type { Opponent } from '#rules/opponent.ts';

/** Makes this worker answer the page's questions with an opponent. */
export function serve<Question, Answer>(opponent: Opponent<Question, Answer>): void {
  const env = { random: Math.random, now: () => performance.now() };
  expose({ think: (question: Question) => opponent(question, env) });
}
