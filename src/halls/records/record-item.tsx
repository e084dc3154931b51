/*
 * Draws one row of a list of records: title and time above, then the sides, coins and badge. What
 * differs between games has already been settled in the `RecordView`, so the row just leaves out
 * the parts that the view does not have.
 */
import { ChevronRight } from 'lucide-preact';
import { FString } from '#core/text/text.ts';
import { dateFormat } from '#core/time/time.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { Tag } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import type { RecordView } from './record-view.ts';
import css from './records.module.css';

interface ManualItemProps {
  /**
   * Needed only for the colour tag beside a player.
   */
  kind: PlayableKind;
  title: string | undefined;
  view: RecordView;
  onTap: () => unknown;
}

export function ManualItem({ kind, title, view: { time, note, sides, badge, coins }, onTap }: ManualItemProps) {
  // A row with coins gets a shorter title, cut with the limits 14 and 15 instead of 20 and 21.
  // Coins of 0 count as coins here.
  const titleWidth = coins === undefined ? 20 : 14;
  // An empty note is filtered out, so no separator trails the time. Colour and coins are compared
  // with undefined, because a 0 is a value to draw: 50 coins read "+50金币", 0 reads "+0金币" and -50
  // reads "-50金币". The sides carry no id and are keyed by their position. A badge is marked as
  // long from three characters on, so "双负" is not.
  return (
    <Tap name="record_item" class={css.item} onTap={onTap}>
      <Line class={css.heading} justify="space-between">
        <Text name="label_name" bold clip>
          {FString.omitLongStr(title, titleWidth, titleWidth + 1)}
        </Text>
        <Text class={css.when} size="s" tone="soft">
          {[dateFormat(time, 'yyyy/MM/dd HH:mm'), note].filter(Boolean).join(' · ')}
        </Text>
      </Line>
      <Line gap={12}>
        <Column grow gap={12}>
          {sides.map(({ nickName, head, detail, color, ink }, index) => (
            <Line key={index}>
              {head && <Avatar src={head.avatar} nickName={nickName} size={56} />}
              {color !== undefined && <HeadGameTag kind={kind} color={color} />}
              <Text clip>
                <span style={{ color: ink }}>{nickName}</span>
              </Text>
              <Text class={css.when} size="s" tone="soft">
                <span style={{ color: ink }}>{detail}</span>
              </Text>
            </Line>
          ))}
        </Column>
        {coins !== undefined && <Tag name="box_coin" tone="gold">{`${coins < 0 ? '' : '+'}${coins}金币`}</Tag>}
        {badge && (
          <span class={css.badge} data-name="img_result" data-tone={badge.tone} data-long={badge.text.length > 2}>
            {badge.text}
          </span>
        )}
        <ChevronRight class={css.arrow} size={32} aria-hidden />
      </Line>
    </Tap>
  );
}
