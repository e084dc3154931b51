import { HandCoins, ReceiptText, Wallet } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { calculate } from '#net/analytics/analytics.ts';
import type { TapEvent } from '#net/analytics/analytics-events.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import type { PlainScreen } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { refreshWallet } from './requests.ts';
import css from './wallet.module.css';
import { askForRealName } from './withdrawal.tsx';

const isBound = () => Boolean(DUser.alipayLoginId || DUser.alipayUserId);

const counted = (screen: PlainScreen, event: TapEvent) => () => {
  calculate.sendEvent(event);
  uicenter.show(screen, UILayer.sceneTop);
};

async function withdraw(hall: Owner): Promise<void> {
  // Asking may find that the real name has passed since the login.
  if (!DUser.isRealAuth) await hall.own(askForRealName());
  if (!DUser.isRealAuth) return;
  calculate.sendEvent('wallet_withdrawal');
  if (Number(DUser.bonus) === 0) {
    uicenter.createWaitBox('提现失败，暂无奖金');
  } else if (isBound()) {
    const backFun = () => uicenter.removeUI('WalletWithdrawTips');
    uicenter.show('WalletWithdrawTips', UILayer.sceneTop, { data: { backFun } });
  } else {
    uicenter.show('WalletBindAlipay', UILayer.sceneTop);
    uicenter.createWaitBox('请先绑定支付宝');
  }
}

export class UIWalletHall extends QuietScreen {
  override onLoadCompleted(): void {
    void refreshWallet(this);
  }

  render() {
    const account = <Text clip>{DUser.alipayLoginId || (isBound() ? '已绑定' : '绑定')}</Text>;
    const openAlipay = counted(isBound() ? 'WalletBindScene' : 'WalletBindAlipay', 'wallet_zfb');
    return (
      <Page title="我的钱包">
        <div class={css.plate}>
          <Text tone="soft">账户余额（元）</Text>
          <span class={css.balance}>
            <small>¥</small>
            <span data-name="label_bonus">{DUser.bonus}</span>
          </span>
          <Button name="btn_withdraw" variant="gold" onTap={() => withdraw(this)}>
            提现
          </Button>
        </div>
        <Card flush>
          <Row name="btn_alipay" icon={Wallet} title="我的支付宝" value={account} onTap={openAlipay} />
          <Row
            name="btn_earnings"
            icon={HandCoins}
            title="我的收益"
            onTap={counted('WalletMyEarnings', 'wallet_earnings')}
          />
          <Row
            name="btn_records"
            icon={ReceiptText}
            title="提现记录"
            onTap={counted('WalletMyRecord', 'wallet_record')}
          />
        </Card>
      </Page>
    );
  }
}
