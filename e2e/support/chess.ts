import type { Player, PlayerOptions } from '../fixtures.ts';
import { enterHall } from './board-game.ts';
import type { Device } from './stage.ts';

export const enterChessHall = (player: Device) => enterHall(player, 'chess', 'ChessHall');

export async function inChessHall(newPlayer: (options?: PlayerOptions) => Promise<Player>, options?: PlayerOptions) {
  const player = await newPlayer(options);
  await enterChessHall(player);
  return player;
}
