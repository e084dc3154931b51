import type { ScreenMode } from '#ui/layers.ts';
import { UIDiscount } from './discount.tsx';

/** The coupon picker of the course hall. */
export class UITeachDiscount extends UIDiscount {
  override readonly screenMode: ScreenMode = 'horizontal';
  protected override readonly columns = 2;
  protected override readonly hasExpiredView = false;

  /** Only the shop counts its taps. */
  protected override count(): void {}
}
