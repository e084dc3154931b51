/*
 * Lists the system messages of one game, or of the lobby, and opens those that are hall notices.
 * Each message carries its content as a JSON string, which `readMessage` parses into plain text, a
 * time and a notice flag for the item to draw. The panel loads the list when its own loading
 * completes and closes itself if that fails.
 */
import { ChevronRight, Mail, Megaphone } from 'lucide-preact';
import { GAMES } from '#core/games.ts';
import { GameUtils } from '#core/text/game-text.ts';
import { dateTimeText } from '#core/time/time.ts';
import { FUtils } from '#core/util/utils.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import type { GameKind, PlayableKind } from '#protocol/kinds.ts';
import { ENoticeType, ESystemMessage } from '#protocol/message-kinds.ts';
import type { SystemMessage } from '#protocol/replies/inbox.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './messages.module.css';

/**
 * Names the JSON fields that hold a kind's text and time. The map is partial: a kind left out
 * shows neither, though its notice flag is still read.
 */
const KEYS: Partial<Record<ESystemMessage, { text: string; time: string }>> = {
  [ESystemMessage.MSG]: { text: 'title', time: 'createAt' },
  [ESystemMessage.SYSTEM]: { text: 'title', time: 'createAt' },
  [ESystemMessage.FEEDBACK]: { text: 'content', time: 'createAt' },
  [ESystemMessage.STATE]: { text: 'content', time: 'judgeTime' },
};

export function readMessage({ type, data }: SystemMessage): { text: string; time: string; isNotice: boolean } {
  // Data that cannot be parsed becomes an empty object, so the lookups below find nothing and the
  // item comes out blank.
  const fields = parseJsonObject(data) ?? {};
  const keys = KEYS[type];
  // An unlisted kind or missing field gives NaN, which is falsy like 0, so the time is left empty
  // and no invalid date is formatted.
  const time = Number(keys && fields[keys.time]);
  // The `??` comes before `String`, or a missing field would be shown as the word "undefined".
  return {
    text: GameUtils.changeHtmlToString(String((keys && fields[keys.text]) ?? '')),
    time: time ? dateTimeText(time) : '',
    isNotice: Number(fields.type) === ENoticeType.HALL_NOTICE,
  };
}

export function UICommonMessageItem({ message }: { message: SystemMessage }) {
  const { text, time, isNotice } = readMessage(message);
  const Icon = isNotice ? Megaphone : Mail;
  const card = (
    <Card name="message_item">
      <Line gap={20}>
        <Icon class={css.icon} size={72} strokeWidth={1.8} aria-hidden />
        <Column grow gap={8}>
          <Text name="label_message">{text}</Text>
          <Text name="label_time" size="s" tone="soft">
            {time}
          </Text>
        </Column>
        {isNotice && <ChevronRight class={css.arrow} size={32} aria-hidden />}
      </Line>
    </Card>
  );
  // Only a notice is wrapped in a tap. It passes on the raw data string, not the parsed text, so
  // the notice has its other fields too.
  return isNotice ? (
    <Tap class={css.notice} onTap={() => CNoticMgr.showHallNotice(message.data)}>
      {card}
    </Tap>
  ) : (
    card
  );
}

export abstract class MessagesPanel<Data = undefined> extends Screen<Data> {
  /** The lobby's own messages belong to no game. */
  protected abstract readonly kind: PlayableKind | GameKind.unknown;
  private readonly list = new AdaptionList(this, {
    // The kind is read when the load runs, not when the list is built. A subclass that declares
    // `kind` as a field sets it after this initialiser, so reading it here directly would give
    // undefined.
    load: () => LHttpAPI.getSystemMessage_API(String(this.kind), FUtils.getPhoneType()),
    rows: (messages) => messages,
    next: whole,
  });

  override bgmType(): BgmType {
    // The truth test relies on the unknown kind being falsy, and keeps it away from the GAMES
    // lookup.
    return this.kind ? BgmType[GAMES[this.kind].key] : BgmType.ignore;
  }

  override onLoadCompleted(): void {
    this.list.reload();
    // Closes the whole screen on a failed load, so the player is not left with an empty list that
    // looks like having no messages.
    this.watch(
      () => this.list.failure,
      (failure) => failure && this.close(),
    );
  }

  render() {
    return (
      <Page title="消息" backName="btn_close" bare>
        <PagedList list={this.list} empty="暂无消息">
          {(message) => <UICommonMessageItem message={message} />}
        </PagedList>
      </Page>
    );
  }
}
