/*
 * Gives the common result dialog the chess adapter and shows the rank change.
 */
import { UIGameResult } from '#play/dialogs/result.tsx';
import { chessAdapter } from '../online/controller.ts';

export class UIChessGameResult extends UIGameResult {
  protected readonly adapter = chessAdapter;
  protected readonly showsRankChange = true;
}
