/*
 * Flies gifts across a game screen from the giver's head to the receiver's. `start` registers a
 * listener with the owner; for a gift of the current game it turns both player ids into points
 * within `area`, which then flies it. Those points come from the `heads` refs, so the screen has
 * to attach them to its panels and draw `render`.
 */
import { createRef } from 'preact';
import type { Owner } from '#engine/owner.ts';
import type { Point } from '#engine/stage.ts';
import { GameState } from '#protocol/game.ts';
import type { GameController } from '../controller.ts';
import { GiftArea } from '../gifts/gift-area.tsx';
import { DGiftInfo } from '../gifts/gift-info.ts';
import type { Seats } from '../online/seats.ts';

type SeatedGame = GameController & { readonly seats: Seats };

/** Where the gifts of and for people without a seat start and end. */
const FROM_WATCHER = { x: 700, y: 200 };
const TO_WATCHER = { x: 0, y: 0 };

/** The gifts that fly between the heads of a game screen. */
export class GiftFlights {
  readonly heads = { top: createRef<HTMLDivElement>(), bottom: createRef<HTMLDivElement>() };
  private readonly area: GiftArea;

  constructor(private readonly owner: Owner) {
    this.area = new GiftArea(owner);
  }

  start(game: SeatedGame): void {
    DGiftInfo.addReceive(this.owner, (gift, gameId) => {
      // With `rc` set, the player's own game shows no gifts until its status leaves Playing.
      const isCompeting = game.gameInfo?.rc && game.gameStatus === GameState.Playing && game.isSelfGame();
      if (isCompeting || gameId !== game.gameId) return;
      const from = this.headPoint(game, gift.givePlayerId) ?? FROM_WATCHER;
      this.area.fly(gift, from, this.headPoint(game, gift.receivePlayerId) ?? TO_WATCHER);
    });
  }

  render() {
    return this.area.render();
  }

  private headPoint({ seats }: SeatedGame, playerId: string): Point | undefined {
    const seat = seats.ofPlayer(playerId);
    // A player without a seat gives undefined, and the caller falls back to a watcher's point.
    return seat && this.area.pointIn(this.heads[seat === seats.top ? 'top' : 'bottom'].current);
  }
}
