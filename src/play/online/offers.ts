import { Owner } from '#engine/owner.ts';
import { Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DrawAnswer, GameState } from '#protocol/game.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { UILayer, type uiCreateGroup } from '#ui/layers.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { GameController } from '../controller.ts';
import type { CGameOnline } from './controller.ts';
import type { OfferData, ScreenTaking } from './dialogs.ts';
import type { Seats } from './seats.ts';

/** How long the other player has to answer an offer. */
export const OFFER_WAIT_TIME = 15;

/** What an offer needs of a controller. */
export interface OfferTable extends GameController {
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
  agreement.say(answerOp, send);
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
    // He could not answer beneath the wait for the referee.
    uicenter.hideWaitBox();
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
      presentOffer(game, offer, [dialog, GameOp.CNF_DRAW], (a, gameId) =>
        CSocket.reqDrawResp({ ...offer, a }, game.gameKind, gameId),
      );
      if (game.drawHoldsClock) game.clocks.pause(OFFER_WAIT_TIME);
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
