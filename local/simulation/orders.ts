/*
 * Stores a fixed address for the player at the server, then posts an order for one item as that
 * player. The save comes first, since the order carries what it returned as its address.
 */
import type { ReplyOf } from '#protocol/replies.ts';
import { Addresses } from '#server/market/addresses.ts';
import { Params } from '#server/params.ts';
import type { World } from './world.ts';

/** Something for 3000 gold. */
export function goodsInGold({ me, server }: World) {
  const address = new Params({ name: '青山', tel: '13800000000', address: '西湖区', room: '1号', sex: 0 });
  return { count: 1, skuCode: 'P103-1', addressId: server.service(Addresses).save(me.playerId, address) };
}

/** The player orders them. */
export function orderInGold(world: World) {
  const { me, server } = world;
  const order = goodsInGold(world);
  return server.loginAs(me.playerId).post<ReplyOf<'reqCreateSign'>>('api/product/create/order', order);
}
