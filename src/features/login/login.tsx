import { ShieldCheck, Smartphone } from 'lucide-preact';
import { createRef } from 'preact';
import { Build, DApp, DEnv, DVersion } from '#core/build.ts';
import { DNetCfg } from '#core/config.ts';
import { FNative, native } from '#core/native/native.ts';
import type { UIKeyBoardType, UserLoginChannel } from '#core/native/values.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { LoginMgr } from '#net/login.ts';
import { CSocket } from '#net/socket/socket.ts';
import { backPress } from '#ui/exit-guard.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { CheckBox, DropDown } from '#ui/kit/choice.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { fAnimation } from '#ui/shake.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CodeCountdown } from '#ui/widgets/code-countdown.ts';
import { ChannelRow } from './channels.tsx';
import css from './login.module.css';

export interface LoginData {
  /** Opened over a running session, to add an account. */
  canBack: boolean;
}

const FILING_NUMBER: string = import.meta.env.VITE_FILING_NUMBER ?? '';
const PARTNER_LOGIN_DELAY_MS = 500;

export class UILogin extends Screen<LoginData> {
  @observable private phone = '';
  @observable private code = '';
  @observable private agreed = false;
  private readonly countdown = new CodeCountdown(this);
  private readonly rulePanel = createRef<HTMLDivElement>();
  /** What the focused input wants. */
  private keyboard: UIKeyBoardType | undefined;

  override onLoadCompleted(): void {
    this.agreed = false;
    CSocket.pause = true;
    if (DVersion.checkIsVeku()) this.after(PARTNER_LOGIN_DELAY_MS, this.startPartnerLogin);
    else this.listen(native, 'keyboardEvent', () => this.keyboard && FNative.setKeyBoardType(this.keyboard));
  }

  override onDisable(): void {
    this.phone = '';
    this.code = '';
  }

  override bgmType(): BgmType {
    return BgmType.no;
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

  private get phoneFault(): string | undefined {
    if (!this.phone) return '请先输入手机号';
    return this.phone.length === 11 ? undefined : '请输入正确的手机号';
  }

  private get codeFault(): string | undefined {
    if (!this.code) return '请先输入验证码';
    return this.code.length > 6 ? '请输入正确的验证码' : undefined;
  }

  private checkAgreed(): boolean {
    if (!this.agreed) {
      fAnimation.exe(this.rulePanel.current);
      uicenter.createWaitBox('请查看并同意用户协议与隐私政策!');
    }
    return this.agreed;
  }

  private async onGetAuthCodeClick(): Promise<void> {
    if (this.phoneFault) return uicenter.createWaitBox(this.phoneFault);
    const sent = await this.busy(LHttpAPI.sendCode_APi(this.phone));
    if (sent.ok) this.countdown.start();
    else uicenter.createWaitBox(sent.msg);
  }

  private onLoginClick(): void {
    const fault = this.phoneFault ?? this.codeFault;
    if (fault) uicenter.createWaitBox(fault);
    else if (this.checkAgreed()) void LoginMgr.verifyCodeLogin(this.phone, this.code);
  }

  private onChannelLoginClick(channel: UserLoginChannel): void {
    if (!this.checkAgreed()) return;
    if (FNative.isMobile) FNative.channelLogin(channel);
    else uicenter.createWaitBox('此功能只有在移动设备上开放');
  }

  private typing(keyboard: UIKeyBoardType) {
    return { onFocus: () => (this.keyboard = keyboard), onBlur: () => (this.keyboard = undefined) };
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
        <div class={css.rule} data-name="panel_rule" ref={this.rulePanel}>
          <CheckBox name="checkbox_rule" checked={this.agreed} onChange={(agreed) => (this.agreed = agreed)}>
            我已详细阅读并同意
          </CheckBox>
          <Tap name="label_user_rule" class={css.link} onTap={() => FNative.openWeb(DApp.urlAgreement)}>
            用户服务协议
          </Tap>
          和
          <Tap name="label_privacy" class={css.link} onTap={() => FNative.openWeb(DApp.urlPrivacypolicy)}>
            隐私政策
          </Tap>
        </div>
        <ChannelRow onChoose={(channel) => this.onChannelLoginClick(channel)} />
        <p class={css.filing}>{FILING_NUMBER}</p>
      </Page>
    );
  }

  private renderForm() {
    const { running, label } = this.countdown;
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
          {...this.typing('number_punctuation')}
        />
        <Field
          name="input_code"
          label="验证码"
          placeholder="验证码"
          icon={ShieldCheck}
          inputMode="numeric"
          autoComplete="one-time-code"
          value={this.code}
          onInput={(text) => (this.code = text.trim())}
          onEnter={() => this.onLoginClick()}
          {...this.typing('number')}
          suffix={
            <Tap name="button_code" class={css.getCode} disabled={running} onTap={() => this.onGetAuthCodeClick()}>
              {label}
            </Tap>
          }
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

function chooseLine(name: string): void {
  DNetCfg.line = name;
  // The next login then takes the new line's address.
  CSocket.Url = '';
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
      onChange={chooseLine}
    />
  );
}
