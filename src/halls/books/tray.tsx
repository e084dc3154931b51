import type { ComponentChildren } from 'preact';
import { Tap } from '#ui/kit/button.tsx';
import css from './books.module.css';

interface TrayProps {
  name: string;
  /** The pieces' keys, which also name their buttons. */
  pieces: readonly string[];
  counts: ReadonlyMap<string, number>;
  selected: string | undefined;
  /** A piece of which none is left cannot be chosen. */
  locksSpent?: boolean;
  draw: (key: string) => ComponentChildren;
  onSelect: (key: string) => void;
}

/** One side's pieces, each with how many may still be placed. */
export function Tray({ name, pieces, counts, selected, locksSpent, draw, onSelect }: TrayProps) {
  return (
    <div class={css.tray} data-name={name}>
      {pieces.map((key) => {
        const left = Math.max(0, counts.get(key) ?? 0);
        return (
          <Tap
            key={key}
            name={key}
            class={css.slot}
            selected={key === selected}
            disabled={locksSpent && left === 0}
            onTap={() => onSelect(key)}
          >
            <span class={left === 0 ? css.spent : undefined}>{draw(key)}</span>
            {left > 0 && <span class={css.count}>{left}</span>}
          </Tap>
        );
      })}
    </div>
  );
}
