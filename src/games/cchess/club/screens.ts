/*
 * Makes the club game openable by name, with a ClubTableVisit as its typed data.
 */
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIClubCChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIClubCChessGame: ClubTableVisit;
  }
}

registerScreens({ UIClubCChessGame });
