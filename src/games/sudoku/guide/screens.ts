/*
 * Makes the sudoku settings, the newcomer guide and the input choice screen available by name,
 * typed as opened without data.
 */
import { registerScreens } from '#ui/registry.ts';
import { UINewGuide } from './guide.tsx';
import { UIGuideOptSet, UISudokuSetting } from './settings.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    SudokuSetting: undefined;
    NewGuide: undefined;
    SudoGuideOptSet: undefined;
  }
}

registerScreens({ SudokuSetting: UISudokuSetting, NewGuide: UINewGuide, SudoGuideOptSet: UIGuideOptSet });
