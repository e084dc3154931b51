import { useRef } from 'preact/hooks';
import { FString } from '#core/text.ts';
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
  }

  refresh(index: number): void {
    this.dragOffset = 0;
    this.setIndex(index);
    if (this.currentIndex >= 0) this.onSettle?.(this.currentIndex);
  }

  /** Never past either end. */
  turn(slots: number): void {
    this.refresh(Math.max(0, Math.min(this.bindDatas.length - 1, this.currentIndex + slots)));
  }

  move(offset: number): void {
    const below = this.bindDatas.length - 1 - this.currentIndex;
    this.dragOffset = Math.max(-below * SLOT_HEIGHT, Math.min(this.currentIndex * SLOT_HEIGHT, offset));
  }

  moveEnd(offset: number): void {
    this.turn(Math.abs(offset) <= SNAP_DISTANCE ? 0 : -Math.round(offset / SLOT_HEIGHT));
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
  const { bindDatas, currentIndex, dragOffset } = wheel;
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
        style={{ translate: `0 ${centre - currentIndex * SLOT_HEIGHT + dragOffset}px` }}
      >
        {bindDatas.map((record, index) => (
          <button
            key={index}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={index === currentIndex}
            data-name="label_show"
            onClick={() => wheel.refresh(index)}
          >
            {FString.omitLongStr(record, 13, 11)}
          </button>
        ))}
      </div>
    </div>
  );
}
