/*
 * Draws the wallet's income and withdrawal histories on one shared base. WalletList owns the list,
 * the loading and the page, while a subclass supplies the title, the text for an empty list, the
 * request and the component for a row. Opening a screen reloads its list, and further pages are
 * asked for by the time of the last row held.
 */
import type { ComponentType } from 'preact';
import { dateFormat } from '#core/time/time.ts';
import {
  CashCode,
  type WalletMyCashRecord as CashRecord,
  type WalletMyProfit as Profit,
} from '#protocol/replies/wallet.ts';
import { Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { AdaptionList, type PageReply } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { WalletMyCashRecord, WalletMyProfit } from './requests.ts';
import css from './wallet.module.css';

const PAGE_SIZE = 20;

const dayOf = ({ createAt }: Profit) => dateFormat(createAt, 'yyyy-MM-dd');

/** Only an empty page ends these lists. */
abstract class WalletList<Entry extends Profit> extends QuietScreen {
  protected abstract readonly title: string;
  protected abstract readonly empty: string;
  protected abstract readonly request: (cursor: number | undefined, size: number) => Promise<PageReply<Entry[] | null>>;
  /**
   * Subclass fields are set only after this one, so `request` is still undefined while the list is
   * built. Reading it inside the arrow puts that off until a page is loaded; passing this.request
   * directly would hand over undefined.
   */
  private readonly list = new AdaptionList<Entry, Entry[] | null>(this, {
    // The page number is ignored. With no rows held, at(-1) finds nothing and the cursor is
    // undefined, which asks for the first page; with 20 held, the createAt of the 20th is the
    // cursor.
    load: (_, held) => this.request(held.at(-1)?.createAt, PAGE_SIZE),
    rows: (entries) => entries,
    silent: true,
  });

  protected abstract readonly Item: ComponentType<{ entry: Entry }>;

  override onLoadCompleted(): void {
    this.list.reload();
  }

  render() {
    // The capitalised local lets JSX treat the subclass's field as a component.
    const { Item } = this;
    return (
      <Page title={this.title} bare>
        <PagedList list={this.list} empty={this.empty} end={ELoadType.END}>
          {(entry) => <Item entry={entry} />}
        </PagedList>
      </Page>
    );
  }
}

function WalletMyEarningsItem({ entry }: { entry: Profit }) {
  return (
    <Row card name="item_earning" title={dayOf(entry)}>
      <Text class={css.amount} size="xl" tone="cinnabar" bold clip>
        +{entry.bonus}
      </Text>
    </Row>
  );
}

export class UIWalletMyEarnings extends WalletList<Profit> {
  protected readonly title = '我的收益';
  protected readonly empty = '暂无收益~';
  /**
   * WalletList calls this as this.request, so the function must not count on `this` being
   * WalletMyProfit.
   */
  protected readonly request = WalletMyProfit.requestMyProfit;
  protected readonly Item = WalletMyEarningsItem;
}

function WalletMyRecordItem({ entry }: { entry: CashRecord }) {
  // Only paidOut is drawn as a success; the title and the colour of the amount both follow from
  // this one test.
  const paidOut = entry.status === CashCode.paidOut;
  return (
    <Row card name="item_record" title={paidOut ? '提现成功' : '提现失败'} detail={dayOf(entry)}>
      <Text class={css.amount} size="xl" tone={paidOut ? 'teal' : 'soft'} bold clip>
        -{entry.bonus}
      </Text>
    </Row>
  );
}

export class UIWalletMyRecord extends WalletList<CashRecord> {
  protected readonly title = '提现记录';
  protected readonly empty = '暂无提现记录~';
  protected readonly request = WalletMyCashRecord.requestMyRecord;
  protected readonly Item = WalletMyRecordItem;
}
