// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { credentials } from '#net/session/credentials.ts';
import { GameKind } from '#protocol/kinds.ts';
import { activityLink } from './activity-link.ts';
import { newsFeed } from './feed.ts';

// Undoes the spies on the configuration and on the requests, so no test sees another's answers.
afterEach(() => vi.restoreAllMocks());

describe("an activity's link", () => {
  // Prepares one known host, player 7 and a login, then builds the link of activity 5 for time
  // 1000. The player and the login are set directly, not spied on, so each call sets them anew.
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

  // Each address breaks one condition: no HTTPS, a foreign host, a known host that is only user
  // info before the @, and /app_h5 in the query and not in the path. All contain /app_h5, so no
  // player page is added.
  it.each([
    'http://share.test/app_h5/card',
    'https://other.test/app_h5/card',
    'https://share.test@other.test/app_h5',
    'https://share.test/go?to=/app_h5',
  ])('keeps the login from %s', (link) => expect(linkOf(link)).toBe(`${link}?activityId=5`));

  it("completes any other address with the player's page", () => {
    // The 7 is the player id, and encodeURI turns 春 into its percent form.
    expect(linkOf('https://other.test/春/')).toBe('https://other.test/%E6%98%A5/7.html?activityId=5');
  });
});

it('news goes on from its last entry, and keeps its rows when an answer brings no list', async () => {
  const list = [9, 8].map((orderNumber) => ({ orderNumber }));
  // Answers are handed out in this order: two rows, a result without a list, and an empty list.
  const results: unknown[] = [{ list }, {}, { list: [] }];
  const request = vi
    .spyOn(LHttpAPI, 'httpReq')
    .mockImplementation(async () => resultOf({ code: 1, result: results.shift() }));
  const feed = newsFeed(new Owner(), GameKind.go);
  // Each ask is awaited before the next, so that it gets the answer meant for it.
  for (const ask of [() => feed.renew(), () => feed.renew(), () => feed.pull('older')]) {
    ask();
    await vi.waitFor(() => expect(feed.loading).toBe(false));
    expect(feed.bindDatas).toEqual(list);
  }
  const queries = request.mock.calls.map(([, query]) => query);
  // The second renew starts from 0 again although rows are held; only the pull goes on from 8.
  expect(queries).toEqual(['older=0&size=10&type=1', 'older=0&size=10&type=1', 'older=8&size=10&type=1']);
});
