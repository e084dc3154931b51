import type { UnfinishedGame } from '#protocol/replies/online-game.ts';

/** What play/ needs of code that comes after it, which fills it at start. */
export const playPorts = {
  returnToClubTable(_game: UnfinishedGame): void {},
};
