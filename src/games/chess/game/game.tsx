/*
 * Shows a chess game, whether it is played online or locally. The base screen gets the table of
 * chess settings and a local game suited to the platform; the class adds the board, the promotion
 * panel and the dialogs. The same board object serves waiting, play and promotion, and a move's
 * effect reaches it only while the newest step is shown.
 */
import { FNative } from '#core/native/native.ts';
import type { MoveEffect } from '#play/online/adapter.ts';
import type { BoardView, GameFace } from '#play/screen/face.ts';
import { UIBoardGame } from '#play/screen/game-screen.tsx';
import { absenceMark } from '#play/screen/panel-players.ts';
import { GameState } from '#protocol/game.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChessBoard } from '../board/board.tsx';
import { UIChessBoard } from '../board/chess-board.ts';
import { PromotionPanel } from '../board/promotion-panel.tsx';
import { chessAdapter, ICChess } from '../online/controller.ts';
import { LineBoard } from './line-board.tsx';
import { type FGameChessLocal, ScriptChessGame } from './local.ts';
import { NativeChessGame } from './native-game.ts';

const FACE: GameFace<ICChess> = {
  adapter: chessAdapter,
  controller: ICChess,
  music: BgmType.chess,
  chatSwitch: 'chess',
  boardAspect: 1,
  canUndo: true,
  showsColors: false,
  seatStatus: absenceMark,
  marksTurn: { computer: true, eleBoard: false },
  showsWaitingPlayers: true,
  competitionChat: { secondGame: false, review: false },
  appeal: 'whileOpen',
};

export class UIChessGame extends UIBoardGame<ICChess> {
  /**
   * Narrows the type of the inherited field and creates none of its own. Without "declare", a
   * field here could overwrite with undefined what the base constructor has stored.
   */
  declare protected readonly local: FGameChessLocal;
  private readonly playBoard = new UIChessBoard();

  constructor() {
    // On a phone the engine behind the native bridge keeps the game; elsewhere the app's own rules
    // and opponent do.
    super(FACE, FNative.isMobile ? new NativeChessGame() : new ScriptChessGame());
  }

  /** A friend's room has a bare board until its game starts. */
  protected board(view: BoardView) {
    const { game, playBoard } = this;
    if (game?.gameStatus === GameState.Waiting) return <ChessBoard board={playBoard} />;
    // Only a local game may bring its own source of target squares. The phone's game asks its
    // engine for them, the browser's leaves the field unset, and an online game passes none.
    return <LineBoard board={playBoard} view={view} targetsOf={game ? undefined : this.local.targetsOf} />;
  }

  protected override overlays() {
    return <PromotionPanel board={this.playBoard} />;
  }

  protected openSettings(): void {
    uicenter.show('ChessSetting', UILayer.dialog, { group: this.group });
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('ChessPersonalMessage', UILayer.dialog, { data, group: this.group });
  }

  protected override onMoved(effect: MoveEffect | undefined): void {
    // A watcher who has stepped back is not looking at that move.
    if (effect && this.review.curStep === this.review.maxStep) this.playBoard.generalShow();
  }
}
