import { toCents, toYuan } from '#protocol/money.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import {
  CashCode,
  type WalletCash,
  type WalletDetail,
  type WalletMyCashRecord,
  type WalletMyProfit,
} from '#protocol/replies/wallet.ts';
import { Service } from '../context.ts';
import type { Player } from '../players/player.ts';
import { RealNames } from '../real-name/real-names.ts';
import { refuse } from '../reply.ts';

/** Authorisation proves whose account it is; one that was typed in comes with a name to check. */
export type AlipayAccount = { alipayUserid: string } | { alipayLogonid: string; name: string };

interface Wallet {
  account?: AlipayAccount;
  /** Both newest first. */
  earnings: WalletMyProfit[];
  withdrawals: WalletMyCashRecord[];
}

const centsOf = (entries: readonly WalletMyProfit[]) => entries.reduce((sum, { bonus }) => sum + toCents(bonus), 0);

function balanceOf({ earnings, withdrawals }: Wallet): number {
  return toYuan(centsOf(earnings) - centsOf(withdrawals.filter(({ status }) => status === CashCode.paidOut)));
}

/** Cash that players have earned. A balance is not stored: it is the earnings less what was paid out. */
export class Wallets extends Service {
  private readonly wallets = this.db.collection<Wallet>('wallets');

  of(playerId: string): Wallet {
    return this.wallets.get(playerId) ?? { earnings: [], withdrawals: [] };
  }

  detail(playerId: string): WalletDetail {
    const wallet = this.of(playerId);
    const { account = { alipayUserid: '' } } = wallet;
    return { bonus: balanceOf(wallet), ...('name' in account ? { alipayLogonid: account.alipayLogonid } : account) };
  }

  bind(playerId: string, account: AlipayAccount): void {
    this.wallets.put(playerId, { ...this.of(playerId), account });
  }

  credit(playerId: string, yuan: number): void {
    const wallet = this.of(playerId);
    wallet.earnings.unshift({ bonus: yuan, createAt: this.stampAfter(wallet.earnings) });
    this.wallets.put(playerId, wallet);
  }

  /** Pays out the whole balance. What Alipay would turn down is listed as a failed withdrawal. */
  payOut(player: Player): WalletCash {
    const { playerId, authStatus, name } = this.ctx.service(RealNames).settled(player);
    if (authStatus !== AuthStatus.SUCCESS) refuse('请先完成实名认证', CashCode.noRealName);
    const wallet = this.of(playerId);
    const bonus = balanceOf(wallet) || refuse('暂无可提现的奖金');
    const account = wallet.account ?? refuse('请先绑定支付宝');
    const code = 'name' in account && account.name !== name ? CashCode.otherPayee : CashCode.paidOut;
    const status = Number(code === CashCode.paidOut);
    wallet.withdrawals.unshift({ bonus, status, createAt: this.stampAfter(wallet.withdrawals) });
    return { code, bonus: balanceOf(this.wallets.put(playerId, wallet)) };
  }

  forget(playerId: string): void {
    this.wallets.remove(playerId);
  }

  /** The lists are paged by time, so no two entries may share one. */
  private stampAfter([newest]: readonly WalletMyProfit[]): number {
    return Math.max(this.clock.now(), (newest?.createAt ?? 0) + 1);
  }
}
