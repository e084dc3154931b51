/*
 * Registers the matchmaking screens under the names by which `uicenter.show` opens them, as a side
 * effect of being imported.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIMatchFight } from './match-fight.ts';
import { UIMatchGame } from './match-game.ts';
import type { MatchData } from './match-screen.tsx';
import { RemindDialog } from './remind-dialog.tsx';

/**
 * Adds the data type of each screen to the registry's own interface; `undefined` marks a screen
 * without data.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    MatchFight: MatchData;
    MatchGame: MatchData;
    RemindDialog: undefined;
  }
}

registerScreens({ MatchFight: UIMatchFight, MatchGame: UIMatchGame, RemindDialog });
