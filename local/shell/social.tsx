/*
 * Shows the sheets for sharing a link and for logging in through another platform. Both look the
 * platform's code up in `APPS` through `appOf`, for its name, colour and icon. They report
 * differently: `share` resolves with the code of the chosen platform, while `channelLogin`
 * resolves with nothing and sends the outcome to the app as an event.
 */
import { Aperture, Apple, Gamepad2, MessageCircle, MessagesSquare, Rss } from 'lucide-preact';
import { sendToApp } from './app-link.ts';
import { device } from './device.ts';
import { present } from './overlay.tsx';
import { Choices, Entry, Sheet } from './parts.tsx';
import css from './phone.module.css';

/**
 * Listed under two codes below. A button still closes the sheet with the code that the app passed,
 * so the app can tell them apart.
 */
const MOMENTS = { name: '朋友圈', colour: '#c47a12', Icon: Aperture };
const APPS: Record<string, typeof MOMENTS> = {
  WEIXIN: { name: '微信', colour: '#12804a', Icon: MessageCircle },
  QQ: { name: 'QQ', colour: '#1668c4', Icon: MessagesSquare },
  SINA: { name: '微博', colour: '#c4321f', Icon: Rss },
  APPLE: { name: 'Apple', colour: '#1c1c1e', Icon: Apple },
  VEKU: { name: '合作平台', colour: '#6a45b8', Icon: Gamepad2 },
  NETFRIEND: MOMENTS,
  CIRCLE: MOMENTS,
};

/**
 * An unknown code throws. In `channelLogin` this happens before the sheet is shown, so no login
 * event is sent.
 */
function appOf(platform: string) {
  const app = APPS[platform];
  if (!app) throw new Error(`Unknown platform ${platform}`);
  return app;
}

function AppIcon({ platform }: { platform: string }) {
  const { colour, Icon } = appOf(platform);
  return (
    <span class={css.appIcon} style={{ background: colour }}>
      <Icon />
    </span>
  );
}

/** Answers only when the link was shared. */
export function share(url: string, title: string, description: string, platforms: string) {
  // `platforms` is a list such as `WEIXIN,QQ`, which gives two buttons; a tap on the second
  // resolves with `QQ`.
  return present<string>((close) => (
    <Sheet title="分享到" onClose={close}>
      <div class={css.link}>
        <strong>{title}</strong>
        <small>{description}</small>
        <code>{url}</code>
      </div>
      <div class={css.apps}>
        {platforms.split(',').map((platform) => (
          <button type="button" key={platform} onClick={() => close(platform)}>
            <AppIcon platform={platform} />
            {appOf(platform).name}
          </button>
        ))}
      </div>
    </Sheet>
  ));
}

/** The nickname stands for the account: the same one logs in as the same player. */
export async function channelLogin(type: string): Promise<undefined> {
  const { name } = appOf(type);
  const outcome = await present<{ nickName?: string }>((close) => (
    <Sheet title={`${name}登录`} onClose={close}>
      <div class={css.hero}>
        <AppIcon platform={type} />
        <small>枰澜 申请使用你的昵称和头像</small>
      </div>
      <Entry label="昵称" action="允许" initial={`${name}棋友`} onSubmit={(nickName) => close({ nickName })} />
      <Choices of={{ 拒绝: close, 模拟失败: () => close({}) }} />
    </Sheet>
  ));
  // The sheet ends in three ways. A nickname means success: `QQ` with the suggested `QQ棋友` gives
  // the uid `QQ-QQ棋友`. An object without a nickname, as from the simulated failure, sends code 0
  // with a message. Undefined, from refusing or closing, sends code 1. An empty nickname counts as
  // a failure.
  const nickName = outcome?.nickName;
  if (nickName) sendToApp('channelLoginSuccess', { uid: `${type}-${nickName}`, type, nickName });
  else sendToApp('channelLoginEvent', outcome ? { code: 0, msg: `${name}授权失败` } : { code: 1 });
}

/** The game kind that the partner platform asks for, by edition. */
export function partnerGame(): number {
  // `checkers` may stand anywhere in the channel's name. `partnerLogin` sends the number as
  // `typesCard`.
  return device.channel.includes('checkers') ? 6 : 2;
}
