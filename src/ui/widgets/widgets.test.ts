// @vitest-environment happy-dom
import { h, render } from 'preact';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import { uicenter } from '../uicenter.ts';
import {
  AdaptionList,
  againWhenShort,
  type ListSource,
  neverEnding,
  type PageReply,
  restingWhenShort,
  untilEmpty,
  untilShort,
  whole,
} from './adaption-list.ts';
import { MarqueeScript } from './marquee.tsx';
import { PagedList } from './paged-list.tsx';
import { UIAddPhoto, UIAddPhotoItem } from './photos.ts';
import { PulledList } from './pulled-list.ts';
import { UIBanner } from './slides.ts';
import { LoopScrollView } from './wheel.tsx';

// Timers stand still until a test moves them on, so waits of seconds cost nothing and can be
// checked to the millisecond.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

describe('the paged list', () => {
  // Opens a list whose pages are strings, each letter being a row. Its requests stay open until
  // the test answers them, so replies can come late, out of order or not at all.
  function open(next: ListSource<string, string>['next'] = untilShort(2)) {
    const owner = new Owner();
    const asked: { page: number; resolve: (reply: PageReply<string>) => void }[] = [];
    const list = new AdaptionList(owner, {
      load: (page) => new Promise<PageReply<string>>((resolve) => asked.push({ page, resolve })),
      rows: (data) => [...data],
      next,
    });
    // Takes the request's position in `asked`, from 0, and not its page. Leaving out the data
    // makes the reply a failure, while an empty string is a good but empty page. An answer to a
    // request that was never made does nothing.
    const answer = (request: number, data?: string) => {
      asked[request]?.resolve(data === undefined ? { ok: false, msg: '网络错误' } : { ok: true, data });
      // Moves no time, but lets the promise callbacks run, so the list has taken the reply in when
      // this is awaited.
      return vi.advanceTimersByTimeAsync(0);
    };
    // Makes request 0, for page 1.
    list.reload();
    return { owner, list, asked, answer };
  }

  // Each case gives a rule, the states it answers in turn and the pages asked for. After `again`
  // the same page is requested: `againWhenShort` gets the short page 2 and asks for 2 once more.
  // After `rest`, an empty page 1 is asked for again, but a short page 2 is followed by 3.
  it.each([
    ['whole', whole, 'end', [1]],
    ['untilShort', untilShort(2), 'end', [1]],
    ['untilEmpty', untilEmpty, 'rest more more end', [1, 1, 2, 3]],
    ['restingWhenShort', restingWhenShort(2), 'rest more rest end', [1, 1, 2, 3]],
    ['neverEnding', neverEnding(2), 'again more rest again', [1, 1, 2, 3, 3]],
    ['againWhenShort', againWhenShort(2), 'again more again again', [1, 1, 2, 2, 2]],
  ])('%s answers what follows an empty, a full, a short and an empty page', async (_, next, expected, pages) => {
    const { list, asked, answer } = open(next);
    const states = [];
    for (const [request, page] of ['', 'ab', 'c', ''].entries()) {
      // A rule that ends the list makes no further request, so `whole` and `untilShort` stop here
      // after the first answer.
      if (!asked[request]) break;
      await answer(request, page);
      states.push(list.next);
      // Asks for whatever the state calls for, which is nothing once it is `end`.
      list.refreshLoading();
    }
    expect(states.join(' ')).toBe(expected);
    expect(asked.map(({ page }) => page)).toEqual(pages);
  });

  // Page 2 first brings only `c` and is asked for again; `dc` then takes the place of `c` instead
  // of following it, and page 3 adds `e`.
  it('puts the rows of a page that is asked for again in the place of the old', async () => {
    const { list, answer } = open(againWhenShort(2));
    for (const [request, page] of ['ab', 'c', 'dc', 'e'].entries()) {
      await answer(request, page);
      list.refreshLoading();
    }
    expect(list.bindDatas.join('')).toBe('abdce');
  });

  it('takes a reply without a result for an empty page', async () => {
    const rows = vi.fn(() => ['new']);
    const list = new AdaptionList(new Owner(), { load: async () => ({ ok: true, data: undefined }), rows });
    list.refreshDatas(['old']);
    list.renew();
    await vi.advanceTimersByTimeAsync(0);
    // The old row is gone and no failure is noted, and `rows` was not called, so it need not cope
    // with an undefined result.
    expect([list.bindDatas, list.failure, rows.mock.calls]).toEqual([[], undefined, []]);
  });

  it('keeps its rows over a failed renewal, and replaces them after a good one', async () => {
    const { list, answer } = open();
    await answer(0, 'ab');
    list.renew();
    await answer(1);
    expect(list.bindDatas.join('')).toBe('ab');
    // The renewal that failed is still owed: this request brings `cd` in place of `ab`, not below
    // it.
    list.refreshLoading();
    await answer(2, 'cd');
    expect(list.bindDatas.join('')).toBe('cd');
    list.renew();
    await answer(3);
    // A quiet refresh also makes good the failed renewal, and its success clears the failure.
    void list.refresh();
    await answer(4, 'ef');
    expect([list.bindDatas.join(''), list.failure]).toEqual(['ef', undefined]);
  });

  /** Draws the list, of which only the row at this place stands on the stage. */
  function showRow(list: AdaptionList<string, string>, shown: () => number) {
    render(h(PagedList<string, string>, { list, children: (row) => h('i', {}, row) }), document.createElement('div'));
    // The test page has no layout, so positions are made up from the order of the rows. The shown
    // row has its top at 10 and its neighbours at -1990 and 2010, well off the stage.
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
      const place = [...(this.parentElement?.children ?? [])].indexOf(this) - shown();
      return new DOMRect(0, place * 2000 + 10, 10, 10);
    });
  }

  it('reads only the page again that the player sees, until it has come and without a sign, and goes on from there', async () => {
    const { list, asked, answer } = open();
    const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue();
    await answer(0, 'ab');
    for (const [request, page] of ['cd', 'ef'].entries()) {
      list.refreshLoading();
      await answer(request + 1, page);
    }
    // `showRow` gets a function, so a later change of this variable moves the view without drawing
    // again. Row 2 is `c`, the first of page 2.
    let place = 2;
    showRow(list, () => place);
    void list.refresh();
    await answer(3);
    // The failed refresh leaves the rows, the loading sign and the failure as they were.
    expect([list.bindDatas.join(''), list.loading, list.failure]).toEqual(['abcdef', false, undefined]);
    expect(toast).not.toHaveBeenCalled();
    // The list repeats the failed request by itself within this time, which makes request 4.
    await vi.advanceTimersByTimeAsync(5000);
    await answer(4, 'CD');
    // Page 3 is dropped once page 2 has come anew, since its rows may no longer join on; it is
    // then loaded again as request 5.
    expect(list.bindDatas.join('')).toBe('abCD');
    list.refreshLoading();
    await answer(5, 'EF');
    place = 0;
    void list.refresh();
    await answer(6, 'nA');
    list.refreshLoading();
    // This page was asked for by going on and not by a refresh, so its failure is noted and shown
    // to the player.
    await answer(7);
    expect([list.bindDatas.join(''), list.failure]).toEqual(['nA', '网络错误']);
    expect(toast.mock.calls).toEqual([['网络错误']]);
    expect(asked.map(({ page }) => page)).toEqual([1, 2, 3, 2, 2, 3, 1, 2]);
  });

  it('is as fresh as the latest return to it, also when a further page comes meanwhile, and keeps its end', async () => {
    const { list, asked, answer } = open(untilEmpty);
    await answer(0, 'ab');
    showRow(list, () => 1);
    void list.refresh();
    void list.refresh();
    // Requests 1 and 2 are the two refreshes of page 1, and this one, request 3, is for page 2.
    list.refreshLoading();
    await answer(1, 'Ab');
    await answer(3, '');
    // The later refresh is answered last, after page 2, and its rows are the ones that stay. Page
    // 2 is requested once more as request 4, and its empty answer gives the list its end again.
    await answer(2, 'AB');
    await answer(4, '');
    expect([list.bindDatas.join(''), list.next]).toEqual(['AB', 'end']);
    expect(asked.map(({ page }) => page)).toEqual([1, 1, 1, 2, 2]);
  });

  it('asks for one page at a time, again after a failure, and stops at a short page', async () => {
    const { list, asked, answer } = open();
    // Request 0 is still open, so this asks for nothing.
    list.refreshLoading();
    await answer(0, 'ab');
    list.refreshLoading();
    await answer(1);
    expect([list.bindDatas.join(''), list.failure]).toEqual(['ab', '网络错误']);
    list.refreshLoading();
    await answer(2, 'c');
    // The short page `c` has ended the list, so no fourth request follows.
    list.refreshLoading();
    expect(asked.map(({ page }) => page)).toEqual([1, 2, 2]);
    expect([list.bindDatas.join(''), list.failure, list.next]).toEqual(['abc', undefined, 'end']);
  });

  it('asks again for a page at its end once for each roll of the wheel', async () => {
    // Without layout every height would be 0, so the list is given one.
    vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(100);
    const { list, asked, answer } = open(againWhenShort(2));
    const root = document.createElement('div');
    render(h(PagedList<string, string>, { list, children: (row) => row, name: 'list' }), root);
    await answer(0, 'a');
    const counts = [];
    // Each pause follows its turn of the wheel. Turns 16 ms apart belong to one roll, which asks
    // once; the fourth comes after 400 ms of rest, counts as a new roll and makes the third
    // request.
    for (const pause of [16, 16, 400, 16]) {
      root.firstElementChild?.dispatchEvent(new WheelEvent('wheel', { deltaY: 9 }));
      counts.push(asked.length);
      // Where a turn made no request, this answers one that is already settled, which changes
      // nothing.
      await answer(asked.length - 1, 'a');
      await vi.advanceTimersByTimeAsync(pause);
    }
    expect(counts).toEqual([2, 2, 2, 3]);
  });

  it("drops an earlier tab's late answer while the new tab is loading", async () => {
    const { list, answer } = open(whole);
    list.reload();
    await answer(0, 'ab');
    // The late answer must neither fill the rows nor end the loading, which now belongs to request
    // 1.
    expect([list.bindDatas, list.loading]).toEqual([[], true]);
    await answer(1, 'xy');
    expect([list.bindDatas, list.next]).toEqual([['x', 'y'], 'end']);
  });

  it('is not left loading by a screen that closes', async () => {
    const { owner, list, answer } = open();
    owner.release();
    await answer(0, 'ab');
    expect([list.bindDatas, list.loading]).toEqual([[], false]);
  });
});

describe('a pulled list', () => {
  // Plays the steps, where a word is a pull and a number a wait in milliseconds, and returns how
  // many rows were held at each load. `012` means three loads, with none, one and two rows held.
  async function pull(eager: boolean, ...steps: ('newest' | 'older' | number)[]) {
    const load = vi.fn(async (_: number, held: readonly string[]) => ({
      ok: true as const,
      data: held.length < 2 ? ['a'] : [],
    }));
    const list = new PulledList(new Owner(), { load, rows: (data: string[]) => data, pauseMs: 2000, eager });
    list.reload();
    // The leading 0 lets the load started by `reload` finish before the first pull.
    for (const step of [0, ...steps]) {
      if (typeof step === 'string') list.pull(step);
      await vi.advanceTimersByTimeAsync(typeof step === 'string' ? 0 : step);
    }
    return load.mock.calls.map(([, held]) => held.length).join('');
  }

  // The eager list loads with 0, 1 and 2 rows held. The last of these brings an empty page, so the
  // third `older` is ignored; the first `newest` loads with none held, and the second is ignored.
  it.each([
    ['takes one pull in its pause', false, '01'],
    ['if eager, ignores only a second refresh and a pull after an empty page', true, '0120'],
  ])('%s', async (_, eager, held) => {
    expect(await pull(eager, 'older', 'older', 'older', 'newest', 'newest')).toBe(held);
  });

  // The pull at 1999 ms falls inside the pause and is lost, while the one a millisecond later
  // loads, though the page before it was empty.
  it('asks on after its pause, even below an empty page', async () => {
    expect(await pull(false, 'older', 2000, 'older', 1999, 'older', 1, 'older', 2000, 'newest')).toBe('01220');
  });
});

it('turns a banner round and round, and reports taps by the index it was given', async () => {
  const owner = new Owner();
  const clickHandler = vi.fn();
  const banner = new UIBanner(owner, { clickHandler });
  // The empty address is left out, so the banner has two pages, which keep their indexes 1 and 2.
  await banner.setImages(['', h('p', null), h('p', null)]);
  banner.tap();
  // A turn takes the delay of 3000, a wait of 300 and a slide of 200. A tap during the slide would
  // be ignored.
  vi.advanceTimersByTime(3500);
  banner.tap();
  expect(clickHandler.mock.calls).toEqual([[1], [2]]);
  vi.advanceTimersByTime(3500);
  // From page 1 the strip slides on to offset 2, the copy of the first page, and then jumps to 0.
  expect([banner.current, banner.offset]).toEqual([0, 0]);
  banner.letGo(19);
  expect(banner.current).toBe(0);
  // A release at exactly `tapDistance` is a swipe. The positive distance steps back from page 0 to
  // -1, which wraps to page 1.
  banner.letGo(20);
  expect(banner.current).toBe(1);
  owner.release();
  // The swipe has left a timer waiting for its slide, and the release must clear it too.
  expect(vi.getTimerCount()).toBe(0);
});

// The wheel starts on record 3, and a drag downwards, being positive, turns it back. 0.25 slots
// are 20 pixels, which still snap back. `Math.round` takes halves upwards, so -2.5 turns two slots
// and 2.5 turns three; -9 is held at the last record.
it.each([
  [0.25, 3],
  [-2.5, 5],
  [2.5, 0],
  [1.4, 2],
  [-9, 6],
])('settles a wheel dragged by %d slots on record %d', (slots, index) => {
  const onSettle = vi.fn();
  new LoopScrollView([...'abcdefg'], 3, onSettle).moveEnd(slots * 80);
  // Expects a single call: building the wheel does not report, but a drag that snaps back does.
  expect(onSettle.mock.calls).toEqual([[index]]);
});

it('passes each notice once a cycle, and a single text for 61 seconds', () => {
  const marquee = new MarqueeScript(new Owner());
  const shown = [];
  // `passOver` stands in for the end of a notice's run, and `pass` becomes undefined after the
  // last round.
  for (marquee.startLoopByNum(['A', 'B'], 2); marquee.pass; marquee.passOver()) shown.push(marquee.pass.html);
  expect(shown.join('')).toBe('ABAB');
  marquee.start('C');
  vi.advanceTimersByTime(60_999);
  expect(marquee.pass).toBeDefined();
  vi.advanceTimersByTime(1);
  expect(marquee.pass).toBeUndefined();
});

describe('photos', () => {
  it('offer one empty tile, in the first free place', () => {
    const row = new UIAddPhoto(4);
    row.reset('/a.png,/b.png');
    // The two photos and one empty tile are visible; the fourth place stays hidden.
    expect(row.visibleItems).toHaveLength(3);
    row.items[0]?.reset();
    // The emptied first place is now the free tile, so the third is no longer offered.
    expect(row.visibleItems.map((item) => row.items.indexOf(item))).toEqual([0, 1]);
    expect(row.getDatas()).toEqual([{ b64Data: '', url: '/b.png' }]);
  });

  it('take a file of up to 512000 bytes', async () => {
    const tile = new UIAddPhotoItem();
    const file = (bytes: number) => new Blob([new Uint8Array(bytes)], { type: 'image/png' });
    tile.readFile(file(512_001));
    // A file one byte too large is turned away at once, without starting to read.
    expect(tile.uploading).toBe(false);
    tile.readFile(file(512_000));
    // Reading a file takes real time, so the result is polled for up to ten seconds. The prefix
    // compared is 22 characters long.
    await vi.waitFor(() => expect(tile.photoData?.b64Data.slice(0, 22)).toBe('data:image/png;base64,'), 10_000);
  });
});
