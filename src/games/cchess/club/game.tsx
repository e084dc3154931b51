/*
 * Fits Chinese chess into the shared club game screen. FACE picks the controller, music and
 * proportions, while the base class supplies the view and reports the moves. One board object
 * serves as long as the screen does, so an effect flashes on the same board that shows the line.
 */
import { type ClubFace, UIClubGame } from '#modes/clubs/table/game-screen.tsx';
import type { MoveEffect } from '#play/online/adapter.ts';
import type { BoardView } from '#play/screen/face.ts';
import { GameKind } from '#protocol/kinds.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UICChessBoard } from '../board/play-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { ClubCNChess } from './controller.ts';

const FACE: ClubFace = {
  kind: GameKind.cchess,
  controller: ClubCNChess,
  music: BgmType.cchess,
  chatSwitch: 'cchess',
  boardAspect: 736 / 816,
  settings: 'CChessSetting',
  wearsOwnFrame: false,
};

export class UIClubCChessGame extends UIClubGame {
  private readonly playBoard = new UICChessBoard();

  constructor() {
    super(FACE);
  }

  protected board(view: BoardView) {
    return <LineBoard board={this.playBoard} view={view} />;
  }

  /**
   * Nothing flashes for a move without an effect, or while a review is stepping through the game.
   */
  protected onMoved(effect: MoveEffect | undefined): void {
    if (effect && !this.review.reviewEnable) this.playBoard.flash.show(effect);
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('CChessPersonalMessage', UILayer.dialog, { data, group: this.group });
  }
}
