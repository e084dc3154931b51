/*
 * Sets up the chess result dialog and the draw offer: the result gets the chess adapter and shows
 * the rank change, and both keep the chess music.
 */
import { UIDrawOffer } from '#play/dialogs/offer.tsx';
import { UIGameResult } from '#play/dialogs/result.tsx';
import { BgmType } from '#ui/layers.ts';
import { chessAdapter } from '../online/controller.ts';

export class UIChessGameResult extends UIGameResult {
  protected readonly adapter = chessAdapter;
  protected readonly showsRankChange = true;

  override bgmType(): BgmType {
    return BgmType.chess;
  }
}

export class UIChessSumApply extends UIDrawOffer {
  override bgmType(): BgmType {
    return BgmType.chess;
  }
}
