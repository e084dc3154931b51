import { UIGameInterval } from '#play/dialogs/interval.tsx';
import type { IntervalData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    UICheckersHalf: IntervalData;
  }
}

registerScreens({ UICheckersHalf: UIGameInterval });
