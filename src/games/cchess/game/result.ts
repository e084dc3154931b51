/*
 * Shows the shared result dialog for Chinese chess, including the change of rank and this game's
 * music.
 */
import { UIGameResult } from '#play/dialogs/result.tsx';
import { BgmType } from '#ui/layers.ts';
import { cchessAdapter } from '../online/controller.ts';

export class UICChessGameResult extends UIGameResult {
  protected readonly adapter = cchessAdapter;
  protected readonly showsRankChange = true;

  override bgmType(): BgmType {
    return BgmType.cchess;
  }
}
