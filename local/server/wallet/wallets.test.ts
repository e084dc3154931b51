/*
 * Drives the wallet through the server's routes, with earnings credited straight into the service.
 * The first test takes one balance through refusals, a failed payout and a successful one, and its
 * order matters because each step changes what the next one meets. The second pages through
 * earnings credited in quick succession.
 */
import { expect, test } from 'vitest';
import { CashCode, type WalletMyProfit } from '#protocol/replies/wallet.ts';
import { Players } from '../players/players.ts';
import { testServer } from '../testing/server.ts';
import { Wallets } from './wallets.ts';

test('a balance is paid out once, and only to an account in the verified name', async () => {
  const server = await testServer();
  const me = server.login();
  const withdraw = () => me.send('GET', 'api/player/transfer');
  const bind = (alipayLogonid: string, name: string) => me.post('api/player/updateAlipay', { alipayLogonid, name });
  // In floating point 0.1 + 0.2 is 0.30000000000000004; the 0.3 expected below comes out because
  // the balance is summed in cents.
  for (const yuan of [0.1, 0.2]) server.service(Wallets).credit(me.playerId, yuan);
  expect(await withdraw()).toMatchObject({ code: CashCode.noRealName });

  server.service(Players).update(me.playerId, { authStatus: 1, name: '林青山' });
  // The blank logon id is trimmed away, so the request falls through to the user id, which is
  // missing as well.
  await expect(bind(' ', '林青山')).rejects.toThrow('请输入支付宝账户');
  expect(await withdraw()).toMatchObject({ msg: '请先绑定支付宝' });
  await bind('other@example.com', '别人');
  // The failed withdrawal is listed with status 0, which the balance leaves out, so the 0.3 is
  // still there for the next try.
  expect(await withdraw()).toMatchObject({ result: { code: CashCode.otherPayee, bonus: 0.3 } });
  await bind('lin@example.com', '林青山');
  expect(await withdraw()).toMatchObject({ result: { code: CashCode.paidOut, bonus: 0 } });
  expect(await withdraw()).toMatchObject({ msg: '暂无可提现的奖金' });
  expect(await me.post('api/player/myCashLog', { size: 20 })).toMatchObject([{ status: 1, bonus: 0.3 }, { status: 0 }]);
});

test('paging by time loses no earnings of the same moment', async () => {
  const server = await testServer();
  const me = server.login();
  for (const yuan of [1, 2, 3]) server.service(Wallets).credit(me.playerId, yuan);
  const first = await me.get<WalletMyProfit[]>('api/player/myProfit', { size: 2 });
  // Stamps are at least 1 apart even within one millisecond, so the strict cursor skips nothing.
  const second = await me.get<WalletMyProfit[]>('api/player/myProfit', { size: 2, createAt: first[1]?.createAt });
  expect([...first, ...second].map(({ bonus }) => bonus)).toEqual([3, 2, 1]);
});
