// @vitest-environment happy-dom
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { DCache } from '#core/storage/cache.ts';
import { GameOp } from '#protocol/operations.ts';
import { NoticeType } from '#ui/dialogs/notice-data.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { failure, type HttpSuccess } from '../http/result.ts';
import { CSocket } from '../socket/socket.ts';
import { C_NoticMgr } from './notices.ts';

/**
 * The same data goes into the result and into its raw reply.
 */
const success = <T>(data: T): HttpSuccess<T> => ({ ok: true, data, reply: { code: 1, msg: '', result: data } });

/**
 * Gives each test a manager of its own. It listens on the shared socket and bus, so it is taken
 * off both at the end; otherwise it would still react to the pushes of later tests.
 */
function setUp() {
  const notices = new C_NoticMgr();
  notices.init();
  onTestFinished(() => {
    CSocket.offAll(notices);
    stageBus.offAll(notices);
  });
  return { notices, show: vi.spyOn(uicenter, 'show').mockReturnValue(undefined) };
}

describe('maintenance', () => {
  it('refuses new games once a good push announces it', async () => {
    const { notices, show } = setUp();
    const body = JSON.stringify({ status: 1, preTip: '即将维护' });
    // Neither of these two may count: the first has a failure code, and the second has lost its
    // opening brace, so it cannot be parsed.
    CSocket.handlerMessage({ op: GameOp.STOP_SERVER_NOTICE, code: 2, body });
    CSocket.handlerMessage({ op: GameOp.STOP_SERVER_NOTICE, code: 1, body: body.slice(1) });
    expect(await notices.checkPreTip()).toBe(false);

    CSocket.handlerMessage({ op: GameOp.STOP_SERVER_NOTICE, code: 1, body });
    expect(await notices.checkPreTip()).toBe(true);
    expect(show.mock.lastCall?.[2]).toMatchObject({ data: { tip: '即将维护' } });

    // A successful reply without data clears the stored notice, so games may start again.
    vi.spyOn(LHttpAPI, 'getAnnouncement').mockResolvedValue(success(null));
    await notices.getAnnouncement();
    expect(await notices.checkPreTip()).toBe(false);
  });

  it('is told once, by its push or by the announcement that is read after a login', async () => {
    const { notices } = setUp();
    const told = vi.fn();
    stageBus.on(UI_EVENT.STOP_SERVER_PUSH, notices, told);
    vi.spyOn(LHttpAPI, 'getAnnouncement').mockResolvedValue(success({ status: 1, preTip: '即将维护' }));
    // The first reading finds status 1 with nothing stored and sends the event. The second finds
    // the maintenance already known and stays silent.
    await notices.getAnnouncement(undefined, true);
    await notices.getAnnouncement(undefined, true);
    expect(told.mock.calls).toEqual([['即将维护']]);
  });

  it('keeps a push that overtakes an older reply', async () => {
    const { notices } = setUp();
    vi.spyOn(LHttpAPI, 'getAnnouncement').mockResolvedValue(success(null));
    // Not awaited yet, so that the push arrives while the request is under way. It raises the push
    // count, and the empty reply that follows no longer replaces the notice.
    const asking = notices.getAnnouncement();
    CSocket.handlerMessage({ op: GameOp.STOP_SERVER_NOTICE, code: 1, body: '{"status":1}' });
    await asking;
    expect(await notices.checkPreTip()).toBe(true);
  });

  // At status 1 maintenance is still to come, so the callback runs, as it does after a failed
  // request. At status 2 it does not, and `stopNow` decides between the notice and stopping the
  // socket.
  it.each([
    { reply: failure(), stopNow: false, screen: undefined },
    { reply: success({ status: 1 }), stopNow: true, screen: undefined },
    { reply: success({ status: 2 }), stopNow: false, screen: 'Notice' },
    { reply: success({ status: 2 }), stopNow: true, screen: 'UISystemMessage' },
  ])('stops the app at $screen, or lets it go on (%#)', async ({ reply, stopNow, screen }) => {
    const { notices, show } = setUp();
    vi.spyOn(LHttpAPI, 'getAnnouncement').mockResolvedValue(reply);
    const goOn = vi.fn();
    // The flag lives on the shared socket, so a row that stops the app would otherwise affect the
    // next.
    CSocket.pause = false;
    await notices.getAnnouncement(goOn, stopNow);
    expect(show.mock.lastCall?.[0]).toBe(screen);
    expect(goOn).toHaveBeenCalledTimes(screen ? 0 : 1);
    expect(CSocket.pause).toBe(screen === 'UISystemMessage');
  });
});

describe('the lobby announcement', () => {
  // An update time counts in place of the creation time: mark 5 hides a notice made at 5, but not
  // one updated at 9.
  it.each([
    { mark: '', updateAt: undefined, shown: true },
    { mark: '4', updateAt: undefined, shown: true },
    { mark: '5', updateAt: undefined, shown: false },
    { mark: '5', updateAt: 9, shown: true },
    { mark: '9', updateAt: 9, shown: false },
  ])('made at 5, updated at $updateAt and seen at $mark: shown is $shown', async ({ mark, updateAt, shown }) => {
    const { notices, show } = setUp();
    const next = vi.fn();
    stageBus.on(UI_EVENT.HALL_WINDOW, notices, next);
    DCache.setGlobalDataByString('n1HallNoticeTimeStamp', mark);
    vi.spyOn(LHttpAPI, 'getHallAnnouncement').mockResolvedValue(success({ msgId: 'n1', createAt: 5, updateAt }));
    await notices.getHallAnnouncement();
    // Just one of the two happens: the notice opens, or the chain of pop-ups moves on at once.
    expect([show.mock.calls.length, next.mock.calls.length]).toEqual(shown ? [1, 0] : [0, 1]);
  });

  it("shows a system message's `content` as the heading", () => {
    const { notices, show } = setUp();
    // Dropped with a warning, so the list expected below holds a single call.
    notices.showHallNotice('not JSON');
    notices.showHallNotice(JSON.stringify({ title: '很长的正文', content: '标题' }));
    const data = { type: NoticeType.HallNotice, data: { title: '标题', content: '很长的正文' } };
    expect(show.mock.calls.map(([, , options]) => options)).toMatchObject([{ data }]);
  });
});
