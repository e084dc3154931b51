/*
 * Shows the wallet's balance and leads to binding, income, withdrawal records and withdrawal. What
 * is drawn comes from DUser, which the binding screens also write, so the account entry's label
 * and target depend on what was bound there. The three entries go through `open`, which sends an
 * analytics event and then shows a screen, while `withdraw` runs its own checks first.
 */
import { HandCoins, type LucideIcon, ReceiptText, Wallet } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { DHallPlayerInfo } from '#net/session/real-name.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { refreshWallet } from './requests.ts';
import css from './wallet.module.css';

/**
 * UNKNOWN has no branch in `open`, so it would do nothing when tapped.
 */
enum EWalletHallBtn {
  UNKNOWN = 0,
  ALIPAY = 1,
  MY_INCOME = 2,
  WITHDRAWAL_RECORD = 3,
}

/**
 * Either id is enough, because a binding fills one and empties the other.
 */
const isBound = () => Boolean(DUser.alipayLoginId || DUser.alipayUserId);

function open(entry: EWalletHallBtn): void {
  if (entry === EWalletHallBtn.ALIPAY) {
    calculate.sendEvent('wallet_zfb');
    // A bound player sees the current account and can change it from there; others go straight to
    // binding.
    uicenter.show(isBound() ? 'WalletBindScene' : 'WalletBindAlipay', UILayer.sceneTop);
  } else if (entry === EWalletHallBtn.MY_INCOME) {
    calculate.sendEvent('wallet_earnings');
    uicenter.show('WalletMyEarnings', UILayer.sceneTop);
  } else if (entry === EWalletHallBtn.WITHDRAWAL_RECORD) {
    calculate.sendEvent('wallet_record');
    uicenter.show('WalletMyRecord', UILayer.sceneTop);
  }
}

interface WalletHallItemProps {
  entry: EWalletHallBtn;
  name: string;
  icon: LucideIcon;
  title: string;
}

function WalletHallItem({ entry, ...row }: WalletHallItemProps) {
  // Shows the login id when it is known, 已绑定 when only a user id is held, and 绑定 when there is
  // neither.
  const binding = DUser.alipayLoginId || (isBound() ? '已绑定' : '绑定');
  const value = entry === EWalletHallBtn.ALIPAY ? <Text clip>{binding}</Text> : undefined;
  return <Row {...row} value={value} onTap={() => open(entry)} />;
}

/**
 * Checks run in order: real name, bonus, then bound account. The hall is passed in as owner of the
 * request for the player's details.
 */
async function withdraw(hall: Owner): Promise<void> {
  // Asking may find that the real name has passed since the login.
  if (!DUser.isRealAuth) await hall.own(DHallPlayerInfo.reqHallPlayerInfo());
  // The reply itself is not looked at; the flag is read again from DUser, and without a real name
  // the withdrawal ends here.
  if (!DUser.isRealAuth) return;
  calculate.sendEvent('wallet_withdrawal');
  // Number lets a bonus held as text, such as '0.00', count as zero too.
  if (Number(DUser.bonus) === 0) {
    uicenter.createWaitBox('提现失败，暂无奖金');
  } else if (isBound()) {
    // The tips screen receives its own way back, which removes it by name.
    const backFun = () => uicenter.removeUI('WalletWithdrawTips');
    uicenter.show('WalletWithdrawTips', UILayer.sceneTop, { data: { backFun } });
  } else {
    uicenter.show('WalletBindAlipay', UILayer.sceneTop);
    uicenter.createWaitBox('请先绑定支付宝');
  }
}

export class UIWalletHall extends QuietScreen {
  override onLoadCompleted(): void {
    // Nothing waits for this request, so the page can be drawn from the values DUser already
    // holds.
    void refreshWallet();
  }

  render() {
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
          <WalletHallItem entry={EWalletHallBtn.ALIPAY} name="btn_alipay" icon={Wallet} title="我的支付宝" />
          <WalletHallItem entry={EWalletHallBtn.MY_INCOME} name="btn_earnings" icon={HandCoins} title="我的收益" />
          <WalletHallItem
            entry={EWalletHallBtn.WITHDRAWAL_RECORD}
            name="btn_records"
            icon={ReceiptText}
            title="提现记录"
          />
        </Card>
      </Page>
    );
  }
}
