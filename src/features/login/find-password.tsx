import { Check } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { requestCode } from '#net/session/sms-code.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CodeCountdown, CodeField } from '#ui/widgets/code-field.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';

export class UIFindPwd extends Screen {
  @observable private account = '';
  @observable private code = '';
  @observable private password = '';
  private readonly countdown = new CodeCountdown(this);

  override onLoadCompleted(): void {
    this.account = '';
    this.code = '';
    this.password = '';
    this.countdown.reset();
  }

  private async onChangePwdClick(): Promise<void> {
    const { account, password, code } = this;
    if (password.length < 6 || password.length > 18) return uicenter.createWaitBox('请输入6-18位字符的新密码');
    const reply = await this.busy(LHttpAPI.forgetPassword_API(account, password, code));
    if (!reply.ok) return tellFailure(reply);
    uicenter.createWaitBox('新密码设置成功');
    // Only these two: while an account is being added, the running session's screens lie below.
    uicenter.show('CommitSuccess', UILayer.sceneTop, { remove: ['FindPwd', 'PasswordLogin'] });
  }

  render() {
    const { account, code, password } = this;
    return (
      <Page title="找回密码">
        <Card>
          <Column gap={0}>
            <Field
              name="input_account"
              label="账号"
              captioned
              placeholder="请输入您的账号"
              type="tel"
              autoComplete="username"
              value={account}
              onInput={(text) => (this.account = text.trim())}
            />
            <CodeField
              captioned
              value={code}
              onInput={(text) => (this.code = text)}
              countdown={this.countdown}
              onRequest={() => requestCode(this.countdown, account, account ? undefined : '请先输入账号')}
            />
            <Field
              name="input_newPwd"
              label="新密码"
              captioned
              placeholder="6-18位字符"
              type="password"
              autoComplete="new-password"
              value={password}
              onInput={(text) => (this.password = text)}
            />
          </Column>
          <Text size="s" tone="soft">
            账号为您注册过的手机号码
          </Text>
        </Card>
        <Button
          name="button_commit"
          block
          disabled={!account || !code || !password}
          onTap={() => this.onChangePwdClick()}
        >
          提交
        </Button>
      </Page>
    );
  }
}

export class UICommitSuccess extends Screen {
  /** Every way out leads to the password login. */
  override close(): void {
    uicenter.show('PasswordLogin', UILayer.sceneTop);
    super.close();
  }

  render() {
    return (
      <Page title="提交成功">
        <Outcome icon={Check} title="密码已重置">
          <Text tone="soft">找回密码成功，请用新的账号密码登陆。</Text>
        </Outcome>
        <Button name="button_login" block onTap={() => this.close()}>
          立即登录
        </Button>
      </Page>
    );
  }
}
