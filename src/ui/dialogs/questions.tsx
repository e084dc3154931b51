/*
 * Asks the player questions whose texts and callbacks come from the screen's data; a button passes
 * its callback to `closeAfter`. UISystemMessage also keeps a stack of unanswered tips: a new tip
 * pushes the current one, and closing shows the latest covered one again through `uicenter`.
 */
import { Question } from '../kit/dialog.tsx';
import type { ScreenMode } from '../layers.ts';
import { Screen } from '../screen.ts';
import { uicenter } from '../uicenter.ts';
import type { ConfirmData, SelectorOptions, SystemTipOptions } from './options.ts';

/**
 * `close` compares the whole text, so a tip must be worded exactly like this to stay open.
 */
const MAINTENANCE_TIP = '游戏正在进行服务器维护';

export class UISelectorCommon extends Screen<SelectorOptions> {
  override readonly screenMode: ScreenMode = 'none';

  render() {
    const { title, content, isSingle, refuseText = '返回', agreeText, leftCallBack, rightCallBack } = this.data;
    return (
      <Question
        title={title}
        closeName="img_close"
        leftIsMain={this.data.leftIsMain}
        onClose={() => this.close()}
        refuse={isSingle ? undefined : { text: refuseText, onTap: () => this.closeAfter(leftCallBack) }}
        agree={{ text: agreeText, onTap: () => this.closeAfter(rightCallBack) }}
      >
        {content}
      </Question>
    );
  }
}

/** One at a time is shown. A later tip covers an unanswered one, which comes back after it: more may hang on its answer. */
export class UISystemMessage extends Screen<SystemTipOptions> {
  override readonly screenMode: ScreenMode = 'none';
  /**
   * The tip on show, until `closeAfter` clears it.
   */
  private asked: SystemTipOptions | undefined;
  /** The latest last. */
  private covered: readonly SystemTipOptions[] = [];

  override onLoadCompleted(data: SystemTipOptions): void {
    // If A is open and B arrives, A is covered. If A then arrives again, the filter drops the old
    // A and only B stays covered, so the same text is never stacked twice.
    const unanswered = this.asked ? [...this.covered, this.asked] : this.covered;
    this.covered = unanswered.filter(({ tip }) => tip !== data.tip);
    this.asked = data;
    // Comes after both fields are set: if it closes the screen, `close` needs `covered` to find
    // the next tip.
    this.closeIfSettled(data);
  }

  override onDisable(): void {
    this.asked = undefined;
    this.covered = [];
  }

  /**
   * The back key has a callback of its own; `cancelCall` does not run.
   */
  override onBackPress(): void {
    this.closeAfter(this.data.backCall);
  }

  override close(): void {
    // Nothing behind it works while the server is down.
    if (this.data.tip === MAINTENANCE_TIP) return;
    // Taken before closing, as `onDisable` empties the field.
    const { covered } = this;
    super.close();
    const next = covered.at(-1);
    if (!next) return;
    // Beforehand, as the next one may be over and close at once.
    this.covered = covered.slice(0, -1);
    uicenter.showSystemTip(next);
  }

  override closeAfter(callback: (() => unknown) | undefined): void {
    // Cleared first, or a new tip shown by the callback would cover the answered one, and that
    // would come back later.
    this.asked = undefined;
    super.closeAfter(callback);
  }

  render() {
    const { title, tip, note, okTxt, cancelTxt, onlyConfirm, okCall, cancelCall } = this.data;
    const cancel = { name: 'btn_cancel', text: cancelTxt, onTap: () => this.closeAfter(cancelCall) };
    return (
      <Question
        title={title}
        refuse={onlyConfirm ? undefined : cancel}
        agree={{ name: 'btn_ok', text: okTxt, onTap: () => this.closeAfter(okCall) }}
      >
        {note ? `${tip}\n${note}` : tip}
      </Question>
    );
  }
}

export class UIDialogConfirm extends Screen<ConfirmData> {
  override readonly screenMode: ScreenMode = 'none';

  /**
   * No `refuse` or `onClose` is passed, so the dialog offers only its confirming button.
   */
  render() {
    const { content, callback } = this.data;
    return <Question agree={{ name: 'btn_ok', onTap: () => this.closeAfter(callback) }}>{content}</Question>;
  }
}
