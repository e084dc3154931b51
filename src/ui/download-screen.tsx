/*
 * Shows the progress of a package download in a dialog. A subclass supplies the mark and the text
 * and may add `onDownloaded`; progress events then update the percentage until 100 or a failure
 * closes the screen.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import css from './download-screen.module.css';
import { Dialog } from './kit/dialog.tsx';
import { Progress } from './kit/status.tsx';
import { Screen } from './screen.ts';
import { uicenter } from './uicenter.ts';

/**
 * Arrives through the progress event in place of a percentage.
 */
const FAILED = -1;

/** Follows the shell's download of an Android package, and closes by itself only. */
export abstract class DownloadScreen<Data = undefined> extends Screen<Data> {
  /** `mark` is the character on the app's icon. */
  protected abstract readonly download: { mark: string; text: string };
  @observable private percent = 0;

  /**
   * Runs once the download is complete, just before the screen closes, and not after a failure.
   */
  protected onDownloaded?(): void;

  override onLoadCompleted(): void {
    // Without this, an instance that is shown again would start from its last figure.
    this.percent = 0;
    this.listen(Dispatcher, UI_EVENT.DOWNLOAD_APK_PROGERESS, this.onProgressBar);
  }

  override onBackPress(): void {}

  private onProgressBar(percent: number): void {
    // Tested before the value is stored, or the failure would be drawn as -1% and, being under
    // 100, leave the screen open.
    if (percent === FAILED) {
      this.close();
      uicenter.createWaitBox('网络异常,下载错误');
      return;
    }
    this.percent = percent;
    if (percent < 100) return;
    this.onDownloaded?.();
    this.close();
  }

  render() {
    return (
      <Dialog title="下载">
        <div class={css.download}>
          <span data-name="img_icon" class={css.icon} aria-hidden="true">
            {this.download.mark}
          </span>
          <p data-name="label_content">{this.download.text}</p>
          <Progress name="progress_load" value={this.percent / 100} />
          <p data-name="label_tip">{this.percent}%</p>
        </div>
      </Dialog>
    );
  }
}
