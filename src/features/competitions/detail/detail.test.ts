// @vitest-environment happy-dom

import { expect, test, vi } from 'vitest';
import { DVersion } from '#core/config/build.ts';
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { open } from '#halls/testing/screen.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { DMatchState, MatchRefusal } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { asPlayer, ruleOf, serve, watchScreens } from '../testing/stage.ts';
import { UICompetitionDetail } from './detail.tsx';

// Makes `me` the current player for the whole suite; the own record opened further down is
// expected to carry this id.
asPlayer();

// The rows follow the order of precedence: a warning, then the undertaking, then what the state
// itself asks for. A running game overtakes them all, even with a warning present and the
// undertaking unsigned. The number is the `signed` flag of the undertaking.
test.each([
  ['a warning comes first', { s: DMatchState.SIGN, achievement: '违规' }, 0, ['UISystemMessage']],
  ['then the undertaking', { s: DMatchState.SIGN }, 0, ['UICompetitionCnf']],
  ['which blocks the fee unsigned', { s: DMatchState.PAY_WAIT }, 0, []],
  ['the fee', { s: DMatchState.PAY_WAIT }, 1, ['UICompetitionPay']],
  ['the form', { s: DMatchState.INFO_WAIT }, 1, ['CompetitionApply']],
  ['the first form', { s: DMatchState.FORM_WAIT }, 1, ['CompetitionApply']],
  ['a rejected entry', { s: DMatchState.AUDIT_FAIL }, 1, []],
  ['nothing comes before a running game', { s: DMatchState.AGAINSTING, achievement: '违规' }, 0, ['UICommonWaitBox']],
])('the status button: %s', async (_, status, signed, opened) => {
  serve({ status: { t: '状态', ...status }, undertake: { signed, content: '' } });
  const shown = watchScreens();
  const { tap } = await open(new UICompetitionDetail(), ruleOf({ feeType: 0 }));
  // Reading the list empties it. What opened while loading is dropped here, so that the
  // expectation sees only what the tap has opened.
  shown();
  await tap('btn_bottom');
  expect(shown()).toEqual(opened);
});

test('the detail screen forgets the competition that it showed before', async () => {
  const results: Record<string, unknown> = { status: { s: DMatchState.SIGN, t: '立即报名' } };
  const sent = serve(results);
  watchScreens();
  // One instance is opened twice on purpose: what it kept of A could otherwise appear under B.
  const screen = new UICompetitionDetail();
  await open(screen, ruleOf());
  // With the status of B failing, nothing newer can cover a leftover. The button must be blank,
  // and the tap on it must not sign the player up.
  results.status = new Error('稍后再试');
  const { control, tap } = await open(screen, ruleOf({ competitionCode: 'B' }));
  await tap('btn_bottom');
  expect(control('btn_bottom')?.textContent).toBe('');
  expect(sent().join()).not.toContain('new_sign');
});

test('a partner edition signs up through the shell, and asks every three seconds until the start', async () => {
  vi.spyOn(DVersion, 'checkIsVeku').mockReturnValue(true);
  const sign = vi.spyOn(FNative, 'vekuMatchSign').mockReturnValue();
  const enterHall = vi.spyOn(uicenter, 'enterHall').mockImplementation(vi.fn());
  // Kept as an object, because the status in it is exchanged twice while the screen goes on
  // asking.
  const results = { 'competition/code': 'P', status: { s: DMatchState.SIGN, t: '立即报名' } };
  const sent = serve(results);
  const asked = () => sent().filter((line) => line.includes('match/status')).length;
  const rule = ruleOf({ competitionCode: 'P', type: GameKind.checkers });
  const { control, tap } = await open(new UICompetitionDetail(), rule);
  expect([control('btn_back'), control('btn_share')]).toEqual([null, null]);
  await tap('btn_bottom');
  await tap('btn_bottom');
  expect(sign).toHaveBeenLastCalledWith(expect.stringMatching(/\?cpuid=.*&zoneType=7$/));

  const before = asked();
  results.status = { s: DMatchState.AUDIT_WAIT, t: '审核中' };
  // Six seconds hold two intervals of three seconds, hence two more requests.
  await vi.advanceTimersByTimeAsync(6000);
  expect(asked()).toBe(before + 2);
  expect(control('btn_bottom')?.textContent).toBe('查看更多赛事>');
  await tap('btn_bottom');
  expect(enterHall).toHaveBeenCalledOnce();

  results.status = { s: DMatchState.START, t: '开始对局' };
  // Twelve seconds would hold four intervals, but the first answer already says that the game can
  // start and ends the asking. The total rises by one only, to three.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(asked()).toBe(before + 3);
  expect(control('btn_bottom')?.textContent).toBe('开始对局');
});

test('at the end of the countdown the button leads into the game, and the status is asked for twice more', async () => {
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds, which gives 01:02:05.
  const results: Record<string, unknown> = { status: { s: DMatchState.UNSTART, t: '未开始', st: 3725 } };
  const sent = serve(results);
  watchScreens();
  const { control } = await open(new UICompetitionDetail(), ruleOf());
  const text = () => control('btn_bottom')?.textContent;
  expect(text()).toBe('未开始 01:02:05');
  // From here on the status fails, so the text that leads into the game has to come from the
  // countdown alone and must outlast both failed requests.
  results.status = new Error('稍后再试');
  const before = sent().length;
  const seen: unknown[] = [];
  // The first step ends 0.2 seconds after the countdown, before anything is asked. One request
  // falls into the next second and another into the two after it.
  for (const ms of [3_725_200, 1000, 2000]) {
    await vi.advanceTimersByTimeAsync(ms);
    seen.push([text(), sent().length - before]);
  }
  expect(seen).toEqual([
    ['开始对局', 0],
    ['开始对局', 1],
    ['开始对局', 2],
  ]);
});

// A countdown also runs while a fee is due, but its end means something else. The clock
// disappears, the text stays, and the next answer brings back the sign-up.
test('no game begins when the time to pay is up', async () => {
  const results: Record<string, unknown> = { status: { s: DMatchState.PAY_WAIT, t: '支付报名费', st: 5 } };
  serve(results);
  watchScreens();
  const { control } = await open(new UICompetitionDetail(), ruleOf());
  const seen = [control('btn_bottom')?.textContent];
  results.status = { s: DMatchState.SIGN, t: '立即报名' };
  for (const ms of [5200, 1000, 2000]) {
    await vi.advanceTimersByTimeAsync(ms);
    seen.push(control('btn_bottom')?.textContent);
  }
  expect(seen).toEqual(['支付报名费 00:00:05', '支付报名费', '立即报名', '立即报名']);
});

// An answer that arrives without content is not a failure, yet it gives the button no look, and
// without one it cannot be tapped.
test('an answer without a status leaves the button disabled', async () => {
  serve({});
  const { control } = await open(new UICompetitionDetail(), ruleOf());
  expect(control('btn_bottom')?.hasAttribute('disabled')).toBe(true);
});

// The two numbers say how often the reason appears as a dialog and as a passing message. An
// ineligible player gets the dialog, code 0 the message, and neither gets both.
test.each([
  [MatchRefusal.notEligible, 1, 0],
  [0, 0, 1],
])('an entry refused with code %i is told once, and leads to no fee', async (code, tips, toasts) => {
  fakeFetch((line) => {
    if (line.includes('new_sign')) return { code, msg: '段位不符' };
    // Only the status has content; other requests succeed with nothing in them.
    return { code: 1, result: line.includes('match/status') ? { s: DMatchState.SIGN, t: '立即报名' } : undefined };
  });
  const shown = watchScreens();
  const tip = vi.spyOn(CSystemMessageMgr, 'showSystemTip').mockImplementation(vi.fn());
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const { tap } = await open(new UICompetitionDetail(), ruleOf({ showPay: 1, feeType: 0 }));
  await tap('btn_bottom');
  // `Array(0).fill` gives an empty list, so one line covers both the row that expects the text and
  // the row that does not.
  expect(tip.mock.calls.map(([text]) => text)).toEqual(Array(tips).fill('段位不符'));
  expect(toast.mock.calls.map(([text]) => text)).toEqual(Array(toasts).fill('段位不符'));
  expect(shown()).toEqual([]);
});

test('the own record and the contacts open only where the competition has them', async () => {
  const results: Record<string, unknown> = { status: { s: DMatchState.SIGN, t: '立即报名' } };
  serve(results);
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  // This rule has no current round and nothing is served for the contacts. Either tap must end in
  // a message and open no screen.
  const bare = await open(new UICompetitionDetail(), ruleOf());
  await bare.tap('btn_rival');
  await bare.tap('btn_consult');
  expect(toast.mock.calls.map(([text]) => text)).toEqual(['轮次尚未配置,暂无记录', '该赛事暂未公布咨询方式']);
  expect(show).not.toHaveBeenCalled();

  results['advisory/detail'] = { phone: '139' };
  const { tap } = await open(
    new UICompetitionDetail(),
    ruleOf({ rule: { rotation: 2, title: '第二轮', startAt: 0, endAt: 0 } }),
  );
  await tap('btn_rival');
  await tap('btn_consult');
  // `toEqual` passes over keys whose value is undefined, which is why the `rotations` that are
  // handed on as well do not appear here.
  expect(show.mock.calls.map(([name, , options]) => [name, options?.data])).toEqual([
    ['CompetitionPlayerRecord', { currentRound: 2, competitionId: 'A', playerId: 'me' }],
    ['CompetitionConsult', { phone: '139' }],
  ]);
});

// The periods arrive as JSON inside a string. A plain `null`, a broken text, a null entry and an
// entry without times must each be skipped; only the complete period of the third row is shown.
test.each([
  ['null', null],
  ['[{', null],
  [
    '[null,{"enableStartTime":null},{"enableStartTime":"2026-03-01 09:00:00","enableEndTime":"2026-03-01 10:00:00"}]',
    '03/01 09:00 - 03/01 10:00',
  ],
])('a competition whose periods read %s opens all the same', async (enableTimeParts, shown) => {
  serve({ status: { s: DMatchState.SIGN, t: '立即报名' } });
  watchScreens();
  const round = { rotation: 1, title: '第1轮', startAt: 0, endAt: 0, enableTimeParts };
  // The round is given both in the list and as the current one, since its card is drawn only for a
  // selected round.
  const { control } = await open(new UICompetitionDetail(), ruleOf({ rotations: [{ rotation: round }], rule: round }));
  expect(control('label_status')?.textContent).toBe('立即报名');
  // No card row means no text, which becomes null. Otherwise the label is taken off, and the
  // periods alone are compared.
  expect(control('box_time_parts')?.textContent?.replace('对局时段', '') ?? null).toBe(shown);
});

test('an undertaking that could not be fetched is asked for at the next refresh', async () => {
  const results: Record<string, unknown> = {
    status: { s: DMatchState.START, t: '开始对局' },
    undertake: new Error('稍后'),
  };
  serve(results);
  const shown = watchScreens();
  await open(new UICompetitionDetail(), ruleOf());
  expect(shown()).not.toContain('UICompetitionCnf');
  results.undertake = { signed: 0, content: '' };
  // Two refreshes, but one expected screen: the first fetches the undertaking and opens it, the
  // second must not open it again.
  for (const _ of [1, 2]) {
    stageBus.event(MATCH_EVENT.REFRESH_STATUS);
    await vi.advanceTimersByTimeAsync(0);
  }
  expect(shown()).toEqual(['UICompetitionCnf']);
});

test('what is told of a competition changes with the state on its button', async () => {
  const results: Record<string, unknown> = {
    status: { s: DMatchState.START, t: '开始对局', rotation: 1 },
    broad: { promotionContent: '火热进行中' },
  };
  serve(results);
  watchScreens();
  // `derail: 1` is needed, as the screen asks for the broadcast only then.
  const { control } = await open(new UICompetitionDetail(), ruleOf({ derail: 1 }));
  expect(control('label_name')?.textContent).toContain('火热进行中');
  // Months count from 0, so 2 is March. The date is built in local time and reads 03/01 09:00 in
  // every time zone.
  const startAt = new Date(2026, 2, 1, 9).getTime();
  results.status = { s: DMatchState.ENDED, t: '已结束', rotation: 1 };
  results.broad = { broadcastList: [] };
  // The rule is exchanged along with the state, because a new state must also fetch the rule and
  // the broadcast anew. The old promotion has to go, although the new answer merely lacks one.
  results.competition_rule = ruleOf({ derail: 1, startAt, endAt: startAt });
  stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  await vi.advanceTimersByTimeAsync(200);
  expect(control('label_name')?.textContent).toBe('杯赛');
  expect(control('label_fee')?.parentElement?.textContent).toContain('03/01 09:00');
});
