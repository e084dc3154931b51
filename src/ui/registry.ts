import type { Screen } from './screen.ts';

/** Screen name to the data it is shown with (`undefined` for none). Each folder's `screens.ts` adds its own. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by module augmentation
export interface Screens {}

export type ScreenName = keyof Screens;

/** The screens that need no data. */
export type PlainScreen = { [Name in ScreenName]: undefined extends Screens[Name] ? Name : never }[ScreenName];

type ScreenClass<Data> = new () => Screen<Data>;

const classes = new Map<string, ScreenClass<unknown>>();

export function registerScreens(entries: { [Name in ScreenName]?: ScreenClass<Screens[Name]> }): void {
  for (const [name, screenClass] of Object.entries(entries)) if (!classes.has(name)) classes.set(name, screenClass);
}

export function classOf(name: string): ScreenClass<unknown> | undefined {
  return classes.get(name);
}

export function isRegistered(name: string): name is ScreenName {
  return classes.has(name);
}

export function registeredNames(): ScreenName[] {
  return [...classes.keys()].filter(isRegistered);
}

/** What a folder's `samples.ts` exports: how the gallery opens the screens that need data or a room. */
export type Samples = { [Name in ScreenName]?: () => unknown };
