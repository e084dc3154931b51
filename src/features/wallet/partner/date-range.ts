import { DAY_SEC, formatToStamp } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';

const MAX_DAYS_BACK = 182;

interface Bound {
  /** As the picker wrote it. */
  text: string;
  time: number;
}

/** Whole days within the last half year. */
export class DateRange {
  @observable start: Bound | undefined;
  @observable end: Bound | undefined;

  /** Takes the day, or says why not. */
  choose(side: 'start' | 'end', text: string): string | undefined {
    const midnight = formatToStamp(text);
    const since = Date.now() - midnight;
    if (since < 0) return '请选择小于当前时间的时间段';
    if (Math.floor(since / (DAY_SEC * 1000)) > MAX_DAYS_BACK) return '仅限查询近半年售卡记录';
    const bound = { text, time: side === 'start' ? midnight : formatToStamp(`${text} 23:59:59`) };
    const [start, end] = side === 'start' ? [bound, this.end] : [this.start, bound];
    if (start && end && start.time >= end.time) return '开始时间要小于结束时间';
    this[side] = bound;
  }
}
