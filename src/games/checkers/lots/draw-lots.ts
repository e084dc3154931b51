/*
 * Keeps the client in step with a drawing that the server runs. A join or game record that calls
 * for a drawing makes the client ask for its status, and the answer opens the drawing dialog,
 * marks the user as waiting, or shows what he came too late to see. Later pushes bring the lots
 * and the chosen opening, after which the game is fetched again. Dialogs that belong to the
 * drawing share one UI group, so that a single call clears them with the waiting mark.
 */
import { CHECKERS_EVENT, Dispatcher } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGame } from '#play/model/game.ts';
import type { CGameOnline } from '#play/online/controller.ts';
import {
  DrawLotsState,
  type DrawLotsStatus,
  type DrawnLots,
  type DrawnOpening,
  OPENING_SHOWN_MS,
} from '#protocol/draw-lots.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { drawsOpening, GameState, ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const JOIN_OPS = [GameOp.JOIN_MATCH, GameOp.JOIN_MATCH_ARRANGE] as const;

/** The drawing of a match's opening. The server draws and keeps the time; the client asks and shows. */
export class DrawLots {
  /** The user's number, while he waits for the other player to draw. */
  @observable waitingWith: string | undefined = undefined;
  /**
   * Set going from the server's leftTime, and only once the user's own lot is known.
   */
  readonly countdown: Countdown;

  constructor(private readonly game: CGameOnline) {
    this.countdown = new Countdown(game, wallTime);
  }

  /** Call it after the controller's own subscriptions, so that a record is held by the time it is heard here. */
  start(): void {
    const { game } = this;
    for (const op of JOIN_OPS) game.hear(op, (record, message) => record && this.askStatus(message, record));
    // The join operations ask in whatever state the record is, but a fetched game asks only while
    // it is being played.
    game.hear(GameOp.GAME, (record, message) => record?.s === GameState.Playing && this.askStatus(message, record));
    game.hearOwn(GameOp.DRAW_LOTS_STATUS, (status) => status && this.onStatus(status));
    // A push without a body is taken as an empty one, so the draw is still dispatched, with an
    // empty lot.
    game.hearOwn(GameOp.DRAW_LOTS, (lots = {}) => this.onDrawResult(lots));
    game.hearOwn(GameOp.DRAW_LOTS_END, (opening = {}) => this.onDrawEnd(opening));
    game.listen(game.events, 'halfEnded', () => this.closeAll());
    game.onRelease(() => this.closeAll());
  }

  private askStatus(message: DGameResp, record: DGame): void {
    const { game } = this;
    // Someone else's message, a watched game or a record of another game must not start a request
    // in the user's name.
    const isOwnGame = record.id === game.gameId && game.isFromSelf(message) && game.isSelfGame();
    if (record.id && isOwnGame && drawsOpening(record)) {
      CSocket.reqDrawLotsStatus(record.id, game.gameKind);
    }
  }

  private onStatus(body: DrawLotsStatus): void {
    const { game } = this;
    const { status, leftTime = 0, bookName: name = '', book: fen = '' } = body;
    const lot = this.ownLot(body);
    const group = uiCreateGroup.checkers64;
    // Clearing comes first because it also resets waitingWith, which the branch below may set.
    this.closeAll();
    if (status === DrawLotsState.Open) {
      if (lot) {
        this.waitingWith = lot;
        this.countdown.start(leftTime);
      } else {
        const data = { color: game.seats.bottom.color ?? ServerColor.White, time: leftTime, gameid: game.gameId ?? '' };
        uicenter.show('UICheckersDrawDialog', UILayer.sceneTop, { data, group });
      }
    } else if (status === DrawLotsState.Over && !body.result && !body.cat) {
      uicenter.show('UICheckersDelayDialog', UILayer.sceneTop, { data: { result: lot, name, fen }, group });
    }
  }

  private onDrawResult(lots: DrawnLots): void {
    Dispatcher.dispatch(CHECKERS_EVENT.DRAW, this.ownLot(lots));
  }

  private onDrawEnd({ bookName: name = '', book: fen = '' }: DrawnOpening): void {
    const { game } = this;
    this.closeAll();
    // The start dialog goes into the checkers group, not checkers64, so a later closeAll leaves it
    // up.
    uicenter.show('UICheckersStartDialog', UILayer.sceneTop, { data: { name, fen }, group: uiCreateGroup.checkers });
    game.after(OPENING_SHOWN_MS, () => game.reqGame());
  }

  private ownLot({ x, y }: DrawnLots): string {
    // x is White's lot and y is Black's. An unknown colour reads x, and a missing lot gives an
    // empty string: with White at the bottom, { y: '7' } means the user has yet to draw.
    return String((this.game.seats.bottom.color === ServerColor.Black ? y : x) || '');
  }

  private closeAll(): void {
    uicenter.clearGroup(uiCreateGroup.checkers64);
    this.waitingWith = undefined;
  }
}
