import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useMemo } from 'preact/hooks';
import { Owner } from './owner.ts';

/** State and behaviour, with a scene that is a function of that state. */
export abstract class View extends Owner {
  abstract render(): ComponentChildren;
}

/** Draws a view, and redraws it alone when something it read changes. */
export function Scene({ of }: { of: View }) {
  return <>{of.render()}</>;
}

/** An owner for a component's own timers and listeners; it is released when the component leaves the page. */
export function useOwner(): Owner {
  const owner = useMemo(() => new Owner(), []);
  useLayoutEffect(() => () => owner.release(), [owner]);
  return owner;
}
