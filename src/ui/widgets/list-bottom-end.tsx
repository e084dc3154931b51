/*
 * Shows the status line that belongs to a load type, and takes a loading line away after a time
 * limit.
 */
import { useLayoutEffect, useState } from 'preact/hooks';
import { useOwner } from '#engine/view.tsx';
import css from './paged-list.module.css';

export enum ELoadType {
  UNKNOW = 0,
  LOADING = 1,
  LOADED = 2,
  END = 3,
  RANKEND = 4,
  RECORDSHOWEND = 5,
  RANKSHOWEND = 6,
}

/**
 * Types without an entry, `UNKNOW` and `LOADED`, draw nothing.
 */
const TEXTS: Partial<Record<ELoadType, string>> = {
  [ELoadType.LOADING]: '----------- 努力加载中 -----------',
  [ELoadType.END]: '----------- 我是有底线的 -----------',
  [ELoadType.RANKEND]: '----------- 只展示前100名 -----------',
  [ELoadType.RECORDSHOWEND]: '----------- 最多只展示最近100局 -----------',
  [ELoadType.RANKSHOWEND]: '----------- 最多只展示前100名选手 -----------',
};

const LOADING_LINE_MS = 16_000;

/** The line under a list. A loading line that nobody replaces goes away by itself. */
export function UIListBottomEnd({ type }: { type: ELoadType }) {
  const owner = useOwner();
  const [expired, setExpired] = useState(false);
  useLayoutEffect(() => {
    // Only a change of type runs this again and brings an expired line back; a further render with
    // `LOADING` neither revives the line nor restarts its 16 seconds.
    setExpired(false);
    if (type === ELoadType.LOADING) owner.after(LOADING_LINE_MS, () => setExpired(true));
    return () => owner.release();
  }, [type]);
  const text = TEXTS[type];
  return text && !expired ? (
    <p class={css.status} role="status">
      {text}
    </p>
  ) : null;
}
