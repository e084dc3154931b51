/*
 * Controls for picking one value out of several and for turning something on or off. The chosen
 * value belongs to the caller: it comes in as a prop, a tap reports the wanted value, and the look
 * changes only when the caller passes the new one back. Tabs, radio chips and the drop-down share
 * one function that builds their option buttons; the drop-down's open state is the only state kept
 * here.
 */
import { Check, ChevronDown } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useState } from 'preact/hooks';
import { Badge } from './badge.tsx';
import css from './choice.module.css';
import { cx } from './classes.ts';
import { Outside } from './outside.tsx';

export interface Option<Value> {
  /**
   * Compared with ===, so an object value must be the very same object as the chosen one to show
   * as selected.
   */
  value: Value;
  label: ComponentChildren;
  name?: string;
  disabled?: boolean;
  badge?: number | boolean;
}

interface ChoiceProps<Value> {
  options: readonly Option<Value>[];
  value: Value | undefined;
  /** Also called for a tap on the chosen one. */
  onChange: (value: Value) => unknown;
  name?: string;
  label?: string;
  class?: string;
}

/**
 * Builds the buttons for all three list controls; the role decides how the chosen one is marked,
 * and the style of the list is left to the container.
 */
function optionButtons<Value>({ options, value, onChange }: ChoiceProps<Value>, role: 'tab' | 'radio' | 'option') {
  // ARIA marks a chosen radio with aria-checked, but a chosen tab or option with aria-selected.
  // `reveal` searches for the latter, so the two must stay in step.
  const state = role === 'radio' ? 'aria-checked' : 'aria-selected';
  // Values can be of any type and names may be absent, so the position serves as the key.
  return options.map((option, index) => (
    <button
      key={index}
      type="button"
      {...{ role, [state]: option.value === value }}
      data-name={option.name}
      disabled={option.disabled}
      onClick={() => onChange(option.value)}
    >
      <span>
        {option.label}
        <Badge value={option.badge} corner />
      </span>
    </button>
  ));
}

/** `line` is the bar under a title; `pills` is a segmented switch inside a page or dialog. */
export function Tabs<Value>(props: ChoiceProps<Value> & { variant?: 'line' | 'pills' }) {
  const { variant = 'line', name, label } = props;
  return (
    <div class={cx(css[variant], props.class)} role="tablist" aria-label={label} data-name={name}>
      {optionButtons(props, 'tab')}
    </div>
  );
}

/** One choice out of a few, as chips: side by side, or in a grid of `columns`. */
export function RadioGroup<Value>(props: ChoiceProps<Value> & { columns?: number }) {
  // With no `columns` every option gets a column: three options make one row of three equal chips.
  const { columns = props.options.length, name, label } = props;
  return (
    <div
      class={cx(css.radios, props.class)}
      style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
      role="radiogroup"
      aria-label={label}
      data-name={name}
    >
      {optionButtons(props, 'radio')}
    </div>
  );
}

export function DropDown<Value>(props: ChoiceProps<Value> & { placeholder?: string; disabled?: boolean }) {
  const { options, value, onChange, name, label, placeholder = '请选择', disabled } = props;
  const [open, setOpen] = useState(false);
  // Undefined when no option matches the value; the button then shows the placeholder in its own
  // style.
  const chosen = options.find((option) => option.value === value);
  // Closes the menu before reporting, so a tap on the option already chosen closes it as well.
  const choose = (next: Value) => {
    setOpen(false);
    onChange(next);
  };
  return (
    <div class={cx(css.dropDown, props.class)}>
      <button
        type="button"
        class={cx(css.current, !chosen && css.placeholder)}
        data-name={name}
        aria-label={label}
        aria-haspopup="listbox"
        aria-expanded={open}
        disabled={disabled}
        onClick={() => setOpen(!open)}
      >
        <span>{chosen?.label ?? placeholder}</span>
        <ChevronDown size={30} aria-hidden />
      </button>
      {open && (
        <>
          <Outside class={css.elsewhere} onTap={() => setOpen(false)} />
          <div class={css.menu} role="listbox" ref={reveal}>
            {optionButtons({ ...props, onChange: choose }, 'option')}
          </div>
        </>
      )}
    </div>
  );
}

/**
 * Runs as a ref callback: with the menu when it opens, with null when it goes. Being defined
 * outside the component it stays the same function between renders; a new one each time would
 * scroll again on every render. The chosen option is brought into view first, then the menu as a
 * whole.
 */
function reveal(menu: HTMLElement | null): void {
  menu?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: 'nearest' });
  menu?.scrollIntoView({ block: 'nearest' });
}

interface ToggleProps {
  checked: boolean;
  onChange: (checked: boolean) => unknown;
  name?: string;
  disabled?: boolean;
}

/**
 * Keeps no state: a tap reports the opposite of `checked`, and the switch stays put if the caller
 * ignores it.
 */
export function Switch({ checked, onChange, name, disabled, label }: ToggleProps & { label: string }) {
  return (
    <button
      type="button"
      class={css.switch}
      role="switch"
      aria-checked={checked}
      aria-label={label}
      data-name={name}
      disabled={disabled}
      onClick={() => onChange(!checked)}
    >
      <span aria-hidden>{checked ? '开' : '关'}</span>
    </button>
  );
}

/** The children are its caption; without them it needs a `label`. */
export function CheckBox(props: ToggleProps & { label?: string; class?: string; children?: ComponentChildren }) {
  const { checked, onChange, name, disabled, label, children } = props;
  return (
    <label class={cx(css.check, props.class)}>
      <input
        type="checkbox"
        checked={checked}
        aria-label={label}
        data-name={name}
        disabled={disabled}
        onChange={(event) => {
          // The box shows what the screen decides, which may be to refuse the change.
          event.currentTarget.checked = checked;
          // Taken from the prop, since the box itself has just been set back to the old state.
          onChange(!checked);
        }}
      />
      <span class={css.tick}>{checked && <Check size={24} strokeWidth={3.5} aria-hidden />}</span>
      {children}
    </label>
  );
}
