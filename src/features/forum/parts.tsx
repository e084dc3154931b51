/*
 * Holds what the forum's screens share: shortened texts, times and the small pieces of a row.
 * Times go through `dateOf`, so a row need not care in which form the server sent them.
 */
import { ArrowDownUp } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { FString } from '#core/text/text.ts';
import { dateFormat, formatToStamp } from '#core/time/time.ts';
import type { ForumTime } from '#protocol/replies/forum.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { chatStart } from '#ui/rich/chat.ts';
import css from './forum.module.css';

/** The colours of players' words. They need the teal ground. */
export const PALE = '#C6CBD5';
export const WHITE = '#FFFFFF';

export function preview(text: string | undefined): string {
  const short = FString.omitLongStr(text, 48, 46);
  return text && short !== text ? `${chatStart(text, short.length - '...'.length)}...` : short;
}

/**
 * A string is parsed into a stamp first; a number is taken as milliseconds.
 */
export const dateOf = (time: ForumTime) => new Date(typeof time === 'string' ? formatToStamp(time) : time);

export function Time({ of }: { of: ForumTime }) {
  return (
    <span class={css.note} data-name="label_time">
      {dateFormat(dateOf(of), 'MM-dd HH:mm')}
    </span>
  );
}

export function ReplyCount({ of }: { of: { replyNum: number } }) {
  return <span class={css.count} data-name="label_reply_num">{`${of.replyNum}回帖`}</span>;
}

/**
 * The name is needed even with an avatar, as both are handed to the picture.
 */
interface AuthorProps {
  of: { nickName: string; avatar?: string };
  time: ForumTime;
  /** The right end of the line. */
  children?: ComponentChildren;
}

export function Author({ of: { nickName, avatar }, time, children }: AuthorProps) {
  return (
    <div class={css.author}>
      <Avatar src={avatar} nickName={nickName} size={68} />
      <div class={css.who}>
        <span class={css.oneLine} data-name="label_name">
          {nickName}
        </span>
        <Time of={time} />
      </div>
      {children}
    </div>
  );
}

export function OrderBox({ label, onTap }: { label: string; onTap: () => unknown }) {
  return (
    <Tap name="box_tab" class={css.order} onTap={onTap}>
      <ArrowDownUp size={28} aria-hidden />
      <span data-name="label_tab">{label}</span>
    </Tap>
  );
}

export function Heading({ children }: { children: string }) {
  return (
    <h2 class={css.heading} data-name="box_post_item">
      {children}
    </h2>
  );
}
