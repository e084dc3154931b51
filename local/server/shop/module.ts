/*
 * Registers the shop's HTTP routes: price lists, bills, exchanges between currencies, props, ingot
 * orders and product pictures. Whatever is bought with a game currency goes through `exchange`,
 * which takes the price, delivers and notes the purchase. Ingots cost money instead, so `Ingots`
 * handles them and their purchase is noted once the payment is announced. Both ways write to the
 * same `shop_purchases` collection, which the consume list reads.
 */
import type { BillCause } from '#protocol/replies/bills.ts';
import { type ConsumeRecord, IngotPayType, ProductsType, ShopCode } from '#protocol/replies/shop.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { DMallSignType, PropBillState } from '#protocol/spending.ts';
import type { Context } from '../context.ts';
import { Payments } from '../payments/payments.ts';
import { Ledger } from '../players/ledger.ts';
import type { Currency } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { ok, refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { backpackRoutes } from './backpack-routes.ts';
import { DIAMOND_PACKAGES, GOLD_PACKAGES, INGOT_PACKAGES, PICTURES, PROPS, Shelf } from './catalogue.ts';
import { Ingots } from './ingots.ts';
import { Inventory } from './inventory.ts';

const CURRENCIES = {
  [ProductsType.gold]: 'goldCoin',
  [ProductsType.ingots]: 'goldIngot',
  [ProductsType.diamond]: 'diamond',
} as const;

/**
 * Finds goods by their numeric id; the type of `key` admits only fields that hold a number. An
 * unknown id is refused, so callers need not check the result.
 */
function pick<Key extends string, Goods extends Record<Key, number>>(
  list: readonly Goods[],
  key: Key,
  id: number,
): Goods {
  return list.find((goods) => goods[key] === id) ?? refuse('商品不存在');
}

export default function shopRoutes(routes: Routes, ctx: Context): void {
  const players = ctx.service(Players);
  const ingots = ctx.service(Ingots);
  const inventory = ctx.service(Inventory);
  const purchases = ctx.db.collection<ConsumeRecord & { playerId: string }>('shop_purchases');

  const record = (playerId: string, productName: string) =>
    purchases.add(() => ({ playerId, productName, createTime: ctx.clock.now() }));
  // Covers purchases for money, which never pass through `exchange`. The order's title, for ingots
  // the package name, becomes the product name.
  ctx.service(Payments).paid.add((order) => record(order.playerId, order.title));

  // Payment, delivery and record share one transaction, so that they stand or fall together. The
  // debit comes first: a shortage is refused before anything is delivered.
  function exchange(
    playerId: string,
    cause: Required<Pick<BillCause, 'type' | 'productName'>>,
    currency: Currency,
    price: number,
    deliver: () => void,
  ) {
    ctx.db.transaction(() => {
      // Only gold has a shortage code of its own. The shop test expects 31502 for it and 31501 for
      // ingots and diamonds.
      players.debit(
        playerId,
        currency,
        price,
        cause,
        currency === 'goldCoin' ? ShopCode.shortOfGold : ShopCode.shortOfCurrency,
      );
      deliver();
      record(playerId, cause.productName);
    });
    return ok(null, '购买成功');
  }

  routes.get('api/player/getGoldIngotList', () => INGOT_PACKAGES);
  routes.get('api/player/getGoldDiamondList', () => DIAMOND_PACKAGES);
  routes.get('api/player/getGoldCoinList', () => GOLD_PACKAGES);

  routes.get('api/player/getPropsProducts', ({ player, params }): ReplyOf<'reqItems'> => {
    const kind = params.optionalInt('type');
    const shelf = params.int('propsTyep');
    // Without a `type`, or with 0, the whole shelf is shown. A prop without a `chessType` fits
    // every kind.
    const shown = PROPS.filter((prop) => prop.shelf === shelf && (!kind || !prop.chessType || prop.chessType === kind));
    const owned = (productId: number) => inventory.count(player.playerId, productId) > 0;
    // `buyFlag` 1 marks what the player already owns and cannot buy again. Tools stay at 0 however
    // many he holds, since they are used up and bought anew.
    return {
      list: params
        .page(shown)
        .map((prop) => ({ ...prop, buyFlag: prop.shelf !== Shelf.tools && owned(prop.productId) ? 1 : 0 })),
    };
  });

  routes.get('api/player/getConsumeList', ({ player }) => purchases.where('playerId', player.playerId).reverse());

  routes.post('api/currency/find_bill', ({ player, params }) => ({
    list: params.page(ctx.service(Ledger).bills(player.playerId, params.int('currency'))),
  }));
  routes.post('api/currency/props/bill', ({ player, params }) => ({
    list: params.page(ctx.service(Ledger).props(player.playerId)),
  }));

  routes.post('api/player/exchangeGoldDiamond', ({ player: { playerId }, params }) => {
    const { name, ingotCount, amount } = pick(DIAMOND_PACKAGES, 'diamondId', params.int('diamondId'));
    const cause = { type: DMallSignType.DIAMOND_BUY, productName: name };
    // The debit and the credit carry the same cause, so both sides of the exchange bear the same
    // type and product name.
    return exchange(playerId, cause, 'goldIngot', ingotCount, () => players.credit(playerId, 'diamond', amount, cause));
  });

  routes.post('api/player/exchangeGoldCoin', ({ player: { playerId }, params }) => {
    const { name, diamondCount, amount } = pick(GOLD_PACKAGES, 'coinId', params.int('coinId'));
    const cause = { type: DMallSignType.COIN_BUY, productName: name };
    return exchange(playerId, cause, 'diamond', diamondCount, () =>
      players.credit(playerId, 'goldCoin', amount, cause),
    );
  });

  routes.post('api/player/exchangeProps', ({ player: { playerId }, params }) => {
    const { productId, productName, shelf, buyType, price } = pick(PROPS, 'productId', params.int('productId'));
    // Refused before any money moves. Loans are not counted, so a player may buy a board that he
    // has only for a time.
    if (shelf !== Shelf.tools && inventory.count(playerId, productId) > 0) refuse('您已拥有该商品');
    const cause = { type: DMallSignType.PROPS_BUY, productName };
    return exchange(playerId, cause, CURRENCIES[buyType], price, () =>
      inventory.add(playerId, productId, 1, PropBillState.bought),
    );
  });

  routes.post('api/player/buyGoldIngot', ({ player, params }) => {
    // The channel is checked but has no part in the order, which is made alike for all three.
    params.oneOf('payType', [IngotPayType.alipay, IngotPayType.weChat, IngotPayType.apple]);
    return ingots.order(player.playerId, pick(INGOT_PACKAGES, 'ingotId', params.int('ingotId')));
  });

  routes.post('api/player/appleVerify', ({ player, params }) => {
    const receipt = params.text('receiptData', 100_000);
    // A receipt that was handed in before is no error: the reply only lacks the text.
    return ingots.verifyReceipt(player.playerId, receipt, params.optionalText('orderNo')) ? '支付成功' : undefined;
  });

  routes.raw.get('/local/shop/:file', (c) => {
    // The pictures are keyed by the whole request path, not by the file name alone.
    const picture = PICTURES.get(c.req.path);
    return picture ? c.body(picture, 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound();
  });
  backpackRoutes(routes, ctx);
}
