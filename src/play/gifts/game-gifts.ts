/*
 * Shows the gifts given in one game by flying each from the giver's head to the receiver's.
 * `follow` hears gifts for as long as the owner lives, drops those of other games and has
 * `placeOf` turn both player ids into points. Those points are measured from the elements that
 * `heads` refers to, and a player at neither seat gets the gallery's point.
 */
import { createRef } from 'preact';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { type Point, stage } from '#engine/stage.ts';
import { GameState } from '#protocol/game.ts';
import { AnimationBox } from '#ui/anim/skeleton-manager.ts';
import type { CGameOnline } from '../online/controller.ts';
import { DGiftInfo } from './gift-info.ts';

/** Where a watcher's gift comes from or goes to. */
const GALLERY: Point = { x: 700, y: 200 };

/** The gifts that fly between the heads of a game screen. Its `box` is drawn over the whole stage. */
export class GameGifts {
  readonly heads = { top: createRef<HTMLDivElement>(), bottom: createRef<HTMLDivElement>() };
  readonly box: AnimationBox;

  constructor(private readonly owner: Owner) {
    this.box = new AnimationBox(owner);
  }

  follow(game: CGameOnline): void {
    DGiftInfo.addReceive(this.owner, (gift, gameId) => {
      // While the player himself sits at the bottom of a running game with `rc` set, the gift is
      // dropped before `onReceiveGift`, so this handler does not refresh his balances either.
      const isCompeting =
        !!game.gameInfo?.rc && game.gameStatus === GameState.Playing && game.seats.bottom.player?.id === DUser.playerId;
      if (gameId !== game.gameId || isCompeting) return;
      const from = this.placeOf(game, gift.givePlayerId);
      DGiftInfo.onReceiveGift(gift, this.box, from, this.placeOf(game, gift.receivePlayerId));
    });
  }

  private placeOf(game: CGameOnline, playerId: string): Point {
    const side = (['top', 'bottom'] as const).find((side) => game.seats[side].player?.id === playerId);
    const head = side && this.heads[side].current;
    if (!head) return GALLERY;
    const { x, y, width, height } = stage.boxOf(head);
    // The middle of the head: a box at x 100 that is 80 wide gives 140.
    return { x: x + width / 2, y: y + height / 2 };
  }
}
