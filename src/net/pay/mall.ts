import { DVersion } from '#core/config/build.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { type IngotOrder, IngotPayType, ShopCode } from '#protocol/replies/shop.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import type { HttpResult } from '../http/client.ts';
import { tellFailure, telling } from '../http/failure.ts';
import { PAY_FAILED, PAY_SUCCEEDED, readAlipayAnswer, readAppleAnswer, readWeChatAnswer } from './answers.ts';
import { DAmbitus, DDiamond, DGold, DIngots, DItem } from './goods.ts';
import { type Receipt, unverifiedReceipts } from './receipts.ts';

function say(text: string | undefined): void {
  if (text) uicenter.createWaitBox(text);
}

/** Buys and exchanges currencies. The player is told of a success only once the server has confirmed it. */
export class CMallClass {
  readonly reqGold = telling(DGold.reqList);
  readonly reqDiamond = telling(DDiamond.reqList);
  readonly reqIngots = telling(DIngots.reqList);
  readonly reqItems = telling((propsType: number = 0, gameType: number = 0, page: number = 1, size: number = 20) =>
    DItem.reqList(page, size, propsType, gameType),
  );
  readonly reqMallSign = telling(DAmbitus.reqMallSign);

  readonly reqAmbitus = telling(DAmbitus.reqList);
  readonly reqProductDescription = telling(DAmbitus.reqDescription);
  readonly reqProductDetail = telling(DAmbitus.reqDetail);
  readonly reqSaveAddress = telling(DAmbitus.reqSaveAddress);
  readonly reqAddress = telling(DAmbitus.reqAddress);
  readonly delAddress = telling(DAmbitus.delAddress);
  readonly reqMallAmbitusSign = telling(DAmbitus.reqMallAmbitusSign);
  readonly reqAmbitusSignDetail = telling(DAmbitus.reqAmbitusSignDetail);
  readonly reqPay = telling(DAmbitus.reqPay);
  readonly reqCoupon = telling(DAmbitus.reqCoupon);
  readonly reqAvailablePoints = telling(DAmbitus.reqAvailablePoints);
  readonly reqDiscountPrice = telling(DAmbitus.reqDiscountPrice);

  /** The caller shows a failure. */
  readonly reqFeatherPay = DAmbitus.reqFeatherPay;
  /** The caller shows a failure. */
  readonly reqGoldPay = DAmbitus.reqGoldPay;

  /** A second tap on a channel must not open a second pay sheet. */
  private ordering = false;

  /** The caller shows a failure. */
  async reqCreateSign(...order: Parameters<typeof DAmbitus.reqCreateSign>) {
    const result = await DAmbitus.reqCreateSign(...order);
    if (result.ok) this.refreshGoldAndCoin();
    return result;
  }

  start(): void {
    FNative.startIAP();
    for (const receipt of unverifiedReceipts.list()) void this.verifyReceipt(receipt);
  }

  isSupport(): boolean {
    return DVersion.reaches(DVersion.mall_app);
  }

  refreshGoldAndCoin(): void {
    void LHttpAPI.getPlayerDetail_API();
  }

  /** The exchanges show their outcome, except a `ShopCode` shortage, which the caller answers with its own offer. */
  buyGold(coinId: number) {
    return this.exchange(DGold.buy(coinId), [ShopCode.shortOfCurrency]);
  }

  buyDiamond(diamondId: number) {
    return this.exchange(DDiamond.buy(diamondId), [ShopCode.shortOfCurrency]);
  }

  buyItem(productId: number) {
    return this.exchange(DItem.buy(productId), [ShopCode.shortOfCurrency, ShopCode.shortOfGold]);
  }

  /** A browser has no payment service, so nothing happens there. */
  buyIngots(ingotId: number): void {
    if (FNative.isIos) void this.appleBuyIngot(ingotId);
    if (!FNative.isAndroid) return;
    const pay = (channel: number) => {
      if (channel === IngotPayType.alipay) void this.zfbBuyIngot(ingotId, channel);
      if (channel === IngotPayType.weChat) void this.wxBuyIngot(ingotId, channel);
    };
    uicenter.show('PayChannel', UILayer.sceneTop, { data: pay });
  }

  closePayChannel(): void {
    uicenter.removeUI('PayChannel');
  }

  /** Without an order number the shell is delivering an earlier purchase by itself. */
  async onIPAPay(resultText: string, orderNo?: string): Promise<void> {
    const answer = readAppleAnswer(resultText);
    if (!answer.paid) return say(answer.msg);
    uicenter.lock(true);
    const result = await this.verifyReceipt({ receiptData: answer.proof, orderNo });
    uicenter.lock(false);
    if (!result.ok && orderNo) tellFailure(result, result.reply?.msg || PAY_FAILED);
  }

  async zfbBuyIngot(ingotId: number, channel: IngotPayType): Promise<void> {
    const order = await this.order(ingotId, channel);
    if (!order?.orderString || !FNative.isAndroid) return;
    uicenter.lock(true);
    const answered = (resultText: string) => {
      void this.zfbPayNotifiy(resultText);
      uicenter.lock(false);
    };
    FNative.pay(answered, order.orderString, channel);
  }

  async zfbPayNotifiy(resultText: string): Promise<void> {
    const answer = readAlipayAnswer(resultText);
    return answer.paid ? this.zfbVerifyPay(answer.proof) : say(answer.msg);
  }

  async zfbVerifyPay(resultText: string): Promise<void> {
    if (await this.verify(DIngots.zfbVerifyPay(resultText))) this.closePayChannel();
  }

  async wxBuyIngot(ingotId: number, channel: IngotPayType): Promise<void> {
    const order = await this.order(ingotId, channel);
    if (!order?.orderString || !FNative.isAndroid) return;
    const answered = (resultText: string) => {
      const answer = readWeChatAnswer(resultText);
      if (answer.paid) void this.wxVerifyPay(order.orderNo);
      else say(answer.msg);
    };
    FNative.pay(answered, order.orderString, channel);
  }

  async wxVerifyPay(orderNo: string): Promise<void> {
    await this.verify(DIngots.wxVerifyPay(orderNo));
    this.closePayChannel();
  }

  private async appleBuyIngot(ingotId: number): Promise<void> {
    const order = await this.order(ingotId, IngotPayType.apple);
    if (order)
      FNative.pay((resultText) => void this.onIPAPay(resultText, order.orderNo), order.payId, IngotPayType.apple);
  }

  /** The money has been taken, so a receipt that the server does not accept is tried again at every login. */
  private async verifyReceipt(receipt: Receipt): Promise<HttpResult> {
    unverifiedReceipts.add(receipt);
    const result = await DIngots.appleVerify(receipt.receiptData, receipt.orderNo);
    if (result.ok) {
      unverifiedReceipts.remove(receipt);
      say(result.data);
      this.refreshGoldAndCoin();
    }
    return result;
  }

  private async order(ingotId: number, payType: IngotPayType): Promise<IngotOrder | undefined> {
    if (this.ordering) return undefined;
    this.ordering = true;
    const result = await telling(DIngots.buy(ingotId, payType)).finally(() => (this.ordering = false));
    if (!result.ok) Logger.error(this, 'ingot order failed', result.code, result.msg);
    return result.ok ? result.data : undefined;
  }

  private async verify(request: Promise<HttpResult>): Promise<boolean> {
    const result = await request;
    if (result.ok) {
      this.refreshGoldAndCoin();
      say(PAY_SUCCEEDED);
    } else tellFailure(result, PAY_FAILED);
    return result.ok;
  }

  private async exchange(request: Promise<HttpResult>, shortages: readonly number[]): Promise<HttpResult> {
    const result = await request;
    if (result.ok) {
      say(result.reply.msg);
      this.refreshGoldAndCoin();
    } else if (!shortages.includes(result.code)) tellFailure(result);
    return result;
  }
}

export const CMall = new CMallClass();
