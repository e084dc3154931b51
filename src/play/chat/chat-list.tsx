/*
 * Draws chat rows and reports taps through callbacks, so the rows and the chosen one belong to the
 * caller. A row's step decides between plain words and a link, and its sysType decides between the
 * horn and a player's avatar. The list itself remembers just whether the reader is near the end,
 * which the scroll handler updates and the layout effect reads.
 */
import { Megaphone } from 'lucide-preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { dateFormat } from '#core/time/time.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import css from './chat.module.css';
import { type ChatRow, isSystemRow } from './chat-row.ts';

/** How near the end the reader must be for a new line to scroll into view. */
const FOLLOW_DISTANCE = 80;

interface ChatListProps {
  rows: readonly ChatRow[];
  /** The row that shows its report button. */
  chosen: ChatRow | undefined;
  onChoose: (row: ChatRow) => unknown;
  onReport: () => unknown;
}

function Words({ row }: { row: ChatRow }) {
  if (!row.step) {
    // The byline already says 系统消息, so the first such prefix is cut from the text.
    const text = isSystemRow(row) ? row.content.replace('系统消息:', '') : row.content;
    return <UIRichTextItem name="label_content" text={text} fontSize={28} />;
  }
  // A tap sends the row's url over the stage bus. An open UIChat hears the same event and closes
  // itself.
  return (
    <Tap name="btn_link" class={css.link} onTap={() => stageBus.event(UI_EVENT.TRY_GAME, row.url)}>
      {`{${row.content}}`}
    </Tap>
  );
}

/**
 * The chosen row is matched by identity, not by msgId: a row rebuilt from a reloaded history is a
 * new object and does not show the report button.
 */
function UIChatItem({ row, chosen, onChoose, onReport }: Omit<ChatListProps, 'rows'> & { row: ChatRow }) {
  const system = isSystemRow(row);
  return (
    <li class={css.row} data-name="Chat_Item">
      {!system && row.id && <Tap name="btn_choose" class={css.choose} label="选择消息" onTap={() => onChoose(row)} />}
      {system ? (
        <Megaphone class={css.horn} size={72} strokeWidth={1.6} aria-hidden />
      ) : (
        <Avatar src={row.avatar} nickName={row.name} size={72} />
      )}
      <div class={css.said}>
        <div class={css.byline}>
          <span data-name="label_name">{system ? '系统消息' : row.name}</span>
          <time>{dateFormat(row.createAt, 'MM-dd HH:mm:ss')}</time>
        </div>
        <div class={css.bubble}>
          <Words row={row} />
        </div>
      </div>
      {row === chosen && (
        <Button name="box_report" class={css.report} small onTap={onReport}>
          举报
        </Button>
      )}
    </li>
  );
}

export function ChatList({ rows, ...item }: ChatListProps) {
  const list = useRef<HTMLUListElement>(null);
  // True at first, so the list opens at its newest line. A ref, since scrolling need not draw
  // anything anew.
  const following = useRef(true);
  useLayoutEffect(() => {
    // Runs after the new rows are laid out but before they are painted, so the height includes
    // them and nothing jumps. It depends on the array's identity: rows must be replaced, not
    // pushed into.
    if (following.current && list.current) list.current.scrollTop = list.current.scrollHeight;
  }, [rows]);
  return (
    <ul
      ref={list}
      class={css.list}
      data-name="box_chat"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        // With a height of 1000 and 400 of it visible, a scrollTop of 530 leaves 70 and follows;
        // 500 leaves 100 and stays put.
        following.current = scrollHeight - scrollTop - clientHeight < FOLLOW_DISTANCE;
      }}
    >
      {rows.map((row, place) => (
        <UIChatItem key={place} row={row} {...item} />
      ))}
    </ul>
  );
}
