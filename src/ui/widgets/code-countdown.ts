import { i18n } from '#core/text.ts';
import { clock } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

const WAIT_SECONDS = 60;
const TICK_MS = 200;

/** The state of a "send me a code" button. It goes back to its first look when its owner's showing ends. */
export class CodeCountdown {
  /** Absent until a code was sent. */
  @observable private secondsLeft?: number;
  private endsAt = 0;

  constructor(private readonly owner: Owner) {}

  get running(): boolean {
    return Boolean(this.secondsLeft);
  }

  get label(): string {
    if (this.secondsLeft === undefined) return '点击获取';
    return this.running ? `${this.secondsLeft}S` : (i18n.t('UI_ReSendTip') ?? '');
  }

  start(): void {
    this.secondsLeft = WAIT_SECONDS;
    this.endsAt = clock.now + WAIT_SECONDS * 1000;
    this.owner.every(TICK_MS, this.tick);
    this.owner.onRelease(this.reset);
  }

  private readonly tick = () => {
    this.secondsLeft = Math.max(0, Math.ceil((this.endsAt - clock.now) / 1000));
    if (!this.running) this.owner.clearTimer(this.tick);
  };

  private readonly reset = () => {
    this.secondsLeft = undefined;
  };
}
