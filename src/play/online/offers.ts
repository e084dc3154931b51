import { SOCKET_EVENT } from '#core/events.ts';
import { Owner } from '#engine/owner.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DrawAnswer, GameState, type OfferAnswer } from '#protocol/game.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { UILayer, type uiCreateGroup } from '#ui/layers.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameController } from '../controller.ts';
import type { CGameOnline } from './controller.ts';
import type { OfferData, ScreenTaking } from './dialogs.ts';
import { seekAfterLogin, seekOwnGame } from './own-game.ts';
import type { Seats } from './seats.ts';

/** How long the other player has to answer an offer. */
export const OFFER_WAIT_TIME = 15;
/** How much later, in seconds, the end of an unanswered offer may be told. */
const ANSWER_GRACE = 3;

/** What an offer needs of a controller. */
interface OfferTable extends GameController {
  readonly seats: Seats;
  readonly group: uiCreateGroup;
}

/**
 * Silence refuses, so an agreement that was lost with the line is said again, once a record shows that the game still runs.
 * Its answer comes under `answerOp`.
 */
export function agree(game: GameController, answerOp: MessageOp, send: () => string): void {
  const offer = new Owner();
  const agreement = new Said(offer);
  const close = () => offer.release();
  offer.after(OFFER_WAIT_TIME * 1000, close);
  game.onRelease(close);
  game.hear(GameOp.GAME, (record) => record?.s === GameState.Playing && agreement.repeat(), offer);
  void agreement.say(answerOp, send);
}

/** The server sends an offer to both players: its maker waits, the other is asked. */
export function presentOffer(
  game: OfferTable,
  message: DGameResp,
  [dialog, answerOp]: readonly [dialog: ScreenTaking<OfferData>, answerOp: MessageOp],
  answer: (agreed: boolean, gameId: string) => string,
): void {
  const { gameId, gameKind, seats } = game;
  if (!gameId || !game.isSelfGame()) return;
  if (game.isFromSelf(message)) {
    uicenter.createWaitBox('等待对方确认...', OFFER_WAIT_TIME);
  } else {
    const data: OfferData = {
      gameKind,
      name: seats.top.player?.nn ?? '',
      answer: (agreed) => (agreed ? agree(game, answerOp, () => answer(true, gameId)) : void answer(false, gameId)),
    };
    uicenter.show(dialog, UILayer.dialog, { data, group: game.group });
  }
}

export class DrawOffers {
  constructor(private readonly game: CGameOnline) {}

  start(): void {
    const { game } = this;
    const dialog = game.adapter.screens.drawOffer;
    if (!dialog) return;
    game.hearOwn(GameOp.DRAW, (_, offer) => {
      if (game.drawHoldsClock) game.clocks.pause(OFFER_WAIT_TIME);
      presentOffer(game, offer, [dialog, GameOp.CNF_DRAW], (a, gameId) =>
        CSocket.reqDrawResp({ ...offer, a }, game.gameKind, gameId),
      );
    });
    game.hearOwn(GameOp.CNF_DRAW, (answer, message) => this.onDrawResp(message, answer, dialog));
  }

  private onDrawResp(message: DGameResp, answer: DrawAnswer | undefined, dialog: ScreenName): void {
    const { game } = this;
    uicenter.removeUI(dialog);
    if (answer?.a) {
      game.finish(answer, { agreed: true });
      return;
    }
    if (game.drawHoldsClock) game.clocks.afterRefusal();
    if (!game.isFromSelf(message) && game.isPlay) {
      uicenter.createWaitBox('对方已拒绝');
    }
  }
}

export class Rematch {
  /** The game after which a rematch has been offered. */
  private offeredAfter: string | undefined;
  /** The user's own offer stands until then, if nothing ends it before. */
  private asksUntil = 0;

  constructor(
    private readonly game: OfferTable,
    private readonly onRefused: (gameId: string) => void,
  ) {}

  start(owner: Owner): void {
    const { game } = this;
    const answer = (askedBy: string) => (a: boolean, gameId: string) => {
      if (a) seekAfterLogin();
      return CSocket.reqRestartResp(gameId, game.gameKind, { id: askedBy, a }, askedBy);
    };
    game.hear(
      GameOp.AGAIN,
      (_, offer) => {
        if (!game.checkGame(offer)) return;
        if (game.checkCode(offer)) {
          this.offeredAfter = game.gameId;
          presentOffer(game, offer, ['GoAgainApply', GameOp.CNF_AGAIN], answer(offer.from_id ?? ''));
        } else {
          this.asksUntil = 0;
        }
      },
      owner,
    );
    game.hearOwn(GameOp.CNF_AGAIN, (reply, message) => this.onCnfAgain(message, reply), owner);
    owner.onRelease(() => this.leave());
    owner.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.seekRematch(owner));
  }

  /** A second offer would be refused, and the refusal would uncover the way out while the first one stands. */
  async ask(): Promise<void> {
    const { gameId, gameKind } = this.game;
    if (!gameId || (await CNoticMgr.checkPreTip())) return;
    if (Date.now() < this.asksUntil || !CSocket.reqRestartGame(gameId, gameKind)) return;
    this.asksUntil = Date.now() + (OFFER_WAIT_TIME + ANSWER_GRACE) * 1000;
    this.offeredAfter = gameId;
  }

  /** Whoever leaves the result takes his offer back, or the rematch could begin without him. */
  private leave(): void {
    const { game, offeredAfter } = this;
    uicenter.closeIfOpen('GoAgainApply');
    if (offeredAfter && offeredAfter === game.gameId && Date.now() < this.asksUntil) {
      CSocket.reqLeave(offeredAfter, game.gameKind);
      seekAfterLogin();
    }
    this.asksUntil = 0;
  }

  /** It may have been agreed, and begun, while the socket was down. */
  private seekRematch(owner: Owner): void {
    const { game, offeredAfter } = this;
    // An offer does not outlive the connection, whoever has made it.
    this.asksUntil = 0;
    uicenter.closeIfOpen('GoAgainApply');
    if (!offeredAfter || offeredAfter !== game.gameId) return;
    void seekOwnGame(owner);
  }

  /** An acceptance needs nothing here: START follows. */
  private onCnfAgain(message: DGameResp, answer: OfferAnswer | undefined): void {
    const { game } = this;
    this.asksUntil = 0;
    uicenter.closeIfOpen('GoAgainApply');
    if (answer?.a || game.isFromSelf(message) || !game.gameId) return;
    uicenter.createWaitBox('对方拒绝再来一局');
    this.onRefused(game.gameId);
  }
}
