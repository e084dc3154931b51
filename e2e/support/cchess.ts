/*
 * Binds the shared step from lobby to hall to `cchess`.
 */
import { hallStep } from './board-game.ts';

export const enterCChessHall = hallStep('cchess', 'HallCChess');
