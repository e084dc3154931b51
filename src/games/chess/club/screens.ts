import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIClubChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIClubChessGame: DClubTableInfo;
  }
}

registerScreens({ UIClubChessGame });
