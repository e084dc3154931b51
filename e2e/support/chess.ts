/*
 * Binds the shared step from lobby to hall to `chess`.
 */
import { hallStep } from './board-game.ts';

export const enterChessHall = hallStep('chess', 'ChessHall');
