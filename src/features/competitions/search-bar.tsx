/*
 * Draws a search field with a button beside it, keeping no text of its own. Typing goes out
 * through onInput, and the caller must hand the new text back as value. Enter, the button and,
 * where asked for, the magnifier all call the same onSearch.
 */
import { Search } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Line } from '#ui/kit/layout.tsx';
import css from './parts.module.css';

interface SearchBarProps {
  label: string;
  value: string;
  onInput: (text: string) => unknown;
  /**
   * Called without the text, so the caller searches with the value it holds.
   */
  onSearch: () => unknown;
  /** The magnifier is a button too. */
  iconSearches?: boolean;
  /** Further buttons. */
  children?: ComponentChildren;
}

export function SearchBar({ label, value, onInput, onSearch, iconSearches, children }: SearchBarProps) {
  // Spread into Field below, so it gets either a suffix button or a plain icon, not both.
  const magnifier = iconSearches
    ? { suffix: <IconButton name="icon_search" icon={Search} size={36} label={`查找${label}`} onTap={onSearch} /> }
    : { icon: Search };
  return (
    <div class={css.controls}>
      <Line gap={16}>
        <Field
          name="input_search"
          search
          class={css.grow}
          label={label}
          placeholder={`输入${label}`}
          boxed
          value={value}
          onInput={onInput}
          onEnter={onSearch}
          {...magnifier}
        />
        <Button name="btn_search" variant="teal" small onTap={onSearch}>
          搜索
        </Button>
        {children}
      </Line>
    </div>
  );
}
