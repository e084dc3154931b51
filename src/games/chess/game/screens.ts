/*
 * Registers the chess game, its result and its draw offer, and declares the data that each is
 * opened with; the game itself takes none.
 */
import type { OfferData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIChessGameResult, UIChessSumApply } from './dialogs.ts';
import { UIChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    ChessGame: undefined;
    ChessResult: ResultData;
    ChessSummationApply: OfferData;
  }
}

registerScreens({ ChessGame: UIChessGame, ChessResult: UIChessGameResult, ChessSummationApply: UIChessSumApply });
