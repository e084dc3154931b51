/*
 * Small helpers for the competition screens: they turn times, JSON text and rounds into what a
 * screen displays, and draw the round bar and the share button.
 */
import { Share2 } from 'lucide-preact';
import { dateFormat } from '#core/time/time.ts';
import { getJson, isRecord } from '#core/util/objects.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type SliderEntry, SliderSelect, type UISliderSelect } from '#ui/widgets/selectors.tsx';
import css from './parts.module.css';

/**
 * A missing or zero time leaves its side blank but keeps the dash, so a period with only a start
 * reads like "05/01 09:00 - ".
 */
export function periodText(start: number | undefined, end: number | undefined): string {
  return [start, end].map((time) => (time ? dateFormat(time, 'MM/dd HH:mm') : '')).join(' - ');
}

/** A list that the server sends as JSON text: empty when that is damaged. */
export function recordsIn<Row extends object>(text: string | undefined): Row[] {
  // Elements that are not records are dropped one by one, so a bad one does not cost the whole
  // list. The fields of Row are not checked; that type is the caller's word.
  const list = getJson(text);
  return Array.isArray(list) ? list.filter((row): boolean => isRecord(row)) : [];
}

/** Each tab carries its round's place in the list, from 1. */
export function roundTabs(rotations: DMatchRule['rotations']): SliderEntry<number>[] {
  // Without rotations there are no tabs, and RoundBar then draws nothing.
  return (rotations ?? []).map(({ rotation }, index) => ({ title: rotation.title, realData: index + 1 }));
}

/** A single round needs no bar. */
export function RoundBar({ of: rounds }: { of: UISliderSelect<number> }) {
  return rounds.datas.length > 1 ? <SliderSelect of={rounds} name="box_select" class={css.rounds} /> : null;
}

export function ShareButton({ url, title }: { url: string; title: string }) {
  const data = { url, title: `【枰澜平台】${title}`, desc: ' ' };
  return (
    <IconButton
      name="btn_share"
      icon={Share2}
      size={38}
      label="分享"
      onTap={() => uicenter.show('ShareBottom', UILayer.guideMask, { data })}
    />
  );
}
