/*
 * Registers the gift operation on the socket and the HTTP routes for the gift list, the ranking
 * and the kits. Gifts and scores are left to their services, while the purchase of kits is carried
 * out here.
 */
import { GameOp } from '#protocol/operations.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import { ProductsType, ShopCode } from '#protocol/replies/shop.ts';
import { DMallSignType, PropBillState } from '#protocol/spending.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { KIT } from '../shop/catalogue.ts';
import { Inventory } from '../shop/inventory.ts';
import { Hub } from '../socket/hub.ts';
import { GIFTS, Gifts } from './gifts.ts';
import { Popularity } from './popularity.ts';

export default function giftRoutes(routes: Routes, ctx: Context): void {
  // Fetched at set-up and not on request, because its constructor sets the timer for the month's
  // end, which has to run even if nobody asks for the ranking.
  const popularity = ctx.service(Popularity);
  const kitsOf = (playerId: string) => ctx.service(Inventory).count(playerId, KIT.productId);

  ctx.service(Hub).handle(GameOp.GIVE_GIFTS, (request) => ctx.service(Gifts).give(request));
  routes.get('api/gift/list', () => ({ propsProductList: GIFTS }));
  routes.get('api/gift/rank', ({ params }) => ({ popularityDTOList: params.page(popularity.ranking()) }));

  routes.post('api/check/point/silk/bag', () => ({ type: ProductsType.gold, price: KIT.price }));
  routes.get('api/game/silkBag', ({ player }) => ({ count: kitsOf(player.playerId) }));
  routes.post('api/check/point/buy/tips', ({ player: { playerId }, params }) => {
    params.oneOf('type', [DItemType.KIT]);
    // The lower bound keeps zero and negative counts away from the debit.
    const count = params.int('count', { min: 1, max: 1_000_000 });
    const cause = {
      type: DMallSignType.PROPS_BUY,
      scene: params.optionalInt('scene'),
      chessType: params.optionalInt('gameType'),
      productName: KIT.productName,
    };
    // Payment and delivery succeed or fail together. With 1200 gold and a price of 500, two kits
    // leave coin at 200; tips is the number now owned, earlier kits included.
    return ctx.db.transaction(() => {
      const paid = ctx.service(Players).debit(playerId, 'goldCoin', count * KIT.price, cause, ShopCode.shortOfGold);
      ctx.service(Inventory).add(playerId, KIT.productId, count, PropBillState.bought);
      return { coin: paid.goldCoin, tips: kitsOf(playerId) };
    });
  });
}
