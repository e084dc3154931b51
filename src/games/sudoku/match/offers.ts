/*
 * Carries draw offers and their answers between the player and the server, and passes rematch
 * requests to a Rematch. start registers the two draw listeners with this object as their owner,
 * so releasing it ends them while the game itself goes on. An accepted draw ends in game.finish.
 */
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { Rematch } from '#play/calls/rematch.ts';
import { presentOffer } from '#play/online/offers.ts';
import { CGameMgr } from '#play/router.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { DrawAnswer } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from './controller.ts';

const DRAW_DIALOG = 'ChessSummationApply';

/** Draws and rematches. A review releases it, so that recorded offers ask nothing of the player. */
export class Offers extends Owner {
  private readonly rematch: Rematch;

  constructor(private readonly game: CSudoku) {
    super();
    this.rematch = new Rematch(game, (gameId) => {
      game.leaveGameUI();
      CGameMgr.startWatch(gameId, game.gameKind);
    });
  }

  start(): void {
    const { game } = this;
    // Takes the offer first and returns the callback for the dialog. The spread keeps the offer's
    // fields, and the player's `a` replaces any that it carried.
    const answerDraw = (offer: DGameResp) => (a: boolean, gameId: string) =>
      CSocket.reqDrawResp({ ...offer, a }, game.gameKind, gameId);
    game.onRelease(() => this.release());
    game.hearOwn(
      GameOp.DRAW,
      (_, offer) => presentOffer(game, offer, [DRAW_DIALOG, GameOp.CNF_DRAW], answerDraw(offer)),
      this,
    );
    game.hearOwn(GameOp.CNF_DRAW, (answer, message) => this.onDrawResp(message, answer), this);
    this.rematch.start();
  }

  drawCall(): void {
    const { gameId, gameKind } = this.game;
    if (gameId) CSocket.reqDraw(gameKind, gameId);
  }

  againCall(): Promise<void> {
    return this.rematch.ask();
  }

  private onDrawResp(message: DGameResp, answer: DrawAnswer | undefined): void {
    uicenter.removeUI(DRAW_DIALOG);
    // A missing answer counts as a refusal. The message is shown only when the refusal came from
    // the other side.
    if (answer?.a) this.game.finish(answer);
    else if (!this.game.isFromSelf(message)) uicenter.createWaitBox('对方已拒绝');
  }
}
