import { audio, type SoundSource } from '#core/sound/audio.ts';
import { switches } from '#core/storage/switches.ts';
import { observable } from '#engine/observable.ts';
import { Tween } from '#engine/tween.ts';
import type { MoveEffect } from '../online/adapter.ts';
import css from './board.module.css';
import type { Grid } from './grid.ts';

const IN_MS = 100;
const HOLD_MS = 300;

const LOOKS = {
  check: { text: '将', outMs: 200, ground: 'var(--cinnabar)' },
  capture: { text: '吃', outMs: 150, ground: 'var(--teal-700)' },
} satisfies Record<MoveEffect, unknown>;

/** The seal that is stamped over a board for a check or a capture. */
export class MoveFlash {
  @observable effect: MoveEffect | undefined;
  /** 0 out of sight, 1 fully there. */
  @observable presence = 0;
  private tween: Tween | undefined;

  /** An effect without a sound is not shown. */
  constructor(private readonly sounds: Partial<Record<MoveEffect, SoundSource>>) {}

  /** The switch for prompt sounds silences the picture too. */
  show(effect: MoveEffect): void {
    const sound = this.sounds[effect];
    if (!sound || !switches.sound.tip) return;
    audio.playTip(sound);
    this.clear();
    const { outMs } = LOOKS[effect];
    const duration = IN_MS + HOLD_MS + outMs;
    this.effect = effect;
    this.tween = new Tween({
      duration,
      to: duration,
      onUpdate: (ms) => {
        this.presence = Math.min(ms / IN_MS, 1, (duration - ms) / outMs);
      },
      onComplete: () => this.clear(),
    });
  }

  clear(): void {
    this.tween?.cancel();
    this.effect = undefined;
  }
}

export function FlashView({ flash, grid }: { flash: MoveFlash; grid: Grid }) {
  const { effect, presence } = flash;
  if (!effect) return null;
  const { text, ground } = LOOKS[effect];
  return (
    <g
      class={css.flash}
      data-effect={effect}
      opacity={presence}
      transform={`translate(${grid.width / 2} ${grid.height / 2}) scale(${2 - presence})`}
    >
      <circle r="104" style={{ fill: ground }} opacity="0.94" />
      <circle r="93" fill="none" stroke="currentColor" stroke-width="3" />
      <text>{text}</text>
    </g>
  );
}
