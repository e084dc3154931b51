import type { Owner } from '#engine/owner.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Between two games of a match nothing is open for a moment. */
const PAUSE_MS = 500;

/** A game's or an exam's screen is open or being opened, or a question waits, such as the way back to a running game. */
function isBusy(): boolean {
  return uicenter.isPreloading || uicenter.open.some(({ name, group }) => group || name === 'UISystemMessage');
}

/** What the lobby wants to show by itself waits until it covers no game. */
export class Interruptions {
  private waiting: (() => unknown)[] = [];

  constructor(private readonly lobby: Owner) {}

  /** At each opening of the lobby. */
  listen(): void {
    this.waiting = [];
    this.lobby.watch(isBusy, (busy) => !busy && this.lobby.after(PAUSE_MS, this.goOn), { skipFirst: true });
  }

  whenFree(show: () => unknown): void {
    if (isBusy()) this.waiting.push(show);
    else show();
  }

  private readonly goOn = (): void => {
    for (const show of this.waiting.splice(0)) this.whenFree(show);
  };
}
