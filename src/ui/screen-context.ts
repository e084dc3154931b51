import { createContext } from 'preact';
import type { Screen } from './screen.ts';

/** The screen that a component is drawn in. */
export const ScreenContext = createContext<Screen<unknown> | undefined>(undefined);
