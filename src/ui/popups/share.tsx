/*
 * Offers the places to share a link to, and passes the chosen one to the phone shell. A tap runs
 * the caller's tap callback, then asks the shell, whose report brings the success notice and the
 * second callback. Sharing does not itself close the sheet; the cancel button or a tap outside
 * does.
 */
import { Aperture, MessageCircle, MessagesSquare, Rss } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { PlatformType } from '#core/native/values.ts';
import { Button, Tap } from '../kit/button.tsx';
import { Sheet } from '../kit/dialog.tsx';
import { phoneOnly } from '../phone-only.ts';
import { Screen } from '../screen.ts';
import { uicenter } from '../uicenter.ts';
import css from './popups.module.css';

export interface ShareData {
  url: string;
  title: string;
  desc: string;
  /** Runs when the shell reports the share. */
  callFun?: () => unknown;
  /** Runs on the tap, before the shell is asked. */
  shareBtnCallFun?: () => unknown;
  /** Leaves out the moments button. */
  isHideFriend?: boolean;
}

/**
 * The buttons appear in this order. `Icon` is capitalised because JSX takes a lower-case tag for a
 * plain element.
 */
const PLATFORMS = [
  { platform: PlatformType.WEIXIN, name: 'btn_weixin', label: '微信好友', Icon: MessagesSquare, colour: '#2b8a52' },
  { platform: PlatformType.NETFRIEND, name: 'btn_friend', label: '朋友圈', Icon: Aperture, colour: '#a87a24' },
  { platform: PlatformType.QQ, name: 'btn_qq', label: 'QQ', Icon: MessageCircle, colour: '#2577b5' },
  { platform: PlatformType.SINA, name: 'btn_weibo', label: '新浪微博', Icon: Rss, colour: '#c23d2a' },
];

export class UIShareBottom extends Screen<ShareData> {
  private share(platform: PlatformType): void {
    const { url, title, desc, callFun, shareBtnCallFun } = this.data;
    // True only for moments on an iOS shell below `apple_share_code`, which knows them as
    // `CIRCLE`. From that version on, and on other platforms, `NETFRIEND` is sent unchanged.
    const oldName =
      platform === PlatformType.NETFRIEND && FNative.isIos && !DVersion.reaches(DVersion.apple_share_code);
    // Outside `phoneOnly`, so it runs in a browser too, where the tap only brings up a notice.
    shareBtnCallFun?.();
    // Holds `callFun` from the moment of the tap, so a late report does not need to read the
    // screen's data again.
    const done = () => {
      uicenter.createWaitBox('分享成功');
      callFun?.();
    };
    phoneOnly(() => FNative.shareLink(url, title, desc, oldName ? PlatformType.CIRCLE : platform, done));
  }

  render() {
    // With `isHideFriend` set, three of the four remain; the other buttons cannot be hidden.
    const offered = PLATFORMS.filter(
      ({ platform }) => !(this.data.isHideFriend && platform === PlatformType.NETFRIEND),
    );
    const cancel = (
      <Button name="btn_cancel" variant="secondary" onTap={() => this.close()}>
        取消
      </Button>
    );
    return (
      <Sheet title="分享到" onTapOutside={() => this.close()} actions={cancel}>
        <div class={css.platforms}>
          {offered.map(({ platform, name, label, Icon, colour }) => (
            <Tap key={name} name={name} onTap={() => this.share(platform)}>
              <Icon size={104} strokeWidth={1.7} style={{ background: colour }} aria-hidden />
              {label}
            </Tap>
          ))}
        </div>
      </Sheet>
    );
  }
}
