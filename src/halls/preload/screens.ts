/*
 * Ties the name `preloadUI` to its data type and, on import, to its class.
 */
import type { PreloadData } from '#ui/hall-table.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIPreLoadUI } from './preload.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    preloadUI: PreloadData;
  }
}

registerScreens({ preloadUI: UIPreLoadUI });
