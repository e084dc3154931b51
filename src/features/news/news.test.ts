// @vitest-environment happy-dom
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { credentials } from '#net/session/credentials.ts';
import { GameKind } from '#protocol/kinds.ts';
import { activityLink } from './activity-link.ts';
import { NewsFeed } from './feed.ts';

afterEach(() => vi.restoreAllMocks());

describe("an activity's link", () => {
  const linkOf = (link: string) => {
    vi.spyOn(DNetCfg, 'urlcfg', 'get').mockReturnValue({ share: 'https://share.test/', api: '' });
    DUser.playerId = '7';
    credentials.adopt('secret', 'refresh', 'salt');
    return activityLink({ link, activityId: 5 }, 1000);
  };

  it('carries the signed login to our own pages', () => {
    const { searchParams } = new URL(linkOf('https://share.test/app_h5/card'));
    expect(Object.fromEntries(searchParams)).toEqual({
      activityId: '5',
      ua: LHttpAPI.getUserAgent(),
      t: '1000',
      s: LHttpAPI.getBaseSign(1000, 'salt'),
      player: '7',
      token: 'secret',
    });
  });

  it.each([
    'http://share.test/app_h5/card',
    'https://other.test/app_h5/card',
    'https://share.test@other.test/app_h5',
    'https://share.test/go?to=/app_h5',
  ])('keeps the login from %s', (link) => expect(linkOf(link)).toBe(`${link}?activityId=5`));

  it("completes any other address with the player's page", () => {
    expect(linkOf('https://other.test/春/')).toBe('https://other.test/%E6%98%A5/7.html?activityId=5');
  });
});

describe('the news feed', () => {
  function openFeed() {
    const replies: ((result: unknown) => void)[] = [];
    const request = vi
      .spyOn(LHttpAPI, 'httpReq')
      .mockImplementation(
        () => new Promise((resolve) => replies.push((result) => resolve(resultOf({ code: 1, result })))),
      );
    const owner = new Owner();
    onTestFinished(() => owner.release());
    const feed = new NewsFeed(owner);
    return {
      feed,
      queries: () => request.mock.calls.map(([, query]) => query),
      shown: () => feed.shown.entries.map(({ orderNumber }) => orderNumber),
      async answer(index: number, ...orders: number[]) {
        replies[index]?.({ list: orders.map((orderNumber) => ({ orderNumber })) });
        await new Promise((resolve) => setImmediate(resolve));
      },
    };
  }

  it('files a late answer under the kind that asked for it', async () => {
    const { feed, queries, shown, answer } = openFeed();
    feed.choose(0);
    feed.choose(GameKind.go);
    await answer(0, 9, 8);
    expect([queries(), shown()]).toEqual([['older=0&size=10', 'older=0&size=10&type=1'], []]);
    feed.choose(0);
    expect(shown()).toEqual([9, 8]);
  });

  it('takes one pull at a time, and drops older entries for a list that was renewed', async () => {
    const { feed, queries, shown, answer } = openFeed();
    feed.choose(0);
    await answer(0, 9, 8);
    feed.pull('older');
    feed.pull('newest');
    expect(queries().slice(1)).toEqual(['older=8&size=10']);
    feed.choose(0);
    await answer(2, 11, 10);
    await answer(1, 7, 6);
    expect(shown()).toEqual([11, 10]);
  });
});
