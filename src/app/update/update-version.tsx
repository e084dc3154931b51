/*
 * Shows the dialog for a newer version and acts on the player's answer. Cancelling sends the event
 * that lets the splash continue, while updating leads to the store page on iOS or to a package
 * download on Android. A forced update has no cancel button, so that event is not sent from here.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './update.module.css';

/**
 * `||` makes an empty setting fall back to the shipped page as well.
 */
const STORE_PAGE: string = import.meta.env.VITE_APP_STORE_URL || 'legal/app-store.html';

export interface UpdateData {
  forceUpdate: boolean;
  message: string | undefined;
  downloadUrl: string;
}

/** Release notes keep their line breaks and lose every other tag. */
function releaseNotes(markup: string): string {
  // A closing `p` and any `br` become `<br>`, the rest vanish: `<p>A</p><b>B</b><br/>C` gives
  // `A<br>B<br>C`.
  return markup.replace(/<[^>]*>/g, (tag) => (/^<(\/p|br\b[^>]*)>$/i.test(tag) ? '<br>' : ''));
}

export class UIUpdateVsersion extends Screen<UpdateData> {
  /**
   * Overridden to do nothing, so that the back key cannot get past a forced update.
   */
  override onBackPress(): void {}

  private onCancelClick(): void {
    Dispatcher.dispatch(UI_EVENT.CONTINUE_SPLASH);
    this.close();
  }

  private onUpdateClick(): void {
    if (FNative.isIos) FNative.open2OtherApp(STORE_PAGE);
    // On iOS the dialog stays open behind the store page; only Android goes on to the download.
    if (!FNative.isAndroid) return;
    // Open first: the shell may report a failure before the call returns.
    uicenter.show('DownloadProgress', UILayer.sceneTop, {
      data: { icon: 'common/icon_pl.png', content: '枰澜平台app下载中...' },
    });
    FNative.downLoadApk(this.data.downloadUrl, 'pinglan');
  }

  render() {
    const { forceUpdate, message } = this.data;
    return (
      <Dialog
        title="发现新版本"
        actions={
          <>
            {!forceUpdate && (
              <Button name="btn_cancel" variant="secondary" onTap={() => this.onCancelClick()}>
                取消
              </Button>
            )}
            <Button name={forceUpdate ? 'btn_force_green' : 'btn_update'} onTap={() => this.onUpdateClick()}>
              {forceUpdate ? '立即更新' : '更新'}
            </Button>
          </>
        }
      >
        <HtmlText name="label_content" class={css.notes} html={releaseNotes(message ?? '')} />
      </Dialog>
    );
  }
}
