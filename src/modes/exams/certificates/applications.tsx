/*
 * Lists the applications for paper certificates in one game, and shows the delivery details of a
 * single one. The columns that all games share surround those that depend on the game, which is
 * the screen's own data. A row that has been posted offers a button that hands the whole row to
 * the delivery dialog, so the dialog makes no request itself.
 */
import { Truck } from 'lucide-preact';
import { ComSystemFun } from '#core/text/names.ts';
import { dateTimeText } from '#core/time/time.ts';
import type { ExamGame } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { PaperApplication } from '#protocol/replies/exams.ts';
import { copyText } from '#ui/copy-text.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type Table, type TableColumn, table, UITablePage } from '../records/table.tsx';
import { CGoCertificateOrderList } from '../services/shared.ts';
import { PAPER_NAMES } from './apply.tsx';
import css from './certificates.module.css';

type Columns = readonly TableColumn<PaperApplication>[];

/**
 * The one status that is told apart: any other value reads as posted, and offers the delivery
 * details.
 */
const IN_PROGRESS = 0;
const LEVEL: TableColumn<PaperApplication> = { head: '等级', width: 0.7, cell: ({ rank }) => `${rank}级` };

/**
 * Keyed by every exam game, so a new one does not compile until it has columns here. For gobang, a
 * row without an `org` leaves its cell empty, and so does one that `PAPER_NAMES` does not know.
 */
const CERTIFICATE: Record<ExamGame, Columns> = {
  [GameKind.gobang]: [
    { head: '证书类型', width: 1.9, cell: ({ org }) => org !== undefined && PAPER_NAMES[org] },
    LEVEL,
  ],
  [GameKind.checkers]: [LEVEL],
  [GameKind.sudoku]: [
    { head: '证书名称', width: 1.8, cell: ({ orderName }) => orderName },
    { head: '等级', width: 1.2, cell: (row) => ComSystemFun.levelRankName(row) },
  ],
};

/**
 * Used directly as a cell, so it gets the row. The dash stands where there is no delivery to look
 * up yet.
 */
function tracking(data: PaperApplication) {
  if (data.traceStatus === IN_PROGRESS) return '—';
  return (
    <Button
      name="btn_express"
      variant="link"
      small
      class={css.link}
      onTap={() => uicenter.show('ApplyExpress', UILayer.sceneTop, { data })}
    >
      查看
    </Button>
  );
}

/**
 * The game in `data` picks both the middle columns and the list that is requested, so the two
 * always agree.
 */
export class UIApplyCertificateRecord extends UITablePage<ExamGame> {
  protected readonly title = '证书申请记录';

  protected get table(): Table {
    const columns: Columns = [
      { head: '申请时间', width: 1.6, cell: ({ createTime }) => dateTimeText(createTime) },
      ...CERTIFICATE[this.data],
      { head: '金额', width: 0.8, cell: ({ payAmount }) => `${payAmount}元` },
      { head: '状态', width: 0.9, cell: ({ traceStatus }) => (traceStatus === IN_PROGRESS ? '办理中' : '已邮寄') },
      { head: '物流', width: 0.9, cell: tracking },
    ];
    const load = () => CGoCertificateOrderList.reqGoCertifocateineOrderList(this.data);
    return table({
      load,
      rows: (data) => data,
      // Decided by the reply's `total` alone: 0 ends the list and anything above it gives 'again',
      // however many rows came.
      next: ({ total }) => (total > 0 ? 'again' : 'end'),
      columns,
      endLine: false,
    });
  }
}

/**
 * Shows the row it was opened with, so a status that changes meanwhile is not seen here.
 */
export class UIApplyExpress extends Screen<PaperApplication> {
  render() {
    // Both may be empty. An empty text counts as missing, just like undefined: the name becomes
    // 未填写, the number a dash, and the copy button is left out.
    const { traceName, traceNo } = this.data;
    return (
      <Dialog wide title="物流信息" closeName="btn_back" onClose={() => this.close()}>
        <Column align="center" gap={12}>
          <Truck class={css.icon} size={96} strokeWidth={1.4} aria-hidden />
          <Text name="label_name" size="l" bold center>
            {traceName || '未填写'}
          </Text>
          <Line gap={10}>
            <Text name="label_number">快递单号：{traceNo || '-'}</Text>
            {traceNo && (
              <Button name="btn_copy" variant="link" small onTap={() => copyText(traceNo)}>
                复制
              </Button>
            )}
          </Line>
        </Column>
      </Dialog>
    );
  }
}
