/*
 * Holds the dialog that withdraws partner income and the one that lists reward tiers. Each key in
 * the amount field passes through tidyAmount before it is stored, so the field shows the corrected
 * text. Submitting sends the amount, then switches the dialog to its confirmation and tells the
 * opener through the callback. Both dialogs draw from the data they were opened with.
 */
import { Check } from 'lucide-preact';
import { getNumFromCnnum } from '#core/text/numerals.ts';
import { observable } from '#engine/observable.ts';
import { settling } from '#net/http/failure.ts';
import type { RewardTier } from '#protocol/replies/partners.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../wallet.module.css';
import { DPromotionInfo, DPromotionWithdraw } from './requests.ts';

export interface DPromotionWithdrawalData {
  /** The most that can be withdrawn. */
  incomeNum: number;
  /**
   * Called once the request has succeeded, while the dialog is still open with its confirmation.
   */
  callback: (amount: number) => unknown;
}

/** The amount field after a key. A text that ends in "." or "0" stays, so that "1." and "1.0" can be continued. */
export function tidyAmount(typed: string, most: number): string {
  // A lone point has no number to continue from, so it is dropped.
  if (typed === '.') return '';
  // Removes the last character if it made a second point or a third decimal: "12.345" becomes
  // "12.34". This relies on being called after every key, so that only the newest character can be
  // wrong.
  const text = /\..*\.|\.\d{3}/.test(typed) ? typed.slice(0, -1) : typed;
  const amount = Number.parseFloat(text);
  // Other text is rewritten from its number, which drops leading zeros ("05" becomes "5") and
  // applies the limit ("25" with 20.5 at most becomes "20.5"). An emptied field parses to NaN and
  // stays empty.
  return /[.0]$/.test(text) || Number.isNaN(amount) ? text : String(Math.min(amount, most));
}

export class UIPromotionWithdrawal extends QuietScreen<DPromotionWithdrawalData> {
  /** A new record at each key, so that the field is redrawn also when the key is dropped. */
  @observable private amount = { text: '' };
  /**
   * Swaps the field for the confirmation and takes the submit button away, so one opening makes at
   * most one successful withdrawal.
   */
  @observable private done = false;

  /** An application holds its amount at once. */
  private readonly apply = settling(DPromotionWithdraw.reqPromotionWithdraw, {
    // Judges from a fresh balance whether the amount was taken. If the dialog opened with 268.5
    // and the server now says 168.5, the withdrawal counts as made; if the balance is not lower,
    // the reply to this read is returned instead.
    readAgain: async () => {
      const partner = await DPromotionInfo.getPromotionInfo();
      const isHeld = partner.ok && Number(partner.data.withdrawable) < this.data.incomeNum;
      return isHeld ? { ok: true, answer: undefined } : partner;
    },
  });

  override onLoadCompleted(): void {
    this.amount = { text: '' };
    this.done = false;
  }

  private async submit(): Promise<void> {
    const amount = Number.parseFloat(this.amount.text);
    // Stops both NaN, from an empty field, and zero, from texts such as "0" or "0.0" that
    // tidyAmount lets stand.
    if (!amount) return uicenter.createWaitBox('请输入可提现金额');
    // On failure the typed amount stays in place for another try.
    if (!(await this.busy(this.apply(amount))).ok) return;
    this.done = true;
    this.data.callback(amount);
  }

  render() {
    const { incomeNum } = this.data;
    const close = () => this.close();
    const submit = (
      <Button name="btn_submit" onTap={() => this.oneAtATime(() => this.submit())}>
        申请提现
      </Button>
    );
    return (
      <Dialog title="提现到我的钱包" onClose={close} onTapOutside={close} actions={!this.done && submit}>
        {this.done ? (
          <Column name="box_success" align="center" gap={20}>
            <span class={css.seal}>
              <Check size={72} aria-hidden />
            </span>
            <Text size="l" bold>
              提现申请已提交
            </Text>
            <Text tone="soft">审核通过后将转入我的钱包</Text>
          </Column>
        ) : (
          <Field
            name="input_amount"
            label="提现金额"
            captioned
            boxed
            inputMode="decimal"
            allow={/[\d.]/}
            placeholder={String(incomeNum)}
            suffix="元"
            value={this.amount.text}
            onInput={(typed) => (this.amount = { text: tidyAmount(typed, incomeNum) })}
          />
        )}
      </Dialog>
    );
  }
}

/**
 * unitAmount is printed as a percentage: a tier from 1 to 20 with unitAmount 10 reads 1~20 and
 * 10%.
 */
export class UIPromotionProportion extends QuietScreen<readonly RewardTier[]> {
  render() {
    return (
      <Dialog title="奖励比例" onClose={() => this.close()}>
        <Column name="label_tiers" gap={20}>
          {this.data.map(({ level, startNum, endNum, unitAmount }, index) => (
            <Text key={index} size="l">
              {`第${getNumFromCnnum(level)}阶梯：${startNum}~${endNum} 奖励：${unitAmount}%`}
            </Text>
          ))}
        </Column>
      </Dialog>
    );
  }
}
