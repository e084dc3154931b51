import { useContext, useLayoutEffect, useRef } from 'preact/hooks';
import { ScreenContext } from '../screen-context.ts';

interface OutsideProps {
  onTap: () => unknown;
  name?: string;
  class?: string;
}

/** All that lies beside a menu or a panel: a tap there closes it, and so does the back key. */
export function Outside({ onTap, name, class: className }: OutsideProps) {
  const screen = useContext(ScreenContext);
  const close = useRef(onTap);
  close.current = onTap;
  useLayoutEffect(() => screen?.coverBy(() => close.current()), [screen]);
  return <button type="button" class={className} data-name={name} aria-label="收起" onClick={onTap} />;
}
