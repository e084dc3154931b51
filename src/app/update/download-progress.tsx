import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Progress } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './update.module.css';

const FAILED = -1;
const OWN_ICON = 'common/icon_pl.png';

export interface DownloadData {
  /** The app's own icon, or that of its Chinese chess sister app. */
  icon: string;
  content: string;
}

export class UIDownloadProgress extends Screen<DownloadData> {
  @observable private percent = 0;

  override onLoadCompleted(): void {
    this.percent = 0;
    this.listen(Dispatcher, UI_EVENT.DOWNLOAD_APK_PROGERESS, this.onProgressBar);
  }

  override onBackPress(): void {}

  private onProgressBar(percent: number): void {
    if (percent === FAILED) {
      this.close();
      uicenter.createWaitBox('网络异常,下载错误');
      return;
    }
    this.percent = percent;
    if (percent < 100) return;
    // The new package must not start on the old one's cached resources.
    globalThis.nativeRuntime?.resourceIds?.set('netassetsid', '');
    this.close();
  }

  render() {
    return (
      <Dialog title="下载">
        <div class={css.download}>
          <span data-name="img_icon" class={css.icon} aria-hidden="true">
            {this.data.icon === OWN_ICON ? '枰' : '象'}
          </span>
          <p data-name="label_content">{this.data.content}</p>
          <Progress name="progress_load" value={this.percent / 100} />
          <p data-name="label_tip">{this.percent}%</p>
        </div>
      </Dialog>
    );
  }
}
