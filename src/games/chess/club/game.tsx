/*
 * Shows the chess game of a club table. The base screen takes its look, music and controller from
 * one constant, while the class supplies the board, the promotion panel and the reaction to a
 * move. All three work on one board object, so a promotion is chosen on the very board that the
 * line is drawn on.
 */
import { type ClubFace, UIClubGame } from '#modes/clubs/table/game-screen.tsx';
import type { MoveEffect } from '#play/online/adapter.ts';
import type { BoardView } from '#play/screen/face.ts';
import { GameKind } from '#protocol/kinds.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIChessBoard } from '../board/chess-board.ts';
import { PromotionPanel } from '../board/promotion-panel.tsx';
import { LineBoard } from '../game/line-board.tsx';
import { ClubICChess } from './controller.ts';

const FACE: ClubFace = {
  kind: GameKind.chess,
  controller: ClubICChess,
  music: BgmType.chess,
  chatSwitch: 'chess',
  boardAspect: 1,
  settings: 'ChessSetting',
  wearsOwnFrame: true,
};

export class UIClubChessGame extends UIClubGame {
  /**
   * One instance lasts as long as the screen, because LineBoard destroys and resets the old board
   * whenever it is handed another.
   */
  private readonly playBoard = new UIChessBoard();

  constructor() {
    super(FACE);
  }

  protected board(view: BoardView) {
    return <LineBoard board={this.playBoard} view={view} />;
  }

  protected override overlays() {
    return <PromotionPanel board={this.playBoard} />;
  }

  protected onMoved(effect: MoveEffect | undefined): void {
    // A watcher who has stepped back is not looking at that move.
    if (effect && this.review.curStep === this.review.maxStep) this.playBoard.generalShow();
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('ChessPersonalMessage', UILayer.dialog, { data, group: this.group });
  }
}
