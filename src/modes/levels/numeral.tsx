import css from './levels.module.css';

const NUMERALS = '壹贰叁肆伍陆柒捌玖拾';

/** The seal that numbers a row, from index 0, in the row's `--tint`. */
export function Numeral({ index, size }: { index: number; size: number }) {
  return (
    <span class={css.numeral} style={{ '--size': `${size}px` }}>
      {NUMERALS[index] ?? index + 1}
    </span>
  );
}
