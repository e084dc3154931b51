/*
 * Registers the club chess screen and declares the visit that it must be opened with.
 */
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIClubChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIClubChessGame: ClubTableVisit;
  }
}

registerScreens({ UIClubChessGame });
