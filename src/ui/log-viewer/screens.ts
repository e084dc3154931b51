/*
 * Makes the log panel known to `uicenter.show` by name, as a screen that takes no data.
 */
import { registerScreens } from '../registry.ts';
import { LogUI } from './log-viewer.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    LogUI: undefined;
  }
}

registerScreens({ LogUI });
