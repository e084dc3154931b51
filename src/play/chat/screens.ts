/*
 * Ties the name GameChat to UIChat, for the type checker and, once imported, at run time.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIChat } from './chat.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    GameChat: { gameId: string | undefined };
  }
}

registerScreens({ GameChat: UIChat });
