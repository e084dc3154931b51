/*
 * Takes one player from application through rejection and approval to a withdrawal that reaches
 * the wallet, with a server whose clock the test moves. Reviews end either by a control command or
 * by letting REVIEW_MS pass, which approves.
 */
import { expect, test } from 'vitest';
import { ApplicationStatus } from '#protocol/replies/partners.ts';
import { REVIEW_MS } from '../review.ts';
import { testServer } from '../testing/server.ts';
import { Wallets } from '../wallet/wallets.ts';
import { Partners } from './partners.ts';

const APPLICANT = { name: '林青山', mobile: '13800000000', certificate: '' };

test('income is drawn at most once: a refusal frees it, and a credit moves it to the wallet', async () => {
  const server = await testServer();
  const me = server.login();
  const { playerId } = me;
  const partners = server.service(Partners);
  const withdraw = (amount: number) => me.post('api/learn/promote/apply/withdraw', { amount });

  partners.apply(playerId, APPLICANT);
  // An applicant in review has no sales yet, so even 1 yuan exceeds the limit.
  await expect(withdraw(1)).rejects.toThrow('超出可提现金额');
  await server.control('review-partner', { playerId, reason: '照片不清晰' });
  expect(partners.statusOf(playerId)).toEqual({ status: ApplicationStatus.rejected, des: '照片不清晰' });
  partners.apply(playerId, APPLICANT);
  server.advance(REVIEW_MS);
  expect(() => partners.apply(playerId, APPLICANT)).toThrow('已经是合伙人');

  const { totalRevenue } = partners.record(playerId);
  for (const amount of [0, -1, 0.001]) await expect(withdraw(amount)).rejects.toThrow('提现金额不正确');
  await server.control('freeze-partner', { playerId, frozen: true });
  await expect(withdraw(1)).rejects.toThrow('提现已冻结');
  await server.control('freeze-partner', { playerId, frozen: false });
  // Draws everything while the review is still open: the waiting request alone must already block
  // another cent.
  await withdraw(totalRevenue);
  await expect(withdraw(0.01)).rejects.toThrow('超出可提现金额');
  await server.control('review-withdrawal', { playerId, reason: '请稍后再试' });
  // The same full amount passes again because the refused request no longer counts as taken.
  await withdraw(totalRevenue);
  server.advance(REVIEW_MS);
  // Revenue is unchanged by the payout; just the withdrawable part drops to zero.
  expect(partners.record(playerId)).toMatchObject({ totalRevenue, withdrawable: 0 });
  expect(server.service(Wallets).detail(playerId).bonus).toBe(totalRevenue);
});
