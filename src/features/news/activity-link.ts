/*
 * Builds the web address of an activity for the current player. activityLink settles the page,
 * adds the activity id, and appends the signed login only if mayCarryLogin accepts the link.
 */
import { DNetCfg } from '#core/config/config.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { credentials } from '#net/session/credentials.ts';
import type { DActivity } from '#protocol/replies/news.ts';

const APP_PAGES = '/app_h5';

function parse(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}

/** The login goes only to our own pages, and only over HTTPS. */
function mayCarryLogin(link: string): boolean {
  const url = parse(link);
  // Only the path counts here: /app_h5 inside a query does not qualify a link.
  if (url?.protocol !== 'https:' || !url.pathname.includes(APP_PAGES)) return false;
  // Parsed hosts are compared, so a known host written before an @ is mere user info and does not
  // match. An endpoint that cannot be parsed gives undefined, which equals no host.
  return Object.values(DNetCfg.urlcfg).some((endpoint) => parse(endpoint)?.host === url.host);
}

function loginQuery(time: number): string {
  const sign = LHttpAPI.getBaseSign(time, credentials.apiSalt);
  return `&ua=${LHttpAPI.getUserAgent()}&t=${time}&s=${sign}&player=${DUser.playerId}&token=${credentials.accessToken}`;
}

/** The address of an activity's page for this player, signed for `time`. */
export function activityLink({ link, activityId }: Pick<DActivity, 'link' | 'activityId'>, time: number): string {
  // A link without /app_h5 serves as a prefix: "x/" for player 7 becomes "x/7.html".
  const page = link.includes(APP_PAGES) ? link : `${link}${DUser.playerId}.html`;
  return encodeURI(`${page}?activityId=${activityId}${mayCarryLogin(link) ? loginQuery(time) : ''}`);
}
