import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';

const LIFE_MS = 3000;

interface Flash {
  id: number;
  text: string;
  fontSize: number;
}

/** A bare flash above every layer, for technical messages. Players are told things through the wait box. */
class Toasts extends Owner {
  @observable flashes: readonly Flash[] = [];
  private count = 0;

  show(text: string, fontSize = 20): void {
    const flash = { id: ++this.count, text, fontSize };
    this.flashes = [...this.flashes, flash];
    this.after(LIFE_MS, () => {
      this.flashes = this.flashes.filter((other) => other !== flash);
    });
  }
}

export const Toast = new Toasts();
