/*
 * Puts checkers on the shared board screen, with a local game against the computer handed to the
 * base class. `FACE` holds the settings that differ between games, and the class supplies the
 * board, the overlays and the dialogs. The board and the route choice share one `MovePicker`, so
 * both act on the same move in progress.
 */
import { DVersion } from '#core/config/build.ts';
import type { BoardView, GameFace } from '#play/screen/face.ts';
import { UIBoardGame } from '#play/screen/game-screen.tsx';
import { offlineMark } from '#play/screen/panel-players.ts';
import { GameState } from '#protocol/game.ts';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CheckersBoard } from '../board/board.tsx';
import { LineBoard, RouteChoice } from '../board/line-board.tsx';
import { MovePicker } from '../board/move-picker.ts';
import { WaitingLot } from '../lots/dialogs.tsx';
import { CCheckers, checkersAdapter } from '../online/controller.ts';
import { CHAT_SWITCH } from './dialogs.ts';
import { FGameCheckersLocal } from './local.ts';

const FACE: GameFace<CCheckers> = {
  adapter: checkersAdapter,
  controller: CCheckers,
  music: BgmType.checkers,
  chatSwitch: CHAT_SWITCH,
  boardAspect: 1,
  canUndo: true,
  // Undefined leaves the seat without a status in that build.
  seatStatus: (seat, seats) => (DVersion.checkIsVekuSpecail() ? undefined : offlineMark(seat, seats)),
  showsColors: false,
  marksTurn: { computer: true, eleBoard: false },
  showsWaitingPlayers: true,
  competitionChat: { secondGame: true, review: false },
  appeal: 'whileOpen',
};

export class UICheckersGame extends UIBoardGame<CCheckers> {
  /**
   * The callback reads `game` at the moment of asking, so it follows whichever game is current. It
   * gives false while a move awaits its echo, and true when there is no game.
   */
  private readonly picker = new MovePicker(() => !this.game?.awaitsEcho);

  constructor() {
    super(FACE, new FGameCheckersLocal());
  }

  /** A friend's room has a bare board until its game starts. */
  protected board(view: BoardView) {
    // A missing game takes the `LineBoard` branch, since an undefined status is not `Waiting`.
    const { game, picker } = this;
    const isBare = game?.gameStatus === GameState.Waiting && game.isFriendRoom;
    return isBare ? <CheckersBoard board={picker.board} /> : <LineBoard picker={picker} view={view} />;
  }

  /**
   * On top of what the base class follows, a refreshed game hands its earlier state to the review,
   * so that the step being looked at can be kept.
   */
  protected override follow(game: CCheckers): void {
    super.follow(game);
    this.link.listen(game.events, 'refreshed', (earlier) => this.review.keepStepOf(earlier));
  }

  /**
   * The lots belong to the game, so they need one; the route choice needs nothing but the picker.
   */
  protected override overlays() {
    return (
      <>
        {this.game && <WaitingLot lots={this.game.lots} />}
        <RouteChoice picker={this.picker} />
      </>
    );
  }

  protected openSettings(): void {
    uicenter.show('CheckersSetting', UILayer.dialog, { group: this.group });
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('CheckersPersonalMessage', UILayer.dialog, { data, group: this.group });
  }
}
