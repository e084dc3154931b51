import { useLayoutEffect, useRef } from 'preact/hooks';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { useOwner } from '#engine/view.tsx';
import { cx } from '../kit/classes.ts';
import { HtmlText } from '../rich/html-text.tsx';
import css from './controls.module.css';

/** Design units a second. */
const SPEED = 50;
const SINGLE_TEXT_MS = 61_000;

/** Notices that cross a strip from right to left; `Marquee` draws them. */
export class MarqueeScript extends Owner {
  /** A new record for every crossing; none while the strip is hidden. */
  @observable pass: { html: string; count: number; key: symbol } | undefined;
  private texts: readonly string[] = [];
  private passes = 0;

  constructor(private readonly owner: Owner) {
    super();
  }

  /** Repeats one text for about a minute. */
  start(html = ''): void {
    this.startLoopByNum([html], Number.POSITIVE_INFINITY);
    this.after(SINGLE_TEXT_MS, this.clearAll);
  }

  startLoopByNum(texts: readonly string[], cycles: number): void {
    this.release();
    this.onRelease(this.owner.onRelease(() => this.clearAll()));
    this.texts = texts;
    this.passes = texts.length * cycles;
    this.show(0);
  }

  clearAll(): void {
    this.release();
    this.pass = undefined;
  }

  passOver(): void {
    if (this.pass) this.show(this.pass.count + 1);
  }

  private show(count: number): void {
    if (count < this.passes) this.pass = { html: this.texts[count % this.texts.length] ?? '', count, key: Symbol() };
    else this.clearAll();
  }
}

/** Its class sets the text's size and colour, and the ground. */
export function Marquee({
  of: script,
  name = 'marquee',
  speed = SPEED,
  class: className,
}: {
  of: MarqueeScript;
  name?: string;
  speed?: number;
  class?: string;
}) {
  const owner = useOwner();
  const moving = useRef<HTMLDivElement>(null);
  const { pass } = script;
  useLayoutEffect(() => {
    const text = moving.current;
    if (!text) return;
    const from = text.parentElement?.clientWidth ?? 0;
    const duration = 1000 * Math.max(1, Math.floor((from + text.offsetWidth) / speed));
    // The browser moves the text: a tween would cost a frame of work sixty times a second, even under a game.
    text.style.setProperty('--from', `${from}px`);
    text.style.animationDuration = `${duration}ms`;
    owner.after(duration, () => script.passOver());
    return () => owner.release();
  }, [pass]);
  if (!pass) return null;
  return (
    <div class={cx(css.marquee, className)} role="status" data-name={name}>
      <div key={pass.key} ref={moving} class={css.moving}>
        <HtmlText html={pass.html} />
      </div>
    </div>
  );
}
