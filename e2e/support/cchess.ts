import { enterHall } from './board-game.ts';
import type { Device } from './stage.ts';

export const enterCChessHall = (player: Device) => enterHall(player, 'cchess', 'HallCChess');
