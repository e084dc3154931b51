import { UIDrawOffer } from '#play/dialogs/offer.tsx';
import type { OfferData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIChessGame } from './game.tsx';
import { UIChessGameResult } from './result.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    ChessGame: undefined;
    ChessResult: ResultData;
    ChessSummationApply: OfferData;
  }
}

registerScreens({ ChessGame: UIChessGame, ChessResult: UIChessGameResult, ChessSummationApply: UIDrawOffer });
