import { expose } from 'comlink';
import { cchessOpponent } from '#rules/cchess/opponent.ts';
import { checkersOpponent } from '#rules/checkers/search.ts';
import { chessOpponent } from '#rules/chess/opponent.ts';
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import type { Opponent, ThinkEnv } from '#rules/opponent.ts';

const OPPONENTS: Readonly<Record<string, Opponent<never, unknown>>> = {
  cchess: cchessOpponent,
  checkers: checkersOpponent,
  chess: chessOpponent,
  gobang: gobangOpponent,
};
const LOOK_MS = 20;

/** Time stands still while somebody thinks, so each look at this clock takes some, and every search ends soon. */
export function thinkingClock(): () => number {
  let now = 0;
  return () => (now += LOOK_MS);
}

/** Stands in for the page's workers. It thinks at once, and its answer comes in the same moment. */
export class InProcessWorker extends EventTarget {
  private readonly inside = Object.assign(new EventTarget(), {
    postMessage: (data: unknown) => this.deliver(this, data),
  });

  constructor(address: URL | string) {
    super();
    const name = /(\w+)\.ts/.exec(String(address))?.[1] ?? '';
    const env: ThinkEnv = { random: Math.random, now: thinkingClock() };
    expose({ think: (question: never) => OPPONENTS[name]?.(question, env) }, this.inside);
  }

  postMessage(data: unknown): void {
    this.deliver(this.inside, data);
  }

  terminate(): void {}

  private deliver(target: EventTarget, data: unknown): void {
    queueMicrotask(() => target.dispatchEvent(new MessageEvent('message', { data })));
  }
}
