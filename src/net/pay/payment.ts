import { stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { Countdown, type TimeSource, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { EPayment, type MoneyChannel, PAY_CHANNELS } from '#protocol/pay.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { UILayer } from '#ui/layers.ts';
import { phoneOnly } from '#ui/phone-only.ts';
import { uicenter } from '#ui/uicenter.ts';
import { readAlipayAnswer, readWeChatAnswer, type Unpaid } from './answers.ts';

/** How long a shell may take to answer once the app is in front again. */
const ANSWER_MS = 3000;

export function tellOrderTimedOut(callback: () => unknown): void {
  uicenter.show('UIDialogConfirm', UILayer.dialog, { data: { content: '订单已超时，请重新下单', callback } });
}

/** The signed order for the shell, and the channel if the server has named one. */
export interface PayTicket {
  orderString?: string;
  channel?: MoneyChannel;
}

/** `unconfirmed`: the server's word is still missing, so the next `pay` only asks for it again. */
export type Confirmation = 'paid' | 'unconfirmed' | 'failed';

export type PayOutcome = Confirmation | Unpaid;

export interface PaymentTerms {
  /** Both by default. */
  channels?: readonly MoneyChannel[];
  /** Chosen at the start. Without it the player has to choose. */
  channel?: MoneyChannel;
  /** Any HTTP reply with an `orderString` fits. It tells of its own failure. */
  request(channel: MoneyChannel): Promise<{ ok: true; data: PayTicket | null | undefined } | { ok: false } | undefined>;
  /** Asks the server after a paid answer. Without it the answer alone counts. */
  confirm?(proof: string, channel: MoneyChannel): Promise<Confirmation>;
  /** By wall time, unless it has a clock. It never ends for an order that has been paid. */
  deadline?: { ms: number; clock?: TimeSource; onEnd(): void };
  /** Once the owner's showing has ended only `paid` is reported, with `late` set: the screen may show another order. */
  onOutcome(outcome: PayOutcome, late: boolean): void;
}

/** One order's way through Alipay or WeChat Pay. A screen makes a new one at each showing. */
export class Payment {
  @observable channel: MoneyChannel | undefined;
  /** From the tap until the outcome, however long the player stays in the payment app. */
  @observable paying = false;
  @observable paid = false;
  readonly channels: readonly MoneyChannel[];
  private readonly countdown: Countdown;
  /** The paid answer, while the server has not confirmed it. */
  private held: { proof: string; channel: MoneyChannel } | undefined;
  private late = false;
  private awaitsShell = false;

  constructor(
    private readonly owner: Owner,
    private readonly terms: PaymentTerms,
  ) {
    this.channels = terms.channels ?? PAY_CHANNELS;
    this.channel = terms.channel;
    this.countdown = new Countdown(owner, terms.deadline?.clock ?? wallTime);
    owner.onRelease(() => (this.late = true));
    owner.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => owner.after(ANSWER_MS, this.forgetShell));
    if (terms.deadline) this.lapseIn(terms.deadline.ms);
  }

  /** Sets another end for an order with a deadline. */
  lapseIn(ms: number): void {
    const { deadline } = this.terms;
    if (deadline && !this.paid) this.countdown.start(ms / 1000, () => this.held || deadline.onEnd());
  }

  get secondsLeft(): number {
    return this.countdown.secondsLeft;
  }

  /** The pay button. A browser sends the request too, and then says that only a phone can pay. */
  async pay(): Promise<void> {
    if (this.paying || this.paid) return;
    if (this.held) return this.confirm(this.held.proof, this.held.channel);
    const chosen = this.channel;
    if (chosen === undefined) return uicenter.createWaitBox('请选择支付方式！');
    this.paying = true;
    const request = uiloading.hearOut(this.terms.request(chosen));
    const reply = await uicenter.lockWhile(this.owner, request).finally(() => (this.paying = false));
    const { orderString, channel = chosen } = (reply?.ok && reply.data) || {};
    if (!orderString) return;
    phoneOnly(() => {
      this.paying = true;
      this.awaitsShell = true;
      FNative.pay((text) => void this.takeAnswer(text, channel), orderString, channel);
    });
  }

  /** The shell's answer. Public for the shells that also announce it by an event. */
  async takeAnswer(text: string, channel: MoneyChannel = this.channel ?? EPayment.ALIPAY): Promise<void> {
    this.awaitsShell = false;
    this.owner.clearTimer(this.forgetShell);
    if (this.paid || this.held) return;
    const answer = channel === EPayment.ALIPAY ? readAlipayAnswer(text) : readWeChatAnswer(text);
    return answer.paid ? this.confirm(answer.proof, channel) : this.finish(answer.why);
  }

  /** For an order that has been paid without the shell: stops the deadline and reports it. */
  settle(): void {
    if (!this.paid) this.finish('paid');
  }

  /** A payment app may be left for good without an answer; one that still comes counts. */
  private readonly forgetShell = (): void => {
    if (this.awaitsShell) this.paying = false;
    this.awaitsShell = false;
  };

  private async confirm(proof: string, channel: MoneyChannel): Promise<void> {
    this.held = { proof, channel };
    this.paying = true;
    let confirmation: Confirmation = 'unconfirmed';
    try {
      confirmation = (await this.terms.confirm?.(proof, channel)) ?? 'paid';
    } finally {
      if (confirmation !== 'unconfirmed') this.held = undefined;
      this.finish(confirmation);
    }
  }

  private finish(outcome: PayOutcome): void {
    this.paying = false;
    this.paid = outcome === 'paid';
    if (this.paid) this.countdown.stopTimer();
    if (this.paid || !this.late) this.terms.onOutcome(outcome, this.late);
  }
}
