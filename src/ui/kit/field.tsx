import { type LucideIcon, Minus, Plus } from 'lucide-preact';
import type { ComponentChildren, TargetedPointerEvent } from 'preact';
import { clamp } from '#core/util/clamp.ts';
import { stage } from '#engine/stage.ts';
import { IconButton } from './button.tsx';
import { cx } from './classes.ts';
import css from './field.module.css';

const INPUT_TYPES = { text: { type: 'text' }, password: { type: 'password' }, tel: { type: 'tel' } } as const;

/** A search word travels in the address, which servers refuse beyond some length. */
const MAX_SEARCH_LENGTH = 100;

export interface FieldProps {
  name?: string;
  /** Read aloud; also written before the input with `captioned`. */
  label: string;
  captioned?: boolean;
  value: string;
  onInput: (text: string) => unknown;
  onEnter?: () => unknown;
  onBlur?: () => unknown;
  onFocus?: () => unknown;
  placeholder?: string;
  type?: keyof typeof INPUT_TYPES;
  inputMode?: 'numeric' | 'decimal' | 'email';
  autoComplete?: string;
  maxLength?: number;
  /** For a search word, which is no text to lose. */
  search?: boolean;
  /** Matches one character that may be typed; any other is dropped. */
  allow?: RegExp;
  disabled?: boolean;
  /** A text area of this many lines. */
  rows?: number;
  /** A filled box instead of an underline. */
  boxed?: boolean;
  icon?: LucideIcon;
  /** At the right end: a unit, a button. */
  suffix?: ComponentChildren;
  class?: string;
}

/** What the player has written still stands in some field, and would go with the page. */
export function hasUnsentText(): boolean {
  const fields = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('[data-written]');
  return [...fields].some(({ value }) => value !== '');
}

export function Field(props: FieldProps) {
  const { name, label, captioned, value, allow, rows, boxed, icon: Icon, suffix, onEnter } = props;
  const { search, placeholder, disabled, inputMode, autoComplete, onBlur, onFocus } = props;
  const { maxLength = search ? MAX_SEARCH_LENGTH : undefined } = props;
  const take = (input: HTMLInputElement | HTMLTextAreaElement, composing: boolean) => {
    // An input method's unfinished spelling is left alone.
    if (allow && !composing) {
      const allowed = [...input.value].filter((character) => allow.test(character)).join('');
      if (allowed !== input.value) input.value = allowed;
    }
    if (!search) input.dataset.written = '';
    props.onInput(input.value);
  };
  const shared = { value, placeholder, maxLength, disabled, inputMode, autoComplete, onBlur, onFocus };
  const control = {
    ...shared,
    'aria-label': label,
    'data-name': name,
    onInput: (event: InputEvent & { currentTarget: HTMLInputElement | HTMLTextAreaElement }) =>
      take(event.currentTarget, event.isComposing),
    onCompositionEnd: (event: { currentTarget: HTMLInputElement | HTMLTextAreaElement }) =>
      take(event.currentTarget, false),
  };
  return (
    <div class={cx(css.field, (boxed || rows !== undefined) && css.boxed, props.class)}>
      {Icon && <Icon class={css.icon} size={36} strokeWidth={1.8} aria-hidden />}
      {captioned && <span class={css.caption}>{label}</span>}
      {rows ? (
        <textarea {...control} rows={rows} />
      ) : (
        <input
          {...control}
          {...INPUT_TYPES[props.type ?? 'text']}
          onKeyDown={(event) => event.key === 'Enter' && !event.isComposing && onEnter?.()}
        />
      )}
      {suffix}
    </div>
  );
}

interface RangeProps {
  name?: string;
  label: string;
  value: number;
  min?: number;
  max: number;
  step?: number;
  onChange: (value: number) => unknown;
  disabled?: boolean;
  class?: string;
}

/** The children stand in place of the bare number. */
export function Stepper(props: RangeProps & { children?: ComponentChildren }) {
  const { name, label, value, min = 0, max, step = 1, onChange, disabled, children } = props;
  const by = (change: number) => () => onChange(clamp(value + change, min, max));
  return (
    <fieldset class={cx(css.stepper, props.class)} aria-label={label} data-name={name} disabled={disabled}>
      <IconButton name="btn_sub" icon={Minus} size={32} label="减少" disabled={value <= min} onTap={by(-step)} />
      <output>{children ?? value}</output>
      <IconButton name="btn_add" icon={Plus} size={32} label="增加" disabled={value >= max} onTap={by(step)} />
    </fieldset>
  );
}

export function Slider({ name, label, value, min = 0, max, onChange, class: className, ...rest }: RangeProps) {
  /** The browser would follow a finger only across the window, which is the wrong way on a turned stage. */
  const follow = (event: TargetedPointerEvent<HTMLInputElement>) => {
    const { currentTarget: input, pointerType, buttons } = event;
    if (pointerType === 'mouse' || !buttons || rest.disabled) return;
    input.valueAsNumber = min + ((max - min) * stage.toLocal(event, input).x) / stage.boxOf(input).width;
    onChange(input.valueAsNumber);
  };
  return (
    <input
      type="range"
      class={cx(css.slider, className)}
      style={{ '--filled': `${max > min ? (100 * (value - min)) / (max - min) : 0}%` }}
      aria-label={label}
      data-name={name}
      min={min}
      max={max}
      {...rest}
      value={value}
      onInput={(event) => onChange(event.currentTarget.valueAsNumber)}
      onPointerDown={follow}
      onPointerMove={follow}
      onTouchStart={(event) => event.preventDefault()}
    />
  );
}
