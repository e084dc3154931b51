/*
 * Registers the news hall and the activity screen, both of which are shown without data.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIActivity } from './activity.tsx';
import { UINewsHall } from './news-hall.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    HallNews: undefined;
    Activity: undefined;
  }
}

registerScreens({ HallNews: UINewsHall, Activity: UIActivity });
