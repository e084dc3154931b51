/*
 * Builds the gift list and carries out the giving of a gift. A request is checked first, then
 * payment, popularity and both ledger entries are written in one transaction, and after that the
 * gift is shown to the players.
 */
import type { DGift, DGiftReceive } from '#protocol/replies/gifts.ts';
import { ShopCode } from '#protocol/replies/shop.ts';
import { DMallSignType, PropBillState } from '#protocol/spending.ts';
import { Service } from '../context.ts';
import { Ledger } from '../players/ledger.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Popularity } from './popularity.ts';

/**
 * Prices and names are matched by position, and the ids come from it too. Index 2 gives 20 gold,
 * gift3, product 803 and propsId 3, so an entry put in the middle would shift the ids after it.
 */
const PRICES = [10, 10, 20, 20, 50, 80, 10, 10, 100, 500, 200];
const GIFT_NAMES = ['鲜花', '纸飞机', '爱心', '点赞', '香茶', '美酒', '鸡蛋', '番茄', '炸弹', '奖杯', '灯笼'];
/**
 * Prices are multiples of ten, which keeps the points whole: a gift of 500 gold gives 50.
 */
const GOLD_PER_POINT = 10;

export const GIFTS: readonly DGift[] = PRICES.map((price, index) => ({
  num: `gift${index + 1}`,
  price,
  productId: 801 + index,
  propsId: index + 1,
}));

/** Gifts are paid in gold, and make their receiver popular. */
export class Gifts extends Service {
  private readonly hub = this.ctx.service(Hub);
  private readonly players = this.ctx.service(Players);

  /** Everyone in the game sees the gift; outside a game, the two players do. */
  give({ playerId, groupId, params, answer }: SocketRequest): void {
    const productId = params.int('productId');
    const { num, price, propsId } = GIFTS.find((gift) => gift.productId === productId) ?? refuse('礼物不存在');
    const receiver = this.players.find(params.text('receivePlayerId')) ?? refuse('玩家不存在');
    if (receiver.playerId === playerId) refuse('不能给自己送礼物');
    if (groupId && !this.hub.groups.has(groupId, playerId)) refuse('您不在该对局中');
    // If the debit is refused for want of gold, neither the popularity nor the ledger entries
    // remain.
    this.db.transaction(() => {
      const productName = GIFT_NAMES[propsId - 1] ?? '礼物';
      const cause = { type: DMallSignType.GIFT_PURCHASE, scene: params.optionalInt('scene'), productName };
      const bill = { productName, quantity: 1, popularity: price / GOLD_PER_POINT };
      this.players.debit(playerId, 'goldCoin', price, cause, ShopCode.shortOfGold);
      this.ctx.service(Popularity).add(receiver.playerId, bill.popularity);
      this.ctx.service(Ledger).writeProp(playerId, { ...bill, state: PropBillState.given });
      this.ctx.service(Ledger).writeProp(receiver.playerId, { ...bill, state: PropBillState.received });
    });
    // Sent after the transaction, so that no one sees a gift that was not paid for. The giver is
    // the requesting player, whatever the body says.
    const gift: DGiftReceive = { givePlayerId: playerId, receivePlayerId: receiver.playerId, num };
    if (groupId) this.hub.pushGroup(groupId, answer(gift));
    else this.hub.push([playerId, receiver.playerId], answer(gift));
  }
}
