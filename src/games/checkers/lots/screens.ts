/*
 * Registers the three drawing dialogs under the names passed to uicenter.show, and types the data
 * of each name by the dialog's own data field.
 */
import { registerScreens } from '#ui/registry.ts';
import { UICheckersDelayDialog, UICheckersDrawDialog, UICheckersStartDialog } from './dialogs.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UICheckersDrawDialog: UICheckersDrawDialog['data'];
    UICheckersDelayDialog: UICheckersDelayDialog['data'];
    UICheckersStartDialog: UICheckersStartDialog['data'];
  }
}

registerScreens({ UICheckersDrawDialog, UICheckersDelayDialog, UICheckersStartDialog });
