/*
 * Asks for a new nickname and stores it in the profile. The button and the enter key both run
 * `save`, which checks the typed text, sends it and closes the dialog only after a successful
 * update.
 */
import { FRegex } from '#core/text/validate.ts';
import { observable } from '#engine/observable.ts';
import { PlayerMgr } from '#net/session/accounts.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import type { ScreenMode } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { updateProfile } from './update.ts';

export class UIChangeName extends Screen {
  override readonly screenMode: ScreenMode = 'none';
  @observable private nickName = '';

  override onLoadCompleted(): void {
    this.nickName = '';
  }

  private async save(): Promise<void> {
    // A name that fails the check is not sent, and the dialog stays open for correction.
    if (!FRegex.verifyNickNameRegex(this.nickName)) return uicenter.createWaitBox('请输入2-6位字符');
    const reply = await updateProfile(this, { nick_name: this.nickName });
    // `updateProfile` has already shown the refusal, so the dialog just stays open with the typed
    // name.
    if (!reply.ok) return;
    // Must follow the reply, which brings the new name into `DUser`.
    PlayerMgr.renamePlayerLocalCache();
    uicenter.createWaitBox('昵称已更新');
    this.close();
  }

  render() {
    return (
      <Dialog
        title="修改昵称"
        onClose={() => this.close()}
        actions={
          <Button name="btn_confirm" onTap={() => this.save()}>
            确定
          </Button>
        }
      >
        <Field
          name="input_name"
          label="昵称"
          boxed
          placeholder="2-6位汉字、字母或数字"
          value={this.nickName}
          onInput={(text) => (this.nickName = text)}
          onEnter={() => this.save()}
        />
      </Dialog>
    );
  }
}
