/*
 * Draws one month as a grid of days that can be tapped, and converts between date texts and a
 * running month number. With such a number the next month is always one more, also across the end
 * of a year. MonthGrid pairs records and the selection with its days by the day of the month
 * alone, so both are expected to belong to the month shown.
 */
import { Star } from 'lucide-preact';
import { dateFormat, formatToStamp } from '#core/time/time.ts';
import { clamp } from '#core/util/clamp.ts';
import { DAILY_DIFFICULTIES, type DDailyHistoryItem } from '#protocol/replies/sudoku-daily.ts';
import { range } from '#rules/range.ts';
import { Tap } from '#ui/kit/button.tsx';
import css from './daily.module.css';

const WEEKDAYS = '一二三四五六日';

/** The number of months since the year 0, from a month's text or a day's. NaN from anything else. */
export function monthOf(text = ''): number {
  // '2024-03-15' gives 12 * 2024 + 3 - 1 = 24290; the day is split off but not used. A text
  // without a dash has no second part, and the NaN default carries through the sum.
  const [year = Number.NaN, month = Number.NaN] = text.split('-').map(Number);
  return 12 * year + month - 1;
}

/**
 * Undoes `monthOf`: 24290 gives the year 2024 and the remainder 2, which is March because Date
 * counts months from 0. Day 0 is the last day of the month before.
 */
export const dateIn = (month: number, day = 1): Date => new Date(Math.floor(month / 12), month % 12, day);

interface DayProps {
  date: Date;
  data: DDailyHistoryItem | undefined;
  selected: boolean;
  onTap: () => unknown;
}

function CDailyDayItem({ date, data, selected, onTap }: DayProps) {
  // A day with no record, or with a record of no questions, is still drawn but cannot be tapped or
  // look selected.
  const isOpen = !!data?.questionNum;
  const stars = isOpen ? clamp(data.userCompleteNum || 0, 0, DAILY_DIFFICULTIES.length) : 0;
  const day = date.getDate();
  // `getDay` counts from Sunday as 0, so the column is shifted: Monday gives (1 + 6) % 7 + 1 = 1
  // and Sunday gives 7.
  return (
    <Tap
      name={`item_day${day}`}
      class={css.day}
      style={{ gridColumn: ((date.getDay() + 6) % 7) + 1 }}
      label={stars ? `${day}日，已完成${stars}题` : `${day}日`}
      disabled={!isOpen}
      selected={isOpen && selected}
      onTap={onTap}
    >
      {day}
      {stars > 0 && (
        <span class={css.stars}>
          {range(stars).map((star) => (
            <Star key={star} size={16} data-name="img_star" aria-hidden />
          ))}
        </span>
      )}
    </Tap>
  );
}

interface MonthProps {
  month: number;
  history: readonly DDailyHistoryItem[];
  selectTime: string;
  onSelect: (day: string) => unknown;
}

/** Its weeks start on Monday. */
export function MonthGrid({ month, history, selectTime, onSelect }: MonthProps) {
  const dayOf = (text: string) => new Date(formatToStamp(text)).getDate();
  const records = new Map(history.map((record) => [dayOf(record.useTime), record]));
  // The length of the month comes from day 0 of the next one: for 24290 that is 31 March 2024, so
  // there are 31 dates. `index` starts at 0, hence the + 1.
  const dates = range(dateIn(month + 1, 0).getDate()).map((index) => dateIn(month, index + 1));
  return (
    <div class={css.days}>
      {Array.from(WEEKDAYS, (weekday) => (
        <span key={weekday} class={css.weekday}>
          {weekday}
        </span>
      ))}
      {dates.map((date) => (
        <CDailyDayItem
          key={date.getDate()}
          date={date}
          data={records.get(date.getDate())}
          selected={date.getDate() === dayOf(selectTime)}
          onTap={() => onSelect(dateFormat(date, 'yyyy-MM-dd'))}
        />
      ))}
    </div>
  );
}
