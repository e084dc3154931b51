/*
 * Describes what an event can give a player and carries out the giving. Builders such as `gold`
 * and `prop` return a plain `Reward`, which `captionOf` turns into text and `pictureOf` into a
 * picture address. `grant` alone changes what a player owns. It looks at `productId` before
 * `type`, so a reward that carries a product goes to the inventory, and candies match no branch
 * and credit nothing.
 */
import { RewardType } from '#protocol/replies/events.ts';
import { DMallSignType, PropBillState } from '#protocol/spending.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { KIT, PROPS } from '../shop/catalogue.ts';
import { Inventory } from '../shop/inventory.ts';
import { COIN, DIAMOND, heap, POUCH, svg } from '../shop/pictures.ts';

export interface Reward {
  type: RewardType;
  name: string;
  quantity: number;
  /** SVG on a 120 by 120 square, or the address of a shop picture. */
  look: { drawing: string } | { address: string };
  /** For what goes into the backpack. */
  productId?: number;
  /** For a board that is only lent. */
  days?: number;
}

const CANDY =
  '<g transform="rotate(-25 60 60)" stroke="#a3285c" stroke-width="2" stroke-linejoin="round"><path d="M38 60 10 40q6 20 0 40zM82 60l28-20q-6 20 0 40z" fill="#f7b3cd"/><circle cx="60" cy="60" r="27" fill="#e65a94"/><path d="M45 41q14 16 4 40M64 36q14 18 4 47" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round"/></g>';

const CARNATION =
  '<g stroke-linejoin="round" stroke-linecap="round"><path d="M60 62v50M60 96q-22-2-26-20 20 0 26 20M60 104q20-4 24-20-20 2-24 20" fill="#6fa35c" stroke="#3f7a3a" stroke-width="4"/><path d="M60 72 34 58l-12-8 8-6-6-12 12-2 2-12 12 4 10-10 10 10 12-4 2 12 12 2-6 12 8 6-12 8z" fill="#e2476f" stroke="#a3285c" stroke-width="2"/><path d="M60 66 40 46l6-2 0-10 8 4 6-8 6 8 8-4 0 10 6 2z" fill="#f58aa6"/><path d="M50 70h20l-4 16H54z" fill="#6fa35c" stroke="#3f7a3a" stroke-width="2"/></g>';

/**
 * The drawn heap grows one step for each full 200 coins and stops at 5: 500 coins give step 2,
 * 1000 or more give step 5, and fewer than 200 give 0.
 */
export const gold = (quantity: number): Reward => ({
  type: RewardType.goldCoin,
  name: '金币',
  quantity,
  look: { drawing: heap(COIN, Math.min(5, Math.floor(quantity / 200))) },
});

/**
 * Here a step is 8 diamonds, so 20 give step 2 and 40 or more give step 5.
 */
export const diamonds = (quantity: number): Reward => ({
  type: RewardType.diamond,
  name: '钻石',
  quantity,
  look: { drawing: heap(DIAMOND, Math.min(5, Math.floor(quantity / 8))) },
});

export const kits = (quantity: number): Reward => ({
  type: RewardType.kit,
  name: '锦囊',
  quantity,
  look: { drawing: POUCH },
  productId: KIT.productId,
});

export const candies = (quantity: number): Reward => ({
  type: RewardType.exchangeCoin,
  name: '糖果',
  quantity,
  look: { drawing: CANDY },
});

/** The same coins in the month of Mother's Day. */
export const carnations = (quantity: number): Reward => ({
  ...candies(quantity),
  name: '康乃馨',
  look: { drawing: CARNATION },
});

/**
 * An unknown product is refused, so the result has a name and a picture. `days` is left unset: a
 * caller that means to lend the board must add it, or `grant` adds it to the inventory outright.
 */
export function prop(productId: number): Reward {
  const { productName, bigPic } = PROPS.find((product) => product.productId === productId) ?? refuse('商品不存在');
  return { type: RewardType.prop, name: productName, quantity: 1, look: { address: bigPic }, productId };
}

/**
 * A board is named without a count; `kits(3)` reads 锦囊x3.
 */
export function captionOf({ type, name, quantity }: Reward): string {
  return type === RewardType.prop ? name : `${name}x${quantity}`;
}

export function pictureOf(ctx: Context, { look }: Pick<Reward, 'look'>): string {
  return 'address' in look ? look.address : ctx.service(Pictures).drawn(svg(look.drawing));
}

/** An activity's own coins are that activity's to credit. */
export function grant(
  ctx: Context,
  playerId: string,
  { type, quantity, productId, days }: Reward,
  billType: DMallSignType,
): void {
  // Matters only for products that are added: neither lending nor crediting coins uses it.
  const state = billType === DMallSignType.SIGN_IN ? PropBillState.signIn : PropBillState.system;
  // Both must be set and not 0. A loan ignores `quantity`; 7 days are lent as 7 * `DAY`.
  if (productId && days) ctx.service(Inventory).lend(playerId, productId, days * DAY);
  else if (productId) ctx.service(Inventory).add(playerId, productId, quantity, state);
  else if (type === RewardType.goldCoin)
    ctx.service(Players).credit(playerId, 'goldCoin', quantity, { type: billType });
  else if (type === RewardType.diamond) ctx.service(Players).credit(playerId, 'diamond', quantity, { type: billType });
}
