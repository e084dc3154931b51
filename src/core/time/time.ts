export const DAY_SEC = 86400;
export const HOUR_SEC = 3600;
export const MIN_SEC = 60;

const SHORT_WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thr', 'Fri', 'Sat'];

export function numToTimeStr(value: number): string {
  return value < 10 ? `0${value}` : String(value);
}

export function getTimeStamp(): number {
  return Date.now();
}

/** Of a frame. A greater gap means that the phone has slept. */
const LONGEST_DELAY_MS = 2000;

/** How far the server's clock is ahead of the phone's. */
let ahead = 0;
/** The server's time when the page's own clock stood at 0. No setting moves that clock, but it may stand in a sleep. */
let pageBegan: number | undefined;
let asleep = 0;

export function setServerTime(time: number): void {
  ahead = time - Date.now();
  const began = time - performance.now() - asleep;
  pageBegan ??= began;
  if (began - pageBegan > LONGEST_DELAY_MS) asleep += began - pageBegan;
}

/** The next server's clock is another one. */
export function forgetServerTime(): void {
  pageBegan = undefined;
}

/** What the page's own clock has missed, in milliseconds. */
export const timeAsleep = () => asleep;

/** Now, for a comparison with a time that the server has given. */
export const serverNow = () => Date.now() + ahead;

export function getTimeStampBySecond(): number {
  return Math.round(Date.now() / 1000);
}

const hour12 = (date: Date) => date.getHours() % 12 || 12;

const DATE_TOKENS = new Map<string, (date: Date) => string | number | undefined>([
  ['d', (date) => date.getDate()],
  ['dd', (date) => numToTimeStr(date.getDate())],
  ['ddd', (date) => SHORT_WEEKDAYS[date.getDay()]],
  ['dddd', (date) => date.toLocaleString('en-US', { weekday: 'long' })],
  ['M', (date) => date.getMonth() + 1],
  ['MM', (date) => numToTimeStr(date.getMonth() + 1)],
  ['MMM', (date) => date.toLocaleString('en-US', { month: 'short' })],
  ['MMMM', (date) => date.toLocaleString('en-US', { month: 'long' })],
  ['yy', (date) => String(date.getFullYear()).slice(2)],
  ['yyyy', (date) => date.getFullYear()],
  ['h', hour12],
  ['hh', (date) => numToTimeStr(hour12(date))],
  ['H', (date) => date.getHours()],
  ['HH', (date) => numToTimeStr(date.getHours())],
  ['m', (date) => date.getMinutes()],
  ['mm', (date) => numToTimeStr(date.getMinutes())],
  ['s', (date) => date.getSeconds()],
  ['ss', (date) => numToTimeStr(date.getSeconds())],
  ['l', (date) => date.getMilliseconds()],
  ['tt', (date) => (date.getHours() < 12 ? 'am' : 'pm')],
  ['TT', (date) => (date.getHours() < 12 ? 'AM' : 'PM')],
]);

/** A token counts only as a word of its own: "yyyy-MM-dd" holds three, "yyyyMMdd" none. */
export function dateFormat(time: Date | number, pattern: string): string {
  const date = new Date(time);
  return pattern.replace(/\w+/g, (word) => String(DATE_TOKENS.get(word)?.(date) ?? word));
}

/** Day and time to the second. */
export function dateTimeText(time: Date | number): string {
  return dateFormat(time, 'yyyy-MM-dd HH:mm:ss');
}

/** The same, or nothing for a time that is missing. */
export function timeText(time: number | undefined): string {
  return time ? dateTimeText(time) : '';
}

/** A clock text. Hours are shown when asked for or needed; an overrun clock shows zero. */
export function formatSeconds(seconds: number | undefined, withHours = false, separator = ':'): string {
  const total = Math.max(0, Math.trunc(seconds || 0));
  const parts = [Math.floor(total / MIN_SEC) % 60, total % MIN_SEC];
  if (withHours || total >= HOUR_SEC) parts.unshift(Math.floor(total / HOUR_SEC));
  return parts.map(numToTimeStr).join(separator);
}

const DATE_TEXT = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d?):(\d\d?)(?::(\d\d?))?)?$/;

/**
 * Reads a server date, or gives NaN. By hand: browsers take a bare date as UTC, or refuse the dashes. Only the ISO form,
 * which names its zone, is left to them; not all take it without the colon.
 */
export function formatToStamp(text: string): number {
  const match = DATE_TEXT.exec(text.trim());
  if (!match) return Date.parse(text.replace(/([+-]\d\d)(\d\d)$/, '$1:$2'));
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = match.slice(1).map((n) => Number(n ?? 0));
  const inRange = month >= 1 && month <= 12 && day >= 1 && day <= 31 && hour <= 24 && minute < 60 && second < 60;
  return inRange ? new Date(year, month - 1, day, hour, minute, second).getTime() : Number.NaN;
}

/** "2021-03-05 09:07:03" gives "03/05 09:07". */
export function formatTime1(text: string): string {
  const [, month, day, hours, minutes] = text.split(/[- :]/);
  return minutes === undefined ? text : `${month}/${day} ${hours}:${minutes}`;
}

/** A date from a server date text or a time in milliseconds; now when there is neither. */
export class plDate extends Date {
  constructor(value?: string | number) {
    super(value && typeof value === 'string' ? formatToStamp(value) : value || Date.now());
  }

  get Date(): Date {
    return this;
  }
}

/** @public */
export const TimeUtils = {
  DAY_SEC,
  HOUR_SEC,
  MIN_SEC,
  getTimeStamp,
  getTimeStampBySecond,
  dateFormat,
  formatSeconds,
  formatToStamp,
  formatTime1,
};
