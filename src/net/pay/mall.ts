/*
 * Offers the mall's requests and carries an ingot purchase from the order to the confirmed
 * payment. Some requests are wrapped so that a failure is shown to the player; others are passed
 * on as they are. For ingots, `order` gets an order from the server, the shell takes the payment,
 * its answer is read, and `verifyNow` has the server check the proof through `verifyReceipt`. Two
 * flags on the instance hold back a new order while another is being requested or a payment
 * verified. `start` sends the receipts kept from earlier once more.
 */
import { DVersion } from '#core/config/build.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { FTimer } from '#core/time/timer.ts';
import { asText } from '#core/util/objects.ts';
import { clock } from '#engine/clock.ts';
import { EPayment } from '#protocol/pay.ts';
import { type IngotOrder, IngotPayType, ShopCode } from '#protocol/replies/shop.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import type { HttpResult } from '../http/client.ts';
import { isMissing, isRefusal, settling, settlingForm, tellFailure, telling } from '../http/failure.ts';
import {
  PAY_FAILED,
  PAY_SUCCEEDED,
  PAY_UNCONFIRMED,
  readAlipayAnswer,
  readAppleAnswer,
  readWeChatAnswer,
} from './answers.ts';
import { reloadPlayer } from './balance.ts';
import { DAmbitus, DDiamond, DGold, DIngots, DItem } from './goods.ts';
import { type Receipt, unverifiedReceipts } from './receipts.ts';

const ASK_AGAIN_MS = 3000;

function say(text: string | undefined): void {
  if (text) uicenter.createWaitBox(text);
}

/** A new address may have become the default by itself. */
const holds = (address: object, record: object): boolean =>
  Object.entries(record).every(
    ([key, value]) => value === undefined || (key === 'acquiescence' && !value) || Reflect.get(address, key) === value,
  );

/**
 * A receipt without a channel falls through to the App Store check, the only one that is also
 * given the order number.
 */
function verify({ receiptData, orderNo, channel }: Receipt): Promise<HttpResult> {
  if (channel === EPayment.ALIPAY) return DIngots.zfbVerifyPay(receiptData);
  if (channel === EPayment.WX) return DIngots.wxVerifyPay(receiptData);
  return DIngots.appleVerify(receiptData, orderNo);
}

/** Buys and exchanges currencies. The player is told of a success only once the server has confirmed it. */
export class CMallClass {
  readonly reqGold = telling(DGold.reqList);
  readonly reqDiamond = telling(DDiamond.reqList);
  readonly reqIngots = telling(DIngots.reqList);
  /**
   * Callers name the filters first, while `DItem.reqList` takes the paging first: `reqItems(3)`
   * becomes `reqList(1, 20, 3, 0)`.
   */
  readonly reqItems = telling((propsType: number = 0, gameType: number = 0, page: number = 1, size: number = 20) =>
    DItem.reqList(page, size, propsType, gameType),
  );
  readonly reqMallSign = DAmbitus.reqMallSign;

  readonly reqAmbitus = DAmbitus.reqList;
  readonly reqProductDescription = telling(DAmbitus.reqDescription);
  readonly reqProductDetail = telling(DAmbitus.reqDetail);
  readonly reqSaveAddress = settlingForm(DAmbitus.reqSaveAddress, {
    readAgain: async (record) => {
      const reply = await DAmbitus.reqAddress();
      // Looks for an address that has the values just sent and hands back its id as the answer.
      // The comparison is strict, so 1 and '1' differ, and the first match in the list wins.
      // Without a match the list's own reply is returned.
      const saved = reply.ok && reply.data.list?.find((address) => holds(address, record));
      return saved ? { ok: true, answer: { id: saved.id } } : reply;
    },
  });
  readonly reqAddress = DAmbitus.reqAddress;
  readonly delAddress = telling(DAmbitus.delAddress);
  readonly reqMallAmbitusSign = DAmbitus.reqMallAmbitusSign;
  readonly reqAmbitusSignDetail = telling(DAmbitus.reqAmbitusSignDetail);
  readonly reqPay = telling(DAmbitus.reqPay);
  readonly reqCoupon = DAmbitus.reqCoupon;
  readonly reqAvailablePoints = telling(DAmbitus.reqAvailablePoints);
  readonly reqDiscountPrice = telling(DAmbitus.reqDiscountPrice);

  /** The caller shows a failure. */
  readonly reqFeatherPay = DAmbitus.reqFeatherPay;
  /** The caller shows a failure. */
  readonly reqGoldPay = DAmbitus.reqGoldPay;

  /** The exchanges show their outcome, except a `ShopCode` shortage, which the caller answers with its own offer. */
  readonly buyGold = this.exchange(DGold.buy, [ShopCode.shortOfCurrency]);
  readonly buyDiamond = this.exchange(DDiamond.buy, [ShopCode.shortOfCurrency]);
  /**
   * Items can fail for want of either of two currencies, so both codes are left to the caller
   * here.
   */
  readonly buyItem = this.exchange(DItem.buy, [ShopCode.shortOfCurrency, ShopCode.shortOfGold]);

  /** A second tap on a channel must not open a second pay sheet. */
  private ordering = false;
  /** Nor is anything sold while the server has still to confirm the last payment. */
  private verifying = false;

  /** The caller shows a failure. */
  async reqCreateSign(...order: Parameters<typeof DAmbitus.reqCreateSign>) {
    const result = await DAmbitus.reqCreateSign(...order);
    // A failed request or a reply without data leaves `expire` undefined, and then no timer
    // starts. Otherwise it is divided by 1000 for the timer, so 900000 becomes 900.
    const { expire } = (result.ok && result.data) || {};
    // What it has taken comes back if it lapses unpaid.
    if (expire) new FTimer().initTimer(expire / 1000, 0, 1000, undefined, () => uicenter.readAgain());
    return result;
  }

  start(): void {
    FNative.startIAP();
    // The receipts are sent side by side, without waiting. Each removal reads the stored list
    // anew, so the replies may come in any order. `verifying` stays unset, so these checks don't
    // hold up a new order.
    for (const receipt of unverifiedReceipts.list()) void this.verifyReceipt(receipt);
  }

  isSupport(): boolean {
    return DVersion.reaches(DVersion.mall_app);
  }

  refreshGoldAndCoin(): void {
    reloadPlayer();
  }

  /** A browser has no payment service, so nothing happens there. */
  buyIngots(ingotId: number): void {
    // iOS has no choice of channel, so the order starts at once and the method then ends at the
    // Android test.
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
    // Leaving out `channel` is what marks the receipt as the App Store's in `verify` and
    // `verifyReceipt`.
    const receipt = { receiptData: answer.proof, orderNo };
    // Only a purchase with an order number blocks new orders and gets the second attempt. One
    // delivered without it is checked once, and a refusal of it is not shown.
    const result = await uicenter.lockUntil(orderNo ? this.verifyNow(receipt) : this.verifyReceipt(receipt));
    if (orderNo && isRefusal(result)) say(result.reply?.msg || PAY_FAILED);
  }

  async zfbBuyIngot(ingotId: number, channel: IngotPayType): Promise<void> {
    const { orderString } = (await this.order(ingotId, channel)) ?? {};
    if (!orderString || !FNative.isAndroid) return;
    // The promise turns the shell's callback into something `lockUntil` can wait for. It settles
    // once, so a repeated callback changes nothing.
    const answer = new Promise<string>((resolve) => FNative.pay(resolve, orderString, channel));
    void this.zfbPayNotifiy(await uicenter.lockUntil(answer));
  }

  async zfbPayNotifiy(resultText: string): Promise<void> {
    const answer = readAlipayAnswer(resultText);
    return answer.paid ? this.zfbVerifyPay(answer.proof) : say(answer.msg);
  }

  async zfbVerifyPay(resultText: string): Promise<void> {
    const result = await this.verifyNow({ receiptData: resultText, channel: EPayment.ALIPAY });
    // A refusal leaves the channel choice open for another try. If no answer came, `verifyNow` has
    // already told the player and closed it.
    if (result.ok) this.closePayChannel();
    else if (isRefusal(result)) say(PAY_FAILED);
  }

  async wxBuyIngot(ingotId: number, channel: IngotPayType): Promise<void> {
    const order = await this.order(ingotId, channel);
    if (!order?.orderString || !FNative.isAndroid) return;
    const answered = (resultText: string) => {
      const answer = readWeChatAnswer(resultText);
      // WeChat's answer only decides between paid and unpaid here; the server is given the order
      // number as the proof.
      if (answer.paid) void this.wxVerifyPay(order.orderNo);
      else say(answer.msg);
    };
    FNative.pay(answered, order.orderString, channel);
  }

  async wxVerifyPay(orderNo: string): Promise<void> {
    const result = await this.verifyNow({ receiptData: orderNo, channel: EPayment.WX });
    if (isRefusal(result)) say(PAY_FAILED);
    this.closePayChannel();
  }

  private async appleBuyIngot(ingotId: number): Promise<void> {
    const order = await this.order(ingotId, IngotPayType.apple);
    // The order number travels along in the callback, so `onIPAPay` can tell this purchase from
    // one delivered later.
    if (order)
      FNative.pay((resultText) => void this.onIPAPay(resultText, order.orderNo), order.payId, IngotPayType.apple);
  }

  /**
   * The money has been taken, so a proof that the server has not answered is tried again at every login, and so is an
   * App Store receipt that it refuses.
   */
  private async verifyReceipt(receipt: Receipt): Promise<HttpResult> {
    const isApple = receipt.channel === undefined;
    // Stored before the request goes out, so the proof survives if the app is closed before the
    // server answers.
    unverifiedReceipts.add(receipt);
    const result = await verify(receipt);
    // Success removes any receipt, and a refusal removes one of Alipay or WeChat. A missing answer
    // keeps it whatever the channel.
    if (result.ok || (!isApple && isRefusal(result))) unverifiedReceipts.remove(receipt);
    if (result.ok) {
      say(isApple ? asText(result.data) : PAY_SUCCEEDED);
      reloadPlayer();
    }
    return result;
  }

  /** No answer is no failure: the player could pay a second time. So the server is asked once more. */
  private async verifyNow(receipt: Receipt): Promise<HttpResult> {
    // Stays set through both attempts and the pause of 3000 ms between them, so `order` returns
    // undefined all that time.
    this.verifying = true;
    try {
      const result = await this.verifyReceipt(receipt);
      if (!isMissing(result)) return result;
      say(PAY_UNCONFIRMED);
      this.closePayChannel();
      await new Promise<void>((resolve) => clock.once(ASK_AGAIN_MS, receipt, resolve));
      const second = await this.verifyReceipt(receipt);
      // The payment may have been credited although both answers were lost, so the balance is read
      // anyway. The receipt is still stored for the next `start`.
      if (isMissing(second)) reloadPlayer();
      return second;
    } finally {
      // Reset in `finally`, since a thrown error would otherwise block every later order on this
      // instance.
      this.verifying = false;
    }
  }

  private async order(ingotId: number, payType: IngotPayType): Promise<IngotOrder | undefined> {
    // The player is told why nothing happens during a verification; a second tap during an order
    // request is dropped silently.
    if (this.verifying) say(PAY_UNCONFIRMED);
    if (this.ordering || this.verifying) return undefined;
    this.ordering = true;
    // `telling` shows the failure, so callers only have to stop on undefined. The flag falls on a
    // rejection too.
    const result = await telling(DIngots.buy(ingotId, payType)).finally(() => (this.ordering = false));
    if (!result.ok) Logger.error(this, 'ingot order failed', result.code, result.msg);
    return result.ok ? result.data : undefined;
  }

  private exchange<Reply>(method: (id: number) => Promise<HttpResult<Reply>>, shortages: readonly number[]) {
    const buy = settling(method, {
      readAgain: () => LHttpAPI.getPlayerDetail_API(),
      text: '网络不稳定，请在账单中查看购买结果',
      // A listed shortage yields true and skips `tellFailure`. `shortOfGold` is therefore left to
      // the caller for `buyItem`, but shown here for `buyGold`.
      refused: (refusal) => shortages.includes(refusal.code) || tellFailure(refusal),
    });
    return async (id: number) => {
      const result = await buy(id);
      if (result.ok) {
        say(result.reply.msg);
        reloadPlayer();
      }
      // Returned on failure as well, because the caller needs the code to recognise a shortage.
      return result;
    };
  }
}

/**
 * Shared, because `ordering` and `verifying` only guard purchases made through the same instance.
 */
export const CMall = new CMallClass();
