// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { open } from '#halls/testing/screen.ts';
import { DMatchState, FeeType } from '#protocol/competitions.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { asPlayer, ruleOf, serve, watchScreens } from '../testing/stage.ts';
import { CompetitionApply } from './apply.tsx';
import { UICompetitionPay } from './pay.tsx';

/**
 * An unpaid order with 65 seconds left. The page multiplies st by 1000 for its deadline, so the
 * countdown has to start at 01:05, and the gold payment has to send N7 back as its order number.
 */
const UNPAID = { s: DMatchState.PAY_WAIT, t: '支付报名费', orderNo: 'N7', st: 65 };

asPlayer();

test('a money fee counts down and then says that it has lapsed', async () => {
  serve({ status: UNPAID });
  watchScreens();
  const { control } = await open(new UICompetitionPay(), { rule: ruleOf({ registrationFee: 30 }) });
  expect(control('label_money')?.parentElement?.textContent).toMatch(/30\.00支付剩余时间\s*01:05/);
  expect(control('box_wx')).toBeNull();
  // After 64 of the 65 seconds the dialog must still be absent; the next two seconds cross the
  // deadline, so the pair pins the lapse to within that short span.
  await vi.advanceTimersByTimeAsync(64_000);
  expect(uicenter.show).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(uicenter.show).toHaveBeenCalledExactlyOnceWith('UIDialogConfirm', UILayer.dialog, {
    data: expect.objectContaining({ content: '订单已超时，请重新下单' }),
  });
});

test('a gold fee after a form is paid with the order that the status names', async () => {
  const sent = serve({ new_form: [], status: UNPAID, 'pay/gold': {} });
  watchScreens();
  const ask = vi.spyOn(uicenter, 'showSystemTip');
  const rule = ruleOf({ showPay: 1, feeType: FeeType.gold, registrationFee: 200 });
  const { tap } = await open(new CompetitionApply(), { rule });
  await tap('btn_apply');
  const [question] = ask.mock.lastCall ?? [];
  expect(question?.tip).toBe('确定消耗200金币报名比赛？');
  // Asking costs nothing: the payment request may go out only once okCall runs, which is when
  // payGold reads the status for the order number.
  expect(sent().join()).not.toContain('pay/gold');

  // The spy has to be in place before okCall, which raises the refresh itself once the payment has
  // been answered.
  const raised = vi.spyOn(stageBus, 'event');
  await question?.okCall?.();
  expect(sent()).toContain('POST api/match/pay/gold orderNumber=N7');
  expect(raised).toHaveBeenCalledWith(MATCH_EVENT.REFRESH_STATUS, 'A', true);
});
