/*
 * Shows a game of Chinese chess, online through CNChess or against the computer through
 * FGameCCLocal, on the shared board screen. The base class works out the view and reports moves;
 * this class draws them on one lasting board and flashes their effects there. In some match rooms
 * it also offers a request for the smart judge, which passes a confirmation dialog before it
 * reaches the game.
 */
import { ScanSearch } from 'lucide-preact';
import type { MoveEffect } from '#play/online/adapter.ts';
import type { BoardView, GameFace } from '#play/screen/face.ts';
import { UIBoardGame } from '#play/screen/game-screen.tsx';
import type { GameAction } from '#play/screen/layout.tsx';
import { seatStatus } from '#play/screen/panel-players.ts';
import { otherColor } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UICChessBoard } from '../board/play-board.ts';
import { CNChess, cchessAdapter } from '../online/controller.ts';
import { LineBoard } from './line-board.tsx';
import { FGameCCLocal } from './local.ts';

const SMART_JUDGE_AFTER = 10;

const FACE: GameFace<CNChess> = {
  adapter: cchessAdapter,
  controller: CNChess,
  music: BgmType.cchess,
  chatSwitch: 'cchess',
  boardAspect: 736 / 816,
  canUndo: true,
  showsColors: false,
  seatStatus,
  marksTurn: { computer: true, eleBoard: false },
  showsWaitingPlayers: false,
  competitionChat: { secondGame: false, review: true },
  appeal: 'whileOpen',
};

export class UICChessGame extends UIBoardGame<CNChess> {
  private readonly playBoard = new UICChessBoard();

  constructor() {
    super(FACE, new FGameCCLocal());
  }

  protected board(view: BoardView) {
    return <LineBoard board={this.playBoard} view={view} />;
  }

  /** An electronic board numbers its sides the other way round. */
  protected override boardView(): BoardView {
    const view = super.boardView();
    // Only the bottom side is swapped, and in a copy; without an electronic game the base class's
    // view passes through as it is.
    return this.game?.isEleGame ? { ...view, bottom: otherColor(view.bottom) } : view;
  }

  protected openSettings(): void {
    uicenter.show('CChessSetting', UILayer.dialog, { group: this.group });
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('CChessPersonalMessage', UILayer.dialog, { data, group: this.group });
  }

  protected override onMoved(effect: MoveEffect | undefined): void {
    // Effects belong to live play, so a review shows none.
    if (effect && !this.review.reviewEnable) this.playBoard.flash.show(effect);
  }

  protected override leaveLocal(): void {
    uicenter.show('CChessAiFight', UILayer.sceneTop);
    super.leaveLocal();
  }

  protected override extraRows(): GameAction[] {
    const { game } = this;
    // The row needs a match room whose game info has `aj` equal to 1. Without an online game there
    // is no room type, so it stays away there too.
    if (game?.roomType !== RoomType.MATCH || game.gameInfo?.aj !== 1) return [];
    return [{ name: 'btn_smart_judge', icon: ScanSearch, label: '智能裁判', onTap: () => this.onSmartJudge(game) }];
  }

  private onSmartJudge(game: CNChess): void {
    // At step 10 a tap still brings only the notice; from step 11 on it opens the dialog.
    if (game.currentStep <= SMART_JUDGE_AFTER) {
      uicenter.createWaitBox('请在第十步之后申请智能裁判');
      return;
    }
    const data = {
      title: '是否申诉对手使用软件作弊？',
      content: '若其他方面申诉请比赛结束后在结算页点击申诉进行说明',
      // Nothing is sent before the player confirms. The request goes to the game that the row was
      // built for, even if the screen holds another by then.
      confirmCallBack: () => game.applySmartJudge(),
    };
    uicenter.show('CChessNotify', UILayer.sceneTop, { data, group: this.group });
  }
}
