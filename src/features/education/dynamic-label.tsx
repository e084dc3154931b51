/*
 * Draws rows of texts and pictures that share one bottom line, among them the price row and the
 * points row. The row components build a fresh list of entries on each render and pass it to a
 * wrapper, which keeps one view for its whole life and hands it each new list. The view replaces
 * its observable list on every change and never edits an entry in place, so assigning the list is
 * what makes it draw again.
 */
import { Sparkles } from 'lucide-preact';
import { createRef } from 'preact';
import { useLayoutEffect, useState } from 'preact/hooks';
import { Logger } from '#core/log/log.ts';
import { observable } from '#engine/observable.ts';
import { Scene, View } from '#engine/view.tsx';
import { isPictureAddress } from '#ui/kit/picture.tsx';
import css from './education.module.css';

export interface DynamicLabelData {
  type: 'label' | 'image';
  key?: string;
  text?: string;
  color?: string;
  size?: number;
  bold?: boolean;
  skin?: string;
  /** The gap before it. */
  left?: number;
  /** How far it stands above the row's bottom line. */
  bottom?: number;
}

const POINTS_ICON = 'teachlive/hall/img_img171.png';

/**
 * The points icon's address serves only as a marker and is drawn as a vector icon. A skin that
 * isPictureAddress rejects gives false, which Preact renders as nothing.
 */
function picture(skin: string | undefined) {
  if (skin === POINTS_ICON) return <Sparkles size={28} color="#F5CA4A" aria-hidden />;
  return isPictureAddress(skin) && <img src={skin} alt="" />;
}

/** Texts and pictures from left to right on one bottom line. */
export class UIDynamicLabel extends View {
  @observable private entries: readonly DynamicLabelData[];
  private readonly row = createRef<HTMLSpanElement>();

  constructor(entries: readonly DynamicLabelData[]) {
    super();
    this.entries = entries;
  }

  /** As it is drawn now. */
  get sizeWidth(): number {
    // Reads 0 as long as the row has no element.
    return this.row.current?.offsetWidth ?? 0;
  }

  initData(entries: readonly DynamicLabelData[]): void {
    this.entries = entries;
  }

  setFont(key: string, text: string): void {
    this.change(key, 'label', { text });
  }

  setSkin(key: string, skin: string): void {
    this.change(key, 'image', { skin });
  }

  removeALL(): void {
    this.entries = [];
  }

  /**
   * Only the first entry with the key changes. An unknown key leaves the contents as they were,
   * and an entry of the other type is logged and kept.
   */
  private change(key: string, type: DynamicLabelData['type'], change: Partial<DynamicLabelData>): void {
    const entry = this.entries.find((each) => each.key === key);
    if (entry && entry.type !== type) Logger.debug(this, 'type error');
    else this.entries = this.entries.map((each) => (each === entry ? { ...each, ...change } : each));
  }

  render() {
    return (
      <span ref={this.row} class={css.labelRow}>
        {this.entries.map(({ type, key, text, color, size, bold, skin, left = 0, bottom = 0 }, index) => (
          <span
            key={index}
            data-name={key}
            style={{
              color,
              fontSize: size && `${size}px`,
              fontWeight: bold ? 700 : 400,
              margin: `0 0 ${bottom}px ${left}px`,
            }}
          >
            {type === 'label' ? text : picture(skin)}
          </span>
        ))}
      </span>
    );
  }
}

/**
 * The initializer runs once, so later entries reach the view only through the layout effect,
 * before the browser paints.
 */
function LabelRow({ entries }: { entries: readonly DynamicLabelData[] }) {
  const [row] = useState(() => new UIDynamicLabel(entries));
  useLayoutEffect(() => row.initData(entries), [row, entries]);
  return <Scene of={row} />;
}

export function PriceRow({ yuan, large }: { yuan: number; large?: boolean }) {
  // 12.5 splits into "12" and "5"; a whole 88 has no second part and is drawn as "88." and "0".
  const [whole, fraction = '0'] = String(yuan).split('.');
  const red = { type: 'label', color: '#F2564E', bold: true } as const;
  const more = large ? 8 : 0;
  const entries = [
    { ...red, key: 'intPrice', text: `${whole}.`, size: 32 + more },
    { ...red, key: 'floatPrice', text: fraction, size: 24 + more, bottom: 2 },
    { ...red, text: '元', size: 18 + more, left: 3, bottom: 2 },
  ];
  return <LabelRow entries={entries} />;
}

export function PointsRow({ points }: { points: number }) {
  const gold = { type: 'label', color: '#F5CA4A' } as const;
  const entries: DynamicLabelData[] = [
    { type: 'image', key: 'icon', skin: POINTS_ICON, bottom: 5 },
    { ...gold, key: 'price', text: String(points), size: 36, left: 8 },
    { ...gold, text: '积分', size: 18, left: 10, bottom: 3 },
  ];
  return <LabelRow entries={entries} />;
}
