/*
 * Plays received gifts as animations that travel between the two heads of a game screen. `start`
 * registers a listener with the owner, drops gifts that belong to another game, and hands the rest
 * to `DGiftInfo` with a start and an end point. Those points are measured in the layer that
 * `render` draws, so both that layer and the `heads` refs must be mounted for a seat to count.
 */
import { createRef } from 'preact';
import type { Owner } from '#engine/owner.ts';
import type { Point } from '#engine/stage.ts';
import { GameState } from '#protocol/game.ts';
import { AnimationLayer } from '#ui/anim/animation.tsx';
import { AnimationBox } from '#ui/anim/skeleton-manager.ts';
import type { GameController } from '../controller.ts';
import { DGiftInfo } from '../gifts/gift-info.ts';
import type { Seats } from '../online/seats.ts';
import css from './layout.module.css';

type SeatedGame = GameController & { readonly seats: Seats };

/** Where the gifts of and for people without a seat start and end. */
const FROM_WATCHER = { x: 700, y: 200 };
const TO_WATCHER = { x: 0, y: 0 };

/** The gifts that fly between the heads of a game screen. */
export class GiftFlights {
  readonly heads = { top: createRef<HTMLDivElement>(), bottom: createRef<HTMLDivElement>() };
  private readonly area = createRef<HTMLDivElement>();
  private readonly box: AnimationBox;

  constructor(private readonly owner: Owner) {
    this.box = new AnimationBox(owner);
  }

  start(game: SeatedGame): void {
    DGiftInfo.addReceive(this.owner, (gift, gameId) => {
      const isCompeting = game.gameInfo?.rc && game.gameStatus === GameState.Playing && game.isSelfGame();
      if (isCompeting || gameId !== game.gameId) return;
      const from = this.headPoint(game, gift.givePlayerId) ?? FROM_WATCHER;
      DGiftInfo.onReceiveGift(gift, this.box, from, this.headPoint(game, gift.receivePlayerId) ?? TO_WATCHER);
    });
  }

  render() {
    return (
      <div ref={this.area} class={css.gifts}>
        <AnimationLayer box={this.box} name="box_gifts" />
      </div>
    );
  }

  private headPoint({ seats }: SeatedGame, playerId: string): Point | undefined {
    const seat = seats.ofPlayer(playerId);
    const head = seat && this.heads[seat === seats.top ? 'top' : 'bottom'].current?.getBoundingClientRect();
    const area = this.area.current;
    if (!head || !area) return undefined;
    const { left, top, width } = area.getBoundingClientRect();
    // `offsetWidth` ignores CSS transforms and the rectangle includes them, so their ratio turns
    // screen distances back into layout pixels.
    const scale = area.offsetWidth / width;
    // The middle of the head: with a scale of 2, a head at left 100 and 40 wide, in an area at
    // left 20, gives x = (100 + 20 - 20) * 2 = 200.
    return { x: (head.left + head.width / 2 - left) * scale, y: (head.top + head.height / 2 - top) * scale };
  }
}
