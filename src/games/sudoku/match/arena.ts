/*
 * Keeps a player waiting for a round of a speed competition and enters the game when the round
 * starts. The start can be learned in two ways, from a status message on the socket or from the
 * answer to a status request, and both lead to enter(). An answer that reports no start yet sets
 * the clock, and one about another round raises roundOver. The heading is fetched apart from this
 * and does not affect the wait.
 */
import { Dispatcher, MATCH_EVENT } from '#core/events.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { follow } from '#net/socket/told-once.ts';
import { DMatchState } from '#protocol/competitions.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from './controller.ts';
import { CsudokuMgr } from './manager.ts';

declare module '#core/events.ts' {
  interface DispatcherEvents {
    [MATCH_EVENT.ON_MATCH_STATUS]: [message: DGameResp];
  }
}

/** The wait for a speed competition's round. What it hears and asks ends when the controller starts. */
export class Arena {
  @observable isWaiting = false;
  @observable heading: ReplyOf<'reqMatchRound'> = {};
  readonly events = new Emitter<{ roundOver: [] }>();
  /** The round that the player came for. */
  private round: number | undefined;

  constructor(private readonly game: CSudoku) {}

  startSpeedMatch(): void {
    const { game } = this;
    this.isWaiting = true;
    game.enterRoom(RoomType.MATCH);
    // The socket message is passed on through the Dispatcher, so the listener below also reacts
    // when the event is dispatched from elsewhere.
    game.hear(GameOp.MATCH_STATUS, (_, message) => Dispatcher.dispatch(MATCH_EVENT.ON_MATCH_STATUS, message));
    game.listen(Dispatcher, MATCH_EVENT.ON_MATCH_STATUS, (message) => {
      const status = jsonFromResp(GameOp.MATCH_STATUS, message);
      // The message may concern another competition, so the code must match before the game is
      // entered.
      if (status?.competitionCode === CsudokuMgr.copetitionCode && status.state === DMatchState.START) this.enter();
    });
    const checkMatchStatus = follow(
      game,
      [],
      () => LHttpAPI.reqMatchStatus(CsudokuMgr.copetitionCode),
      (reply) => this.onMatchStatus(reply),
    );
    // Asked after the listener is in place, so a start announced while the request is under way is
    // not missed.
    void checkMatchStatus();
    void this.getMatchRoundTitle();
  }

  private onMatchStatus(reply: HttpResult<ReplyOf<'reqMatchStatus'>>): void {
    if (!reply.ok) {
      tellFailure(reply);
      return;
    }
    const { s, st = 0, rotation } = reply.data ?? {};
    // The first answer that names a round fixes it. If it says 2 and a later one says 3, round 2
    // has passed, and the message names round 2.
    this.round ??= rotation;
    if (rotation !== this.round) {
      uicenter.createWaitBox(`第${this.round}轮已经结束`);
      this.events.event('roundOver');
    } else if (s === DMatchState.START) {
      this.enter();
    } else {
      // The round has not started, so the clock shows st, or 0 when the answer lacks it.
      this.game.clock.renderTimer(st);
    }
  }

  private async getMatchRoundTitle(): Promise<void> {
    const reply = await this.game.own(LHttpAPI.reqMatchRound(CsudokuMgr.copetitionCode));
    // On a failure the heading stays as it was, at first an empty object.
    if (reply.ok) this.heading = reply.data;
    else tellFailure(reply);
  }

  /**
   * The controller is started before the game is entered, which also ends the wait's own listening
   * and asking.
   */
  private enter(): void {
    this.isWaiting = false;
    this.game.start();
    this.game.enterGame(RoomType.MATCH, CsudokuMgr.copetitionCode);
  }
}
