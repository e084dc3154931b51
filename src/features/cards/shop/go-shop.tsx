/*
 * Adapts the common card shop to go by filling in the constants and render hooks that `CardShop`
 * declares, and by adding a guide to the online assessment. The guide is fixed text with two
 * actions: one opens the screen for certificates already earned, the other copies the system's
 * link. That link is read from the inherited `detail` at the moment of the tap, so the guide can
 * be drawn before `detail` is there.
 */
import { GameKind } from '#protocol/kinds.ts';
import { copyText } from '#ui/copy-text.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../cards.module.css';
import { CardFace } from '../parts.tsx';
import { CARD_SERVICE_ACCOUNT } from '../settings.ts';
import { CardShop, Rules } from './card-shop.tsx';
import { GO_RULES } from './texts.ts';

export class UICardHall extends CardShop {
  protected readonly kind = GameKind.go;
  protected readonly showsStock = true;
  protected readonly asksWhereFrom = true;

  /**
   * Two decimals are kept even for whole totals: 30 gives "30.00" and 12.5 gives "12.50". No
   * currency sign is added here.
   */
  protected amountOf(total: number): string {
    return total.toFixed(2);
  }

  private copyLink(): void {
    // A missing `detail`, a missing link and an empty link all end in the same message, so nothing
    // empty reaches the clipboard.
    const link = this.detail?.learnCardAiSystemUrl;
    if (link) copyText(link);
    else uicenter.createWaitBox('数据错误请重新打开界面');
  }

  protected renderFace() {
    return <CardFace kind={this.kind} />;
  }

  protected renderGuide() {
    return (
      <>
        <Card>
          <Line justify="space-between">
            <Text size="s">已有线下等级证书，请提交等级证书审核</Text>
            <Button name="btn_review" variant="secondary" small onTap={opens('CardSupplementaryInformation')}>
              证书审核
            </Button>
          </Line>
        </Card>
        <Card title="在线考核流程">
          <Column class={css.step} gap={4}>
            第一步：下载枰澜围棋在线考核系统
            <Line justify="space-between">
              <Text tone="soft">下载方式：点击复制链接</Text>
              <Button name="btn_copy" variant="secondary" small onTap={() => this.copyLink()}>
                复制链接
              </Button>
            </Line>
          </Column>
          <p class={css.step}>第二步：打开枰澜围棋在线考核系统，注册账号</p>
          <p class={css.step}>第三步：登录软件，进入系统主页面点击“学习卡”标志，输入激活码</p>
        </Card>
        <Rules title="围棋在线考核规则说明" rules={GO_RULES} />
        <p class={css.note}>
          温馨提示:考核卡购买成功后登录账号激活码激活使用，激活后不支持退款，未激活账户需承担第三方收款账户手续费。
        </p>
        <Text size="s" center>{`工作时间：周一至周五9:00-18:00\n客服账号：${CARD_SERVICE_ACCOUNT}`}</Text>
      </>
    );
  }
}
