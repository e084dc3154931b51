// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { UILayer } from '../layers.ts';
import { mountStage } from '../root.tsx';
import { uicenter } from '../uicenter.ts';
import { isUnread, NoticeType } from './notice-data.ts';
import './screens.ts';

it("marks a lobby announcement read when it is closed, and lets the lobby's pop-ups go on", () => {
  // It has neither title nor content, so both placeholders must appear, one right after the other.
  // Its version is the later time, 9.
  const data = { msgId: 'n1', createAt: 5, updateAt: 9 };
  const next = vi.fn();
  stageBus.once(UI_EVENT.HALL_WINDOW, next, next);
  uicenter.show('Notice', UILayer.max, { data: { type: NoticeType.HallNotice, data }, tween: false });
  mountStage(document.body);
  expect(document.body.textContent).toContain('暂无标题暂无公告');
  expect(isUnread(data)).toBe(true);

  // The checks follow the click without waiting, so the mark and the event must both come
  // synchronously.
  document.querySelector<HTMLElement>('[data-name="btn_close"]')?.click();
  expect(next).toHaveBeenCalledExactlyOnceWith(EHallWindow.NOTICE);
  // The stored mark is now 9: the same notice is read, while a copy updated at 10 is unread.
  expect([isUnread(data), isUnread({ ...data, updateAt: 10 })]).toEqual([false, true]);
});
