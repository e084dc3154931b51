/*
 * Works out which board marks hold at a moment of a game. Marks come grouped by step;
 * `cutOffMarkMap` drops the later ones, `transformMarkStepToPos` regroups the rest by `cmd`, and
 * `parseMarkJosn` takes the latest of each group. Cutting has to come first, or a later mark would
 * hide the one still in effect.
 */
import type { MarkProp } from '#play/marks/model.ts';

type MarkMap<Key> = ReadonlyMap<Key, readonly MarkProp[]>;

/**
 * The count decides only between marks of the same step.
 */
export const sortMark = (a: MarkProp, b: MarkProp) => a.step - b.step || a.count - b.count;

export const transformMapToArray = <Key>(map: MarkMap<Key>) => [...map.values()].flat();

export function checkAndSetValue<Key, Value>(map: Map<Key, Value[]>, key: Key, value: Value): void {
  // Stores a new list instead of extending the old one, so a list fetched earlier does not change.
  map.set(key, [...(map.get(key) ?? []), value]);
}

function regroup<Old, Key>(map: MarkMap<Old>, keyOf: (mark: MarkProp) => Key): Map<Key, MarkProp[]> {
  const groups = new Map<Key, MarkProp[]>();
  for (const mark of transformMapToArray(map)) checkAndSetValue(groups, keyOf(mark), mark);
  return groups;
}

/** @public */
export const transformMarkPosToStep = (map: MarkMap<string>) => regroup(map, ({ step }) => step);

export const transformMarkStepToPos = (map: MarkMap<number>) => regroup(map, ({ cmd }) => cmd);

/** The marks in effect up to the `count`-th of a step. */
export function cutOffMarkMap(map: MarkMap<number>, step: number, count: number): Map<number, MarkProp[]> {
  // A Map runs in order of insertion, so the steps are sorted here; negative ones are left out.
  const steps = [...map].filter(([key]) => key >= 0 && key <= step).sort(([a], [b]) => a - b);
  // The count limits the last step alone. With step 2 and count 1, step 1 keeps all its marks and
  // step 2 those counted up to 1.
  return new Map(steps.map(([key, marks]) => [key, marks.filter((mark) => key < step || mark.count <= count)]));
}

/** The latest mark of every list. */
export function parseMarkJosn<Key>(map: MarkMap<Key>): MarkProp[] {
  // Sorts a copy, because `sort` works in place. An empty list adds nothing.
  return [...map.values()].flatMap((marks) => [...marks].sort(sortMark).slice(-1));
}

/** @public */
export function getNextMarkCount<Key>(counters: Map<Key, number>, key: Key, start: number): number {
  const count = counters.get(key);
  counters.set(key, (count ?? 0) + 1);
  return count === undefined ? start : count + 1;
}
