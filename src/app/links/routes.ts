import { Logger } from '#core/log/log.ts';
import { parseShellRecord } from '#core/native/shell-json.ts';
import { asText } from '#core/util/objects.ts';
import { clock } from '#engine/clock.ts';
import { LoginMgr } from '#net/session/login.ts';
import { followLink } from '#play/calls/rooms.ts';
import { isPlayableKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { friends } from './invitations.ts';

type Route = Record<string, unknown>;

const LINK_PREFIX = 'pinglan://?param=';
const ROUTE_DELAY_MS = 2000;

function routeOfLink(url: unknown): Route | undefined {
  if (typeof url !== 'string') return undefined;
  try {
    const link = decodeURIComponent(url).replaceAll('+', '');
    const at = link.indexOf(LINK_PREFIX);
    return at < 0 ? undefined : parseShellRecord(link.slice(at + LINK_PREFIX.length));
  } catch {
    return undefined;
  }
}

/** Links that came before the player was in, such as the one that started the app. */
const waiting: Route[] = [];

/** Deep links. */
export const FRout = {
  /** Takes `{ url }` with a link in the app's scheme, or a route record itself. */
  webReq(record: Route): void {
    const route = record.url === undefined ? record : routeOfLink(record.url);
    if (route) clock.once(ROUTE_DELAY_MS, FRout, () => FRout.carryOut(route));
    else Logger.warn('FRout', 'dropped an unreadable link');
  },

  /** Before the login a link's requests are refused, and the loading scene closes whatever has been opened. */
  carryOut(...routes: readonly Route[]): void {
    if (!LoginMgr.isLogin || uicenter.checkShowUI('LoadScene')) waiting.push(...routes);
    // Its own preloading would drop what is being opened, such as the way back into his game.
    else if (uicenter.isPreloading) clock.once(ROUTE_DELAY_MS, routes, () => FRout.carryOut(...routes));
    else for (const route of routes) FRout.gotoPageByRout(route, true);
  },

  checkUnhandedLinks(): void {
    FRout.carryOut(...waiting.splice(0));
  },

  gotoPageByRout(route: Route, fromWeb: boolean): void {
    const [t, m = '', n = '', c = '', d, e = '', f = ''] = ['t', 'm', 'n', 'c', 'd', 'e', 'f'].map((key) =>
      asText(route[key]),
    );
    Logger.debug('FRout', 'gotoPageByRout', t);
    const kind = Number.parseInt(m, 10);
    if (t === '2' && isPlayableKind(kind)) void followLink(n, kind, fromWeb);
    else if (t === '5') void friends.showAddFriend(n);
    else if (t === '11') void friends.showCardInvite(n, c);
    else if (t === '12')
      friends.showClubInvite({ friend: m, tableSerial: n, clubId: c, kind: Number(d), clubName: e, seat: f });
  },
};
