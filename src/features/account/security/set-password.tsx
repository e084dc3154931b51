/*
 * Sets or changes the password of the current account, then logs out so the player signs in with
 * it. Loading decides which inputs apply, and the `form` object records that: an `undefined` field
 * is not asked for, while an empty string is asked for and still blank. Drawing, checking and
 * sending all rely on this difference.
 */
import { DUser, UserLoginChannel } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { LoginMgr } from '#net/session/login.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field, type FieldProps } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type PasswordForm, passwordFormFault } from './password-rules.ts';

export class UISettingPwd extends Screen {
  @observable private form: PasswordForm = { password: '' };

  override onLoadCompleted(): void {
    // A player logged in by mobile is not asked for an account, and one without a password is not
    // asked for the old one. With both true, only the new password is left to enter.
    this.form = {
      account: DUser.loginChannel === UserLoginChannel.MOBILE ? undefined : '',
      oldPassword: DUser.existPasswd === 1 ? '' : undefined,
      password: '',
    };
  }

  private async onSetPwdClick(): Promise<void> {
    const fault = passwordFormFault(this.form);
    if (fault) return uicenter.createWaitBox(fault);
    // Inputs that were not asked for are sent as empty strings, since the request takes its
    // arguments by position.
    const { account = '', oldPassword = '', password } = this.form;
    // The password goes twice because the form has no second input to confirm it.
    const reply = await this.busy(
      LHttpAPI.setAccountAndPassword_API(DUser.loginChannel, account, oldPassword, password, password),
    );
    // The form stays filled after a refusal, so the player can correct it and try again.
    if (!reply.ok) return tellFailure(reply);
    uicenter.createWaitBox('设置账号密码成功,请用新密码重新登陆');
    LoginMgr.exitLogin();
  }

  private renderInput(key: keyof PasswordForm, field: Omit<FieldProps, 'value' | 'onInput'>) {
    const value = this.form[key];
    // Tests for `undefined` and not for falsiness; otherwise a blank input would vanish and could
    // never be filled.
    if (value === undefined) return null;
    // Assigns a new object so that the observable property itself is set, and keeps the other
    // inputs.
    return <Field {...field} captioned value={value} onInput={(text) => (this.form = { ...this.form, [key]: text })} />;
  }

  render() {
    return (
      <Page title="设置密码">
        <Card>
          <Column name="panel_inputPwd" gap={0}>
            {this.renderInput('account', {
              name: 'input_account',
              label: '账号',
              placeholder: '8-18位字母和数字',
              autoComplete: 'username',
            })}
            {this.renderInput('oldPassword', {
              name: 'input_old_pwd',
              label: '旧密码',
              placeholder: '请输入旧密码',
              type: 'password',
              autoComplete: 'current-password',
            })}
            {this.renderInput('password', {
              name: 'input_pwd',
              label: '新密码',
              placeholder: '6-18位字母、数字或下划线',
              type: 'password',
              autoComplete: 'new-password',
            })}
          </Column>
          <Text size="s" tone="soft">
            设置成功后，需要用新密码重新登录
          </Text>
        </Card>
        <Button name="btn_confirm" block onTap={() => this.onSetPwdClick()}>
          确定
        </Button>
      </Page>
    );
  }
}
