/*
 * Opens shop screens directly with ready-made data. Screens that need an address or an order first
 * create one through CMall, so opening them makes real requests and repeated use can add more
 * records.
 */
import { CMall } from '#net/pay/mall.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { AddressSex } from '#protocol/replies/market.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;
const productCode = 'P101';
const SKU = { skuCode: 'P101-1', spec: '厚2厘米', storeNum: 200, originalPrice: 139, discountPrice: 99.9 };
const HOME = {
  acquiescence: 0,
  name: '林青山',
  tel: '13800000000',
  address: '浙江省杭州市西湖区烂柯路18号',
  room: '3幢502',
  sex: AddressSex.man,
};

/**
 * A failed reply, or one without an id, gives id 0, so the screen still opens.
 */
async function savedAddress() {
  const reply = await CMall.reqSaveAddress(HOME);
  return { ...HOME, id: (reply.ok && reply.data?.id) || 0 };
}

/**
 * The address is saved first because the order needs its id. The reply is spread last and
 * overrides the defaults; spreading `false` adds nothing, so a failed request leaves order '0'
 * with 900000 ms, or 15 minutes.
 */
async function newOrder() {
  const reply = await CMall.reqCreateSign(1, SKU.skuCode, (await savedAddress()).id);
  return { orderNo: '0', expire: 900_000, ...(reply.ok && reply.data) };
}

export const samples: Samples = {
  // The data is itself the callback here, and shows the number of the chosen channel.
  PayChannel: () => uicenter.show('PayChannel', sceneTop, { data: (channel) => uicenter.createWaitBox(`${channel}`) }),
  ScoreList: () => uicenter.show('ScoreList', sceneTop),
  ProductDetail: () => uicenter.show('ProductDetail', sceneTop, { data: { productCode } }),
  AmbitusBuyDetail: async () => {
    const goods = { productCode, name: '新榧木十九路围棋盘', img: '/local/market/P101/cover.svg', itemData: SKU };
    const data = { ...goods, count: '3', freight: 0, shippingAddress: await savedAddress() };
    uicenter.show('AmbitusBuyDetail', sceneTop, { data });
  },
  // 99.9 matches one piece of SKU at its discountPrice, which is what newOrder orders.
  MallPay: async () =>
    uicenter.show('MallPay', sceneTop, { data: { ...(await newOrder()), price: 99.9, money: 99.9 } }),
  SignDetail: async () => uicenter.show('SignDetail', sceneTop, { data: await newOrder() }),
  // The order is created only so that the history has something to show; its result is not passed
  // on.
  ExchangeHistory: () => newOrder().then(() => uicenter.show('ExchangeHistory', sceneTop)),
  Address: () => savedAddress().then(() => uicenter.show('Address', sceneTop, { data: {} })),
  AddAddress: () => uicenter.show('AddAddress', sceneTop, { data: {} }),
  TeachDiscount: () =>
    uicenter.show('TeachDiscount', sceneTop, { data: { sceneId: CouponScene.videoCourse, courseId: 9002, count: 1 } }),
  UIDiscount: () => uicenter.show('UIDiscount', sceneTop, { data: { sceneId: CouponScene.wallet } }),
};
