/*
 * Offers three kinds of selector: a scrolling row of tabs, a header of equal tabs with a sliding
 * bar, and a picture switch. The scrolling row has its own model, which stores the selection and
 * then calls back; drawing it also brings the selected tab to the middle. The other two hold no
 * selection: they report a tap and change only when the parent passes a new value.
 */
import { Ban, type LucideIcon } from 'lucide-preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { observable } from '#engine/observable.ts';
import { IconButton } from '../kit/button.tsx';
import { type Option, Tabs } from '../kit/choice.tsx';
import { cx } from '../kit/classes.ts';
import css from './controls.module.css';
import { useDragScroll } from './drag.ts';

export interface SliderEntry<Value> {
  title: string;
  realData: Value;
  badge?: boolean;
}

/** A row of tabs that may be wider than the screen: rounds, groups, game kinds. `SliderSelect` draws it. */
export class UISliderSelect<Value> {
  @observable datas: readonly SliderEntry<Value>[] = [];
  @observable selected: Value | undefined;

  constructor(private readonly clickCallBack?: (value: Value) => unknown) {}

  /** A `startSelect` that matches an entry is reported at once, like a tap on it. */
  refreshView(datas: readonly SliderEntry<Value>[], startSelect?: Value): void {
    // The entries are replaced and the old selection dropped before a start entry is reported, so
    // the callback already sees the new `datas`. Without a match nothing is selected and nothing
    // is called. Values are compared with `===`, so an object must be the very one in the list.
    this.datas = datas;
    this.selected = undefined;
    const start = datas.find((entry) => entry.realData === startSelect);
    if (start) this.onClickTitle(start.realData);
  }

  /**
   * Stores the value before calling back. It does not compare it with the current one, so a
   * repeated call reports again.
   */
  onClickTitle(value: Value): void {
    this.selected = value;
    this.clickCallBack?.(value);
  }
}

export function SliderSelect<Value>({
  of: selector,
  name,
  class: className,
}: {
  /**
   * Any object with these three members will do, not only a `UISliderSelect`.
   */
  of: Pick<UISliderSelect<Value>, 'datas' | 'selected' | 'onClickTitle'>;
  name?: string;
  class?: string;
}) {
  const panel = useRef<HTMLDivElement>(null);
  const { datas, selected } = selector;
  useDragScroll(panel);
  // Centres the selected tab. One at 500 that is 100 wide, in a row of 400, gives 500 - 300 / 2 =
  // 350. Near either edge the browser limits the scroll to what is possible. The tab is found by
  // its `aria-selected`, so nothing moves while none is selected.
  useLayoutEffect(() => {
    const row = panel.current;
    const tab = row?.querySelector<HTMLElement>('[aria-selected="true"]');
    if (row && tab)
      row.scrollTo({ left: tab.offsetLeft - (row.clientWidth - tab.offsetWidth) / 2, behavior: 'smooth' });
  }, [datas, selected]);
  return (
    <div
      ref={panel}
      class={cx(css.slider, className)}
      onWheel={(event) => (event.currentTarget.scrollLeft += event.deltaY)}
    >
      <Tabs
        variant="pills"
        name={name}
        class={css.sliderTabs}
        options={datas.map(({ title, realData, badge }) => ({ label: title, value: realData, badge }))}
        value={selected}
        onChange={(value) => selector.onClickTitle(value)}
      />
    </div>
  );
}

export enum UISelectHeaderDirection {
  horizontal = 0,
  vertical = 1,
}

interface SelectHeaderProps {
  items: readonly Option<number>['label'][];
  selectIdx: number;
  /** Not called for a tap on the selected tab. */
  onSelectItem: (index: number) => unknown;
  direct?: UISelectHeaderDirection;
  hasSliderBar?: boolean;
  name?: string;
  class?: string;
}

/** Two or three equal tabs, with a bar that slides to the chosen one. */
export function UISelectHeader({
  items,
  selectIdx,
  onSelectItem,
  direct,
  hasSliderBar = true,
  name,
  class: className,
}: SelectHeaderProps) {
  // Remembers the last index, so that the bar's time can grow with the distance: 100 ms a tab, at
  // most 300, so 0 to 2 takes 200. It is set while drawing, so that `--time` and `--index` change
  // together. A redraw with the same index keeps the time, and the first draw has 0.
  const slide = useRef({ to: selectIdx, time: 0 });
  if (slide.current.to !== selectIdx)
    slide.current = { to: selectIdx, time: Math.min(300, 100 * Math.abs(selectIdx - slide.current.to)) };
  return (
    <div
      class={cx(css.header, direct === UISelectHeaderDirection.vertical && css.vertical, className)}
      style={{ '--count': items.length, '--index': selectIdx, '--time': `${slide.current.time}ms` }}
    >
      {hasSliderBar && <span class={css.bar} />}
      <Tabs
        variant="pills"
        name={name}
        class={css.headerTabs}
        options={items.map((label, value) => ({ label, value }))}
        value={selectIdx}
        onChange={(index) => index !== selectIdx && onSelectItem(index)}
      />
    </div>
  );
}

interface SelectImgProps {
  label: string;
  openIcon: LucideIcon;
  closeIcon: LucideIcon;
  select: boolean;
  /**
   * Gets the state that is wanted, the opposite of `select`; the picture stays as it is until the
   * parent passes that state back.
   */
  onChange: (select: boolean) => unknown;
  /** Marked, and deaf to taps. */
  forbidden?: boolean;
  name?: string;
}

/** A switch whose look is a picture: a microphone, a camera. */
export function TCheckBoxSelectImg({ label, openIcon, closeIcon, select, onChange, forbidden, name }: SelectImgProps) {
  // `openIcon` stands for the selected state. `forbidden` does not alter `select`: the current
  // icon stays visible under the mark.
  return (
    <span class={css.toggle}>
      <IconButton
        name={name}
        icon={select ? openIcon : closeIcon}
        label={label}
        captioned
        selected={select}
        disabled={forbidden}
        onTap={() => onChange(!select)}
      />
      {forbidden && <Ban class={css.forbidden} size={60} data-name="imgForbidden" aria-label="已禁用" />}
    </span>
  );
}
