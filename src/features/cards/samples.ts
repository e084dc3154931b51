/*
 * Gives each listed card screen a function that opens it with usable data. The list and detail
 * screens load from the server, so their entries first place an order through newOrder(). The code
 * list and the invoice form take a whole order and are given PAID directly.
 */
import { GameKind } from '#protocol/kinds.ts';
import { type CardOrder, CardOrderStatus } from '#protocol/replies/cards.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { openOrder } from './orders/navigation.ts';
import { DCardBuy } from './requests.ts';

const { sceneTop } = UILayer;
/**
 * Spread into reqBuy after the kind, so the order must stay name, mobile, ID number, school,
 * province, city, area.
 */
const BUYER = ['林青山', '13800000000', '330106199005070011', '烂柯小学', '浙江省', '杭州市', '西湖区'] as const;
/**
 * The figures agree with each other: three cards at 99.9 make 299.7, and the map numbers them from
 * 1 to 3.
 */
const PAID: CardOrder = {
  orderNo: '1767225600000001',
  type: GameKind.go,
  status: CardOrderStatus.paid,
  quantity: 3,
  unitAmount: 99.9,
  orderAmount: 299.7,
  createTime: 1_767_225_600_000,
  cards: ['7KQM4XWD9HTB', 'P3NV8RCE2YFA', 'W6DJ5ZUG7MSK'].map((activationCode, index) => ({
    id: index + 1,
    cardNo: `WQ0000010${index + 1}`,
    activationCode,
  })),
};

/**
 * Sends a buy request on each call. A failed reply or a missing number gives '0', so the screen
 * still opens.
 */
async function newOrder(): Promise<string> {
  const reply = await DCardBuy.reqBuy(1, 3, GameKind.go, ...BUYER);
  return (reply.ok && reply.data?.orderNo) || '0';
}

export const samples: Samples = {
  CardContact: () =>
    uicenter.show('CardContact', sceneTop, {
      data: { showCity: true, showSchool: true, callfun: (name) => uicenter.createWaitBox(name) },
    }),
  // Waits for the order but ignores its number, so that the list is requested only after the order
  // was placed.
  CardOrderList: () => newOrder().then(() => uicenter.show('CardOrderList', sceneTop, { data: { type: GameKind.go } })),
  CardOrder: () => newOrder().then(openOrder),
  CardMore: () => uicenter.show('CardMore', sceneTop, { data: PAID }),
  CardTicket: () => uicenter.show('CardTicket', sceneTop, { data: PAID }),
};
