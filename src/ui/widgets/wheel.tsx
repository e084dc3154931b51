import { useRef } from 'preact/hooks';
import { FString } from '#core/text/text.ts';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { cx } from '../kit/classes.ts';
import { useDrag } from './drag.ts';
import css from './wheel.module.css';

const SLOT_HEIGHT = 80;
/** A drag no longer than this snaps back. */
const SNAP_DISTANCE = 20;

/** One text out of a list, picked by turning a wheel. */
export class LoopScrollView {
  @observable bindDatas: readonly string[] = [];
  @observable currentIndex = -1;
  /** The slot in the middle. Only on an endless wheel does it differ from `currentIndex`. */
  @observable place = -1;
  @observable dragOffset = 0;

  /** `onSettle` hears every settling but this first one. */
  constructor(
    records: readonly string[] = [],
    index = 0,
    private readonly onSettle?: (index: number) => void,
  ) {
    this.bindDatas = records;
    this.setIndex(index);
  }

  /** The places of the slots that are drawn. */
  get places(): number[] {
    return [...this.bindDatas.keys()];
  }

  textAt(place: number): string | undefined {
    return this.bindDatas.at(place % this.bindDatas.length);
  }

  getCurrentData(): string | undefined {
    return this.bindDatas[this.currentIndex];
  }

  refreshBindData(records: readonly string[], index = 0): void {
    this.bindDatas = records;
    this.refresh(index);
  }

  /** A negative index counts from the end, and a large one wraps. */
  setIndex(index: number): void {
    const count = this.bindDatas.length;
    this.currentIndex = count ? ((index % count) + count) % count : -1;
    this.place = this.currentIndex;
  }

  refresh(index: number): void {
    this.dragOffset = 0;
    this.setIndex(index);
    if (this.currentIndex >= 0) this.onSettle?.(this.currentIndex);
  }

  /** Never past either end. */
  turn(slots: number): void {
    this.refresh(clamp(this.currentIndex + slots, 0, this.bindDatas.length - 1));
  }

  move(offset: number): void {
    const below = this.bindDatas.length - 1 - this.currentIndex;
    this.dragOffset = clamp(offset, -below * SLOT_HEIGHT, this.currentIndex * SLOT_HEIGHT);
  }

  moveEnd(offset: number): void {
    this.turn(Math.abs(offset) <= SNAP_DISTANCE ? 0 : -Math.round(offset / SLOT_HEIGHT));
  }
}

/** Enough slots on each side to cover the way from a release to its settling. */
const ENDLESS_REACH = 6;

/** A wheel whose last text is followed by its first. */
export class EndlessScrollView extends LoopScrollView {
  override get places(): number[] {
    const first = this.place - Math.round(this.dragOffset / SLOT_HEIGHT) - ENDLESS_REACH;
    return Array.from({ length: 2 * ENDLESS_REACH + 1 }, (_, offset) => first + offset);
  }

  override setIndex(index: number): void {
    super.setIndex(index);
    this.place = index;
  }

  override turn(slots: number): void {
    this.refresh(this.place + slots);
  }

  override move(offset: number): void {
    this.dragOffset = offset;
  }
}

interface WheelProps {
  of: LoopScrollView;
  label: string;
  slots?: number;
  selectScale?: number;
  name?: string;
  class?: string;
}

const KEY_TURNS: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

export function Wheel({ of: wheel, label, slots = 5, selectScale = 1.1, name, class: className }: WheelProps) {
  const element = useRef<HTMLDivElement>(null);
  const rolled = useRef(0);
  useDrag(element, { move: ({ y }) => wheel.move(y), end: ({ y }, cancelled) => wheel.moveEnd(cancelled ? 0 : y) });
  const roll = (event: WheelEvent) => {
    event.preventDefault();
    // A touch pad sends many small steps, a mouse one large one.
    rolled.current += event.deltaY;
    if (event.deltaMode === 0 && Math.abs(rolled.current) < SLOT_HEIGHT / 2) return;
    wheel.turn(Math.sign(rolled.current));
    rolled.current = 0;
  };
  const press = (event: KeyboardEvent) => {
    const turn = KEY_TURNS[event.key];
    if (!turn) return;
    event.preventDefault();
    wheel.turn(turn);
  };
  const { places, place: middle, dragOffset } = wheel;
  const centre = Math.floor((slots - 1) / 2) * SLOT_HEIGHT;
  return (
    <div
      ref={element}
      class={cx(css.wheel, className)}
      style={{
        height: `${slots * SLOT_HEIGHT}px`,
        '--slot': `${SLOT_HEIGHT}px`,
        '--centre': `${centre}px`,
        '--scale': selectScale,
      }}
      role="listbox"
      tabIndex={0}
      aria-label={label}
      data-name={name}
      onWheel={roll}
      onKeyDown={press}
    >
      <div
        class={cx(css.strip, dragOffset === 0 && css.settling)}
        style={{
          top: `${(places[0] ?? 0) * SLOT_HEIGHT}px`,
          translate: `0 ${centre - middle * SLOT_HEIGHT + dragOffset}px`,
        }}
      >
        {places.map((place) => (
          <button
            key={place}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={place === middle}
            data-name="label_show"
            onClick={() => wheel.refresh(place)}
          >
            {FString.omitLongStr(wheel.textAt(place), 13, 11)}
          </button>
        ))}
      </div>
    </div>
  );
}
