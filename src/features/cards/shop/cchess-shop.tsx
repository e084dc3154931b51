/*
 * The Chinese chess version of the shop. It fills in what CardShop leaves open, while loading,
 * ordering and payment stay in the base class. Its picture doubles as a button that opens the
 * download page of the assessment system.
 */
import { FNative } from '#core/native/native.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import css from '../cards.module.css';
import { CardFace } from '../parts.tsx';
import { CCHESS_SYSTEM_PAGES } from '../settings.ts';
import { CardShop, Rules } from './card-shop.tsx';
import { CCHESS_RULES, CCHESS_STEPS } from './texts.ts';

function openDownloadPage(): void {
  // Any platform that is not iOS gets the Android page.
  phoneOnly(() => FNative.open2OtherApp(CCHESS_SYSTEM_PAGES[FNative.isIos ? 'ios' : 'android']));
}

export class UICChessCardHall extends CardShop {
  protected readonly kind = GameKind.cchess;
  protected readonly showsStock = false;
  /**
   * Leaves out the school and region fields, so the order goes out with an empty school name.
   */
  protected readonly asksWhereFrom = false;

  /**
   * The payment screen is given the plain number, with no formatting.
   */
  protected amountOf(total: number): number {
    return total;
  }

  protected renderFace() {
    return (
      <Tap name="btn_download" label="下载枰澜象棋在线考核系统" onTap={openDownloadPage}>
        <CardFace kind={this.kind} />
      </Tap>
    );
  }

  protected renderGuide() {
    return (
      <>
        <Card title="在线考核流程">
          {CCHESS_STEPS.map((step) => (
            <p key={step} class={css.step}>
              {step}
            </p>
          ))}
        </Card>
        <Rules title="象棋在线考核规则说明" rules={CCHESS_RULES} />
      </>
    );
  }
}
