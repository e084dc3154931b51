/*
 * Draws the pages that tell a player which phone number is bound to the account, or offer to bind
 * one. The number is read from the shared user record during each render, and no screen here keeps
 * a copy. The buttons only open the screens, named by string, where a number is entered and
 * proven.
 */
import { Check, ShieldCheck, Smartphone } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { Button } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';

export class UIBindPhone extends Screen {
  render() {
    // A first binding comes back to this screen.
    if (DUser.bindPhone) return <BoundPhone title="绑定手机" />;
    // Reached for any falsy number, so a missing one needs no case of its own.
    return (
      <Page title="绑定手机">
        <Outcome icon={Smartphone} tone="gold" title="尚未绑定密保手机">
          <Text tone="soft">绑定后可用手机号登录、找回密码</Text>
        </Outcome>
        <Button name="btn_bind_phone" block onTap={opens('BindPhoneMessage')}>
          绑定手机号
        </Button>
      </Page>
    );
  }
}

function BoundPhone({ title }: { title: string }) {
  return (
    <Page title={title}>
      <Outcome icon={ShieldCheck} title="已绑定密保手机">
        <Text name="label_change_phone_tip" tone="soft">
          您绑定的密保手机为: {DUser.bindPhone}
        </Text>
      </Outcome>
      <Button name="btn_change_bind_phone" block onTap={opens('ChangeBindPhoneMsg')}>
        更换手机号
      </Button>
    </Page>
  );
}

/**
 * Goes straight to the bound page, without the check for a number that UIBindPhone makes.
 */
export class UIChangeBindPhone extends Screen {
  render() {
    return <BoundPhone title="换绑手机" />;
  }
}

export class UIBindPhoneSuccess extends Screen {
  render() {
    return (
      <Page title="绑定成功">
        <Outcome icon={Check} title="绑定成功">
          <Text name="label_change_phone_tip" tone="soft">
            您绑定的密保手机为：{DUser.bindPhone}
          </Text>
        </Outcome>
      </Page>
    );
  }
}
