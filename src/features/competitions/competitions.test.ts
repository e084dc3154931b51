// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { redactText } from '#core/log/redact.ts';
import { DCache } from '#core/storage/cache.ts';
import { Owner } from '#engine/owner.ts';
import { open } from '#halls/testing/screen.ts';
import { DMatchEntryFormType } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CompetitionApply } from './entry/apply.tsx';
import { FormField } from './entry/field.ts';
import { matchFeed } from './lists/feed.ts';
import { UICompetitionHall } from './lists/hall.tsx';
import { UICompetitionSearch } from './lists/search.tsx';
import { DMatch, DMatchPlayer } from './records.ts';
import { UICompetitionCertificate } from './results/certificates.tsx';
import { UICompetitionRank } from './results/rank.tsx';
import { UICompetitionRecord } from './results/record-lists.tsx';
import { UIVekuRank } from './results/veku-rank.tsx';
import { asPlayer, ruleOf, serve, settle, watchScreens } from './testing/stage.ts';

// Stands outside the tests because it serves the whole suite. The expectations below count on the
// player id `me`, as in `playId=me` and the cache key `CACHE_HISTORYme`.
asPlayer();

// The choice goes by whether the short key is present, not by whether its value is truthy: `ss: 0`
// beats `status: 4`, and the empty `stt` beats its long form. A ranking row is the exception,
// where `place: 2` beats `pc: 9`.
test('the short key wins, also with 0 or an empty text, except in a row of a ranking', () => {
  expect(DMatch.from({ title: '长', t: '短', status: 4, ss: 0, statusText: '报名', stt: '' })).toMatchObject({
    title: '短',
    status: 0,
    statusText: '',
  });
  expect(DMatchPlayer.from({ place: 2, pc: 9, p: 'x' })).toMatchObject({ pc: 2, p: 'x' });
});

// The cursor is either the `num` of the last row, here 7, or the number of rows held, here 2.
test.each([
  ['num', 'older=7'],
  ['count', 'older=2'],
] as const)('a feed goes on from the %s of its rows, also after a failed renewal', async (cursor, expected) => {
  // `serve` answers from this object by key. Entries replaced later count for the requests that
  // follow, and an `Error` stands for a failed one.
  const results: Record<string, unknown> = {
    search: [
      { t: '丙', num: 9 },
      { t: '甲', num: 7 },
    ],
  };
  const sent = serve(results);
  const feed = matchFeed(new Owner(), {
    request: (older) => DMatch.reqSearchMatches('', older),
    cursor,
    pauseMs: 0,
  });
  feed.reload();
  await settle();
  // A failed renewal must leave both the rows and the cursor alone. If it emptied the feed, the
  // next pull would have no older point to go on from.
  results.search = new Error('稍后再试');
  feed.pull('newest');
  await settle();
  results.search = [{ t: '乙', num: 8 }];
  feed.pull('older');
  await settle();
  // The three requests are the reload, the failed renewal and the pull for older rows. Only the
  // last may carry a cursor.
  expect(sent().map((line) => line.includes(expected))).toEqual([false, false, true]);
  // The new row has number 8, between 9 and 7, yet it comes last: older rows are appended as they
  // arrive and not sorted.
  expect(feed.bindDatas.map(({ title }) => title)).toEqual(['丙', '甲', '乙']);
});

// After A to F the list is F, E, D, C, B, and A has dropped out as the sixth. The second D is
// already in the list and keeps its place, so the order does not become D, F, E, C, B.
test('the five latest searches are kept, newest first', async () => {
  serve({});
  const { control, tap } = await open(new UICompetitionSearch(), undefined);
  for (const value of 'ABCDEFD') {
    Object.assign(control('input_search') ?? document.body, { value }).dispatchEvent(new Event('input'));
    await tap('btn_search');
  }
  expect(DCache.getLocalDataByJson('CACHE_HISTORYme')).toEqual([...'FEDCB']);
});

test('a kept search is repeated by a tap, and the history is cleared only after the question', async () => {
  const sent = serve({});
  // The key ends in the player's id, so the history belongs to one player. It is filled before the
  // screen opens, because the screen is to find it there.
  DCache.setLocalDataByJson('CACHE_HISTORYme', ['cup']);
  await (await open(new UICompetitionSearch(), undefined)).tap('label_history');
  expect(sent().at(-1)).toContain('=cup');
  watchScreens();
  const question = vi.spyOn(uicenter, 'showSystemTip');
  const { control, tap } = await open(new UICompetitionSearch(), undefined);
  await tap('btn_delete');
  expect(control('label_history')?.textContent).toBe('cup');
  // The dialog is not operated; its `okCall` is run by hand, as the confirming button would. Until
  // then the history must still be on the screen, which the line before checks.
  question.mock.lastCall?.[0].okCall?.();
  expect([control('label_history'), DCache.getLocalDataByJson('CACHE_HISTORYme')]).toEqual([null, []]);
});

// Four steps lead to three requests: opening asks with an empty name, the tap on an empty field
// sends nothing, the search sends `gold`, and the refresh drops the name again.
test('certificates are searched by name, never by an empty one, and listed whole again', async () => {
  const sent = serve({ page: { list: [] } });
  watchScreens();
  const { control, tap } = await open(new UICompetitionCertificate(), 'A');
  await tap('btn_search');
  Object.assign(control('input_search') ?? document.body, { value: 'gold' }).dispatchEvent(new Event('input'));
  await tap('btn_search');
  await tap('btn_refresh');
  // The expression also demands page 1 and competition A. A request without them would yield
  // undefined and fail the comparison.
  expect(sent().map((line) => /certName=(\w*)&page=1&.*competitionCode=A/.exec(line)?.[1])).toEqual(['', 'gold', '']);
});

test("another round replaces the rows of the partner's ranking", async () => {
  const results = { rank: [{ rank: 1, nickName: '甲' }] };
  const sent = serve(results);
  // Rounds are numbered from 1, so the second tab has to send `currentStage` 2.
  const rotations = ['初赛', '决赛'].map((title, index) => ({
    rotation: { rotation: index + 1, title, startAt: 0, endAt: 0 },
  }));
  const { control } = await open(new UIVekuRank(), ruleOf({ rotations }));
  expect(control('label_name')?.textContent).toBe('甲');
  // The answer is exchanged before the tab is clicked. The row of 甲 must then be gone, not merely
  // be followed by the one of 乙.
  results.rank = [{ rank: 1, nickName: '乙' }];
  [...(control('box_select')?.querySelectorAll('button') ?? [])].find((tab) => tab.textContent === '决赛')?.click();
  await settle();
  expect(sent().at(-1)).toContain('"currentStage":2');
  expect(control('label_name')?.textContent).toBe('乙');
});

// The stored value fills the first two tiles. The second is emptied and the third receives an
// upload, so the result joins the first and the third. `/c d.png` becomes `/c%20d.png`, while
// `/a%20.png` is already escaped and must not turn into `/a%2520.png`.
test('a photo field sends what its tiles hold, and escapes only new uploads', () => {
  const field = new FormField({
    name: 'p',
    content: '照片',
    type: DMatchEntryFormType.PHOTO,
    required: 1,
    inputContent: '/a%20.png,/b.png',
  });
  const [, second, third] = field.photos.items;
  second?.reset();
  Object.assign(third ?? {}, { photoData: { b64Data: 'data:', url: '/c d.png' } });
  expect(field.missing).toBeUndefined();
  expect(field.getData()).toMatchObject({ inputContent: '/a%20.png,/c%20d.png', inputCache: null });
});

// Codes may be parted by an ordinary or a full-width comma, and a fourth one is too many. In an
// identity number the 17th digit tells the sex, odd for men and even for women: …4581 has an 8 and
// is refused by a men's competition, …4573 has a 7 and is refused by a women's. An empty number
// raises no objection here, but an empty invitation does.
test.each([
  [DMatchEntryFormType.INVITE, 'a,b，c', undefined, undefined],
  [DMatchEntryFormType.INVITE, 'a,b，c,d', undefined, '请勿输入超过3个邀请码'],
  [DMatchEntryFormType.INVITE, '', undefined, '请输入邀请码'],
  [DMatchEntryFormType.IDCARD, '110101199003074581', 1, '该赛事限制为男子组，请选择其他赛事报名'],
  [DMatchEntryFormType.IDCARD, '110101199003074573', 2, '该赛事限制为女子组，请选择其他赛事报名'],
  [DMatchEntryFormType.IDCARD, '', 1, undefined],
])('a field of kind %i with "%s"', (type, text, sex, objection) => {
  // The text is set after construction, the way typing would set it, and not through
  // `inputContent`.
  expect(Object.assign(new FormField({ name: 'f', content: '栏', type }), { text }).objection(sex)).toBe(objection);
});

test('a form is not sent without the rule of the chosen group, and its answers stay out of the log', async () => {
  const form = [{ name: 'id', content: '证件', type: DMatchEntryFormType.IDCARD, inputContent: '110101199003074573' }];
  // The form itself arrives, but the rule of the group does not, which is the state that must keep
  // the form from being sent.
  const results: Record<string, unknown> = { new_form: form, competition_rule: new Error('稍后再试') };
  const sent = serve(results);
  watchScreens();
  const seriesSignInfoResultVO = [{ type: GameKind.go, competitionCode: 'A', sponsor: '甲组' }];
  const { control, tap } = await open(new CompetitionApply(), {
    seriesInfo: { showEntrance: 1, seriesSignInfoResultVO },
  });
  // The kind is chosen before the group, and each time the last option is taken. Every choice is
  // left to settle before the next list is opened.
  for (const name of ['combo_kind', 'combo_group']) {
    await tap(name);
    control(name)?.parentElement?.querySelector<HTMLElement>('[role="option"]:last-child')?.click();
    await settle();
  }
  // A function, because `sent` has to be read anew after each tap.
  const entries = () => sent().filter((line) => line.includes('new_sign'));
  await tap('btn_apply');
  expect(entries()).toEqual([]);
  // The first tap has sent nothing. Now that the rule can be had, a second tap must be enough,
  // without choosing the group again.
  results.competition_rule = ruleOf();
  await tap('btn_apply');
  expect(entries()).toEqual([
    `POST api/match/new_sign competitionCode=A&playId=me&forms=${encodeURIComponent(JSON.stringify(form))}`,
  ]);
  // These eight digits are the date of birth within the identity number. They are part of the
  // request, so the redaction has to remove them from the logged text.
  expect(redactText(entries().join())).not.toContain('19900307');
});

test('a form asks once for each number whether it belongs to another age group, and again when it is sent', async () => {
  const record = { name: 'id', content: '证件', type: DMatchEntryFormType.IDCARD };
  serve({ new_form: [record], competition_rule: ruleOf() });
  watchScreens();
  // The question is replaced and never answered; only the number of times it is asked counts.
  const ask = vi.spyOn(uicenter, 'createSelectorBox').mockReturnValue();
  const years = [
    [1980, 1995],
    [2000, 2010],
  ];
  const seriesSignInfoResultVO = years.map(([from = 0, to = 0], index) => ({
    type: GameKind.sudoku,
    competitionCode: `${index}`,
    sponsor: `${index}组`,
    ageStartAt: Date.UTC(from),
    ageEndAt: Date.UTC(to),
  }));
  const { control, tap } = await open(new CompetitionApply(), {
    seriesInfo: { showEntrance: 1, seriesSignInfoResultVO },
  });
  // The last group is chosen, born 2000 to 2010. Both numbers typed below say 1990, which lies
  // outside it but inside the other group, 1980 to 1995, and so raises the question.
  for (const name of ['combo_kind', 'combo_group']) {
    await tap(name);
    control(name)?.parentElement?.querySelector<HTMLElement>('[role="option"]:last-child')?.click();
    await settle();
  }
  const leave = (value: string) => {
    const input = Object.assign(control('input_id') ?? expect.unreachable(), { value });
    // The field is left after typing, since typing alone is not what is tested. The count returned
    // is the running total of questions so far.
    for (const type of ['input', 'blur']) input.dispatchEvent(new Event(type));
    return ask.mock.calls.length;
  };
  const numbers = ['110101199003074573', '110101199003074573', '110101199003074581'];
  // The first number asks, the same number again does not, and a different one does: totals 1, 1,
  // 2. Sending asks once more, which makes 3.
  expect(numbers.map(leave)).toEqual([1, 1, 2]);
  await tap('btn_apply');
  expect(ask).toHaveBeenCalledTimes(3);
});

// The own row `me` is shown above the list but is not part of it. With one listed row the cursor
// is `older=1` and `playerId=a`, not 2.
test('a ranking does not count the own row in its cursor, and a new version replaces its rows', async () => {
  const rt = [{ c: '姓名', n: 'name' }];
  const results: Record<string, unknown> = {
    head: { r: [{ r: 1 }], cr: 1 },
    rank: { m: { p: 'me', name: '我' }, rs: [{ p: 'a', name: '甲' }], rt, timeVersion: 5 },
  };
  const sent = serve(results);
  watchScreens();
  const { control } = await open(new UICompetitionRank(), ruleOf());
  const panel = control('panel_list');
  expect(panel?.textContent).toBe('/我/甲');
  // The version goes from 5 to 6, so this answer does not continue the list. It has no own row
  // either, and therefore both old rows must vanish.
  results.rank = { rs: [{ p: 'b', name: '乙' }], rt, timeVersion: 6 };
  // happy-dom lays nothing out and reports sizes of zero, so the panel is lent a height for as
  // long as the scroll event is handled.
  const height = vi.spyOn(panel ?? document.body, 'clientHeight', 'get').mockReturnValue(500);
  panel?.dispatchEvent(new Event('scroll'));
  height.mockRestore();
  await settle();
  expect(sent().at(-1)).toContain('size=20&timeVersion=5&rotation=1&group=0&older=1&playerId=a&rankType=0');
  expect(control('panel_list')?.textContent).toBe('/乙');
});

// The screen opens on round 1, whose ranking fails. Going to round 2 and back must ask for round 1
// again; if the failure counted as an answer, the list would stay empty instead of showing 7.
test('a round whose ranking has failed is asked for again when it is chosen again', async () => {
  const results: Record<string, unknown> = {
    head: { r: ['初赛', '决赛'].map((t, index) => ({ r: index + 1, t })), cr: 1 },
    rank: new Error('稍后再试'),
  };
  serve(results);
  watchScreens();
  const { control } = await open(new UICompetitionRank(), ruleOf());
  results.rank = { rs: [{ p: 'a', pc: 7 }] };
  for (const round of ['决赛', '初赛']) {
    [...(control('box_select')?.querySelectorAll('button') ?? [])].find((tab) => tab.textContent === round)?.click();
    await settle();
  }
  expect(control('panel_list')?.textContent).toBe('7');
});

// The title uses the index of the row, because the first column holds classes.
test.each([
  [UICompetitionRank, 'item_rank', '前100名选手'],
  [UICompetitionRecord, 'item_record', '最近100局'],
])('the own row does not push the hundredth out of a list (%#)', async (List, item, endLine) => {
  // Exactly a hundred rows, so that an own row counted along would make 101 and cost the last one
  // its place. One set of rows serves both screens, each reading its own fields.
  const rows = Array.from({ length: 100 }, (_, index) => ({ p: `p${index}`, pc: index + 1, tn: index + 1 }));
  serve({
    head: { r: [{ r: 1 }], cr: 1 },
    rank: { m: { p: 'me' }, rs: rows },
    list: { gameInfoVo: { tn: 200 }, gameInfoVoList: rows },
  });
  const { control } = await open(new List(), ruleOf({ competitionType: 0 }));
  expect(control('panel_list')?.querySelectorAll(`[data-name="${item}"]`)).toHaveLength(100);
  expect(control('panel_list')?.textContent).toContain(endLine);
});

test('the lobby marks the competition that a form has entered', async () => {
  serve({ recommendList: [{ c: 'A', stt: '填表报名' }] });
  const { control } = await open(new UICompetitionHall(), undefined);
  // Without a competition code the event must leave the row's status as it was.
  stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  expect(control('label_status')?.textContent).toBe('填表报名');
  // The expectation follows without a wait, so the new text has to come from the event itself and
  // not from another answer.
  stageBus.event(MATCH_EVENT.REFRESH_STATUS, 'A', true);
  expect(control('label_status')?.textContent).toBe('比赛中');
});

test("the lobby's tabs each have their own list, and its categories open theirs", async () => {
  const sent = serve({ recommendList: [{ c: 'A', stt: '填表报名' }] });
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const { control, tap } = await open(new UICompetitionHall(), undefined);
  // Tab 0 comes last because the hall opens on it. Only its list has rows in the served data, so a
  // status on tab 1 or 2 would mean that the tabs share a list.
  for (const index of [1, 2, 0]) {
    control('box_select')?.querySelectorAll<HTMLElement>('[role="tab"]')[index]?.click();
    await settle();
    expect(control('label_status')?.textContent).toBe(index === 0 ? '填表报名' : undefined);
  }
  // A set, so that the same request sent twice does not pass for two different lists.
  expect(new Set(sent().filter((line) => /match|competition/.test(line))).size).toBeGreaterThanOrEqual(3);
  await tap('btn_go');
  await tap('btn_comp');
  expect(show.mock.calls.map(([name, , options]) => [name, options?.data])).toEqual([
    ['CompetitionList', GameKind.go],
    ['CompetitionList', GameKind.mine],
  ]);
});
