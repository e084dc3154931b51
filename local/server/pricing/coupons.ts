/*
 * Keeps one array of coupons for each player, stored under his id. Reads and changes both go
 * through `wallet`, which creates and saves the first coupons when there are none yet. Spending
 * does not remove a coupon but marks it with its order number, and by that number a closed order
 * gets its coupons back.
 */
import { GameKind } from '#protocol/kinds.ts';
import { type Coupon, CouponScene, CouponType, DiscountType } from '#protocol/replies/coupons.ts';
import { DAY } from '../calendar.ts';
import { Service } from '../context.ts';

export interface HeldCoupon extends Coupon {
  type: CouponType;
  /** The dearest unit that a voucher pays for. Any, without it. */
  worth?: number;
  /** The order that it has gone into. */
  spentOn?: string;
}

/**
 * A gift has no dates or id yet; `wallet` works these out from `daysLeft` and the place in the
 * list.
 */
type Gift = Omit<HeldCoupon, 'id' | 'startTime' | 'endTime'> & { daysLeft: number };

const { market, liveClass, videoCourse } = CouponScene;

function voucher(scene: CouponScene, couponName: string, content: string, daysLeft: number, more: Partial<Gift>): Gift {
  return { type: CouponType.voucher, scene, couponName, content, daysLeft, ...more };
}

function discount(
  scene: CouponScene,
  couponName: string,
  content: string,
  daysLeft: number,
  more: Partial<Gift>,
): Gift {
  // A threshold in `more` decides the kind: 150 makes a coupon that counts from a threshold, none
  // makes one that always counts.
  const discountType = more.thresholdPrice ? DiscountType.fromThreshold : DiscountType.always;
  return { type: CouponType.discount, scene, couponName, content, daysLeft, discountType, ...more };
}

/**
 * The order matters, since a coupon's id comes from its index. A negative `daysLeft` yields a
 * coupon that has already expired when the player gets it.
 */
const WELCOME: readonly Gift[] = [
  voucher(market, '新人好礼兑换券', '兑换40元以内商品一件', 90, { worth: 40 }),
  voucher(market, '棋院结业兑换券', '兑换60元以内商品一件', 60, { worth: 60 }),
  voucher(videoCourse, '围棋课程兑换券', '可兑换任意一门围棋教学视频', 90, { courseType: GameKind.go }),
  voucher(market, '金秋雅集兑换券', '兑换30元以内商品一件', -20, { worth: 30 }),
  discount(market, '集市新客券', '集市现金商品通用', 90, { discountPrice: 5 }),
  discount(market, '棋具满减券', '添置棋盘棋子正当时', 45, { discountPrice: 20, thresholdPrice: 150 }),
  discount(videoCourse, '国际象棋课程券', '国际象棋教学视频通用', 90, {
    discountPrice: 10,
    courseType: GameKind.chess,
  }),
  discount(videoCourse, '围棋课程券', '围棋教学视频通用', 90, { discountPrice: 8, courseType: GameKind.go }),
  discount(liveClass, '象棋直播课券', '名师直播课专享', 30, {
    discountPrice: 15,
    thresholdPrice: 60,
    courseType: GameKind.cchess,
  }),
  discount(market, '开学季满减券', '集市现金商品通用', -8, { discountPrice: 10, thresholdPrice: 80 }),
];

const VALID_DAYS = 90;

/** Each player's vouchers and coupons. He gets his first ones when he first looks. */
export class Coupons extends Service {
  private readonly wallets = this.db.collection<HeldCoupon[]>('coupons');

  /** Also the expired ones. */
  unspent(playerId: string): HeldCoupon[] {
    return this.wallet(playerId).filter(({ spentOn }) => !spentOn);
  }

  spend(playerId: string, ids: readonly string[], spentOn: string): void {
    // Ids arrive as text while coupons hold numbers, hence the `String`. An id that is not in the
    // wallet is passed over silently; `Pricing.quote` has refused such ids before.
    this.change(playerId, (coupon) => (ids.includes(String(coupon.id)) ? { ...coupon, spentOn } : coupon));
  }

  giveBack(playerId: string, orderNo: string): void {
    // Clearing the mark lets the coupon pass the filter of `unspent` again.
    this.change(playerId, (coupon) => (coupon.spentOn === orderNo ? { ...coupon, spentOn: undefined } : coupon));
  }

  private change(playerId: string, changed: (coupon: HeldCoupon) => HeldCoupon): void {
    this.wallets.put(playerId, this.wallet(playerId).map(changed));
  }

  private wallet(playerId: string): HeldCoupon[] {
    const welcome = () =>
      WELCOME.map(({ daysLeft, ...gift }, index) => {
        const endTime = this.clock.now() + daysLeft * DAY;
        // Player 12 gets the ids 1201, 1202 and so on, which cannot meet those of player 13 while
        // there are at most 100 gifts. The start is counted back from the end: 60 days left means
        // that the coupon began 30 days ago.
        return { ...gift, id: Number(playerId) * 100 + index + 1, startTime: endTime - VALID_DAYS * DAY, endTime };
      });
    // The first coupons are saved at once, or their end would move on with the clock at every
    // look.
    return this.wallets.get(playerId) ?? this.wallets.put(playerId, welcome());
  }
}
