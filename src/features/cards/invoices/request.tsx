/*
 * Requests an invoice for one card order. Opening clears the remark and has `InvoiceFields` load
 * the saved buyer details; submitting joins both with the order number. Success and cancelling
 * leave by the same path, back to the order, while a refusal keeps the screen and its inputs.
 */
import { timeText } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { CardOrder } from '#protocol/replies/cards.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow } from '#ui/widgets/order.tsx';
import css from '../cards.module.css';
import { openOrder } from '../orders/navigation.ts';
import { DCardRequestTicket } from '../requests.ts';
import { TextsForm } from '../texts-form.tsx';
import { InvoiceFields } from './fields.tsx';

export class UICardTicket extends QuietScreen<CardOrder> {
  @observable private prefilled = false;
  private readonly fields = new InvoiceFields(this);
  private readonly note = new TextsForm({ remark: '' });

  override onLoadCompleted(): void {
    // Reset by hand because a pooled screen can be opened again with its old state.
    this.prefilled = false;
    this.note.reset();
    // Stays false if the details do not come, though the form can still be filled in by hand.
    void this.fields.restart().then((prefilled) => (this.prefilled = prefilled));
  }

  override onBackPress(): void {
    openOrder(this.data.orderNo);
    this.close();
  }

  private async submit(): Promise<void> {
    const form = this.fields.checked();
    // `checked` has already told the player what is missing.
    if (!form) return;
    const request = DCardRequestTicket.getLearnCardRequestTicket(this.data.orderNo, { ...form, ...this.note.texts });
    // No message is given here, and returning early keeps the form for another try.
    if (!(await this.busy(request)).ok) return;
    uicenter.createWaitBox('申请已提交');
    this.onBackPress();
  }

  render() {
    // The order is known from the start, but its rows show placeholders (`----` and 0) until the
    // saved details have arrived.
    const order = this.prefilled ? this.data : undefined;
    const footer = (
      <>
        <Button name="btn_cancel" variant="secondary" onTap={() => this.onBackPress()}>
          取消
        </Button>
        <Button name="btn_submit" onTap={() => this.oneAtATime(() => this.submit())}>
          提交
        </Button>
      </>
    );
    return (
      <Page title="申请发票" onBack={() => this.onBackPress()} footer={footer}>
        <Card name="box_order" class={css.rows}>
          <InfoRow label="购买时间：">{order ? timeText(order.createTime) : '----'}</InfoRow>
          <InfoRow label="购买数量：">{order?.quantity ?? 0}</InfoRow>
          <InfoRow label="开票金额：">￥{order?.orderAmount ?? 0}</InfoRow>
        </Card>
        {this.fields.render(this.note.field('remark', { name: 'input_remark', label: '备注：', placeholder: '选填' }))}
      </Page>
    );
  }
}
