/*
 * Shows the form for signing in with an account and a password, followed by the terms tick and the
 * channel row. Typing writes the two observable fields, and render hands them back to the inputs,
 * so what is seen and what is sent are the same values. The button and Enter in the password input
 * both end in onLoginClick, which checks the input and the terms before it calls LoginMgr. One
 * Agreement is shared by the tick, the channel row and that check.
 */
import { LockKeyhole, UserRound } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LoginMgr } from '#net/session/login.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { opens } from '#ui/opens.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Keyboard } from '#ui/widgets/keyboard.ts';
import { ChannelRow } from './channels.tsx';
import css from './login.module.css';
import { loginTerms, TermsTick } from './terms.tsx';

export class UIPwdLogin extends QuietScreen {
  @observable private account = '';
  @observable private password = '';
  private readonly terms = loginTerms();
  private readonly keyboard = new Keyboard();

  override onLoadCompleted(): void {
    // Each load starts with empty fields, so a password typed before does not come back.
    this.account = '';
    this.password = '';
    this.keyboard.attach(this);
  }

  private onLoginClick(): void {
    // Enter gets here even while the button is disabled, so the empty cases are checked again. The
    // order picks a single message: with both fields empty, only the one about the account
    // appears.
    if (!this.account) uicenter.createWaitBox('请先输入账号');
    else if (!this.password) uicenter.createWaitBox('请输入密码');
    else if (this.terms.check()) void LoginMgr.userAndpwdLogin(this.account, this.password);
  }

  render() {
    // The account is trimmed at each input, so " 138 " is held as "138"; the password is held
    // exactly as typed, spaces included.
    const { account, password } = this;
    return (
      <Page tone="teal" title="账号密码登录" bodyClass={css.body}>
        <div class={css.brand}>枰澜</div>
        <Card class={css.form}>
          <Field
            name="input_phone"
            label="账号"
            placeholder="请输入手机号或账号"
            icon={UserRound}
            autoComplete="username"
            value={account}
            onInput={(text) => (this.account = text.trim())}
            {...this.keyboard.wants('ascii')}
          />
          <Field
            name="input_pwd"
            label="密码"
            placeholder="请输入密码"
            icon={LockKeyhole}
            type="password"
            autoComplete="current-password"
            value={password}
            onInput={(text) => (this.password = text)}
            onEnter={() => this.onLoginClick()}
            {...this.keyboard.wants('ascii')}
          />
          <Button
            name="button_login"
            class={css.submit}
            block
            disabled={!account || !password}
            onTap={() => this.onLoginClick()}
          >
            登录
          </Button>
          <div class={css.links}>
            <Button name="label_code_login" variant="link" onTap={() => this.close()}>
              手机号码快捷登录
            </Button>
            <Button name="label_forget_pwd" variant="link" onTap={opens('FindPwd')}>
              忘记密码
            </Button>
          </div>
        </Card>
        <TermsTick of={this.terms} boxName="box_rule" />
        <ChannelRow terms={this.terms} />
        <div class={css.filing} />
      </Page>
    );
  }
}
