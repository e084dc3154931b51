/*
 * Carries a Go game from one player's wish to count to both players' word on the server's figures.
 * The subscriptions made in `start` share one filter, `hear`, which drops foreign messages and
 * cleans up after failed ones. From there control runs through request, answer, computing and
 * result, and then the two final words. The stages share the game's clocks and a single wait box,
 * so a handler replaces the box that the stage before it left. A refused result ends in
 * `dropResult`, which sets the clocks going and asks for the game again.
 */
import type { MessageHandler } from '#net/socket/hear.ts';
import { CSocket } from '#net/socket/socket.ts';
import { agree, OFFER_WAIT_TIME, presentOffer } from '#play/online/offers.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type CountingResult, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CGo } from './controller.ts';

/**
 * In `awaitResult` the clock pause and the wait box both take this length, so neither is set to
 * outlast the other.
 */
const COMPUTING_SECONDS = 60;
/** The answers to a result: a failed one leaves the game as it is. */
const LAST_WORDS: readonly GameOp[] = [GameOp.CNF_NEED_CNF_COUNTING, GameOp.CONFIRM];

/** A count that waits for the player's word. */
export interface CountData {
  msg: CountingResult;
  names: { black: string; white: string };
  /** The stones that each side has lost. */
  captureInfo: { black: number; white: number };
  /** Online the other player waits, so silence refuses. */
  timed: boolean;
  /**
   * `secondsLeft` matters only for an agreement, where it becomes the length of the wait for the
   * other player. A refusal ignores it.
   */
  answer(agreed: boolean, secondsLeft: number): void;
}

/** Ending a game by counting: one player asks, the other agrees, and both accept the server's figures. */
export class Counting {
  constructor(private readonly game: CGo) {}

  /**
   * Nothing is sent without a game id or out of turn.
   */
  countingCall(): void {
    const { gameId } = this.game;
    if (gameId && this.game.isSelfTurn()) CSocket.reqCounting(GameKind.go, gameId);
  }

  start(): void {
    this.hear(GameOp.COUNTING, (_, message) => this.onCounting(message));
    // An answer without a body counts as a refusal, here and for `CONFIRM` below.
    this.hear(GameOp.CNF_COUNTING, (answer, message) => this.onCountingAnswer(message, !!answer?.a));
    this.hear(GameOp.FORCE_COUNTING, () => this.awaitResult('正在计算...'));
    // Both operations bring a result and are handled alike. One with an empty body is passed over.
    for (const op of [GameOp.NEED_CNF_COUNTING, GameOp.REVIEW] as const) {
      this.hear(op, (result, message) => result && this.onResult(message, result));
    }
    this.hear(GameOp.CNF_NEED_CNF_COUNTING, (answer, message) => {
      const refusal = this.game.isFromSelf(message) ? '您已拒绝数子结果!' : '对方拒绝数子结果!';
      // This has to come before `dropResult`, which may put up a new box with the reason.
      uicenter.hideWaitBox();
      if (!answer?.a) this.dropResult(refusal);
    });
    this.hear(GameOp.CONFIRM, (answer, message) => this.onCountingConfirm(message, !!answer?.a));
  }

  /** After a failure nothing is awaited any more, and the game may be further on than it seems. */
  private hear<Op extends MessageOp>(op: Op, handler: MessageHandler<Op>): void {
    const { game } = this;
    game.hear(op, (answer, message, ...rest) => {
      // The game is checked before the code, so a failure that belongs to another game can't touch
      // these clocks or this wait box.
      if (!game.checkGame(message) || !game.isPlay) return;
      if (game.checkCode(message)) return handler(answer, message, ...rest);
      uicenter.hideWaitBox();
      game.clocks.resume();
      // A failed `COUNTING` therefore loads the game anew, while a failed `CONFIRM` only hides the
      // box and resumes the clocks.
      if (!LAST_WORDS.includes(op)) game.reqGame();
    });
  }

  private onCounting(request: DGameResp): void {
    const id = request.from_id ?? '';
    // The offer's callback sends the answer back under the id of the player who asked.
    presentOffer(this.game, request, ['GoCountingApply', GameOp.CNF_COUNTING], (a, gameId) =>
      CSocket.reqCountingResp({ id, a }, GameKind.go, gameId, id),
    );
    this.game.clocks.pause(OFFER_WAIT_TIME);
  }

  private onCountingAnswer(message: DGameResp, agreed: boolean): void {
    uicenter.hideWaitBox();
    uicenter.removeUI('GoCountingApply');
    if (agreed) {
      this.game.clocks.resume();
      uicenter.createWaitBox('同意点目，正在计算...', COMPUTING_SECONDS);
      return;
    }
    this.game.clocks.afterRefusal();
    // The player who refused knows it already, so only the one who asked is told.
    if (!this.game.isFromSelf(message)) uicenter.createWaitBox('对方已拒绝');
  }

  private awaitResult(text: string): void {
    this.game.clocks.pause(COMPUTING_SECONDS);
    uicenter.createWaitBox(text, COMPUTING_SECONDS);
  }

  private onResult({ from_id: id, group_id: gameId = '' }: DGameResp, msg: CountingResult): void {
    const { game } = this;
    const taken = game.captureInfo;
    // The sides are crossed in `captureInfo`, because what White has taken is what Black has lost.
    // If White took 3 and Black 5, the dialog gets black 3 and white 5.
    const data: CountData = {
      msg,
      names: { black: game.getColorName(ServerColor.Black), white: game.getColorName(ServerColor.White) },
      captureInfo: { black: taken.white, white: taken.black },
      timed: true,
      answer(a, secondsLeft) {
        const say = () => CSocket.reqNeedCnfCounting({ id, a }, GameKind.go, gameId);
        // A refusal goes out at once and needs no wait box. An agreement is handed to `agree` as a
        // callback, together with the operation that settles it.
        if (!a) return void say();
        agree(game, GameOp.CONFIRM, say);
        uicenter.createWaitBox('正在等待对方确认', secondsLeft);
      },
    };
    uicenter.hideWaitBox();
    game.clocks.pause(OFFER_WAIT_TIME);
    uicenter.show('GoConfirmCounting', UILayer.dialog, { data, group: uiCreateGroup.go });
  }

  /**
   * The player's own agreement closes the dialog and waits. The other player's agreement only
   * shows a note and leaves the dialog open, since this player may still have to answer. A refusal
   * from either side drops the result, and the player's own gives no reason text.
   */
  private onCountingConfirm(message: DGameResp, agreed: boolean): void {
    const isOwn = this.game.isFromSelf(message);
    if (!agreed) {
      uicenter.hideWaitBox();
      this.dropResult(isOwn ? undefined : '对方不同意数子结果');
    } else if (isOwn) {
      uicenter.removeUI('GoConfirmCounting');
      uicenter.createWaitBox('确认', OFFER_WAIT_TIME);
    } else {
      uicenter.createWaitBox('对方同意数子结果');
    }
  }

  /** The clocks have stood until now; only the server knows for how long. */
  private dropResult(reason: string | undefined): void {
    this.game.clocks.resume();
    this.game.reqGame();
    uicenter.removeUI('GoConfirmCounting');
    if (reason) uicenter.createWaitBox(reason);
  }
}
