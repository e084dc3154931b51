import { type ComponentChildren, Fragment } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { appTime } from '#core/time/timer.ts';
import { stage } from '#engine/stage.ts';
import { Tap } from '../kit/button.tsx';
import { cx } from '../kit/classes.ts';
import { SCROLLS } from '../kit/scrolls.ts';
import { Empty, Failed, Loading } from '../kit/status.tsx';
import type { AdaptionList } from './adaption-list.ts';
import { useDragScroll } from './drag.ts';
import { ELoadType, UIListBottomEnd } from './list-bottom-end.tsx';
import css from './paged-list.module.css';

/** How near the end the next page is asked for. */
const LOADING_OFFSET = 80;
/** A press that has moved up less than this is a tap on a row, and no pull. */
const PULL_DISTANCE = 40;
/** A wheel rolls on for a while: one that stood still for less is still the same pull. */
const WHEEL_PAUSE = 300;

export interface PagedListProps<Row, Data> {
  list: AdaptionList<Row, Data>;
  children: (row: Row, index: number) => ComponentChildren;
  /** Needed where rows hold state of their own and can be removed. */
  keyOf?: (row: Row) => string | number;
  /** Scrolls with the rows, and stays while there are none. */
  header?: ComponentChildren;
  empty?: ComponentChildren;
  /** A line for the end of the list, shown also after a single page. `false` for no end line at all. */
  end?: ELoadType | false;
  columns?: number;
  gap?: number;
  /** No gutter: for a list inside a card or a dialog. */
  flush?: boolean;
  /** Keeps the newest row in view, as a conversation does. */
  needBottom?: boolean;
  name?: string;
  class?: string;
}

/** Fills the free height of a flex column and scrolls, with its own loading, empty and failed looks. */
export function PagedList<Row, Data>(props: PagedListProps<Row, Data>) {
  const { list, children, keyOf, header, empty, end, columns = 1, gap = 20, flush, needBottom, name } = props;
  const { bindDatas: rows, loading, failure, scrollWish } = list;
  const panel = useRef<HTMLDivElement>(null);
  useDragScroll(panel);

  /** After a failure only a pull asks again, and while the list rests also the wheel: never a mere scroll. */
  const loadNearEnd = (by: 'scroll' | 'wheel' | 'pull') => {
    const { scrollTop = 0, scrollHeight = 0, clientHeight = 0 } = panel.current ?? {};
    const nearEnd = clientHeight > 0 && scrollHeight - scrollTop - clientHeight <= LOADING_OFFSET;
    const isWanted =
      by === 'pull' || (!list.failure && list.pagesLoaded > 0 && (list.next === 'more' || by === 'wheel'));
    if (nearEnd && isWanted) list.refreshLoading();
  };
  const pressY = useRef<number | undefined>(undefined);
  /** A list too short to scroll raises no scroll event. One pull asks once. */
  const pullTo = (finger: Touch | PointerEvent | undefined) => {
    if (pressY.current === undefined || !finger || pressY.current - stage.toLocal(finger).y < PULL_DISTANCE) return;
    pressY.current = undefined;
    loadNearEnd('pull');
  };
  const rolledAt = useRef(Number.NEGATIVE_INFINITY);
  const roll = ({ deltaY }: WheelEvent) => {
    if (deltaY <= 0) return;
    loadNearEnd(appTime() - rolledAt.current < WHEEL_PAUSE ? 'scroll' : 'wheel');
    rolledAt.current = appTime();
  };
  const retry = () => list.refreshLoading();

  useLayoutEffect(() => {
    if (panel.current) panel.current.scrollTop = scrollWish.top;
  }, [scrollWish]);
  useLayoutEffect(() => {
    if (needBottom && panel.current) panel.current.scrollTop = panel.current.scrollHeight;
    // A page that does not fill the panel leaves nothing to scroll.
    loadNearEnd('scroll');
  }, [rows]);

  const status = () => {
    if (rows.length === 0) {
      if (loading) return <Loading />;
      return failure ? <Failed onRetry={retry}>{failure}</Failed> : <Empty>{empty}</Empty>;
    }
    if (failure) return <Tap name="btn_retry" class={css.status} onTap={retry}>{`${failure}，点击重试`}</Tap>;
    const ownLine = end !== undefined && end !== false && end !== ELoadType.UNKNOW;
    if (loading && ownLine) return <UIListBottomEnd type={ELoadType.LOADING} />;
    if (loading)
      return (
        <p class={css.status} role="status">
          --努力加载中--
        </p>
      );
    if (list.next === 'more' || end === false) return null;
    if (ownLine) return <UIListBottomEnd type={end} />;
    return (
      list.pagesLoaded > 1 && (
        <p class={css.status} role="status">
          --我是有底线的--
        </p>
      )
    );
  };

  return (
    <div
      ref={panel}
      {...SCROLLS}
      class={cx(css.panel, !flush && css.gutter, props.class)}
      data-name={name}
      aria-busy={loading}
      onScroll={() => loadNearEnd('scroll')}
      onPointerDown={(event) => (pressY.current = stage.toLocal(event).y)}
      onPointerMove={(event) => event.buttons && pullTo(event)}
      onTouchMove={({ touches }) => pullTo(touches[0])}
      onWheel={roll}
    >
      {header}
      <div
        ref={list.box}
        class={css.rows}
        style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gap: `${gap}px` }}
      >
        {rows.map((row, index) => (
          <Fragment key={keyOf?.(row) ?? index}>{children(row, index)}</Fragment>
        ))}
      </div>
      {status()}
    </div>
  );
}
