/*
 * One dialog serves four purposes around activation codes: contact details, a list of redeemed
 * codes, a form to redeem one, and a hint that no tries are left. The caller picks the first view
 * through `type`; after that the screen's own `view` decides the title, the content and what the
 * bottom button does. The list comes from the shared table helper and begins loading as soon as
 * the screen does. A successful redemption announces a hall refresh and closes the dialog.
 */
import { Headset, TicketX } from 'lucide-preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { dateFormat } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { loadContacts } from '#net/session/contacts.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CodeRow, Listed } from '#protocol/replies/exams.ts';
import { copyText } from '#ui/copy-text.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { SERVICE_CODE } from '#ui/popups/service.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { untilShort } from '#ui/widgets/adaption-list.ts';
import { DCheckersExchangeCode, DCheckersExchangeList } from '../services/checkers.ts';
import { noRecords } from './histories.tsx';
import css from './records.module.css';
import { type ShownTable, table } from './table.tsx';

/**
 * The numbers select the view, and `TITLES` must have an entry for each member, which its `Record`
 * type enforces.
 */
export enum EExamCode {
  CODE_SERVICE = 0,
  CODE_DETAILED = 1,
  CODE_EXCHANGE = 2,
  CODE_TIP = 3,
}

export interface ExchangeCodeData {
  /**
   * This decides where the list of codes comes from; the other views do not read it.
   */
  gametype: GameKind.gobang | GameKind.checkers;
  type: EExamCode;
}

/**
 * The same number goes to the request and to `untilShort`, so that the end of the list is judged
 * by the size that was asked for.
 */
const PAGE_SIZE = 3;
const TITLES: Record<EExamCode, string> = {
  [EExamCode.CODE_SERVICE]: '联系客服',
  [EExamCode.CODE_DETAILED]: '激活码明细',
  [EExamCode.CODE_EXCHANGE]: '激活码兑换',
  [EExamCode.CODE_TIP]: '提示',
};

/**
 * A time of 0 is treated like a missing one, so it gives a dash and not a date in 1970.
 */
const timeText = (time: number | undefined) => (time ? dateFormat(time, 'yyyy/MM/dd HH:mm:ss') : '-');

/** Only draughts has records here. */
const codeRecords = (game: GameKind) =>
  table<CodeRow, Listed<CodeRow>>({
    load:
      game === GameKind.checkers ? (page) => DCheckersExchangeList.reqCheckersExchangeList(page, PAGE_SIZE) : noRecords,
    // `noRecords` answers with null data, which gives undefined rows here and not an error.
    rows: (data) => data?.list,
    next: untilShort(PAGE_SIZE),
    endLine: false,
    columns: [
      { head: '激活码', cell: ({ cipher }) => cipher },
      { head: '兑换时间', cell: ({ createTime }) => timeText(createTime) },
      { head: '到期时间', cell: ({ expireTime }) => timeText(expireTime) },
    ],
  });

export class UIExchangeCode extends QuietScreen<ExchangeCodeData> {
  /**
   * The view is kept apart from `data.type` because the hint can switch to the form without the
   * screen being opened again.
   */
  @observable private view = EExamCode.CODE_SERVICE;
  @observable private code = '';
  @observable private records: ShownTable | undefined = undefined;

  override onLoadCompleted({ gametype, type }: ExchangeCodeData): void {
    this.view = type;
    this.code = '';
    // The first call builds the table and the second starts its first request with this screen as
    // owner. That is why it happens only for the list view: the others would load rows that they
    // never draw.
    this.records = type === EExamCode.CODE_DETAILED ? codeRecords(gametype)(this) : undefined;
    // The contacts are not awaited, so the phone number in `DUser` may be drawn before the reply
    // is in.
    if (type === EExamCode.CODE_SERVICE) void loadContacts(this);
  }

  /**
   * An empty code is turned away before a request is made. A failed reply returns early, leaving
   * the dialog open with the typed code in place, so the user can correct it and try again.
   */
  private async exchange(): Promise<void> {
    if (!this.code) return uicenter.createWaitBox('请输入激活码');
    const reply = await this.busy(DCheckersExchangeCode.reqCheckersExchangeCode(this.code));
    if (!reply.ok) return;
    uicenter.createWaitBox('兑换成功');
    // The refresh is sent only after a successful reply, since that is when the number of tries
    // can have changed.
    stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
    this.close();
  }

  private content() {
    switch (this.view) {
      case EExamCode.CODE_SERVICE:
        return (
          <Column align="center" gap={20}>
            <Headset class={css.icon} size={96} strokeWidth={1.4} aria-hidden />
            <Button name="btn_copy" variant="link" onTap={() => copyText(SERVICE_CODE)}>
              客服微信：{SERVICE_CODE}【点击复制】
            </Button>
            <Text name="label_service" class={css.lines} center>
              {`联系电话：${DUser.servicePhone}\n工作时间：周一至周五9:00-18:00`}
            </Text>
          </Column>
        );
      case EExamCode.CODE_DETAILED:
        // `records` is undefined until loading completes, and the box stays empty until then.
        return <div class={css.short}>{this.records?.draw()}</div>;
      case EExamCode.CODE_EXCHANGE:
        return (
          <Field
            name="input_code"
            label="激活码"
            placeholder="考核卡上的激活码"
            boxed
            value={this.code}
            onInput={(text) => (this.code = text)}
          />
        );
      case EExamCode.CODE_TIP:
        // The button here only changes `view`; the title, content and bottom button follow from it
        // at the next render, and the code field starts out empty.
        return (
          <Column align="center" gap={20}>
            <TicketX class={css.icon} size={96} strokeWidth={1.4} aria-hidden />
            <Text name="label_tip" center>
              当前没有考核次数，请先购买，或使用激活码兑换。
            </Text>
            <Button name="btn_change" variant="link" onTap={() => (this.view = EExamCode.CODE_EXCHANGE)}>
              我有激活码，去兑换
            </Button>
          </Column>
        );
    }
  }

  render() {
    const { view } = this;
    const close = () => this.close();
    // Only the form gives the bottom button something to submit; in the other views it just
    // closes. The contact and list views pass no `onClose` to the dialog and are left through that
    // button. `oneAtATime` wraps the submission because a second tap could otherwise send the same
    // code while the first is pending.
    const takesCode = view === EExamCode.CODE_EXCHANGE;
    const button = (
      <Button name="btn_bottom" onTap={takesCode ? () => this.oneAtATime(() => this.exchange()) : close}>
        {takesCode ? '兑换' : '离开'}
      </Button>
    );
    return (
      <Dialog
        wide
        title={TITLES[view]}
        actions={button}
        onClose={takesCode || view === EExamCode.CODE_TIP ? close : undefined}
      >
        {this.content()}
      </Dialog>
    );
  }
}
