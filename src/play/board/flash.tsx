import { signal } from '@preact/signals';
import { audio, type SoundSource } from '#core/sound/audio.ts';
import { switches } from '#core/storage/switches.ts';
import { flashSteps, type TimeLine, type TimeLineEnum, TimeLineMgr } from '#ui/anim/timeline.ts';
import type { MoveEffect } from '../online/adapter.ts';
import css from './board.module.css';
import type { Grid } from './grid.ts';

const LOOKS = {
  check: { text: '将', outMs: 200, ground: 'var(--cinnabar)' },
  capture: { text: '吃', outMs: 150, ground: 'var(--teal-700)' },
} satisfies Record<MoveEffect, unknown>;

/** Boards share their timelines, so only the board that flashed last draws one. */
const latest = signal<{ flash: MoveFlash; effect: MoveEffect; timeline: TimeLine } | undefined>(undefined);

/** The seal that is stamped over a board for a check or a capture. */
export class MoveFlash {
  /** An effect that is not listed is not shown. */
  constructor(private readonly effects: Partial<Record<MoveEffect, { sound: SoundSource; timeline: TimeLineEnum }>>) {}

  get shown() {
    const { value } = latest;
    return value?.flash === this && value.timeline.playing ? value : undefined;
  }

  /** The switch for prompt sounds silences the picture too. */
  show(effect: MoveEffect): void {
    const listed = this.effects[effect];
    if (!listed || !switches.sound.tip) return;
    audio.playTip(listed.sound);
    const timeline = TimeLineMgr.getTimeLine(listed.timeline);
    latest.peek()?.timeline.stop();
    latest.value = { flash: this, effect, timeline };
    timeline.play(flashSteps(LOOKS[effect].outMs));
  }

  clear(): void {
    if (latest.peek()?.flash !== this) return;
    latest.peek()?.timeline.stop();
    latest.value = undefined;
  }
}

export function FlashView({ flash: { shown }, grid }: { flash: MoveFlash; grid: Grid }) {
  if (!shown) return null;
  const { effect, timeline } = shown;
  const { text, ground } = LOOKS[effect];
  return (
    <g
      class={css.flash}
      data-effect={effect}
      opacity={timeline.alpha}
      transform={`translate(${grid.width / 2} ${grid.height / 2}) scale(${timeline.scale})`}
    >
      <circle r="104" style={{ fill: ground }} opacity="0.94" />
      <circle r="93" fill="none" stroke="currentColor" stroke-width="3" />
      <text>{text}</text>
    </g>
  );
}
