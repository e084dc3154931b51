/*
 * Leads a player from choosing gobang certificates, through the delivery address, to paying for
 * the order. Each screen opens the next and passes on what it needs: the choice becomes `org`,
 * submitting the address creates the order, and the payment screen works with that order's id. The
 * earlier screens stay open underneath, so going back is possible until the payment succeeds,
 * which closes them by name.
 */
import { Award, CircleCheck, CircleX, Medal, Smartphone, UserRound } from 'lucide-preact';
import { DCache } from '#core/storage/cache.ts';
import { asText } from '#core/util/objects.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { Payment, tellOrderTimedOut } from '#net/pay/payment.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import { BOTH_CERTIFICATES, CertificateGoBangType, type ExamGame } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { EPayment } from '#protocol/pay.ts';
import { Button } from '#ui/kit/button.tsx';
import { CheckBox } from '#ui/kit/choice.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChannelChoice, TimeLeft } from '#ui/widgets/order.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { RegionChoice, RegionField } from '#ui/widgets/region-field.tsx';
import { DApplyCertificateMsg, DApplyCertificatePay } from '../services/shared.ts';
import css from './certificates.module.css';

const { hz, cn } = CertificateGoBangType;
/**
 * Names the stored address on the phone. Under another key, addresses that were saved before would
 * no longer be found.
 */
const DELIVERY_KEY = 'applyCertificateInformation';

/**
 * Also read by the list of applications. It is partial because `org` is a plain number there, so a
 * lookup may find nothing.
 */
export const PAPER_NAMES: Partial<Record<number, string>> = {
  [hz]: '智力运动技术\n等级证书',
  [cn]: '中国五子棋\n级位证书',
  [BOTH_CERTIFICATES]: '智力运动技术等级证书+\n中国五子棋级位证书',
};

export interface ApplyCertificateData {
  certificateList: { rank: number };
  gametype: GameKind.gobang;
}

/** Gobang has two paper certificates, of which the player takes one or both. */
export class UIApplyCertificate extends Screen<ApplyCertificateData> {
  @observable private chosen: readonly CertificateGoBangType[] = [];

  /**
   * Both are ticked at first, so a player who changes nothing applies for the two together.
   */
  override onLoadCompleted(): void {
    this.chosen = [hz, cn];
  }

  /**
   * Turns the ticks into one value: two ticks give `BOTH_CERTIFICATES`, one gives its own type,
   * and none gives undefined, which keeps the player here with a message.
   */
  private goOn(): void {
    const org = this.chosen.length > 1 ? BOTH_CERTIFICATES : this.chosen[0];
    const { rank } = this.data.certificateList;
    // Compared with undefined and not tested for truth, so that a type whose value is 0 would
    // still count as chosen.
    if (org === undefined) uicenter.createWaitBox('请选择证书');
    else uicenter.show('ApplyInformation', UILayer.sceneTop, { data: { org, rank, gameType: GameKind.gobang } });
  }

  private choice(type: CertificateGoBangType) {
    const Icon = type === hz ? Medal : Award;
    // Builds a new array each time so that the observable field is set. The order follows the
    // ticking, which does no harm: `goOn` reads the first entry only when it is alone.
    const toggle = (on: boolean) =>
      (this.chosen = on ? [...this.chosen, type] : this.chosen.filter((each) => each !== type));
    return (
      <CheckBox
        name={type === hz ? 'cb_hz' : 'cb_cn'}
        class={css.choice}
        checked={this.chosen.includes(type)}
        onChange={toggle}
      >
        <span class={css.cover} data-type={type}>
          <Icon size={88} strokeWidth={1.3} aria-hidden />
        </span>
        {PAPER_NAMES[type]}
      </CheckBox>
    );
  }

  render() {
    const footer = (
      <Button name="btn_pay" onTap={() => this.goOn()}>
        下一步
      </Button>
    );
    return (
      <Page title="申请纸质证书" footer={footer}>
        <Text tone="soft">请选择要办理的证书，可以多选。</Text>
        {this.choice(hz)}
        {this.choice(cn)}
      </Page>
    );
  }
}

export interface ApplyInformationData {
  gameType: ExamGame;
  /**
   * Either a single certificate type or `BOTH_CERTIFICATES`.
   */
  org: number;
  rank: number;
}

/** Where the paper goes. The phone remembers it, and each submit makes a new order. */
export class UIApplyInformation extends Screen<ApplyInformationData> {
  @observable private fullName = '';
  @observable private phone = '';
  @observable private address = '';
  /**
   * Holds the province, city and district. It is read as indices for storing and as names for the
   * order.
   */
  private readonly region = new RegionChoice();

  /**
   * The form is blanked first, so that it is usable while the phone's storage is still being read.
   */
  override onLoadCompleted(): void {
    this.fill('');
    void this.recall();
  }

  /**
   * Without a stored text the blank form stays as it is.
   */
  private async recall(): Promise<void> {
    const text = await this.own(DCache.readNativeData(DELIVERY_KEY));
    if (text) this.fill(text);
  }

  /**
   * Serves both the blank and the remembered form. An empty or unreadable text gives no fields, so
   * the indices reach `reset` as NaN, which it has to accept as no choice.
   */
  private fill(text: string): void {
    const { name, phone, address, provinceIdx, cityIndex, blockIndex } = parseJsonObject(text) ?? {};
    this.fullName = asText(name);
    this.phone = asText(phone);
    this.address = asText(address);
    void this.region.reset([Number(provinceIdx), Number(cityIndex), Number(blockIndex)]);
  }

  /**
   * Checks the fields, waits for the region, remembers the address, and then makes the order. The
   * payment screen opens only when the reply holds one.
   */
  private async submit(): Promise<void> {
    const { fullName: name, phone, address, region } = this;
    // The first gap wins: with both name and phone empty, only the name is asked for.
    const complaint = (!name && '请输入姓名') || (!phone && '请输入联系方式') || (!address && '请输入地址');
    if (complaint) return uicenter.createWaitBox(complaint);
    // The indices and names below are read after this wait, as they depend on the loaded region
    // lists. The text fields were taken before it, so later typing does not change this order.
    if (!(await this.busy(region.isLoaded()))) return;
    const [provinceIdx, cityIndex, blockIndex] = region.indices;
    // Saved before the order is requested, so the address is kept even if that request fails. The
    // region is stored as positions, which `fill` passes back to `reset`.
    DCache.setNativeDataByString(
      DELIVERY_KEY,
      JSON.stringify({ name, phone, address, provinceIdx, cityIndex, blockIndex }),
    );

    const { org, rank, gameType: type } = this.data;
    // Region and street travel as one text: the names 甲, 乙, 丙 with the address 1号 become 甲-乙-丙-1号.
    const whole = [...region.names, address].join('-');
    const reply = await this.busy(DApplyCertificateMsg.reqApplyCertifocateMsg(whole, phone, name, org, rank, type));
    // The form stays open and filled in, so the player can submit again.
    if (!reply.ok || !reply.data) return;
    const { order, expireTime } = reply.data;
    const data = { orderId: order.orderId, payAmount: order.payAmount, expireTime, type };
    uicenter.show('ApplyPay', UILayer.dialog, { data });
  }

  render() {
    // Every run of `submit` makes a new order, so the taps go through `oneAtATime` to keep a
    // double tap from ordering twice.
    const footer = (
      <Button name="btn_apply" onTap={() => this.oneAtATime(() => this.submit())}>
        提交订单
      </Button>
    );
    return (
      <Page title="邮寄信息" footer={footer}>
        <Card>
          <Field
            name="input_name"
            label="姓名"
            placeholder="收件人姓名"
            icon={UserRound}
            maxLength={12}
            value={this.fullName}
            onInput={(text) => (this.fullName = text)}
          />
          <Field
            name="input_phone"
            label="联系方式"
            placeholder="手机号码"
            icon={Smartphone}
            type="tel"
            allow={/\d/}
            maxLength={11}
            value={this.phone}
            onInput={(text) => (this.phone = text)}
          />
        </Card>
        <Card title="收件地址">
          <Column gap={20}>
            <RegionField region={this.region} />
            <Field
              name="input_address"
              label="详细地址"
              placeholder="街道、门牌号"
              rows={3}
              maxLength={100}
              value={this.address}
              onInput={(text) => (this.address = text)}
            />
          </Column>
        </Card>
      </Page>
    );
  }
}

export interface ApplyPayData {
  orderId: Id;
  payAmount: number;
  /** Milliseconds left to pay. */
  expireTime?: number;
  type: ExamGame;
}

/**
 * Pays for one order that already exists. `stage` selects the body and the footer together: the
 * bill with its channels, or one of two outcomes.
 */
export class UIApplyPay extends Screen<ApplyPayData> {
  @observable private payment: Payment | undefined = undefined;
  @observable private stage: 'choice' | 'paid' | 'failed' = 'choice';

  /**
   * Without an `expireTime` the payment gets a deadline of 0 ms.
   */
  override onLoadCompleted({ orderId, expireTime = 0 }: ApplyPayData): void {
    this.stage = 'choice';
    // Made on loading, because it needs the order id. Until then `payment` is undefined, which is
    // why the rendering tests for it.
    this.payment = new Payment(this, {
      channel: EPayment.ALIPAY,
      request: (channel) => telling(DApplyCertificatePay.reqAppPay(String(orderId), channel)),
      deadline: { ms: expireTime, onEnd: () => tellOrderTimedOut(() => this.close()) },
      // A late outcome leaves the stage as it is. Of the others, anything but 'paid' counts as
      // failed.
      onOutcome: (outcome, late) => {
        if (!late) this.stage = outcome === 'paid' ? 'paid' : 'failed';
      },
    });
  }

  /**
   * After a payment the screens beneath are closed too, so that the player does not return to a
   * form that would order again. From the other stages only this screen closes, and the address
   * form is there for a new order.
   */
  override onBackPress(): void {
    if (this.stage === 'paid') uicenter.closeIfOpen('ApplyInformation', 'ApplyCertificate', 'CertificateCom');
    this.close();
  }

  render() {
    const { payment, stage } = this;
    // The header and the footer button share the back press, so each of them clears the finished
    // screens after a payment.
    const back = () => this.onBackPress();
    const footer =
      stage === 'choice' ? (
        <Button name="btn_pay" onTap={() => payment?.pay()}>
          立即支付
        </Button>
      ) : (
        <Button name="btn_done" onTap={back}>
          返回
        </Button>
      );
    return (
      <Page title="支付订单" onBack={back} footer={footer}>
        {stage === 'choice' && payment && (
          <>
            <Column align="center" gap={12} class={css.bill}>
              <b data-name="label_money">{this.data.payAmount}元</b>
              <TimeLeft of={payment} caption="支付剩余时间 " />
            </Column>
            <Card title="支付方式">
              <ChannelChoice of={payment} />
            </Card>
          </>
        )}
        {stage === 'paid' && (
          <Outcome name="box_success" icon={CircleCheck} title="支付成功">
            证书正在办理，进度可在申请记录中查看。
          </Outcome>
        )}
        {stage === 'failed' && (
          <Outcome name="box_fail" icon={CircleX} tone="cinnabar" title="支付失败">
            订单尚未支付，请返回后重新下单。
          </Outcome>
        )}
      </Page>
    );
  }
}
