/*
 * Offers the separate app and shows the progress of its download. A tap is first reported to the
 * server, and after a successful reply the platform decides what follows: the store page on iOS,
 * the package with a progress screen on Android, and a notice elsewhere.
 */
import { Download } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { DownloadScreen } from '#ui/download-screen.tsx';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DCChessReceiveClick } from '../download.ts';

/**
 * `||` falls back to the local page for an empty setting as well as for a missing one, which `??`
 * would not do.
 */
const STORE_PAGE: string = import.meta.env.VITE_CCHESS_STORE_URL || 'legal/app-store.html';
const PACKAGE_ADDRESS: string = import.meta.env.VITE_CCHESS_PACKAGE_URL ?? '';

/** Offers the separate Chinese chess app. Its data is how many players have taken it. */
export class UICChessDownload extends Screen<number> {
  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  private async download(): Promise<void> {
    // A failed report ends the attempt before anything opens, so a download does not begin without
    // having been reported.
    if (!(await this.busy(DCChessReceiveClick.reqCChessReceiveClick())).ok) return;
    if (FNative.isIos) return FNative.open2OtherApp(STORE_PAGE);
    // iOS has returned above, so this catches what is neither iOS nor Android, such as a desktop
    // browser.
    if (!FNative.isAndroid) return uicenter.createWaitBox('无法下载，请在app中下载');
    // Open first: the shell may report a failure before the call returns.
    uicenter.show('CChessDownloadProgress', UILayer.sceneTop);
    FNative.downLoadApk(PACKAGE_ADDRESS, 'plcchess');
  }

  render() {
    // One function serves both buttons, and the arrow keeps `this` bound to the screen when a
    // button calls it.
    const download = () => this.download();
    const actions = <IconButton name="btn_right_dow" icon={Download} label="下载" onTap={download} />;
    return (
      <Page tone="teal" title="象棋专版" backName="btn_cancel" actions={actions}>
        <Column grow align="center" justify="center" gap={32}>
          <Emblem kind={GameKind.cchess} size={320} />
          <Text size="xl" tone="gold" bold>
            枰澜象棋
          </Text>
          <Text tone="soft">专为象棋爱好者打造，对弈、残局、复盘一应俱全</Text>
          <Text name="box_center">
            已有
            <Text name="label_num" size="xl" tone="gold" bold>{` ${this.data} `}</Text>
            位棋友下载
          </Text>
          <Button name="btn_cen_dow" variant="gold" icon={Download} onTap={download}>
            立即下载
          </Button>
        </Column>
      </Page>
    );
  }
}

/**
 * Supplies just the mark and the text; the rest of the progress display is left to DownloadScreen.
 */
export class UICChessDownloadProgress extends DownloadScreen {
  protected readonly download = { mark: '象', text: '枰澜象棋app下载中...' };
}
