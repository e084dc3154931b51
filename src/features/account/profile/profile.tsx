/*
 * Shows the player's personal data and leads to the screens that change it. The rows draw from
 * `DUser`, and each load of the page requests the details again and copies them there. The sex is
 * chosen on a sheet of this page, open while `choosingSex` is set, and stored through
 * `updateProfile`; the other rows open screens of their own.
 */
import { Camera, Mars, PenLine, Venus } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { LoginMgr } from '#net/session/login.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { EAnimType, UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import type { PlainScreen } from '#ui/registry.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './profile.module.css';
import { updateProfile } from './update.ts';

const UNSET = '未填写';
const ADDRESS_WIDTH = 22;

/**
 * `sex` is the number sent to the server, while `text` is the form in which `DUser.sex` is
 * compared and shown.
 */
const SEXES = [
  { sex: 1, text: '男', name: 'btn_male', icon: Mars },
  { sex: 2, text: '女', name: 'btn_female', icon: Venus },
];

/**
 * Partial, because a status outside these four has no text and yields undefined.
 */
const AUTH_TIPS: Partial<Record<number, string>> = {
  [AuthStatus.NONE]: '未认证',
  [AuthStatus.VERIFY]: '审核中',
  [AuthStatus.SUCCESS]: '已认证',
  [AuthStatus.REJUCT]: '审核不通过',
};

/**
 * Returns a tap handler. It passes no data, so a `ValuePicker` opened this way finds neither a
 * function nor `isNoUpLoad` and stores the choice in the profile.
 */
const picks = (picker: PlainScreen) => () => uicenter.show(picker, UILayer.dialog, { anim: EAnimType.bottom });

function logOut(): void {
  LoginMgr.exitLogin();
  // Builds that pass this check have a native login to end besides the session.
  if (DVersion.checkIsVeku()) FNative.exitVekuLogin();
}

function Portrait() {
  return (
    <div class={css.portrait}>
      <Tap name="view_header" class={css.head} label="设置头像" onTap={opens('SelectHeads')}>
        <Avatar src={DUser.avatar} nickName={DUser.nickName} frame={DUser.headBox} size={168} />
        <Camera class={css.camera} size={30} aria-hidden />
      </Tap>
      <div class={css.name}>
        <Text name="label_name" size="xl" bold clip>
          {DUser.nickName}
        </Text>
        <IconButton name="btn_modify" icon={PenLine} size={32} label="修改昵称" onTap={opens('ChangeNickName')} />
      </div>
      <Text name="label_id" size="s" tone="soft">
        ID:{DUser.uid}
      </Text>
    </div>
  );
}

export class UIMineMessage extends Screen {
  @observable private choosingSex = false;

  override onLoadCompleted(): void {
    this.choosingSex = false;
    // Not awaited: until the answer arrives, the rows show what `DUser` already holds.
    void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.own(LHttpAPI.getHallPlayerInfo());
    // A successful reply without data counts as a failure too, and `DUser` keeps its old details.
    if (!reply.ok || !reply.data) return uicenter.createWaitBox('获取信息失败');
    const info = reply.data;
    DUser.isRealAuth = Boolean(info.auth);
    DUser.authStatus = info.authStatus;
    DUser.bindPhone = info.mobile ?? '';
    // A field absent from the reply becomes empty text, so its row shows 未填写 instead of an
    // outdated value.
    for (const field of ['sex', 'birthday', 'province', 'city'] as const) DUser[field] = info[field] ?? '';
  }

  private chooseSex(sex: number, text: string): void {
    this.choosingSex = false;
    // Choosing the sex already stored closes the sheet without a request.
    if (text !== DUser.sex) void updateProfile(this, { sex });
  }

  render() {
    const { sex, birthday, bindPhone, isRealAuth, authStatus, province, city } = DUser;
    // Without a province this stays empty and the row shows 未填写, not a lone hyphen.
    const address = province && FString.omitLongStr(`${province}-${city}`, ADDRESS_WIDTH);
    // Any status but NONE counts as submitted. A rejected application therefore opens the result
    // first, not the form.
    const submitted = isRealAuth || (authStatus ?? AuthStatus.NONE) !== AuthStatus.NONE;
    // With no status at all the row invites the player to authenticate; a status of NONE reads
    // 未认证.
    const authTip = authStatus === undefined ? '去认证' : AUTH_TIPS[authStatus];
    return (
      <>
        <Page title="个人信息" header={<Portrait />}>
          <Card flush>
            <Row name="sex" title="性别" value={sex || UNSET} onTap={() => (this.choosingSex = true)} />
            <Row name="birthday" title="生日" value={birthday || UNSET} onTap={picks('ScrollViewBirthday')} />
            <Row
              name="mobile"
              title="手机号"
              value={bindPhone || '去绑定'}
              onTap={opens(bindPhone ? 'ChangeBindPhone' : 'BindPhone')}
            />
            <Row
              name="identfy"
              title="实名认证"
              value={isRealAuth ? '已认证' : authTip}
              onTap={opens(submitted ? 'AuthResult' : 'Auth')}
            />
            <Row name="address" title="地址" value={address || UNSET} onTap={picks('ScrollViewCity')} />
            <Row name="jlcode" title="霁鹭参赛码" value="去填写" onTap={opens('UIJLCommitCode')} />
          </Card>
          <Button name="btn_exit" variant="secondary" block onTap={logOut}>
            退出登录
          </Button>
        </Page>
        {this.choosingSex && (
          <Sheet title="选择性别" onClose={() => (this.choosingSex = false)}>
            {SEXES.map(({ sex: value, text, name, icon }) => (
              <Button
                key={name}
                name={name}
                icon={icon}
                block
                variant={text === sex ? 'teal' : 'secondary'}
                onTap={() => this.chooseSex(value, text)}
              >
                {text}
              </Button>
            ))}
          </Sheet>
        )}
      </>
    );
  }
}
