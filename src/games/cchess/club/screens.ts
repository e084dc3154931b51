import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIClubCChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIClubCChessGame: DClubTableInfo;
  }
}

registerScreens({ UIClubCChessGame });
