import type { Advertisement } from '#core/user.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIFloatAdvertising } from './float-advertising.tsx';
import { HallScene } from './hall-scene.tsx';
import { UIMessage } from './message.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    HallScene: undefined;
    Message: undefined;
    FloatAdvertising: Advertisement;
  }
}

registerScreens({ HallScene, Message: UIMessage, FloatAdvertising: UIFloatAdvertising });
