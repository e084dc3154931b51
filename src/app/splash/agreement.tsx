/*
 * Asks the player to accept the user agreement and the privacy policy, and hands his answer to
 * whoever opened the dialog. Both buttons end in `answer`, which is the way out, as the back key
 * does nothing. The two links open web pages and leave the dialog standing.
 */
import { DApp } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { recordConsent } from '../consent.ts';
import css from './splash.module.css';

type ConsentAnswer = 'yes' | 'no';

export interface AgreementData {
  callBack?(answer: ConsentAnswer): void;
}

export class UIAgreement extends Screen<AgreementData> {
  /** Closing without an answer would leave the splash waiting. */
  override onBackPress(): void {}

  private answer(answer: ConsentAnswer): void {
    // Only a yes is stored, and before the callback, because the splash goes on with its start-up
    // from there. After a no, `hasConsent` finds nothing new and the question returns.
    if (answer === 'yes') recordConsent();
    this.data.callBack?.(answer);
    this.close();
  }

  render() {
    return (
      <Dialog
        title="用户协议与隐私政策"
        actions={
          <>
            <Button name="btn_cancel" variant="secondary" onTap={() => this.answer('no')}>
              拒绝
            </Button>
            <Button name="btn_agree" onTap={() => this.answer('yes')}>
              同意
            </Button>
          </>
        }
      >
        <p class={css.agreement}>
          感谢您使用枰澜平台，在您使用本软件过程中，我们可能会对您的部分个人信息进行收集、使用和共享。请您仔细阅读
          <button type="button" data-name="label_user_rule" onClick={() => FNative.openWeb(DApp.urlAgreement)}>
            《用户服务协议》
          </button>
          与
          <button type="button" data-name="label_privacy_policy" onClick={() => FNative.openWeb(DApp.urlPrivacypolicy)}>
            《隐私政策》
          </button>
          ，并确定完全了解我们对您个人信息的处理规则。如您同意《用户服务协议》与《隐私政策》，请点击“同意”开始使用枰澜平台，我们会尽全力保护您的个人信息安全。
        </p>
      </Dialog>
    );
  }
}
