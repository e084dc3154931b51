/*
 * Flies gifts in a layer of its own, between points that the caller supplies. `pointIn` turns an
 * element's place in the window into the layer's coordinates, and `fly` passes such points on with
 * the box that `render` shows. The layer must be rendered and have a width before `pointIn` can
 * give a point.
 */
import { createRef } from 'preact';
import type { Owner } from '#engine/owner.ts';
import type { Point } from '#engine/stage.ts';
import type { DGiftReceive } from '#protocol/replies/gifts.ts';
import { AnimationLayer } from '#ui/anim/animation.tsx';
import { AnimationBox } from '#ui/anim/skeleton-manager.ts';
import { DGiftInfo } from './gift-info.ts';
import css from './gifts.module.css';

/** The layer over a screen in which gifts fly. */
export class GiftArea {
  private readonly area = createRef<HTMLDivElement>();
  private readonly box: AnimationBox;

  constructor(owner: Owner) {
    this.box = new AnimationBox(owner);
  }

  fly(gift: DGiftReceive, from: Point, to: Point): void {
    DGiftInfo.onReceiveGift(gift, this.box, from, to);
  }

  /** Where on a head gifts start and land. */
  pointIn(element: Element | null | undefined): Point | undefined {
    const head = element?.getBoundingClientRect();
    const area = this.area.current;
    if (!head || !area?.offsetWidth) return undefined;
    const { left, top, width } = area.getBoundingClientRect();
    // The bounding box includes CSS scaling and `offsetWidth` does not. A layer 1000 wide shown at
    // 500 gives 2, so a head 40 wide that starts 50 from its left edge yields (50 + 10) * 2 = 120.
    const scale = area.offsetWidth / width;
    return { x: (head.left + head.width / 4 - left) * scale, y: (head.top + head.height / 4 - top) * scale };
  }

  render() {
    return (
      <div ref={this.area} class={css.area}>
        <AnimationLayer box={this.box} name="box_gifts" />
      </div>
    );
  }
}
