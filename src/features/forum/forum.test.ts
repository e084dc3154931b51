// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure, type HttpResult, resultOf } from '#net/http/result.ts';
import { readPhotoList, writePhotoList } from '#protocol/forum-photos.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIAddPhoto } from '#ui/widgets/photos.ts';
import { UIBBSHall } from './hall.tsx';
import { preview } from './parts.tsx';
import { UIBBSPost } from './post.tsx';
import { UIBBSSend } from './post-editor.tsx';
import { UIBBSPostReply } from './reply-editor.ts';

/** Requests wait until the test answers them. */
let requests: {
  path: string;
  sent: string;
  /**
   * Wraps the result in a reply of code 1 and resolves once the screen has had its turn to take it
   * in.
   */
  answer: (result?: unknown) => Promise<unknown>;
  lose: () => Promise<unknown>;
}[];
/**
 * Kept in the order of sending, so an index picks the first or a later request to one path.
 */
const asked = (path: string) => requests.filter((request) => request.path.endsWith(path));

beforeEach(() => {
  vi.useFakeTimers();
  requests = [];
  // Keeps the messages off the screen and records them, so that tests can read what the player was
  // told.
  vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(
    (path, sent) =>
      new Promise<HttpResult>((resolve) => {
        const end = (result: HttpResult) => {
          resolve(result);
          // Advancing by 0 runs no later timer but lets the pending promise steps finish. Without
          // it a test would look at the screen before the reply had reached it.
          return vi.advanceTimersByTimeAsync(0);
        };
        const answer = (result: unknown) => end(resultOf({ code: 1, result }));
        requests.push({ path, sent: String(sent), answer, lose: () => end(failure()) });
      }),
  );
});

// The spies sit on shared objects and the clock is global, so either would leak into the next
// test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('reads back a photo list, and passes over empty and broken pieces', () => {
  const addresses = ['https://a.example/x,y.png?s=1%2', '/图/é.png'];
  // The comma ends an address, so one inside an address has to be escaped. A percent sign is
  // escaped too, which lets the odd `1%2` come back unchanged.
  expect(writePhotoList(addresses)).toBe('https%3A//a.example/x%2Cy.png%3Fs%3D1%252,/%E5%9B%BE/%C3%A9.png,');
  // The leading comma makes an empty piece, and `%E0%A4%A` is an incomplete escape that cannot be
  // decoded. Both are left out, and the addresses after them still arrive.
  expect(readPhotoList(`,%E0%A4%A,${writePhotoList(addresses)}`)).toEqual(addresses);
});

it.each([
  [22, '@12@', '@12@'],
  [22, '@12@难', '...'],
  [22, '@1@难', '@1@...'],
  [21, '@1@25小时', '@1@25...'],
])('previews %i characters and %s without half an emoji', (count, end, shown) => {
  const start = '好'.repeat(count);
  expect(preview(start + end)).toBe(start + shown);
});

it('keeps the posts over a page without a result, and drops a late page of the order just left', async () => {
  const { control, tap } = await open(new UIBBSHall(), undefined);
  const post = (id: number, top: number) => ({ id, top, title: `帖${id}。`, content: '', sendTime: 0 });
  const titles = () => control('panel_scroll')?.textContent?.match(/帖\d。/g);
  await requests[0]?.answer({ list: [post(1, 0), post(2, 1), post(3, 2), post(1, 0)] });
  // Post 1 was sent twice but is listed once. Post 2 comes first because it is pinned, and post 3
  // is absent because its `top` is neither 0 nor 1.
  expect(titles()).toEqual(['帖2。', '帖1。']);
  await tap('box_tab');
  await tap('box_tab');
  // Two taps bring back the first order, so request 2 is the current one and request 1 belongs to
  // the order just left. They are answered in reverse, as a slow network might do.
  await requests[2]?.answer(undefined);
  await requests[1]?.answer({ list: [post(4, 0)] });
  expect(titles()).toEqual(['帖2。', '帖1。']);
  expect(requests.map(({ sent }) => /orderType=(\d)/.exec(sent)?.[1])).toEqual(['1', '0', '1']);
});

it("sends one like for a double tap, and shows the server's count", async () => {
  const { control, tap } = await open(new UIBBSPost(), { id: 1, scene: 'hall' });
  await asked('reply_pageList')[0]?.answer({ list: [{ id: 7, playerId: 'p', content: '', replyNum: 3, fabulous: 5 }] });
  // The record carries both `replyNum` and `fabulous`; the button starts from the former, 3 and
  // not 5.
  expect(control('btn_good')?.textContent).toBe('3');
  await tap('btn_good');
  await tap('btn_good');
  await asked('like')[0]?.answer(9);
  expect(control('btn_good')?.textContent).toBe('9');
  await tap('btn_good');
  // The second tap came while the first like was unanswered and sent nothing. The third came after
  // the answer, and sends type 2 because the reply is liked by then.
  expect(asked('like').map(({ sent }) => JSON.parse(sent).type)).toEqual([1, 2]);
});

it('takes an emoji only if its whole code fits', async () => {
  const { control, tap } = await open(new UIBBSPostReply(), { forumId: 1, scene: 'hall' });
  // An empty text must not be sent.
  await tap('btn_send');
  expect(requests).toEqual([]);
  const input = control('input_text');
  // Setting the value alone tells the screen nothing; the `input` event below makes the field pass
  // it on.
  Object.assign(input ?? {}, { value: '好'.repeat(137) });
  input?.dispatchEvent(new Event('input'));
  await tap('btn_emoji');
  await tap('emoji_12');
  expect(control('label_fontnum')?.textContent).toBe('137/140');
  await tap('emoji_1');
  expect(control('label_fontnum')?.textContent).toBe('140/140');
});

it('publishes once however long the uploads take, and repeats only the failed one', async () => {
  vi.spyOn(UIAddPhoto.prototype, 'getDatas').mockReturnValue([{ b64Data: 'a' }, { b64Data: 'b' }]);
  const stored = (data: string) => ({ ok: true, data, reply: { code: 1, result: data } }) as const;
  // By call: `a` is stored, `b` fails, and the repeat of `b` takes 15 seconds.
  const upload = vi
    .spyOn(LHttpAPI, 'uploadPic')
    .mockResolvedValueOnce(stored('/a:1'))
    .mockResolvedValueOnce(failure())
    .mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(stored('/b')), 15_000)));
  const { tap } = await open(new UIBBSSend(), undefined);
  await tap('btn_send');
  expect(uicenter.createWaitBox).toHaveBeenCalledWith('图片上传错误');
  await tap('btn_send');
  // The repeated upload is still under way after 11 seconds, so the next tap must start neither an
  // upload nor a post.
  await vi.advanceTimersByTimeAsync(11_000);
  await tap('btn_send');
  await vi.advanceTimersByTimeAsync(20_000);
  // `a` was stored the first time and is not uploaded again, yet its address is in the one post
  // that is sent.
  expect(upload.mock.calls.flat()).toEqual(['a', 'b', 'b']);
  expect(requests.map(({ sent }) => JSON.parse(sent).url)).toEqual(['/a%3A1,/b,']);
});

// Each case gives the own replies read back, then the messages and the number of screens shown.
// The first matches, and having no time it is not held to be old, since a comparison with NaN is
// false. The second belongs to another post. The third has the right words but dates from 1970,
// long before the sending.
it.each([
  [[{ forumId: 4, content: '好棋' }], [['回复成功'], 1]],
  [[{ forumId: 5, content: '好棋' }], [['网络不稳定，请以当前显示为准'], 0]],
  [[{ forumId: 4, content: '好棋', createTime: 0 }], [['网络不稳定，请以当前显示为准'], 0]],
])('looks for a reply whose answer was lost among the own ones (%j)', async (list, outcome) => {
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const { control, tap } = await open(new UIBBSPostReply(), { forumId: 4, scene: 'hall' });
  const input = Object.assign(control('input_text') ?? document.body, { value: '好棋' });
  input.dispatchEvent(new Event('input'));
  await tap('btn_send');
  await asked('player/reply')[0]?.lose();
  await asked('reply_list')[0]?.answer({ list });
  const said = vi.mocked(uicenter.createWaitBox).mock.calls.map(([text]) => text);
  expect([said, show.mock.calls.length]).toEqual(outcome);
  // Looking for the reply must not send it a second time.
  expect(asked('player/reply')).toHaveLength(1);
});

it("replaces a post's replies when their order changes", async () => {
  const { control, tap } = await open(new UIBBSPost(), { id: 1, scene: 'hall' });
  const reply = (id: number) => ({ id, playerId: 'p', content: `回${id}。` });
  await asked('reply_pageList')[0]?.answer({ list: [reply(1), reply(2)] });
  await tap('box_tab');
  // The same two ids come back in reverse. Were they added to the old replies as further records,
  // they would pass for duplicates and the old order would stay.
  await asked('reply_pageList')[1]?.answer({ list: [reply(2), reply(1)] });
  expect(control('panel_scroll')?.textContent?.match(/回\d。/g)).toEqual(['回2。', '回1。']);
  expect(asked('reply_pageList').map(({ sent }) => /type\W+(\d)/i.exec(sent)?.[1])).toEqual(['0', '1']);
});

it('asks again for an empty page, but goes on after one that was not full', async () => {
  const { control } = await open(new UIBBSPost(), { id: 1, scene: 'hall' });
  const reply = (id: number) => ({ id, playerId: 'p', content: `回${id}。` });
  const pull = () => control('panel_scroll')?.dispatchEvent(new WheelEvent('wheel', { deltaY: 1 }));
  // The test DOM does no layout and would report a height of 0, so the panel is given one.
  Object.defineProperty(control('panel_scroll'), 'clientHeight', { value: 500 });
  await asked('reply_pageList')[0]?.answer(undefined);
  pull();
  await asked('reply_pageList')[1]?.answer({ list: [reply(1)] });
  pull();
  // A pull straight after a page that brought something asks for nothing yet; the one 2 seconds
  // later asks for page 2. The page without a result did not count, so page 1 was asked for twice.
  expect(asked('reply_pageList')).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(2000);
  pull();
  await asked('reply_pageList')[2]?.answer({ list: [reply(2)] });
  expect(control('panel_scroll')?.textContent?.match(/回\d。/g)).toEqual(['回1。', '回2。']);
  expect(asked('reply_pageList').map(({ sent }) => /page\W+(\d)/i.exec(sent)?.[1])).toEqual(['1', '1', '2']);
});

it('leaves the reply editor for its post only after the warning', async () => {
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const question = vi.spyOn(uicenter, 'createSelectorBox2').mockImplementation(vi.fn());
  const { tap } = await open(new UIBBSPostReply(), { forumId: 4, scene: 'myself' });
  await tap('btn_back');
  expect(show).not.toHaveBeenCalled();
  // Stands for the player's consent, as the mocked question never calls back by itself.
  question.mock.lastCall?.[0].rightCallBack?.();
  expect(show).toHaveBeenCalledWith('BBSPost', expect.anything(), { data: { id: 4, scene: 'myself' } });
});
