// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { FString } from '#core/text/text.ts';
import { open } from '#halls/testing/screen.ts';
import { ORG_TYPE } from '#modes/exams/examinee/binding.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CCHESS_SYSTEM_PAGES } from '../settings.ts';
import { UICChessCardHall } from './cchess-shop.tsx';
import { UICardContact } from './contact.tsx';
import { UICardHall } from './go-shop.tsx';

// The contact form's test moves this clock on itself, so it must be in place before a screen
// opens.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Undoes the spies too, among them the `isMobile` getter; otherwise a later test would still run
  // as if on a phone.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('holds the contact form back until an organisation is picked, then hands on its name and id', async () => {
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const callfun = vi.fn();
  const { control, tap } = await open(new UICardContact(), { orgType: ORG_TYPE.SELECT, callfun });
  for (const [name, value] of Object.entries({ input_name: '沈', input_phone: '139', input_idcard: '33' }))
    Object.assign(control(name) ?? document.body, { value }).dispatchEvent(new Event('input'));
  await tap('btn_submit');
  expect(toast).toHaveBeenLastCalledWith('请选择所属单位');
  await tap('box_organ');
  // `show` is replaced, so no finder opens. The test takes the data meant for it and calls its
  // `callBack` as a picked organisation would.
  const finder = show.mock.calls.find(([name]) => name === 'FindOrganization')?.[2]?.data;
  Object(finder).callBack({ orgName: '松风弈社', orgId: 8 });
  await tap('btn_submit');
  // The answer may depend on a module loaded on demand, so pending imports are awaited first and
  // timers due at once after them.
  await vi.dynamicImportSettled();
  await vi.advanceTimersByTimeAsync(0);
  // The three places between the organisation's name and its id only have to be strings; their
  // values are left open.
  const place = expect.any(String);
  expect(callfun.mock.calls).toEqual([['沈', '139', '33', '松风弈社', place, place, place, 8]]);
});

it.each([
  ['https://a.example/go', '复制成功'],
  [undefined, '数据错误请重新打开界面'],
])("copies the go system's link if the shop has one (%s)", async (link, told) => {
  fakeFetch(() => ({ code: 1, result: { learnCardAiSystemUrl: link } }));
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const copy = vi.spyOn(FString, 'copyToStr').mockImplementation(vi.fn());
  const { tap } = await open(new UICardHall(), undefined);
  await tap('btn_copy');
  // Without a call `lastCall` is undefined, which equals the missing link of the second row, so
  // the same line shows that nothing was copied there.
  expect(copy.mock.lastCall?.[0]).toBe(link);
  // Comparing the whole list of calls also proves that exactly one message appears in either case.
  expect(toast.mock.calls).toEqual([[told]]);
});

it("opens the Chinese chess system's download page on a phone only", async () => {
  fakeFetch(() => ({ code: 1, result: {} }));
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const leave = vi.spyOn(FNative, 'open2OtherApp').mockImplementation(vi.fn());
  const { tap } = await open(new UICChessCardHall(), undefined);
  await tap('btn_download');
  // Up to here `isMobile` has not been replaced, so the first tap may only explain itself. The
  // single entry expected in `leave` at the end covers both taps.
  expect(toast).toHaveBeenLastCalledWith('此功能只有在移动设备上开放');
  vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
  await tap('btn_download');
  expect(leave.mock.calls).toEqual([[CCHESS_SYSTEM_PAGES.android]]);
});
