/*
 * Steps through a recorded game with two arrows and a slider between them. An arrow asks
 * `checkStep` first and moves only if there is no refusal, whereas the slider is bounded by
 * `maxStep` and calls `transStep` directly. Both share one sound callback, which does nothing when
 * no `moveSound` is given.
 */
import { ChevronLeft, ChevronRight } from 'lucide-preact';
import { useRef } from 'preact/hooks';
import { audio, type SoundSource } from '#core/sound/audio.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Slider } from '#ui/kit/field.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './layout.module.css';
import type { Review } from './review.ts';

export type Cursor = Pick<Review, 'curStep' | 'maxStep' | 'checkStep' | 'transStep'>;

interface ReviewBarProps {
  review: Cursor;
  /** None for a silent review. */
  moveSound: SoundSource | undefined;
  /** A step past either end does nothing, instead of saying why. */
  silentEnds?: boolean;
}

/** Reads the cursor itself, so that a step redraws nothing else of the bar. */
function Track({ review, sound }: { review: Cursor; sound: () => unknown }) {
  const { curStep, maxStep } = review;
  // A ref outlives the redraws that dragging causes, so the step at the press is still known at
  // the release. Dragging from 5 to 9 sounds once, on letting go; coming back to 5 stays silent.
  const pressedAt = useRef(curStep);
  return (
    <div
      class={css.track}
      onPointerDown={() => (pressedAt.current = curStep)}
      onPointerUp={() => review.curStep !== pressedAt.current && sound()}
    >
      <Slider name="hslider_step" label="手数" value={curStep} max={maxStep} onChange={(to) => review.transStep(to)} />
      <span class={css.steps}>
        <b data-name="label_current_step">{curStep}</b> / {maxStep}
      </span>
    </div>
  );
}

export function ReviewBar({ review, moveSound, silentEnds }: ReviewBarProps) {
  const sound = () => moveSound && audio.playPiece(moveSound);
  const stepBy = (change: number) => {
    const step = review.curStep + change;
    // At step 12 of 12 the right arrow asks for 13, is refused, and returns before any sound or
    // move.
    const refusal = review.checkStep(step);
    if (refusal) return silentEnds || uicenter.createWaitBox(refusal);
    sound();
    review.transStep(step);
  };
  return (
    <div class={css.review} data-name="box_review">
      <IconButton name="btn_left" class={css.step} icon={ChevronLeft} label="上一手" quick onTap={() => stepBy(-1)} />
      <Track review={review} sound={sound} />
      <IconButton name="btn_right" class={css.step} icon={ChevronRight} label="下一手" quick onTap={() => stepBy(1)} />
    </div>
  );
}
