/*
 * Links three wheels into one date. Year and month report their changes to `fitDays`, which gives
 * the day wheel as many entries as the month has, and `text` adds the offsets back to the indexes.
 */
import { EndlessScrollView } from '#ui/widgets/wheel.tsx';

const FIRST_YEAR = 1900;

const range = (first: number, last: number, unit: string) =>
  Array.from({ length: last - first + 1 }, (_, offset) => `${first + offset}${unit}`);

/** Year, month and day, beginning on `today`. */
export class DateWheels {
  readonly year: EndlessScrollView;
  readonly month: EndlessScrollView;
  readonly day = new EndlessScrollView();

  constructor(private readonly today = new Date()) {
    const year = today.getFullYear();
    this.year = new EndlessScrollView(range(FIRST_YEAR, year, '年'), year - FIRST_YEAR, () => this.fitDays());
    this.month = new EndlessScrollView(range(1, 12, '月'), today.getMonth(), () => this.fitDays());
    // The day wheel is made without data, so this call gives it its first days.
    this.fitDays();
  }

  /** Without leading zeros: 1990-5-7. */
  get text(): string {
    return [FIRST_YEAR + this.year.currentIndex, this.month.currentIndex + 1, this.day.currentIndex + 1].join('-');
  }

  private fitDays(): void {
    // Day 0 of the next month is the last of this one.
    const days = new Date(FIRST_YEAR + this.year.currentIndex, this.month.currentIndex + 1, 0).getDate();
    // An equal length keeps the chosen day, as from July to August; a new one returns to the day
    // of `today`.
    if (days !== this.day.bindDatas.length) this.day.refreshBindData(range(1, days, '日'), this.today.getDate() - 1);
  }
}
