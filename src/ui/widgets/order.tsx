/*
 * Draws the parts of a payment order: a choice between two payment services, the title of one of
 * them, the time left, and rows of labelled values. The logo, title and colour of a service come
 * from one table, so the choice and the title look alike. None of the components keeps state of
 * its own. A choice is written straight into the object passed as `of`, and the owner hears of it
 * afterwards through a callback.
 */
import { Clock, Copy, MessageCircle, Phone, Wallet } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { formatSeconds } from '#core/time/time.ts';
import { EPayment, type MoneyChannel } from '#protocol/pay.ts';
import { copyText } from '../copy-text.ts';
import { IconButton } from '../kit/button.tsx';
import { cx } from '../kit/classes.ts';
import { Line } from '../kit/layout.tsx';
import css from './order.module.css';

/**
 * Looked up without a fallback: a channel that has no entry here would throw as soon as it is
 * drawn. `name` becomes the `data-name` of the channel's button.
 */
const SERVICES = {
  [EPayment.ALIPAY]: { name: 'box_zfb', title: '支付宝支付', Icon: Wallet, background: '#1668c4' },
  [EPayment.WX]: { name: 'box_wx', title: '微信支付', Icon: MessageCircle, background: '#12804a' },
};

function Logo({ channel }: { channel: MoneyChannel }) {
  const { Icon, background } = SERVICES[channel];
  return (
    <span class={css.service} style={{ background }}>
      <Icon size={38} aria-hidden />
    </span>
  );
}

export function ChannelTitle({ channel, name }: { channel: MoneyChannel; name?: string }) {
  return (
    <Line name={name} gap={16}>
      <Logo channel={channel} />
      {SERVICES[channel].title}
    </Line>
  );
}

interface ChannelChoiceProps {
  /** A `Payment` fits. */
  of: { readonly channels: readonly MoneyChannel[]; channel: MoneyChannel | undefined };
  onChoose?: (channel: MoneyChannel) => unknown;
}

export function ChannelChoice({ of: choice, onChoose }: ChannelChoiceProps) {
  return (
    <div class={css.channels} role="radiogroup" aria-label="支付方式">
      {choice.channels.map((channel) => {
        const { name, title } = SERVICES[channel];
        const state = { role: 'radio' as const, 'aria-checked': choice.channel === channel };
        // The channel is stored before `onChoose` runs, so a callback that reads the same object
        // finds the new value. A tap on the channel already chosen is reported again.
        const choose = () => {
          choice.channel = channel;
          onChoose?.(channel);
        };
        return (
          <button key={channel} type="button" {...state} data-name={name} onClick={choose}>
            <Logo channel={channel} />
            {title}
            <span class={css.dot} />
          </button>
        );
      })}
    </div>
  );
}

interface TimeLeftProps {
  /** A `Payment` or a `Countdown`. Only this line is redrawn as it ticks. */
  of: { readonly secondsLeft: number };
  caption?: string;
  name?: string;
}

/**
 * Takes the object and not a number, so that `secondsLeft` is read while this component draws and
 * not in its parent.
 */
export function TimeLeft({ of: countdown, caption = '支付剩余时间', name = 'label_time' }: TimeLeftProps) {
  return (
    <span class={css.timeLeft} data-name={name}>
      <Clock size={26} aria-hidden />
      {caption}
      {formatSeconds(countdown.secondsLeft)}
    </span>
  );
}

interface InfoRowProps {
  label: string;
  name?: string;
  /** The text that its copy button takes. */
  copy?: string;
  /** Gives it a button that dials. */
  onDial?: () => unknown;
  /** Any other `IconButton` after the value. */
  action?: ComponentChildren;
  children?: ComponentChildren;
  class?: string;
}

/** A label and its value, in an order's or an application's card. */
export function InfoRow({ label, name, copy, onDial, action, children, class: className }: InfoRowProps) {
  // The buttons keep one order: copy, dial, then `action`. An empty `copy` gives no button. `copy`
  // is separate from `children`, so the text shown may be formatted differently from the text
  // copied.
  return (
    <div class={cx(css.info, className)} data-name={name}>
      <span class={css.label}>{label}</span>
      <span class={css.value}>{children}</span>
      {copy && <IconButton name="btn_copy" icon={Copy} size={30} label={`复制${label}`} onTap={() => copyText(copy)} />}
      {onDial && <IconButton name="btn_dial" icon={Phone} size={30} label={`拨打${label}`} onTap={onDial} />}
      {action}
    </div>
  );
}
