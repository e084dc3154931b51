import { computed } from '@preact/signals';
import { type ComponentChildren, h, type VNode } from 'preact';
import { type Inputs, useMemo, useRef } from 'preact/hooks';

function isSame(before: object, now: object): boolean {
  const [was, is] = [Object.entries(before).flat(), Object.entries(now).flat()];
  return was.length === is.length && was.every((value, index) => value === is[index]);
}

/** The component is redrawn only when a prop, or something observable that it read, changes. */
export function memo<Props extends object>(draw: (props: Props) => ComponentChildren) {
  return function Memo(props: Props): ComponentChildren {
    const last = useRef<{ props: Props; node: VNode<Props> } | undefined>(undefined);
    if (!last.current || !isSame(last.current.props, props)) last.current = { props, node: h(draw, props) };
    return last.current.node;
  };
}

/** The component is redrawn when the result changes, not whenever something that `derive` reads does. */
export function useDerived<T>(derive: () => T, inputs: Inputs): T {
  return useMemo(() => computed(derive), inputs).value;
}
