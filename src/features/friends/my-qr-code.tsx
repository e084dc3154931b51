/*
 * Shows the player's invitation link as a QR code with their picture and name, and offers to share
 * the same link through QQ or WeChat. The code and both share buttons get the link from one
 * function, so they lead to the same place.
 */
import { MessageCircle, MessagesSquare } from 'lucide-preact';
import { DNetCfg } from '#core/config/config.ts';
import { FNative } from '#core/native/native.ts';
import { PlatformType } from '#core/native/values.ts';
import { DUser } from '#core/user.ts';
import { QrCode } from '#ui/art/qr-code.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './friends.module.css';

/**
 * The picture in the code takes a fifth of this, 440 / 5 = 88, which is 4% of the area. Error
 * correction level H can restore roughly 30% of a code, so it stays readable; a much larger
 * picture or a lower level would put that at risk.
 */
const SIDE = 440;

/**
 * A function and not a constant, so the link is built from the player id at the time of the call,
 * not when the module loads.
 */
const invitationLink = () => DNetCfg.get_Url_Share_AddFriend(DUser.playerId);

/**
 * The native call runs inside phoneOnly, and the success message is handed to it as a callback.
 */
function share(platform: PlatformType): void {
  const description = `添加我的昵称${DUser.nickName}, 成为好友`;
  const done = () => uicenter.createWaitBox('分享成功');
  phoneOnly(() => FNative.shareLink(invitationLink(), '【枰澜平台】让我们成为好友吧', description, platform, done));
}

export class UIMyQRCode extends Screen {
  render() {
    const actions = (
      <>
        <Button name="btn_qq" variant="secondary" icon={MessageCircle} onTap={() => share(PlatformType.QQ)}>
          QQ
        </Button>
        <Button name="btn_weixin" variant="teal" icon={MessagesSquare} onTap={() => share(PlatformType.WEIXIN)}>
          微信
        </Button>
      </>
    );
    return (
      <Dialog title="我的二维码" actions={actions} onClose={() => this.close()} onTapOutside={() => this.close()}>
        <Column align="center" gap={16}>
          <div class={css.code} data-name="qrCode">
            <QrCode text={invitationLink()} label="我的邀请二维码" size={SIDE} ecc="H" />
            <span class={css.logo}>
              <Avatar name="logo" src={DUser.avatar} nickName={DUser.nickName} size={SIDE / 5} />
            </span>
          </div>
          <Text size="l" bold>
            {DUser.nickName}
          </Text>
          <Text tone="soft">用枰澜扫一扫，加我为好友</Text>
        </Column>
      </Dialog>
    );
  }
}
