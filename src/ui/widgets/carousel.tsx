/*
 * Draws the pages of a `Slides` object side by side in one strip and passes the player's drags,
 * taps and sideways wheel turns back to it. No page state is kept here: the strip's place follows
 * from `offset`, and the pager and the label from `current`. A press goes through `press`, `drag`
 * and `letGo` in that order.
 */
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { cx } from '../kit/classes.ts';
import css from './carousel.module.css';
import { useDrag } from './drag.ts';
import type { Slides } from './slides.ts';

interface CarouselProps {
  of: Slides;
  label?: string;
  /** Stands in while there is no page; the wave motif by default. */
  placeholder?: ComponentChildren;
  name?: string;
  pagerName?: string;
  /** Gives it its height. Without one it is as high as its pictures. */
  class?: string;
}

export function Carousel({
  of: slides,
  label = '图片',
  placeholder,
  name,
  pagerName = 'label_page',
  class: className,
}: CarouselProps) {
  const element = useRef<HTMLDivElement>(null);
  const { pages, current, offset, options } = slides;
  useDrag(element, {
    tapDistance: options.tapDistance,
    start: () => slides.press(),
    // `drag` gets a share of the carousel's width, not a length: 150 on a width of 600 gives 0.25.
    // The 1 avoids a division by zero.
    move: ({ x, y }) => y <= Math.abs(x) && slides.drag(x / (element.current?.clientWidth || 1)),
    end: ({ x }, cancelled) => slides.letGo(cancelled ? 0 : x),
  });
  const copies = options.infinite && pages.length > 1 ? 1 : 0;
  // A copy at either end lets an infinite strip roll past its edge without a gap. Pages A, B, C
  // become C, A, B, C, A, so offset 0 needs a shift of -100% to show A.
  const strip = copies ? [...pages.slice(-1), ...pages, ...pages.slice(0, 1)] : pages;
  const roll = ({ deltaX, deltaY }: WheelEvent) => {
    // A wheel has no release, so each event is a whole press. The sign turns because scrolling
    // right moves the pages left.
    if (Math.abs(deltaX) > Math.abs(deltaY) && slides.press()) slides.letGo(-deltaX);
  };
  return (
    <div ref={element} class={cx(css.carousel, className)} data-name={name} onWheel={roll}>
      {pages.length === 0 && (placeholder ?? <div class={css.placeholder} />)}
      {pages.length > 0 && (
        <button
          type="button"
          class={css.strip}
          aria-label={`${label} ${current + 1}`}
          style={{ translate: `${-100 * (offset + copies)}%` }}
          onClick={() => slides.tap()}
        >
          {strip.map(({ slide }, place) => (
            <span key={place} class={css.page}>
              {typeof slide === 'string' ? (
                <img src={slide} alt="" draggable={false} style={{ objectFit: options.fit }} />
              ) : (
                slide
              )}
            </span>
          ))}
        </button>
      )}
      {options.showPager && pages.length > 1 && (
        <span class={css.pager} data-name={pagerName}>{`${current + 1}/${pages.length}`}</span>
      )}
    </div>
  );
}
