/*
 * Shows past daily puzzles as a month calendar with the slots of one day beneath it. On loading,
 * the current day's slots and the current month are asked for side by side. A tapped day then goes
 * through loadDay, and the arrows and a changed puzzle through loadMonth. selectTime is both the
 * marked day and the source of the month on show, so whatever sets it also decides which month is
 * drawn. Tickets let loadDay and loadMonth drop a reply that a later request has overtaken.
 */
import { ChevronLeft, ChevronRight, Trophy } from 'lucide-preact';
import { dateFormat } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { DDailyHistoryItem, DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Failed, Loading } from '#ui/kit/status.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './daily.module.css';
import { DaySlots } from './day.ts';
import { dateIn, MonthGrid, monthOf } from './month.tsx';
import { DSudokuDailyHistory, DSudokuDailyTest } from './requests.ts';
import { Slots } from './slots.tsx';

/** The daily puzzles month by month. The slots stay on the day that was tapped last, whatever month is shown. */
export class UISudokuDailyHistory extends Screen {
  /** The month that is shown is this day's. */
  @observable private selectTime = '';
  @observable private history: readonly DDailyHistoryItem[] | 'loading' | 'failed' = 'loading';
  /**
   * NaN fails both comparisons in renderMonth, so no arrow is drawn until real bounds are known.
   */
  private bounds = { earliest: Number.NaN, latest: Number.NaN };
  private readonly slots = new DaySlots();
  /** Only the latest request of each kind is heard. */
  private readonly asked = { day: 0, month: 0 };

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  override onLoadCompleted(): void {
    this.selectTime = '';
    this.slots.fill([]);
    this.slots.follow(this, (changed) => this.onPuzzleChange(changed));
    void this.loadDay();
    void this.loadCurrentMonth();
  }

  private async loadDay(day?: string): Promise<void> {
    // After two quick taps the tickets are 1 and 2. If the first reply comes last, 1 no longer
    // equals 2 and it cannot overwrite the newer day.
    const ticket = ++this.asked.day;
    const reply = await this.own(DSudokuDailyTest.getDailyTest(day));
    if (reply.ok && ticket === this.asked.day) this.slots.fill(reply.data);
  }

  private async loadCurrentMonth(): Promise<void> {
    this.history = 'loading';
    const reply = await this.own(DSudokuDailyHistory.getDailyHistory());
    // A failed reply and one without data both end as an empty object, so the lines below need no
    // case of their own.
    const { currentDay = '', earliest, latest, historyData } = (reply.ok && reply.data) || {};
    this.bounds = { earliest: monthOf(earliest), latest: monthOf(latest) };
    this.selectTime = currentDay;
    // A month cannot be drawn without a valid current day, so that counts as failed. A valid day
    // without history is just an empty month.
    this.history = Number.isNaN(monthOf(currentDay)) ? 'failed' : (historyData ?? []);
  }

  /** `dayIn` chooses the day that is selected once the month has come. */
  private async loadMonth(month: number, dayIn: (history: readonly DDailyHistoryItem[]) => string | undefined) {
    const ticket = ++this.asked.month;
    const yearMonth = dateFormat(dateIn(month), 'yyyy-MM');
    const reply = await this.own(DSudokuDailyHistory.getDailyHistory(yearMonth));
    // On a failure the month on show stays, with its selected day.
    if (!reply.ok || ticket !== this.asked.month) return;
    const history = reply.data?.historyData ?? [];
    const day = dayIn(history);
    // The chosen day must lie in the loaded month, or the calendar would show another month than
    // its history belongs to. With no such day the first of the month is taken.
    this.selectTime = day && monthOf(day) === month ? day : `${yearMonth}-01`;
    this.history = history;
  }

  private onPuzzleChange({ useTime }: DSudokuDailyQuestion): Promise<void> {
    const month = monthOf(useTime);
    // The selection is read when the reply is in, so a day tapped meanwhile in the same month is
    // kept.
    return this.loadMonth(month, () => (monthOf(this.selectTime) === month ? this.selectTime : useTime));
  }

  private onDayClick(day: string): Promise<void> {
    // The mark moves at once, while the slots keep the former day until its puzzles arrive.
    this.selectTime = day;
    return this.loadDay(day);
  }

  private onRankClick(): void {
    const data = { day: this.selectTime, arrData: this.slots.puzzles };
    uicenter.show('SudokuDailyRank', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku });
  }

  private renderMonth() {
    const { history, selectTime, bounds } = this;
    if (history === 'loading') return <Loading />;
    if (history === 'failed') return <Failed onRetry={() => this.loadCurrentMonth()} />;
    const month = monthOf(selectTime);
    // Stepping to another month selects the first day in its history and leaves the slots alone.
    const step = (by: number) => () => this.loadMonth(month + by, ([first]) => first?.useTime);
    return (
      <>
        <div class={css.monthBar}>
          {month > bounds.earliest && <IconButton name="box_left" icon={ChevronLeft} label="上个月" onTap={step(-1)} />}
          <h2 data-name="label_month">{dateFormat(dateIn(month), 'yyyy年M月')}</h2>
          {month < bounds.latest && <IconButton name="box_right" icon={ChevronRight} label="下个月" onTap={step(1)} />}
        </div>
        <MonthGrid month={month} history={history} selectTime={selectTime} onSelect={(day) => this.onDayClick(day)} />
      </>
    );
  }

  render() {
    // Any puzzle of the slots would do, as it is read for its day. selectTime would not, since it
    // moves on with the month.
    const [puzzle] = Object.values(this.slots.puzzles);
    const rank = <IconButton name="btn_rank" icon={Trophy} label="排行榜" onTap={() => this.onRankClick()} />;
    return (
      <Page tone="teal" title="往期题目" actions={rank}>
        <div class={css.month}>{this.renderMonth()}</div>
        <Text name="label_day" tone="gold" bold center clip>
          {puzzle ? `${puzzle.useTime} 的题目` : '当日题目'}
        </Text>
        <Slots slots={this.slots} compact />
      </Page>
    );
  }
}
