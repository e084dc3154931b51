import { Apple, type LucideIcon, MessageCircle, MessagesSquare, Rss } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import type { ShellLoginChannel } from '#core/native/values.ts';
import { LoginSupport } from '#core/user.ts';
import { LoginMgr } from '#net/session/login.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import type { Agreement } from '#ui/widgets/agreement.tsx';
import css from './login.module.css';

interface Channel {
  channel: ShellLoginChannel;
  name: string;
  label: string;
  icon: LucideIcon;
  offered(): boolean;
}

const CHANNELS: readonly Channel[] = [
  { channel: 'APPLE', name: 'btn_apple', label: '苹果', icon: Apple, offered: () => LoginMgr.checkAppleLogin() },
  {
    channel: 'WEIXIN',
    name: 'btn_wechat',
    label: '微信',
    icon: MessagesSquare,
    offered: () => LoginMgr.checkWechatLogin(),
  },
  { channel: 'QQ', name: 'btn_qq', label: 'QQ', icon: MessageCircle, offered: () => LoginSupport.includes('QQ') },
  { channel: 'SINA', name: 'btn_sina', label: '微博', icon: Rss, offered: () => LoginSupport.includes('SINA') },
];

/** The logins that the phone's other apps offer. */
export function ChannelRow({ terms }: { terms: Agreement }) {
  const choose = (channel: ShellLoginChannel) => terms.check() && phoneOnly(() => FNative.channelLogin(channel));
  return (
    <div class={css.channels} data-name="box_third">
      {CHANNELS.filter(({ offered }) => offered()).map(({ channel, name, label, icon }) => (
        <IconButton key={channel} name={name} label={label} icon={icon} captioned onTap={() => choose(channel)} />
      ))}
    </div>
  );
}
