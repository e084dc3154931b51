import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { cx } from '../kit/classes.ts';
import { isPictureAddress } from '../kit/picture.tsx';
import css from './long-content.module.css';

const UNITS_A_SECOND = 60;

/** One line of plain text, which scrolls only when it is too wide for its box. */
export function ScrollingLine({ text, name, class: className }: { text: string; name?: string; class?: string }) {
  const box = useRef<HTMLDivElement>(null);
  const line = useRef<HTMLSpanElement>(null);
  const [excess, setExcess] = useState(0);
  useLayoutEffect(() => setExcess((line.current?.offsetWidth ?? 0) - (box.current?.clientWidth ?? 0)), [text]);
  const style = { '--excess': `${-excess}px`, animationDuration: `${2 + excess / UNITS_A_SECOND}s` };
  return (
    <div ref={box} class={cx(css.line, className)} data-name={name}>
      <span ref={line} class={cx(excess > 0 && css.scrolling)} style={excess > 0 ? style : undefined}>
        {text}
      </span>
    </div>
  );
}

/** Pictures under one another, each as wide as the column. One that cannot be loaded leaves no gap. */
export function PictureColumn({ pictures, name, class: className }: PictureColumnProps) {
  const [failed, setFailed] = useState<readonly string[]>([]);
  return (
    <div class={cx(css.pictures, className)} data-name={name}>
      {pictures
        .filter((src) => isPictureAddress(src) && !failed.includes(src))
        .map((src) => (
          <img key={src} src={src} alt="" draggable={false} onError={() => setFailed((known) => [...known, src])} />
        ))}
    </div>
  );
}

interface PictureColumnProps {
  pictures: readonly string[];
  name?: string;
  class?: string;
}
