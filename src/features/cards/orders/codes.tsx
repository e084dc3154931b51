/*
 * Lists the cards of an order with their numbers and activation codes, and copies either one on a
 * tap. The order comes in as the screen's data, so nothing is requested here.
 */
import type { CardOrder, LearnCard } from '#protocol/replies/cards.ts';
import { copyText } from '#ui/copy-text.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import css from '../cards.module.css';

function CardMoreItem({ card: { id, cardNo, activationCode } }: { card: LearnCard }) {
  // Shares the `codes` class with the heading row, so a change of columns must be made in both.
  return (
    <div class={css.codes} data-name="item_card">
      <span>{id}</span>
      <Tap name="label_card" onTap={() => copyText(cardNo)}>
        {cardNo}
      </Tap>
      <Tap name="label_code" onTap={() => copyText(activationCode)}>
        {activationCode}
      </Tap>
    </div>
  );
}

export class UICardMore extends QuietScreen<CardOrder> {
  /**
   * An order without `cards` shows the headings alone. Rows are keyed by position, which suffices
   * for a list that is only displayed.
   */
  render() {
    return (
      <Page title="卡密列表" backName="btn_close">
        <p class={css.note}>*点击卡号或激活码可复制对应的卡号或激活码</p>
        <Card flush>
          <div class={css.codes}>
            <strong>序号</strong>
            <strong>卡号</strong>
            <strong>激活码</strong>
          </div>
          {this.data.cards?.map((card, index) => (
            <CardMoreItem key={index} card={card} />
          ))}
        </Card>
      </Page>
    );
  }
}
