/** The market of real goods. Money is in yuan; gold, feathers and points are whole numbers. */

/** Too little gold for a new order, or too few feathers to pay one. */
export const MARKET_SHORTAGE = 59102;
/** The `payType` of an order that is paid in feathers. Those paid in money have their channel there. */
export const FEATHER_PAY_TYPE = 3;

/** Of one unit. */
export interface MarketPrice {
  originalPrice?: number;
  /** The offer. */
  discountPrice?: number;
  /** Due on top of the money. */
  discountGoldCoin?: number;
  /** With it, the goods are sold for feathers. */
  featherCount?: number;
}

export interface MarketProduct extends MarketPrice {
  productCode: string;
  productName: string;
  img: string;
  saleNum?: number;
}

export interface MarketSku extends MarketPrice {
  skuCode: string;
  spec: string;
  storeNum: number;
}

export enum AddressSex {
  man = 0,
  woman = 1,
}

export interface AddressInfo {
  id?: number | string;
  /** 1 for the default address. */
  acquiescence: number;
  name: string;
  tel: string;
  address: string;
  room: string;
  sex: AddressSex;
}

export enum OrderStatus {
  waiting = 1,
  paid = 2,
  packed = 3,
  dispatched = 4,
  cancelled = 5,
  timedOut = 6,
  failed = 7,
}

export enum EPointsPayStatus {
  Wait = 1,
  Success = 2,
  Cancel = 5,
  outtime = 6,
}

export enum ExpressStatus {
  waiting = 1,
  dispatched = 2,
}

export interface MarketOrder {
  orderNo: string;
  status: OrderStatus;
  /** Milliseconds left to pay. */
  expire?: number;
  payType?: number;
  supportRMB?: boolean;
  quantity: number;
  /** In feathers for a feather order, like `orderAmount`. */
  unitAmount: number;
  unitOriginalPrice: number;
  totalOriginalPrice: number;
  orderAmount: number;
  orderGoldCoin?: number;
  preferentialAmount?: number;
  integralDeduction?: number;
  discounted?: number;
  freight?: number;
  /** The freight again, as the list shows it. */
  expressfreightStatus?: number;
  expressStatus?: ExpressStatus;
  receiverName: string;
  receiverPhone: string;
  address: string;
  img: string;
  productName: string;
  spec: string;
  createTime: number;
  payTime?: number;
  expressTime?: number;
  expressNo?: string;
  expressCompany?: string;
  afterSaleMobile?: string;
}

export interface NewOrder {
  orderNo: string;
  expire?: number;
  code?: number;
}

export interface ProductDescription extends MarketPrice {
  /** The JSON text of `{ imgs }`, the pictures that describe it. */
  description: string;
  /** The banner. */
  imgs?: string[];
  productName: string;
  saleNum?: number;
}

export interface ProductDetail {
  freight?: number;
  marketProductSpecs?: MarketSku[];
  img: string;
  productName: string;
  saleNum?: number;
  shippingAddress?: AddressInfo | null;
}

/** What one unit costs in money. Goods for gold alone have a list price of 0. */
export const unitYuan = ({ originalPrice = 0, discountPrice }: MarketPrice): number => discountPrice || originalPrice;

declare module '#protocol/replies.ts' {
  interface Replies {
    reqAmbitus: { list?: MarketProduct[] };
    reqProductDescription: ProductDescription;
    reqProductDetail: ProductDetail;
    reqSaveAddress: Pick<AddressInfo, 'id'> | null;
    reqAddress: { list?: AddressInfo[] };
    reqMallAmbitusSign: { list?: MarketOrder[] };
    reqAmbitusSignDetail: MarketOrder;
    reqCreateSign: NewOrder;
    reqPay: { orderString?: string };
    reqFeatherPay: { feather?: number; orderString?: string } | null;
    getEducationProductList: { list?: MarketProduct[] };
    getEducationAddressList: { list?: AddressInfo[] };
    createPointsOrder: NewOrder | null;
    queryPointsOrder: { status: EPointsPayStatus } | null;
    getPointsFindPoint: { pointsIssueRecordVOList: unknown[] } | null;
  }
}
