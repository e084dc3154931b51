// @vitest-environment happy-dom

import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { DPcContrl, DVersion } from '#core/config/build.ts';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { netPorts } from '#net/ports.ts';
import { PlayerMgr } from '#net/session/accounts.ts';
import { credentials } from '#net/session/credentials.ts';
import { LoginMgr, sessionPorts } from '#net/session/login.ts';
import { LTokenLoader } from '#net/session/token.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { Players } from '#server/players/players.ts';
import { Secrets } from '#server/secrets.ts';
import { testServer } from '#server/testing/server.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { fetchFrom } from './fetch-from.ts';

// The app's login flows and HTTP client against the local server.

const EXPIRED = '用户认证已过期，请重新登录';
const DETAIL = 'api/player/detail';

// Connects the HTTP layer to the session code, so that its renewals and logouts run for real in
// these tests.
Object.assign(netPorts, sessionPorts);
await DCache.initialize();

/**
 * Starts a server of its own for the test and leads the app's `fetch` to it. Screens, boxes and
 * the socket are replaced by spies, so only their calls can be checked.
 */
async function setUp() {
  const server = await testServer();
  const paths: string[] = [];
  const underWay: Promise<unknown>[] = [];
  /** Path to the code that it is answered with in the server's place. */
  const forced = new Map<string, number>();
  /** Path to what its answers wait for. */
  const held = new Map<string, Promise<void>>();
  vi.stubGlobal('PINGLAN_LOCAL', server.service(Secrets).shared);
  // `forced` and `held` are looked up when a request is made, so a change does not touch requests
  // already under way. A forced code never reaches the server. A held request does, and only its
  // answer is kept back, so it can bring a refusal that is out of date by then.
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => {
    const path = new URL(url).pathname.slice(1);
    const code = forced.get(path);
    const answer = code ? Promise.resolve(Response.json({ code })) : fetchFrom(server)(url, init);
    const gate = held.get(path);
    const reply = gate ? answer.then((response) => gate.then(() => response)) : answer;
    paths.push(path);
    underWay.push(reply);
    return reply;
  });
  const boxes = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const shown = vi.spyOn(uicenter, 'show').mockImplementation(() => {});
  const sockets = vi.spyOn(CSocket, 'initialize').mockImplementation(() => {});
  // Waits for the requests made so far, then for one more turn of the event loop, in which their
  // callers can act on the answers. Requests that begin only then are not waited for.
  const settled = async () => {
    await Promise.all(underWay);
    await new Promise((resolve) => setImmediate(resolve));
  };
  // The app's session and cache are module-wide, so each test has to log out and empty them for
  // the next one.
  onTestFinished(async () => {
    LoginMgr.exitSucc();
    DCache.clear();
    // The salt outlives a logout, but the next test's server has never heard of it.
    credentials.apiSalt = undefined;
    await settled();
  });
  return {
    server,
    paths,
    forced,
    sockets,
    settled,
    /** Holds the answers of a path until the returned call. */
    hold(path: string): () => void {
      // A promise runs its executor at once, so `release` is the real one before it is returned.
      // Once released, the path stays open for later requests too.
      let release = () => {};
      held.set(path, new Promise((resolve) => (release = resolve)));
      return release;
    },
    sessions: server.service(Sessions),
    boxes: () => boxes.mock.calls.map(([text]) => text),
    shown: () => shown.mock.calls.map(([name]) => name),
    // The nickname serves as the uid as well, so the same name logs in to the same account again.
    // `paths` is emptied afterwards, but the spies are not: their counts include the scene and the
    // socket of each login.
    async login(nickName: string) {
      expect(await LoginMgr.channelLogin({ uid: nickName, type: 'QQ', nickName })).toBe(true);
      await settled();
      paths.length = 0;
      return { playerId: DUser.playerId, uid: DUser.uid, token: LTokenLoader.refreshToken };
    },
  };
}

/**
 * An empty string means that the next start has nothing to log in with.
 */
const storedToken = () => DCache.getGlobalDataByString('refreshToken');
const savedNames = () => DCache.getLocalUsers().map(({ nickName }) => nickName);

describe('logging in', () => {
  test('fills the record, opens the loading scene and starts the socket; logging out leaves nothing', async () => {
    const app = await setUp();
    // Unescaped, the `&` and `=` in this name would break up a form body or a query.
    const { token } = await app.login('青&山=');
    expect(DUser).toMatchObject({ nickName: '青&山=', gem: 20, headBox: 'headbox/headbox1.png', loginChannel: 'QQ' });
    expect([app.shown(), storedToken(), app.sockets.mock.calls.length]).toEqual([['LoadScene'], token, 1]);

    LoginMgr.exitLogin();
    expect([LoginMgr.isLogin, DUser.uid, storedToken(), LTokenLoader.accessToken]).toEqual([false, '', '', undefined]);
    // Asking for a code needs no session, so it must still work after the logout.
    expect((await LHttpAPI.sendCode_APi('13812345678')).ok).toBe(true);
  });

  test("a failure shows the server's reason", async () => {
    const app = await setUp();
    expect(await LoginMgr.userAndpwdLogin('nobody', 'secret')).toBe(false);
    // A forced answer has a code and no message, so the box falls back to the app's own words. The
    // refusal before it came from the server with a reason.
    app.forced.set('auth/register', 5);
    expect(await LoginMgr.channelLogin({ uid: '1', type: 'QQ' })).toBe(false);
    expect([app.boxes(), LoginMgr.isLogin]).toEqual([['账号或密码错误', '登录失败'], false]);
  });

  // Channel, kiosk or not, the halls entered, and the screens shown. The third edition does
  // neither after a login.
  test.each([
    ['veku-checkers-tv', false, [EHallBtnType.CHECKERS], []],
    ['veku-cnchess', false, [], ['LoadScene']],
    ['veku', false, [], []],
    ['pinglan', true, [EHallBtnType.CHESS], []],
  ])('the edition %s (kiosk: %s) enters its own way', async (channel, isChessCourt, halls, screens) => {
    const app = await setUp();
    const enterHall = vi.spyOn(uicenter, 'enterHall').mockImplementation(() => {});
    // These settings are shared by all tests in the file, hence the restoring below.
    DVersion.um_channel = channel;
    Object.assign(DPcContrl, { isChessCourt, chessCourtType: GameKind.chess });
    onTestFinished(() => {
      DVersion.um_channel = 'pinglan';
      DPcContrl.isChessCourt = false;
    });
    await app.login('甲');
    expect([enterHall.mock.calls.flat(), app.shown()]).toEqual([halls, screens]);
  });
});

describe('a session that the server doubts', () => {
  test('an expired token is renewed, and the request repeated', async () => {
    const app = await setUp();
    app.sessions.expireAccess((await app.login('甲')).playerId);
    expect((await LHttpAPI.getPlayerDetail_API()).ok).toBe(true);
    // The first request is refused, the token renewed, and the same request sent again; its caller
    // sees only the success.
    expect(app.paths).toEqual([DETAIL, 'auth/refresh', DETAIL]);
  });

  test('requests that meet it together, early or late, share one renewal', async () => {
    const app = await setUp();
    app.sessions.expireAccess((await app.login('甲')).playerId);
    // The two other requests meet the expired token and finish, renewal included, while the
    // refusal of this one is held back. When it arrives, the token is already new, so the request
    // should be repeated without a second renewal.
    const release = app.hold(DETAIL);
    const answers = [LHttpAPI.getPlayerDetail_API(), LHttpAPI.floatDetail_API(), LHttpAPI.uploadPic('iVBORw0KGgo=')];
    await Promise.all(answers.slice(1));
    release();
    expect((await Promise.all(answers)).map(({ ok }) => ok)).toEqual([true, true, true]);
    expect(app.paths.filter((path) => path === 'auth/refresh')).toHaveLength(1);
  });

  test('a request before any login ends nothing, and leaves the stored token to log in with', async () => {
    const app = await setUp();
    const { token } = await app.login('甲');
    // The logout clears the stored token, so it is put back by hand, as a restart of the app would
    // find it.
    LoginMgr.exitSucc();
    DCache.setNativeDataByString('refreshToken', token ?? '');
    // The stray request goes out while the automatic login is still under way. It fails by itself:
    // no box appears, and the token that the login needs is not wiped.
    const [login, stray] = await Promise.all([LoginMgr.autoLogin(token), LHttpAPI.getPlayerDetail_API('1')]);
    expect([login, stray.ok, storedToken(), app.boxes()]).toEqual([true, false, token, []]);
  });

  test('requests that meet an unknown session share one automatic login', async () => {
    const app = await setUp();
    // The server no longer knows the access token at all, which calls for a login instead of a
    // mere renewal. Both begin with `auth/refresh`.
    app.sessions.forgetAccess((await app.login('甲')).playerId);
    const results = await Promise.all([LHttpAPI.floatDetail_API(), LHttpAPI.floatDetail_API()]);
    expect(results.map(({ ok }) => ok)).toEqual([true, true]);
    expect(app.paths.filter((path) => path === 'auth/refresh')).toHaveLength(1);
    // The second socket start belongs to the automatic login. The loading scene is there once,
    // from the first login, so the player is not thrown out of the current screen.
    expect([app.shown(), app.sockets.mock.calls.length]).toEqual([['LoadScene'], 2]);
  });

  test.each([
    ['a dead refresh token', undefined],
    ['code 1010', 1010],
    ['code 1011 again after the renewal', 1011],
    ['code 9 even within the automatic login', 9],
  ])('%s ends in one logout with one message', async (_case, code) => {
    const app = await setUp();
    const { playerId } = await app.login('甲');
    // The code is forced on both paths, so a repeated request meets it again, and so does the one
    // that is sent along the way. Without a code, the refresh token itself is revoked.
    if (code) app.forced.set(DETAIL, code).set('api/im/cid', code);
    else app.sessions.revoke(playerId);
    const results = await Promise.all([LHttpAPI.getPlayerDetail_API(), LHttpAPI.getPlayerDetail_API()]);
    await app.settled();
    // `abandoned` tells both callers that the session has ended under them. The single box and the
    // single `UILogin` below show that the second request did not end it again.
    expect(results).toMatchObject([{ abandoned: true }, { abandoned: true }]);
    expect([app.boxes(), app.shown(), storedToken()]).toEqual([[EXPIRED], ['LoadScene', 'UILogin'], '']);
    expect(app.paths.filter((path) => path === 'api/im/cid')).toHaveLength(1);
  });

  // A server may refuse the refresh token with any of the three codes.
  test.each([1010, 1011, 9])('a renewal refused with %i ends the session', async (code) => {
    const app = await setUp();
    app.sessions.expireAccess((await app.login('甲')).playerId);
    // Here the request itself is refused for an expired token as usual, and it is the renewal that
    // fails.
    app.forced.set('auth/refresh', code);
    expect(await LHttpAPI.getPlayerDetail_API()).toMatchObject({ abandoned: true });
    await app.settled();
    expect([app.boxes(), app.shown(), storedToken()]).toEqual([[EXPIRED], ['LoadScene', 'UILogin'], '']);
  });
});

describe('saved accounts', () => {
  test('the last four are kept; one that logs in again keeps its place and gets the new token', async () => {
    const app = await setUp();
    for (const name of '甲乙丙丁戊') await app.login(name);
    const { token } = await app.login('丙');
    // The newest comes first, and the fifth login has pushed 甲 out. 丙 stays at index 2 although it
    // was the last to log in; only its token changes.
    expect(savedNames()).toEqual(['戊', '丁', '丙', '乙']);
    expect(DCache.getLocalUsers()[2]?.refreshToken).toBe(token);
    expect(PlayerMgr.getHistoryPlayerLocalCache()).toHaveLength(3);
  });

  test('a switch lasts over a restart and inherits nothing; removing any account makes the next start ask', async () => {
    const app = await setUp();
    const first = await app.login('甲');
    const second = await app.login('乙');
    // Set by hand on the record in use. If the switch only wrote over the fields that it receives,
    // this value would pass to the first account.
    DUser.alipayUserId = 'of the second';
    expect(await LoginMgr.autoLogin(first.token)).toBe(true);
    expect(DUser).toMatchObject({ nickName: '甲', alipayUserId: '' });
    expect(storedToken()).toBe(first.token);
    // The removed account is not the one in use. The session goes on, but the stored token is
    // cleared, so the next start has to ask.
    PlayerMgr.removePlayerLocalCache(second.uid);
    expect([storedToken(), savedNames(), LoginMgr.isLogin]).toEqual(['', ['甲'], true]);
  });

  test('an added account whose record does not come again still takes the socket over', async () => {
    const app = await setUp();
    await app.login('甲');
    // The second login succeeds, but the request for the full record fails. The name is then known
    // from the login alone, and the socket must still be started for the new account.
    app.forced.set(DETAIL, 5);
    await app.login('乙');
    expect([DUser.nickName, app.sockets.mock.calls.length]).toEqual(['乙', 2]);
  });

  test.each(['its token is dead', 'its record does not come'])('a switch fails harmlessly when %s', async (why) => {
    const app = await setUp();
    const other = await app.login('甲');
    const current = await app.login('乙');
    if (why === 'its token is dead') app.sessions.revoke(other.playerId);
    else app.forced.set(DETAIL, 5);
    expect(await LoginMgr.autoLogin(other.token)).toBe(false);
    // From here on the server answers by itself again, so that the request below can show whose
    // session is left.
    app.forced.clear();
    // Credited on the server only. The 7 can reach `DUser` just by a request that still carries
    // the session of 乙, which proves more than the unchanged name would.
    app.server.service(Players).credit(current.playerId, 'feather', 7, { type: DMallSignType.SEND });
    await LHttpAPI.getPlayerDetail_API();
    expect([DUser.nickName, DUser.feather, storedToken()]).toEqual(['乙', 7, current.token]);
  });
});
