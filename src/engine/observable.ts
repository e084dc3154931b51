import { computed, effect, type Signal, signal, untracked } from '@preact/signals';

const cells = new WeakMap<object, Map<string | symbol, Signal<unknown>>>();

function cellOf(target: object, key: string | symbol): Signal<unknown> {
  let fields = cells.get(target);
  if (!fields) {
    fields = new Map();
    cells.set(target, fields);
  }
  let cell = fields.get(key);
  if (!cell) {
    cell = signal<unknown>(undefined);
    fields.set(key, cell);
  }
  return cell;
}

/**
 * Makes a field redraw the scenes and run the watchers that read it. It is shallow: replace a list, do not push to it.
 * The field becomes an accessor on the prototype, so spreading the record does not copy it.
 */
export function observable(prototype: object, key: string | symbol): void {
  Object.defineProperty(prototype, key, {
    configurable: true,
    enumerable: true,
    get(this: object) {
      return cellOf(this, key).value;
    },
    set(this: object, value: unknown) {
      cellOf(this, key).value = value;
    },
  });
}

export interface WatchOptions {
  /** For a field that holds the latest message: what is there already is old news. */
  skipFirst?: boolean;
}

/** Runs `act` now and whenever `read` gives another value. Returns the way to stop. */
export function watch<T>(read: () => T, act: (value: T) => void, { skipFirst = false }: WatchOptions = {}): () => void {
  let skip = skipFirst;
  const latest = computed(read);
  return effect(() => {
    const { value } = latest;
    if (skip) skip = false;
    else untracked(() => act(value));
  });
}
