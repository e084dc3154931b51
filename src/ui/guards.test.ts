// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { EBannedType, isBanned } from './ban.ts';
import { backPress } from './exit-guard.ts';
import { uicenter } from './uicenter.ts';

it('tells a banned player until when, and only while the ban lasts', () => {
  const tip = vi.spyOn(uicenter, 'showSystemTip').mockImplementation(() => {});
  // The month argument counts from 0, so this is 2 January in local time, the day the expected
  // text spells as 2999-01-02.
  DUser.noMessage = new Date(2999, 0, 2, 3, 4, 5).getTime();
  // One millisecond in the past: a ban that has run out must neither count nor show a tip of its
  // own.
  DUser.noPlay = Date.now() - 1;
  expect([EBannedType.comment, EBannedType.play, EBannedType.message].map(isBanned)).toEqual([false, false, true]);
  expect(tip).toHaveBeenCalledOnce();
  expect(tip.mock.lastCall?.[0].tip).toContain('您的账号已被禁止消息！解封时间：2999-01-02 03:04:05');
});

it('leaves the app only on a second back press within two seconds', () => {
  const seen: string[] = [];
  vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => seen.push('warn'));
  vi.spyOn(FNative, 'exitApp').mockImplementation(() => void seen.push('exit'));
  // The gaps are 2001 and 2000 ms: the second press comes too late and warns afresh, the third
  // falls exactly on the limit and leaves.
  for (const time of [0, 2001, 4001]) {
    vi.spyOn(performance, 'now').mockReturnValue(time);
    backPress();
  }
  expect(seen).toEqual(['warn', 'warn', 'exit']);
});
