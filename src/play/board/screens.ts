/*
 * Registers the board test screen on import, typed `undefined` in `Screens`.
 */
import { registerScreens } from '#ui/registry.ts';
import { UITestBoard } from './test-board.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UITestBoard: undefined;
  }
}

registerScreens({ UITestBoard });
