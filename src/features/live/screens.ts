/*
 * Registers the hall and the search as screens that open by name without data.
 */
import { registerScreens } from '#ui/registry.ts';
import { UILiveFind } from './live-find.tsx';
import { UILiveHall } from './live-hall.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UILiveHall: undefined;
    LiveFind: undefined;
  }
}

registerScreens({ UILiveHall, LiveFind: UILiveFind });
