/*
 * Asks the player to confirm a withdrawal of the wallet bonus to Alipay, sends the request and
 * reports how it ended. A tap on the confirm button runs `withdraw`, which tells the opener
 * through `backFun`, stores the bonus from the reply and opens the result dialog. Refusals reach
 * `showRefusal` by two ways: the `refused` handler given to `settling`, and a reply whose code is
 * not `paidOut`. The result dialog is opened through `uicenter` and takes its texts and follow-up
 * action as data.
 */
import { Check, X } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { settling } from '#net/http/failure.ts';
import { DHallPlayerInfo } from '#net/session/real-name.ts';
import { CashCode } from '#protocol/replies/wallet.ts';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { refreshWallet, WalletCash } from './requests.ts';
import css from './wallet.module.css';

const SEE_RECORDS = '请在提现记录中查看结果';

export enum EConfirmType {
  failure = 0,
  success = 1,
}

export interface WalletConfirmData {
  /** Chooses the picture too. */
  type: EConfirmType;
  txt1: string;
  /** Shown only with a success. */
  txt2?: string;
  btnName: string;
  /** Runs after the button, but not the cross, has closed the dialog. */
  btnFun?: () => unknown;
}

function showResult(type: EConfirmType, txt1: string, btnFun?: () => unknown): void {
  uicenter.show('WalletConfirmTips', UILayer.sceneTop, { data: { type, txt1, btnName: '我知道了', btnFun } });
}

/**
 * A payee who differs from the verified person gets a system tip whose OK button opens the `Auth`
 * screen. Other codes get the failure dialog, and with `noRealName` its button also calls
 * `reqHallPlayerInfo`. An empty `msg` falls back to the general text, as a missing one does.
 */
function showRefusal(code: number | undefined, msg: string | undefined): void {
  if (code !== CashCode.otherPayee) {
    showResult(
      EConfirmType.failure,
      msg || '提现失败',
      code === CashCode.noRealName ? DHallPlayerInfo.reqHallPlayerInfo : undefined,
    );
    return;
  }
  uicenter.showSystemTip({
    tip: '提现失败！提现人与支付宝实名认证非同一人。',
    okTxt: '重新实名',
    cancelTxt: '取消',
    okCall: opens('Auth'),
  });
}

export class UIWalletWithdrawTips extends QuietScreen<{ backFun: () => unknown }> {
  /**
   * The handlers read `this.data` when they are called, not when this field is set up.
   */
  private readonly cash = settling(WalletCash.getCash, {
    readAgain: () => {
      this.data.backFun();
      return refreshWallet();
    },
    text: SEE_RECORDS,
    refused: ({ code, reply }) => showRefusal(code, reply?.msg),
  });

  private async withdraw(): Promise<void> {
    const reply = await this.busy(this.cash());
    if (!reply.ok) return;
    // The opener is told before the code is looked at, so it also hears of a reply that turns out
    // to be a refusal.
    this.data.backFun();
    // Without data neither success nor failure is known, so the player is sent to the withdrawal
    // records instead.
    if (!reply.data) return uicenter.createWaitBox(SEE_RECORDS);
    const { code, msg, bonus } = reply.data;
    if (code !== CashCode.paidOut) return showRefusal(code, msg);
    // The new bonus is the figure in the reply; nothing is subtracted here.
    DUser.bonus = bonus;
    showResult(EConfirmType.success, '提现成功');
  }

  render() {
    const { bonus, alipayLoginId } = DUser;
    const confirm = (
      <Button name="btn_confirm" onTap={() => this.oneAtATime(() => this.withdraw())}>
        确认提现
      </Button>
    );
    return (
      <Dialog title="提现" onClose={() => this.close()} actions={confirm}>
        <Column align="center" gap={8}>
          <Text name="label_amount" size="xl" tone="cinnabar" bold center>
            提现{bonus}元到支付宝
          </Text>
          <Text name="label_way" tone="soft">
            {alipayLoginId ? '快速提现至支付宝账户：' : '快速提现至已绑定支付宝'}
          </Text>
          <Text name="label_account" bold clip>
            {alipayLoginId}
          </Text>
          <Button name="btn_other" variant="link" small onTap={opens('WalletBindAlipay')}>
            使用其他支付宝账户
          </Button>
        </Column>
      </Dialog>
    );
  }
}

export class UIWalletConfirmTips extends QuietScreen<WalletConfirmData> {
  private confirm(): void {
    // Taken out before closing, so the action runs with the dialog already dismissed and can open
    // another screen.
    const { btnFun } = this.data;
    this.close();
    btnFun?.();
  }

  render() {
    const { type, txt1, txt2, btnName } = this.data;
    // Whatever is not a success gets the cross and the refused style, and its `txt2` is not drawn.
    const succeeded = type === EConfirmType.success;
    const Icon = succeeded ? Check : X;
    const button = (
      <Button name="btn_ok" onTap={() => this.confirm()}>
        {btnName}
      </Button>
    );
    return (
      <Dialog title="提示" onClose={() => this.close()} actions={button}>
        <Column align="center" gap={24}>
          <span class={cx(css.seal, !succeeded && css.refused)}>
            <Icon size={72} aria-hidden />
          </span>
          <Text name="label_result" size="l" bold center>
            {txt1}
          </Text>
          {succeeded && txt2 && <Text tone="soft">{txt2}</Text>}
        </Column>
      </Dialog>
    );
  }
}
