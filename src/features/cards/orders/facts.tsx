/*
 * Lays out the information rows of an order for the detail screen. OrderFacts takes the order and
 * whether it counts as paid, then adds card, payment and invoice rows to the ones that show in
 * either case. A single card is shown in place with its code masked, while several cards are
 * reached through a button that opens their list. Any payType other than ALIPAY is labelled as
 * WeChat payment.
 */
import { Eye, EyeOff, List, ReceiptText } from 'lucide-preact';
import type { ComponentProps } from 'preact';
import { useState } from 'preact/hooks';
import { FString } from '#core/text/text.ts';
import { timeText } from '#core/time/time.ts';
import { EPayment } from '#protocol/pay.ts';
import { type CardOrder, type LearnCard, TicketStatus } from '#protocol/replies/cards.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow } from '#ui/widgets/order.tsx';
import css from '../cards.module.css';
import { dial } from '../parts.tsx';
import { mayAskForInvoice } from '../requests.ts';

interface CardOrderItemProps extends Omit<ComponentProps<typeof InfoRow>, 'children'> {
  value: string | undefined;
}

/**
 * Only the displayed text goes through omitLongStr; the copy prop travels in the remaining props,
 * so copying gets the full value.
 */
function CardOrderItem({ value, ...row }: CardOrderItemProps) {
  return <InfoRow {...row}>{FString.omitLongStr(value, 32, 30)}</InfoRow>;
}

/**
 * Gives text for a rejected or an issued invoice and undefined otherwise, which leaves the note
 * out. A rejection without a reason ends in a blank after the colon.
 */
function invoiceNote({ ticketStatus, reason }: CardOrder): string | undefined {
  if (ticketStatus === TicketStatus.rejected) return `发票申请未通过，请重新申请。\n原因：${reason ?? ''}`;
  if (ticketStatus === TicketStatus.issued)
    return '发票已开，请于申请时填写的邮箱内查看；\n若未在邮箱内找到邮件，请联系上方发票咨询号码。';
}

function SingleCard({ card: { cardNo, activationCode } }: { card: LearnCard }) {
  // The code starts hidden, and the choice lives in this component, so it is hidden again whenever
  // the row is mounted anew.
  const [shown, setShown] = useState(false);
  // The icon shows the present state, while the label names what a tap will do.
  const eye = (
    <IconButton
      name="btn_eye"
      icon={shown ? Eye : EyeOff}
      size={30}
      label={shown ? '隐藏激活码' : '显示激活码'}
      onTap={() => setShown(!shown)}
    />
  );
  return (
    <>
      <CardOrderItem name="row_card" label="卡号" value={cardNo} copy={cardNo} />
      <CardOrderItem name="row_code" label="激活码" value={shown ? activationCode : '********'} action={eye} />
    </>
  );
}

function CardListRow({ order }: { order: CardOrder }) {
  // Shared by the icon and the link, so both open the same list. The whole order is passed along,
  // not just its number.
  const show = () => uicenter.show('CardMore', UILayer.sceneTop, { data: order });
  return (
    <InfoRow
      label="查看卡密"
      action={<IconButton name="btn_cards" icon={List} size={30} label="查看卡密" onTap={show} />}
    >
      <Button variant="link" small onTap={show}>
        点击查看卡密列表
      </Button>
    </InfoRow>
  );
}

/** An order's information rows. Cards, payment and invoice show only for a paid order that has cards. */
export function OrderFacts({ order, paid, onInvoice }: { order: CardOrder; paid: boolean; onInvoice: () => void }) {
  // Unpaid orders and orders without cards both give an empty array, so first is undefined and the
  // rows that depend on it vanish. With one card only first is set and SingleCard is used; with
  // three, second is set too and CardListRow takes over.
  const [first, second] = (paid && order.cards) || [];
  const ticket = order.ticketStatus;
  // Placed in a row only when mayAskForInvoice agrees: a rejected request brings the button back
  // beside its note, while one that is applied for or in progress shows a status row instead.
  const invoice = <IconButton name="btn_invoice" icon={ReceiptText} size={30} label="申请发票" onTap={onInvoice} />;
  // Depends on paid alone, not on the order having cards.
  const note = paid && invoiceNote(order);
  return (
    <Card name="list_info" class={css.rows}>
      {first && (second ? <CardListRow order={order} /> : <SingleCard card={first} />)}
      <CardOrderItem label="订单号" value={order.orderNo} copy={order.orderNo} />
      <CardOrderItem label="订单时间" value={timeText(order.createTime)} />
      {first && (
        <>
          <CardOrderItem label="支付方式" value={order.payType === EPayment.ALIPAY ? '支付宝支付' : '微信支付'} />
          <CardOrderItem label="支付时间" value={timeText(order.payTime)} />
        </>
      )}
      <CardOrderItem label="咨询电话" value={order.contactMobile} onDial={() => dial(order.contactMobile)} />
      {first && (
        <CardOrderItem label="发票咨询" value={order.invoiceMobile} action={mayAskForInvoice(order) && invoice} />
      )}
      {first && (ticket === TicketStatus.applied || ticket === TicketStatus.inProgress) && (
        <InfoRow label="发票申请状态">
          <span class={css.applying}>发票申请中</span>
        </InfoRow>
      )}
      {note && (
        <p class={css.note} data-name="label_invoice">
          {note}
        </p>
      )}
    </Card>
  );
}
