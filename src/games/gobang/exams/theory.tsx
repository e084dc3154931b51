/*
 * Turns the option text of a theory question into a list and draws each option as a row to tap.
 */
import { CircleCheck, CircleX } from 'lucide-preact';
import { getJson, isRecord } from '#core/util/objects.ts';
import type { TheoryOption } from '#protocol/exams.ts';
import { Tap } from '#ui/kit/button.tsx';
import css from './exams.module.css';

const isOption = (value: unknown): value is TheoryOption =>
  isRecord(value) && typeof value.op === 'string' && typeof value.content === 'string';

export function optionsOf(text: string | undefined): TheoryOption[] {
  // Text that does not yield an array gives an empty list, and a malformed entry is dropped while
  // the others stay.
  const options = getJson(text);
  return Array.isArray(options) ? options.filter(isOption) : [];
}

interface SelectItemProps {
  option: TheoryOption;
  choice: string | undefined;
  /** The right letter, once it is known. */
  answer: string | undefined;
  onTap(): unknown;
}

export function GameSelectItem({ option: { op, content }, choice, answer, onTap }: SelectItemProps) {
  // With answer B and choice A, A stays selected with a cross, B gets the tick, and the options
  // not chosen get a cross too. Before the answer is known no mark is drawn.
  const mark =
    op === answer ? (
      <CircleCheck class={css.right} size={44} aria-label="正确" />
    ) : (
      <CircleX class={css.wrong} size={44} aria-label="错误" />
    );
  return (
    <Tap name="btn_option" class={css.option} selected={op === choice} onTap={onTap}>
      <b>{op}</b>
      <span>{content}</span>
      {answer !== undefined && mark}
    </Tap>
  );
}
