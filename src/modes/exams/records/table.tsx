/*
 * A paged table is described by columns and a source, then started for an owner. `table` prepares
 * the layout and returns a function; calling that creates the list, requests the first page and
 * hands back ways to draw and to close it. `UITablePage` keeps the table on show and replaces it
 * when a subclass asks for another. The rest are cells for orders and results, including a
 * countdown for unpaid orders.
 */
import type { ComponentChildren } from 'preact';
import { useEffect, useState } from 'preact/hooks';
import { formatSeconds } from '#core/time/time.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { OrderState } from '#protocol/exams.ts';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, type ListSource } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './records.module.css';

export interface TableColumn<Row> {
  head: string;
  cell(row: Row): ComponentChildren;
  /** Its share of the width; 1 unless given. */
  width?: number;
}

interface TableTerms<Row, Data> extends ListSource<Row, Data> {
  columns: readonly TableColumn<Row>[];
  /** Whether a line says that the end has been reached. */
  endLine: boolean;
}

export interface ShownTable {
  draw(): ComponentChildren;
  /** Drops an answer that is still on its way. */
  close(): void;
}

/** Starts loading the rows for a screen. */
export type Table = (owner: Owner) => ShownTable;

/**
 * The columns and `endLine` are for drawing only; what remains in `source` goes to the list.
 */
export function table<Row, Data>({ columns, endLine, ...source }: TableTerms<Row, Data>): Table {
  // The heading and each row are separate grids, so they line up only because they share this
  // template. Widths of 1.25 and unset give `minmax(0, 1.25fr) minmax(0, 1fr)`. The minimum of 0
  // lets a column shrink below its content, so a long code cannot push one row out of line.
  const style = { gridTemplateColumns: columns.map(({ width = 1 }) => `minmax(0, ${width}fr)`).join(' ') };
  const line = (name: string, className: string | undefined, cells: readonly ComponentChildren[]) => (
    <div class={className} style={style} data-name={name}>
      {cells.map((cell, index) => (
        <span key={index}>{cell}</span>
      ))}
    </div>
  );
  const cellsOf = (row: Row) => columns.map(({ cell }) => cell(row));
  const heads = columns.map(({ head }) => head);

  return (owner) => {
    const list = new AdaptionList(owner, source);
    // Loading starts here and not in `draw`, so drawing again sends no new request.
    list.reload();
    return {
      close: () => list.clearList(),
      // With `endLine` true, `end` becomes undefined, as if it had not been given; with false, it
      // is passed as false.
      draw: () => (
        <div class={css.table}>
          {line('box_heads', css.heads, heads)}
          <PagedList name="panel_list" list={list} empty="暂无记录" flush gap={0} end={endLine && undefined}>
            {(row) => line('box_record', css.row, cellsOf(row))}
          </PagedList>
        </div>
      ),
    };
  };
}

/** A page that is one table. */
export abstract class UITablePage<Data> extends Screen<Data> {
  @observable private shown: ShownTable | undefined = undefined;

  protected abstract get title(): string;
  protected abstract get table(): Table;

  override onLoadCompleted(): void {
    this.showTable();
  }

  /** Starts afresh with the present `table`. */
  protected showTable(): void {
    // The old table is closed before it is replaced, or a slow answer could still fill a list that
    // is no longer shown.
    this.shown?.close();
    this.shown = this.table(this);
  }

  /** Stands above the table. */
  protected header(): ComponentChildren {
    return null;
  }

  render() {
    return (
      <Page title={this.title} header={this.header()} bare bodyClass={css.page}>
        {this.shown?.draw()}
      </Page>
    );
  }
}

const ORDER_STATES: Partial<Record<number, string>> = {
  [OrderState.unpaid]: '待支付',
  [OrderState.paid]: '已支付',
  [OrderState.cancelled]: '订单取消',
  [OrderState.expired]: '订单超时',
  [OrderState.failed]: '订单失败',
};

/**
 * A status without a text gives a dash, so an unfamiliar one does not break the row.
 */
export const orderStateText = (status: number) => ORDER_STATES[status] ?? '-';

function TimeToPay({ seconds }: { seconds: number }) {
  // The initialisers run once per mounted cell, so one owner and one countdown last through its
  // redraws. The cell has its own owner so that the timer ends with it, not with the page.
  const [owner] = useState(() => new Owner());
  const [countdown] = useState(() => new Countdown(owner, wallTime));
  useEffect(() => {
    countdown.start(seconds);
    return () => owner.release();
  }, [seconds]);
  const left = countdown.secondsLeft;
  // The time shows only strictly between 0 and the starting value. From 90 seconds, 90 and 0 both
  // give dashes, and 89 is the first value shown.
  return <>{left > 0 && left < seconds ? formatSeconds(left) : '--:--'}</>;
}

/** What an order has brought, or the seconds left to pay it. */
export function OrderDetail({
  status,
  waitTime = 0,
  quantity,
}: {
  status: number;
  waitTime?: number;
  quantity?: number;
}) {
  // Without a `waitTime` the default of 0 leaves no value to show, so the cell keeps its dashes.
  if (status === OrderState.unpaid) return <TimeToPay seconds={waitTime} />;
  // A paid order without a quantity counts as one try; the other states brought nothing and get a
  // dash.
  return <>{status === OrderState.paid ? `考核次数+${quantity ?? 1}` : '-'}</>;
}

export function Verdict({ passed, children }: { passed: boolean; children: ComponentChildren }) {
  return <b class={passed ? css.passed : css.failed}>{children}</b>;
}
