import type { GameKind } from '#protocol/kinds.ts';

/** What play/ needs of code that comes after it. app/ fills these at start. */
export interface PlayPorts {
  /** Shows the preloader of the game's hall. `done` runs once its art and sound are there, and never on a failure. */
  preloadHall(kind: GameKind, done: () => void): void;
}

export const playPorts: PlayPorts = {
  preloadHall: (_kind, done) => done(),
};
