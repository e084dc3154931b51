/*
 * Draws the settings page, whose rows lead to other screens by name or to the agreement and
 * privacy pages on the web. The two switches change state in place, each in its own way: the sound
 * goes through the shared `switches.sound`, while the screen light goes to the server first and
 * into `DUser` after that. The button at the top starts a QR scan.
 */
import {
  BrushCleaning,
  FileText,
  Headset,
  Info,
  LockKeyhole,
  Music,
  QrCode,
  ScanLine,
  ShieldCheck,
  Sun,
  UserPlus,
  UsersRound,
  UserX,
} from 'lucide-preact';
import { DApp } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { switches } from '#core/storage/switches.ts';
import { DUser, PasswordSupport } from '#core/user.ts';
import { addFriend } from '#halls/player-card/add-friend.ts';
import { parseQrcode, scanQrcode } from '#halls/qr-scan.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Switch } from '#ui/kit/choice.tsx';
import { Card, Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';

/** The kinds of entries. @public */
export enum ESetArr {
  UNKNOWN = 0,
  SWITCH_ACCOUNT = 1,
  ACCOUNT_SECURITY = 2,
  INVITE_FRIENDS = 3,
  BGM = 4,
  ALWAYS = 5,
  HIDING = 6,
  ACCEPT_COMBAT = 7,
  REJECT_COMBAT = 8,
  SERVICE = 9,
  CLEAN = 10,
  LOGOUT = 11,
  ABOUT = 12,
  AGREEMENT = 13,
  PRIVACY = 14,
}

export class UISetting extends Screen {
  /**
   * These two are offered on the class as well, so that code holding `UISetting` can call them
   * without importing their modules.
   */
  static readonly parseQrcode = parseQrcode;
  static readonly addFriend = addFriend;

  /**
   * The stored value runs against the switch: on is sent as 0 and off as 1. `render` compares with
   * 0 for the same reason, so the two must change together.
   */
  private async keepLit(on: boolean): Promise<void> {
    const screen = on ? 0 : 1;
    const reply = await this.busy(LHttpAPI.playerUpdate_API({ screen }));
    // Written only after the server has accepted the change. After a failure `DUser.screenLight`
    // keeps its old value, so the state that the switch is drawn from still agrees with the
    // server.
    if (reply.ok) DUser.screenLight = screen;
    else tellFailure(reply);
  }

  render() {
    // `setBgm` is taken off its object and handed over as a bare function, so it must not depend
    // on `this`.
    const { bgm, setBgm } = switches.sound;
    return (
      <Page title="设置" actions={<IconButton name="btn_scan" icon={ScanLine} label="扫一扫" onTap={scanQrcode} />}>
        <Card flush>
          <Row name="btn_switch_account" icon={UsersRound} title="切换账号" onTap={opens('ChangeAccount')} />
          {PasswordSupport.includes(DUser.loginChannel) && (
            <Row
              name="btn_account_security"
              icon={LockKeyhole}
              title="账号安全"
              value="去设置密码"
              onTap={opens('SettingPwd')}
            />
          )}
          <Row
            name="btn_invite_friends"
            icon={UserPlus}
            title="邀请好友"
            value={<QrCode size={36} aria-hidden />}
            onTap={opens('MyQRCode')}
          />
        </Card>
        <Card flush>
          <Row icon={Music} title="背景音效">
            <Switch name="btn_bgm" label="背景音效" checked={bgm} onChange={setBgm} />
          </Row>
          <Row icon={Sun} title="对弈时屏幕常亮">
            <Switch
              name="btn_always"
              label="对弈时屏幕常亮"
              checked={DUser.screenLight === 0}
              onChange={(on) => this.keepLit(on)}
            />
          </Row>
        </Card>
        <Card flush>
          <Row name="btn_service" icon={Headset} title="客服帮助" onTap={opens('ServiceHelp')} />
          <Row name="btn_clean" icon={BrushCleaning} title="清理缓存" onTap={opens('CleanCache')} />
          <Row name="btn_delete_account" icon={UserX} title="账号注销" onTap={opens('Logout')} />
          <Row name="btn_about" icon={Info} title="关于枰澜" onTap={opens('AboutPingLan')} />
          <Row
            name="btn_agreement"
            icon={FileText}
            title="用户服务协议"
            onTap={() => FNative.openWeb(DApp.urlAgreement)}
          />
          <Row
            name="btn_privacy"
            icon={ShieldCheck}
            title="隐私政策"
            onTap={() => FNative.openWeb(DApp.urlPrivacypolicy)}
          />
        </Card>
      </Page>
    );
  }
}
