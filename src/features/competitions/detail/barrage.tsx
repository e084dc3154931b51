import { Megaphone } from 'lucide-preact';
import { memo } from '#engine/memo.ts';
import css from './detail.module.css';

const ROWS = 5;
/** A block of rows follows the one before at this distance. */
const BLOCK = 807;
const UNITS_A_SECOND = 40;
/** A line has left once it is this far beyond the edge. */
const WAY_OUT = 600;

/** The broadcast lines, which cross the banner again and again. */
export const UIBarrage = memo(({ lines }: { lines: readonly string[] }) => {
  const restart = BLOCK * (Math.floor(lines.length / ROWS) + 1);
  return (
    <>
      {lines.map((line, index) => {
        const start = 750 + BLOCK * Math.floor(index / ROWS) - Math.floor(Math.random() * 100);
        const style = {
          '--from': `${restart}px`,
          '--to': `${-WAY_OUT}px`,
          bottom: `${4 + (index % ROWS) * 19}%`,
          animationDuration: `${(restart + WAY_OUT) / UNITS_A_SECOND}s`,
          animationDelay: `${(start - restart) / UNITS_A_SECOND}s`,
        };
        return (
          <span key={`${index}:${line}`} class={css.barrage} style={style} data-name="label_barrage">
            <Megaphone size={26} aria-hidden />
            {line}
          </span>
        );
      })}
    </>
  );
});
