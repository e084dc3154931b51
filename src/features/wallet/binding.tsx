/*
 * Binds the Alipay account used for withdrawals, either through Alipay's own authorisation or from
 * a typed account and payee name. Both ways send through a function made by `binding`, which can
 * consult the wallet when an answer is lost, and end in `bound`, which updates DUser and opens the
 * result screen. An account is held as a login id or as a user id, and a new binding empties the
 * other one.
 */
import { ShieldCheck, Wallet } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { isRecord } from '#core/util/objects.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settlingForm, tellFailure, telling } from '#net/http/failure.ts';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { phoneOnly } from '#ui/phone-only.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { refreshWallet } from './requests.ts';
import css from './wallet.module.css';

/** One of the two is empty. */
type Account = Pick<typeof DUser, 'alipayLoginId' | 'alipayUserId'>;

/**
 * DUser is written before the result screen opens, because that screen reads the account from it
 * while drawing. Assigning both fields together keeps an id from an earlier binding from remaining
 * beside the new one.
 */
function bound(from: Screen, account: Account): void {
  Object.assign(DUser, account);
  uicenter.createWaitBox('绑定成功!');
  uicenter.show('WalletBindScene', UILayer.sceneTop);
  from.close();
}

const binding = (otherwise: string) =>
  settlingForm(LHttpAPI.saveAliapy, {
    // `otherwise` is shown when the refusal has no message or an empty one.
    refused: (refusal) => tellFailure(refusal, refusal.reply?.msg || otherwise),
    // Compares whichever id was sent: the user id if there is one, otherwise the login id. The
    // payee's name takes no part in the check.
    readAgain: async (account, userId, _payee?) =>
      arrivedIf(await refreshWallet(), () =>
        userId ? DUser.alipayUserId === userId : DUser.alipayLoginId === account,
      ),
  });

/** The pairs of Alipay's answer; nothing when there is no answer that can be read. */
function grantOf(answer: string): string | undefined {
  // Unreadable text and JSON that is not a record both give undefined, which the caller reports as
  // a failed authorisation. A record without `result` gives an empty string instead.
  try {
    const parsed: unknown = JSON.parse(answer);
    return isRecord(parsed) ? String(parsed.result ?? '') : undefined;
  } catch {
    return undefined;
  }
}

export class UIWalletBindAlipay extends QuietScreen {
  private readonly bind = binding('绑定失败!');

  /**
   * Stops with a request to update unless the app has a version name and reaches wallet_app. The
   * signed request is fetched before Alipay is asked, since askAlipay has to hand it over.
   */
  private async authorise(): Promise<void> {
    if (!DVersion.app_version_name || !DVersion.reaches(DVersion.wallet_app))
      return uicenter.createWaitBox('请更新最新版本体验');
    const reply = await this.busy(telling(LHttpAPI.getAlipayMessage()));
    if (reply.ok) phoneOnly(() => void this.askAlipay(reply.data));
  }

  private async askAlipay(request: string): Promise<void> {
    // The native call answers through a callback, so it is wrapped in a promise that can be
    // awaited.
    const grant = grantOf(await this.own(new Promise<string>((done) => FNative.alipayAuth(done, request))));
    if (grant === undefined) return uicenter.createWaitBox('授权失败');
    // The key must stand at the start or after an &, so a longer key that merely ends in user_id
    // does not match. Characters such as a quote are skipped before the digits, but never past the
    // next &: a=1&user_id="12345" gives 12345.
    const alipayUserId = /(?:^|&)user_id=[^&\d]*(\d+)/.exec(grant)?.[1];
    // A readable answer without a user id, such as one with an empty result, ends here with no
    // message.
    if (!alipayUserId) return;
    const reply = await this.busy(this.bind(undefined, alipayUserId));
    if (reply.ok) bound(this, { alipayUserId, alipayLoginId: '' });
  }

  render() {
    return (
      <Dialog title="绑定支付宝" onClose={() => this.close()}>
        <Column align="center" gap={24}>
          <span class={cx(css.seal, css.alipay)}>
            <Wallet size={64} aria-hidden />
          </span>
          <Text tone="soft" center>
            请绑定本人实名的支付宝账户，用于提现
          </Text>
          <Button name="btn_authorise" block onTap={() => this.oneAtATime(() => this.authorise())}>
            支付宝授权绑定
          </Button>
          <Button name="btn_input" variant="secondary" block onTap={() => this.closeAfter(opens('WalletInputAlipay'))}>
            手动输入账户
          </Button>
        </Column>
      </Dialog>
    );
  }
}

export class UIWalletInputAlipay extends QuietScreen {
  @observable private account = '';
  @observable private payee = '';
  private readonly save = binding('绑定失败');

  override onLoadCompleted(): void {
    // Clears whatever was typed during an earlier opening.
    this.account = this.payee = '';
  }

  private async bind(): Promise<void> {
    // Both values are copied first because the fields are emptied before the request goes out.
    // After a refusal the player therefore starts with blank fields.
    const { account, payee } = this;
    this.account = this.payee = '';
    const reply = await this.busy(this.save(account, undefined, payee));
    if (reply.ok) bound(this, { alipayLoginId: account, alipayUserId: '' });
  }

  render() {
    return (
      <Page title="输入提现账户">
        <Card>
          <Field
            name="input_account"
            label="支付宝账户"
            placeholder="手机号或邮箱"
            captioned
            value={this.account}
            onInput={(text) => (this.account = text)}
          />
          <Field
            name="input_name"
            label="收款人姓名"
            placeholder="须与实名认证一致"
            captioned
            value={this.payee}
            onInput={(text) => (this.payee = text)}
          />
        </Card>
        <Button name="btn_bind" onTap={() => this.oneAtATime(() => this.bind())}>
          绑定
        </Button>
      </Page>
    );
  }
}

export class UIWalletBindScene extends QuietScreen {
  render() {
    // An account bound by authorisation has an empty login id, so the screen can only say that it
    // is bound.
    const { alipayLoginId } = DUser;
    return (
      <Page title="支付宝绑定">
        <Outcome icon={ShieldCheck} title="我的支付宝">
          <Text name="label_account">{alipayLoginId ? `已绑定支付宝账户: ${alipayLoginId}` : '已绑定'}</Text>
        </Outcome>
        <Button name="btn_bind" variant="secondary" onTap={opens('WalletBindAlipay')}>
          绑定其他账户
        </Button>
      </Page>
    );
  }
}
