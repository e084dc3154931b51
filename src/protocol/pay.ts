/** The channel chosen on a payment screen. */
export enum EPayment {
  ALIPAY = 0,
  WX = 1,
  DEFAULT = 99999,
}

/** The payment state of a course order. */
export enum EPayStatus {
  Wait = 0,
  Success = 1,
  Failed = 2,
  Cancel = 3,
  Refund = 4,
  Refund_Error = 5,
}

/** @public */
export enum ETeachPayType {
  UNKNOW = 0,
  TEACH_CLASS = 1,
  VEDIO_CLASS = 2,
  POINT_SHOP = 3,
}

/** A channel that really takes money. */
export type MoneyChannel = EPayment.ALIPAY | EPayment.WX;

export const PAY_CHANNELS: readonly MoneyChannel[] = [EPayment.ALIPAY, EPayment.WX];

/** Whose order the shop's payment screen is paying. */
export enum ESceneType {
  UNKNOW = 0,
  CARD = 1,
}
