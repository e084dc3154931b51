/*
 * Keeps the time settings of a room and draws them as steppers. The state is two row numbers, for
 * the game time and the byo-yomi length; the number of periods is derived from the length, so the
 * two can't contradict each other. The steppers write row numbers back, and `rule` translates them
 * into the values of a TimeRule.
 */
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import type { TimeRule } from '#protocol/game.ts';
import { Stepper } from '#ui/kit/field.tsx';
import css from './setup.module.css';

export const GAME_TIMES = [
  { label: '5分钟', value: 300 },
  { label: '10分钟', value: 600 },
  { label: '15分钟', value: 900 },
  { label: '20分钟', value: 1200 },
  { label: '30分钟', value: 1800 },
  { label: '1小时', value: 3600 },
];

const PERIODS = [
  { label: '包干', value: 0 },
  { label: '3次', value: 3 },
];

const SECONDS = [
  { label: '30秒', value: 30 },
  { label: '60秒', value: 60 },
  { label: '无', value: undefined },
];

/**
 * These two are positions in SECONDS, for 60 seconds and for none, and must follow any change to
 * its rows.
 */
const USUAL_SECONDS = 1;
const NO_SECONDS = 2;

/** The game time and byo-yomi of a friend room, as rows of their tables. */
export class TimeRuleChoice {
  @observable gametimeIdx = 0;
  @observable secondsIdx = USUAL_SECONDS;

  /** There are periods exactly while they have a length. */
  get numberIdx(): number {
    return this.secondsIdx === NO_SECONDS ? 0 : 1;
  }

  /**
   * Writing the row that already holds changes nothing, so a length of 30 seconds survives.
   * Switching the periods off and on again comes back with 60 seconds, as the earlier length isn't
   * kept.
   */
  set numberIdx(row: number) {
    if (row !== this.numberIdx) this.secondsIdx = row ? USUAL_SECONDS : NO_SECONDS;
  }

  /**
   * An untouched choice gives tm 300, tms 3 and byo 60. The row without a length gives byo null
   * and tms 0.
   */
  get rule(): TimeRule {
    return {
      tm: GAME_TIMES[this.gametimeIdx]?.value,
      tms: PERIODS[this.numberIdx]?.value,
      byo: SECONDS[this.secondsIdx]?.value ?? null,
    };
  }
}

/** One captioned line of a set-up form. */
export function SetupRow({ label, children }: { label: string; children: ComponentChildren }) {
  return (
    <div class={css.row}>
      <span>{label}</span>
      {children}
    </div>
  );
}

interface RowStepperProps {
  name: string;
  label: string;
  rows: readonly { label: string }[];
  value: number;
  disabled?: boolean;
  onChange(row: number): unknown;
}

/**
 * `value` is a position in `rows`, so the last row is the upper limit. The caption is also passed
 * on to the Stepper with the other props.
 */
export function RowStepper({ rows, ...stepper }: RowStepperProps) {
  return (
    <SetupRow label={stepper.label}>
      <Stepper {...stepper} class={css.stepper} max={rows.length - 1}>
        {rows[stepper.value]?.label}
      </Stepper>
    </SetupRow>
  );
}

/**
 * Stepping the seconds to their last row makes the period count 0 and so disables that very
 * stepper. The way back is the stepper for the periods.
 */
export function TimeSteppers({ of: time }: { of: TimeRuleChoice }) {
  return (
    <>
      <RowStepper
        name="label_time"
        label="局时"
        rows={GAME_TIMES}
        value={time.gametimeIdx}
        onChange={(row) => (time.gametimeIdx = row)}
      />
      <RowStepper
        name="label_number"
        label="读秒次数"
        rows={PERIODS}
        value={time.numberIdx}
        onChange={(row) => (time.numberIdx = row)}
      />
      <RowStepper
        name="label_seconds"
        label="读秒时间"
        rows={SECONDS}
        value={time.secondsIdx}
        disabled={time.numberIdx === 0}
        onChange={(row) => (time.secondsIdx = row)}
      />
    </>
  );
}
