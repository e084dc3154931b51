import { ShieldCheck, Smartphone } from 'lucide-preact';
import { Build, DEnv, DVersion } from '#core/config/build.ts';
import { DNetCfg } from '#core/config/config.ts';
import { FNative, native } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { LoginMgr } from '#net/session/login.ts';
import { phoneLengthFault, requestCode } from '#net/session/sms-code.ts';
import { CSocket } from '#net/socket/socket.ts';
import { backPress } from '#ui/exit-guard.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CodeCountdown, CodeField } from '#ui/widgets/code-field.tsx';
import { Keyboard } from '#ui/widgets/keyboard.ts';
import { ChannelRow } from './channels.tsx';
import css from './login.module.css';
import { loginTerms, TermsTick } from './terms.tsx';

export interface LoginData {
  /** Opened over a running session, to add an account. */
  canBack: boolean;
}

const FILING_NUMBER: string = import.meta.env.VITE_FILING_NUMBER ?? '';
const PARTNER_LOGIN_DELAY_MS = 500;

export class UILogin extends QuietScreen<LoginData> {
  @observable private phone = '';
  @observable private code = '';
  private readonly terms = loginTerms();
  private readonly countdown = new CodeCountdown(this);
  private readonly keyboard = new Keyboard();

  override onLoadCompleted(): void {
    this.terms.agreed = false;
    this.countdown.reset();
    CSocket.pause = true;
    if (DVersion.checkIsVeku()) this.after(PARTNER_LOGIN_DELAY_MS, this.startPartnerLogin);
    else this.keyboard.attach(this);
  }

  override onDisable(): void {
    this.phone = '';
    this.code = '';
  }

  override onBackPress(): void {
    backPress();
  }

  /** The session below goes on, and no lobby opens that would wake its socket. */
  private goBack(): void {
    CSocket.pause = !LoginMgr.isLogin;
    this.close();
  }

  private startPartnerLogin(): void {
    uicenter.lock(true);
    FNative.showVekuLogin();
  }

  private get codeFault(): string | undefined {
    if (!this.code) return '请先输入验证码';
    return this.code.length > 6 ? '请输入正确的验证码' : undefined;
  }

  private onLoginClick(): void {
    const fault = phoneLengthFault(this.phone) ?? this.codeFault;
    if (fault) uicenter.createWaitBox(fault);
    else if (this.terms.check()) void LoginMgr.verifyCodeLogin(this.phone, this.code);
  }

  render() {
    if (DVersion.checkIsVeku()) return <Page tone="teal" />;
    const { canBack } = this.data;
    return (
      <Page tone="teal" title={canBack ? '添加账号' : undefined} onBack={() => this.goBack()} bodyClass={css.body}>
        <div class={css.corners}>
          <span data-name="label_version">res:{DVersion.getReleaseVersion() || '12345'}</span>
          {!canBack && DEnv.build !== Build.RELEASE && <UINetCfg />}
        </div>
        <div class={css.brand}>枰澜</div>
        {this.renderForm()}
        <TermsTick of={this.terms} boxName="panel_rule" />
        {!native.isInWeiXin && <ChannelRow terms={this.terms} />}
        <p class={css.filing}>{FILING_NUMBER}</p>
      </Page>
    );
  }

  private renderForm() {
    return (
      <Card class={css.form}>
        <h2>手机号快捷注册登录</h2>
        <p>未注册过的手机号码，验证后即完成注册</p>
        <Field
          name="input_phone"
          label="手机号"
          placeholder="请输入您的手机号"
          icon={Smartphone}
          type="tel"
          autoComplete="tel-national"
          value={this.phone}
          onInput={(text) => (this.phone = text.trim())}
          {...this.keyboard.wants('number_punctuation')}
        />
        <CodeField
          placeholder="验证码"
          icon={ShieldCheck}
          value={this.code}
          onInput={(text) => (this.code = text)}
          onEnter={() => this.onLoginClick()}
          countdown={this.countdown}
          onRequest={() => requestCode(this.countdown, this.phone, phoneLengthFault(this.phone))}
          {...this.keyboard.wants('number')}
        />
        <Button name="button_login" class={css.submit} block onTap={() => this.onLoginClick()}>
          登录
        </Button>
        <Button
          name="label_pwd_login"
          variant="link"
          block
          onTap={() => uicenter.show('PasswordLogin', UILayer.sceneTop)}
        >
          账号密码登录
        </Button>
      </Card>
    );
  }
}

/** The server-line picker of test builds. */
function UINetCfg() {
  return (
    <DropDown
      name="combo_line"
      label="服务器线路"
      class={css.lines}
      options={DNetCfg.cfgNames.map((name) => ({ value: name, label: name }))}
      value={DNetCfg.line}
      onChange={(name) => (DNetCfg.line = name)}
    />
  );
}
