/*
 * Connects the market's routes to the catalogue, the addresses and the orders. A request is read
 * through `params`, handed to the service that owns the rule, and the answer is cut down to the
 * fields the client is meant to see. Prices and stock start from the fixed catalogue, while the
 * units sold come from the orders, so each listing joins the two afresh. It also tells `Pricing`
 * how to price market goods and clears a player's data when he is deleted.
 */
import { PAY_CHANNELS } from '#protocol/pay.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { type AddressInfo, EPointsPayStatus, type MarketPrice, OrderStatus } from '#protocol/replies/market.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import { choiceOf, Pricing } from '../pricing/pricing.ts';
import type { Routes } from '../router.ts';
import { Addresses } from './addresses.ts';
import { GOODS, type Goods, goodsOf, skuOf } from './catalogue.ts';
import { MarketOrders, pricedSku } from './orders.ts';
import { BANNERS, drawPicture, PAGES, pictureAddress } from './pictures.ts';

/**
 * All states after payment look the same to whoever waits for the payment, and a failed order
 * looks cancelled. As a full record, it will not compile when a new order status has no entry.
 */
const PAY_STATES: Record<OrderStatus, EPointsPayStatus> = {
  [OrderStatus.waiting]: EPointsPayStatus.Wait,
  [OrderStatus.paid]: EPointsPayStatus.Success,
  [OrderStatus.packed]: EPointsPayStatus.Success,
  [OrderStatus.dispatched]: EPointsPayStatus.Success,
  [OrderStatus.cancelled]: EPointsPayStatus.Cancel,
  [OrderStatus.timedOut]: EPointsPayStatus.outtime,
  [OrderStatus.failed]: EPointsPayStatus.Cancel,
};

/**
 * Picks the price fields by name, so that a variant's stock, freight and code do not slip into a
 * product's summary.
 */
function priceOf({ originalPrice, discountPrice, discountGoldCoin, featherCount }: MarketPrice): MarketPrice {
  return { originalPrice, discountPrice, discountGoldCoin, featherCount };
}

/**
 * Leaves out `playerId`, which the stored record also holds.
 */
function shownAddress({ id, acquiescence, name, tel, address, room, sex }: AddressInfo): AddressInfo {
  return { id, acquiescence, name, tel, address, room, sex };
}

export default function marketRoutes(routes: Routes, ctx: Context): void {
  const orders = ctx.service(MarketOrders);
  const addresses = ctx.service(Addresses);
  const players = ctx.service(Players);
  // Lets the shared price calculation work for this scene: it receives the request and gets back
  // the variant named in it, with its price.
  ctx.service(Pricing).sell(CouponScene.market, (params) => pricedSku(skuOf(params.text('skuCode'))));
  players.deleted.add((playerId) => {
    addresses.forget(playerId);
    orders.forget(playerId);
  });

  // Shows the first variant's price for the whole product, but the sales of all variants. P101
  // starts at 40, so with three units sold it shows 43.
  function summary({ productCode, productName, img, saleNum, skus }: Goods) {
    const sold = skus.reduce((sum, { skuCode }) => sum + orders.soldOf(skuCode), 0);
    return { productCode, productName, img, saleNum: saleNum + sold, ...priceOf(skus[0] ?? {}) };
  }

  routes.get('api/product/list', ({ params }) => ({ list: params.page(GOODS).map(summary) }));

  routes.get('api/product/description', ({ params }) => {
    const goods = goodsOf(params.text('productCode'));
    const addressesOf = (views: readonly string[]) => views.map((view) => pictureAddress(goods.productCode, view));
    // The description is a JSON text inside the reply, not a nested object.
    return { ...summary(goods), imgs: addressesOf(BANNERS), description: JSON.stringify({ imgs: addressesOf(PAGES) }) };
  });

  routes.get('api/product/detail', ({ player, params }) => {
    const goods = goodsOf(params.text('productCode'));
    // The list is sorted with the default address first, so the first entry is the one to offer. A
    // player without any gets null.
    const [address] = addresses.of(player.playerId);
    return {
      ...summary(goods),
      freight: goods.freight,
      shippingAddress: address ? shownAddress(address) : null,
      marketProductSpecs: goods.skus.map((sku) => ({
        ...priceOf(sku),
        skuCode: sku.skuCode,
        spec: sku.spec,
        storeNum: sku.stock - orders.soldOf(sku.skuCode),
      })),
    };
  });

  routes.get('api/product/address/list', ({ player, params }) => ({
    list: params.page(addresses.of(player.playerId)).map(shownAddress),
  }));
  // Adds or changes an address, depending on whether the request has an `id`.
  routes.post('api/product/save/address', ({ player, params }) => ({ id: addresses.save(player.playerId, params) }));
  routes.get('api/product/del/address', ({ player, params }) => addresses.remove(player.playerId, params.int('id')));

  // The address is looked up before `create` runs, so somebody else's address is refused before an
  // order exists.
  routes.post('api/product/create/order', ({ player: { playerId }, params }) =>
    orders.create(playerId, params.text('skuCode'), addresses.get(playerId, params.int('addressId')), choiceOf(params)),
  );
  routes.get('api/product/order/list', ({ player, params }) => ({ list: params.page(orders.list(player.playerId)) }));
  routes.get('api/product/order/detail', ({ player, params }) =>
    orders.detail(player.playerId, params.text('orderNo')),
  );
  // Goes through `detail`, and so refuses another player's order just as that does.
  routes.get('api/product/order/query', ({ player, params }) => ({
    status: PAY_STATES[orders.detail(player.playerId, params.text('orderNo')).status],
  }));
  routes.post('api/product/order/cancel', ({ player, params }) =>
    orders.cancel(player.playerId, params.text('orderNo')),
  );

  routes.post('api/product/pay', ({ player, params }) => ({
    orderString: orders.payMoney(player.playerId, params.text('orderNo'), params.oneOf('payType', PAY_CHANNELS)),
  }));
  routes.post('api/product/coin/pay', ({ player, params }) => orders.payGold(player.playerId, params.text('orderNo')));
  routes.post('api/product/feather/pay', ({ player: { playerId }, params }) => {
    // Only feather goods with freight have money to pay, so the channel may be missing: the
    // bookmarks need none, the bag does.
    const channel = params.has('payType') ? params.oneOf('payType', PAY_CHANNELS) : undefined;
    const orderString = orders.payFeathers(playerId, params.text('orderNo'), channel);
    // The balance is read again after the payment, so that the reply shows what is left.
    return { orderString, feather: players.get(playerId).feather };
  });

  // Decides about a dispatch on request instead of waiting for the review time to pass.
  routes.control('dispatch', (params) => orders.dispatch.decide(params.text('orderNo'), params.optionalText('reason')));

  routes.raw.get('/local/market/:code/:file', (c) => {
    // Searches by hand, as `goodsOf` would refuse an unknown code, where a picture's address
    // should answer with a plain 404.
    const goods = GOODS.find(({ productCode }) => productCode === c.req.param('code'));
    // The file name without its ending is the view to draw: `cover.svg` asks for `cover`.
    const picture = goods && drawPicture(goods, c.req.param('file').replace(/\.svg$/, ''));
    return picture ? c.body(picture, 200, { 'Content-Type': 'image/svg+xml' }) : c.notFound();
  });
}
