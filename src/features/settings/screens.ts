/*
 * Puts the settings screens into the registry in two steps: merging into `Screens` gives the type
 * of data that each name takes, and the call ties each name to its class. A new screen needs an
 * entry in both.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIAboutPingLan } from './about.tsx';
import { UICleanCache } from './clean-cache.tsx';
import { UIComplain } from './feedback.tsx';
import { UIServiceCall, UIServiceHelp } from './service.tsx';
import { UISetting } from './settings.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    Setting: undefined;
    ServiceHelp: undefined;
    ServiceCall: undefined;
    /** The name of a feedback type, which the player then cannot change. */
    Complain: string | undefined;
    AboutPingLan: undefined;
    CleanCache: undefined;
  }
}

registerScreens({
  Setting: UISetting,
  ServiceHelp: UIServiceHelp,
  ServiceCall: UIServiceCall,
  Complain: UIComplain,
  AboutPingLan: UIAboutPingLan,
  CleanCache: UICleanCache,
});
