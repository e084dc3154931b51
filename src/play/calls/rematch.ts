import { SOCKET_EVENT } from '#core/events.ts';
import { wallTime } from '#core/time/timer.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameState, type OfferAnswer } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { OFFER_WAIT_TIME, type OfferTable } from '../online/offers.ts';
import { seekAfterLogin } from '../online/own-game.ts';
import { calls } from './calls.ts';

/** How much later, in seconds, the end of an unanswered offer may be told. */
const ANSWER_GRACE = 3;
const CALL_ID = 'rematch';

/** Another game between the same two. It reaches whoever still looks at the last one, at its result or in its review. */
export class Rematch {
  /** The user's own offer stands until then, if nothing ends it before. */
  private asksUntil = 0;

  constructor(
    private readonly game: OfferTable,
    private readonly onRefused: (gameId: string) => void,
  ) {}

  /** None while it is still played, or if he has only watched it. A replay shows it running. */
  private get lastGameId(): string | undefined {
    const { game } = this;
    const isOver = game.gameStatus === GameState.Ended || game.isPlayRecord;
    return isOver && game.isSelfGame() ? game.gameId : undefined;
  }

  /** Hears offers for as long as the controller hears anything. A recorded game has some too, of no kind. */
  start(): void {
    const { game } = this;
    game.hear(GameOp.AGAIN, (_, offer, kind) => kind === game.gameKind && game.checkGame(offer) && this.onOffer(offer));
    game.hearOwn(GameOp.CNF_AGAIN, (reply, message, kind) => kind === game.gameKind && this.onAnswer(reply, message));
    // An offer does not outlive the connection, whoever has made it. Whoever asks about the game is there again.
    game.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => {
      this.forget();
      if (this.lastGameId) CSocket.reqCheckGameEnd(game.gameKind, this.lastGameId);
    });
    game.onRelease(() => this.leave());
  }

  /** A second offer would be refused, and the refusal would uncover the way out while the first one stands. */
  async ask(): Promise<void> {
    const { gameId, gameKind } = this.game;
    if (!gameId || (await CNoticMgr.checkPreTip())) return;
    if (wallTime() < this.asksUntil || !CSocket.reqRestartGame(gameId, gameKind)) return;
    this.asksUntil = wallTime() + (OFFER_WAIT_TIME + ANSWER_GRACE) * 1000;
    seekAfterLogin();
  }

  private onOffer(offer: DGameResp): void {
    const { game } = this;
    if (!game.checkCode(offer)) this.asksUntil = 0;
    else if (game.isFromSelf(offer)) uicenter.createWaitBox('等待对方确认...', OFFER_WAIT_TIME);
    else if (game.isSelfGame()) this.call(offer.from_id ?? '');
  }

  private call(askedBy: string): void {
    const { gameId = '', gameKind, group, seats } = this.game;
    const until = wallTime() + OFFER_WAIT_TIME * 1000;
    const answer = (a: boolean) => CSocket.reqRestartResp(gameId, gameKind, { id: askedBy, a }, askedBy);
    calls.put({
      kind: 'an invitation',
      id: CALL_ID,
      stands: async () => wallTime() < until,
      ask({ okCall, cancelCall, isOver, overCall }) {
        const name = seats.top.player?.nn ?? '';
        const data = { gameKind, name, answer: (a: boolean) => (a ? okCall : cancelCall)?.(), isOver, overCall };
        uicenter.show('GoAgainApply', UILayer.dialog, { data, group });
      },
      // He stays where he is until the game begins, which leads him there.
      async look() {
        seekAfterLogin();
        answer(true);
        return false;
      },
      decline: () => answer(false),
    });
  }

  /** An acceptance needs nothing here: START follows. */
  private onAnswer(answer: OfferAnswer | undefined, message: DGameResp): void {
    const { game } = this;
    this.forget();
    if (answer?.a || game.isFromSelf(message) || !game.gameId) return;
    uicenter.createWaitBox('对方拒绝再来一局');
    this.onRefused(game.gameId);
  }

  /** Else the rival would wait in vain for an answer, or his agreement would begin a game without the user. */
  private leave(): void {
    const { lastGameId, game } = this;
    // No rematch follows a competition's game, and at a desk readiness asks for it.
    const mayFollow = !game.isCompetition && !game.gameInfo?.deskId;
    if (lastGameId && mayFollow) CSocket.reqLeave(lastGameId, game.gameKind);
    this.forget();
  }

  private forget(): void {
    this.asksUntil = 0;
    calls.withdraw(CALL_ID);
  }
}
