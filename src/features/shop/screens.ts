/*
 * Ties the names of the shop's screens to their classes and to the data they open with. The
 * interface serves the type checker and registerScreens the running program, so both need the same
 * names. Registration happens as this module loads, which must come before any of these names is
 * shown.
 */
import { registerScreens } from '#ui/registry.ts';
import { type AddressFormData, UIAddAddress } from './addresses/form.tsx';
import { type AddressListData, UIAddress } from './addresses/list.tsx';
import { UIMallSign } from './bills/bills.tsx';
import { type DiscountData, UIDiscount } from './coupons/discount.tsx';
import { UITeachDiscount } from './coupons/teach-discount.ts';
import { type MallData, UIMall } from './mall/mall.tsx';
import { UIPayChannel } from './mall/pay-channel.tsx';
import { type BuyData, UIAmbitusBuyDetail } from './market/confirmation.tsx';
import { UIMallAmbitus } from './market/market.tsx';
import { type ScoreListData, UIScoreList } from './market/points-history.tsx';
import { UIProductDetail } from './market/product.tsx';
import { UISignDetail } from './orders/detail.tsx';
import { UIExchangeHistory } from './orders/history.tsx';
import { type MallPayData, UIMallPay } from './orders/pay.tsx';

/**
 * Merges into the registry's own Screens interface, adding to it without replacing entries from
 * elsewhere.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * A type that admits undefined lets a screen be shown without data, as the samples do for
     * ScoreList.
     */
    Mall: MallData | undefined;
    /** Called with 0 for Alipay or 1 for WeChat Pay. */
    PayChannel: (channel: number) => void;
    MallSign: undefined;
    Ambitus: undefined;
    ScoreList: ScoreListData | undefined;
    ProductDetail: { productCode: string };
    AmbitusBuyDetail: BuyData;
    MallPay: MallPayData;
    SignDetail: { orderNo: string };
    ExchangeHistory: undefined;
    Address: AddressListData;
    AddAddress: AddressFormData;
    UIDiscount: DiscountData;
    TeachDiscount: DiscountData;
  }
}

// The keys are the names given to uicenter.show, not class names: 'MallPay' opens UIMallPay.
registerScreens({
  Mall: UIMall,
  PayChannel: UIPayChannel,
  MallSign: UIMallSign,
  Ambitus: UIMallAmbitus,
  ScoreList: UIScoreList,
  ProductDetail: UIProductDetail,
  AmbitusBuyDetail: UIAmbitusBuyDetail,
  MallPay: UIMallPay,
  SignDetail: UISignDetail,
  ExchangeHistory: UIExchangeHistory,
  Address: UIAddress,
  AddAddress: UIAddAddress,
  UIDiscount,
  TeachDiscount: UITeachDiscount,
});
