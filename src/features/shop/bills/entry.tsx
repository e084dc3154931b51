/*
 * Lays out one row of a history from texts that the caller has already worded, and formats the
 * time itself. An optional text that is missing or empty takes its element with it, so no blank
 * line is left.
 */
import type { LucideIcon } from 'lucide-preact';
import { timeText } from '#core/time/time.ts';
import { Column, Row, Text } from '#ui/kit/layout.tsx';

interface EntryProps {
  icon?: LucideIcon;
  text: string | undefined;
  detail?: string;
  time: number;
  /**
   * Formatted text, not a number: its first character decides the colour. '-5' keeps the plain
   * tone, while '5' and '0' are both drawn in cinnabar.
   */
  change?: string;
  aside?: string;
}

/** One line of a history: what happened and when, and on the right what it changed. */
export function Entry({ icon, text, detail, time, change, aside }: EntryProps) {
  const below = (
    <Column gap={2}>
      {detail && (
        <Text size="s" clip>
          {detail}
        </Text>
      )}
      <span data-name="label_time">{timeText(time)}</span>
    </Column>
  );
  return (
    <Row name="item_bill" card icon={icon} title={<span data-name="label_text">{text}</span>} detail={below}>
      <Column gap={0} align="end">
        {change && (
          <Text name="label_change" size="l" bold tone={change.startsWith('-') ? undefined : 'cinnabar'}>
            {change}
          </Text>
        )}
        {aside && (
          <Text name="label_balance" size="s" tone="soft">
            {aside}
          </Text>
        )}
      </Column>
    </Row>
  );
}
