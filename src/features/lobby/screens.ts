import { registerScreens } from '#ui/registry.ts';
import { HallScene } from './hall-scene.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    HallScene: undefined;
  }
}

registerScreens({ HallScene });
