/*
 * Registers the certification screen and ties its name to the data it takes.
 */
import { registerScreens } from '#ui/registry.ts';
import { type ChessAuthData, UIChessAuth } from './chess-auth.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIChessAuth: ChessAuthData;
  }
}

registerScreens({ UIChessAuth });
