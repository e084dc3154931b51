import type { Owner } from '#engine/owner.ts';
import { SETTLING_MS } from '#play/calls/calls.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Any board is open or being opened, also one that does not hold him, or a question waits. */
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
    this.lobby.watch(isBusy, (busy) => !busy && this.lobby.after(SETTLING_MS, this.goOn), { skipFirst: true });
  }

  whenFree(show: () => unknown): void {
    if (isBusy()) this.waiting.push(show);
    else show();
  }

  private readonly goOn = (): void => {
    for (const show of this.waiting.splice(0)) this.whenFree(show);
  };
}
