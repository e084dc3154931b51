import type { ComponentChildren } from 'preact';
import { useErrorBoundary, useLayoutEffect, useMemo } from 'preact/hooks';
import { Owner } from './owner.ts';
import { throwLater } from './throw-later.ts';

/** State and behaviour, with a scene that is a function of that state. */
export abstract class View extends Owner {
  abstract render(): ComponentChildren;
}

function Drawing({ of }: { of: View }) {
  return <>{of.render()}</>;
}

/** Draws a view, and redraws it alone when something it read changes. One that throws is left out, and the rest stands. */
export function Scene({ of, onFault }: { of: View; onFault?: () => void }) {
  const [fault] = useErrorBoundary((error) => {
    throwLater(error);
    onFault?.();
  });
  return fault ? null : <Drawing of={of} />;
}

/** A part of a scene that is redrawn alone when what it read changes. */
export function Apart({ draw }: { draw: () => ComponentChildren }) {
  return <>{draw()}</>;
}

/** An owner for a component's own timers and listeners; it is released when the component leaves the page. */
export function useOwner(): Owner {
  const owner = useMemo(() => new Owner(), []);
  useLayoutEffect(() => () => owner.release(), [owner]);
  return owner;
}
