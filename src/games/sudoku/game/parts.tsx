/*
 * Supplies the pieces placed around a sudoku board: clocks, the topic switcher and the replay
 * controls. Each piece reads a model handed to it while it renders and sends taps back to that
 * model, so the current topic and replay time are not copied here. The one piece of local state is
 * the replay slider's aim, which holds a dragged position until the replay has caught up.
 */
import { useSignal } from '@preact/signals';
import { ChevronLeft, ChevronRight, Pause, Play } from 'lucide-preact';
import { useLayoutEffect } from 'preact/hooks';
import { ComSystemFun } from '#core/text/names.ts';
import { formatSeconds } from '#core/time/time.ts';
import type { FRecordPlay } from '#play/replay/record-play.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Slider } from '#ui/kit/field.tsx';
import type { MatchClock } from '../match/clock.ts';
import type { Topic, Topics } from '../match/topics.ts';
import css from './game.module.css';

const LAST_SECONDS = 30;

/** What the clock in a header leaves to the title. */
export const ROOM_BESIDE_CLOCK = 340;

/**
 * Draws whatever it is given; the caller decides when the time is urgent.
 */
export function ClockFace({ caption, seconds, urgent }: { caption: string; seconds: number; urgent?: boolean }) {
  return (
    <div class={cx(css.time, urgent && css.urgent)} role="timer" data-name="img_time">
      <span>{caption}</span>
      <b data-name="label_time">{formatSeconds(seconds)}</b>
    </div>
  );
}

/**
 * Asks for nothing but secondsLeft, so a clock of another class can be passed too.
 */
export function TimeBox({ clock }: { clock: { readonly secondsLeft: number } }) {
  const { secondsLeft } = clock;
  // The range includes 30 and excludes 0: 31 is plain, 30 to 1 are urgent, and a clock that has
  // run out is plain again.
  return <ClockFace caption="剩余时间" seconds={secondsLeft} urgent={secondsLeft > 0 && secondsLeft <= LAST_SECONDS} />;
}

export function WaitTip({ clock }: { clock: MatchClock }) {
  return (
    <div class={css.waitTip} role="timer" data-name="box_wait_tip">
      距离本轮开始还有
      <span>
        <b data-name="clip_waitTime">{clock.secondsLeft}</b> 秒
      </span>
    </div>
  );
}

/**
 * A topic without gong or mode counts as an ordinary nine. Special is tested first because its
 * name comes from the mode, while the other sizes are named by gong.
 */
function typeName({ gong = EGong.Nine, mode = ESpecialMode.Normal }: Topic): string {
  if (gong === EGong.Special) return ComSystemFun.getSpecialModeCn(mode);
  return gong === EGong.Twelve ? '十二宫数独' : `${ComSystemFun.getNumFromCnnum(gong)}宫数独`;
}

export function TopicHeader({ topics }: { topics: Topics }) {
  // selectTopicNum counts from 0, so with topicMax 5 the value 0 reads 1/5 and disables the back
  // arrow, and 4 reads 5/5.
  const { current, selectTopicNum, topicMax } = topics;
  if (!current) return null;
  // With a single topic both arrows stay in the tree and just take the unseen class.
  const arrow = { class: cx(css.round, topicMax === 1 && css.unseen) };
  return (
    <div class={css.topics}>
      <IconButton
        {...arrow}
        name="btn_up"
        icon={ChevronLeft}
        label="上一题"
        disabled={selectTopicNum === 0}
        onTap={() => topics.setTopic(-1)}
      />
      <div>
        <b data-name="label_top_question_num">
          题数:{selectTopicNum + 1}/{topicMax}
        </b>
        <p>
          <span data-name="label_specialmode">题型: {typeName(current)}</span>
          <span data-name="label_score">分数:{current.score}</span>
        </p>
      </div>
      <IconButton
        {...arrow}
        name="btn_next"
        icon={ChevronRight}
        label="下一题"
        disabled={topics.moreTopicEnd()}
        onTap={() => topics.setTopic(1)}
      />
    </div>
  );
}

export function ReplayBar({ replay }: { replay: FRecordPlay }) {
  const { curTime } = replay;
  /** Where the slider has been moved, while the board is still elsewhere. */
  const aim = useSignal<number | undefined>(undefined);
  // Once the replay reaches another time the aim is dropped, and the slider follows curTime again.
  useLayoutEffect(() => {
    aim.value = undefined;
  }, [curTime]);
  /** Keys add up until they reach another frame. */
  const seek = () => aim.value !== undefined && replay.seek(aim.value);
  // The aim is cleared here as well because a seek that ends on the same frame leaves curTime
  // unchanged. The effect above would then not run, and the slider would stay where it was
  // dropped.
  const letGo = () => {
    seek();
    aim.value = undefined;
  };
  // Pressing the slider pauses the replay first; otherwise the next frame would change curTime and
  // wipe the aim in the middle of a drag. With curTime 40, a drag to 55 shows 55 while the board
  // stays at 40 until release. A cancelled pointer is treated like a release.
  return (
    <div class={css.replay} data-name="box_review">
      {replay.playing ? (
        <IconButton name="btn_pause" class={css.play} icon={Pause} label="暂停" onTap={() => replay.pause()} />
      ) : (
        <IconButton name="btn_play" class={css.play} icon={Play} label="播放" onTap={() => replay.play()} />
      )}
      <IconButton name="btn_left" class={css.round} icon={ChevronLeft} label="上一步" onTap={() => replay.previous()} />
      <div onPointerDown={() => replay.pause()} onPointerUp={letGo} onPointerCancel={letGo} onChange={seek}>
        <Slider
          name="hslider_step"
          label="回放进度"
          value={aim.value ?? curTime}
          max={replay.maxTime}
          onChange={(time) => (aim.value = time)}
        />
      </div>
      <IconButton name="btn_right" class={css.round} icon={ChevronRight} label="下一步" onTap={() => replay.next()} />
    </div>
  );
}
