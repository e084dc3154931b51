import { DPcContrl, DVersion } from '#core/config/build.ts';
import { UI_EVENT } from '#core/events.ts';
import { FNative, native } from '#core/native/native.ts';
import { switches } from '#core/storage/switches.ts';
import { DUser, LoginSupport, UserLoginChannel } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Identity } from '#protocol/replies/identity.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { UILayer } from '#ui/layers.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DDailSignInfo } from '../activities/sign-in.ts';
import { LHttpAPI } from '../http/api.ts';
import { isMissing, tellFailure } from '../http/failure.ts';
import { failure, type HttpFailure, type HttpResult } from '../http/result.ts';
import { CMall } from '../pay/mall.ts';
import { type NetPorts, netPorts } from '../ports.ts';
import { CSocket } from '../socket/socket.ts';
import { PlayerMgr } from './accounts.ts';
import { credentials } from './credentials.ts';
import { CVeKu } from './partner.ts';
import { LTokenLoader } from './token.ts';

export enum ChannelLoginEvent {
  ShowErrorMsg = 0,
  Cancel = 1,
}

export interface AutoLoginOptions {
  /** False stays on the screens that are open. */
  enter?: boolean;
  /** Leaves `loginSucc` to the caller. */
  skipSucc?: boolean;
  /** Runs after the login's own toast for a refused token, and before it for a missing record. */
  onFail?: (failure: HttpFailure) => void;
}

const WX_APPID: string = import.meta.env.VITE_WX_APPID ?? '';
const GAME_URL: string = import.meta.env.VITE_GAME_URL ?? '';

/** The screens that outlast every change of scene. */
const FRAME: readonly ScreenName[] = ['OpenAdvertising', 'SplashScreen', 'UICommonWaitBox'];

/** Every way into and out of a session. A login shows its own failure, and resolves to whether it succeeded. */
export class LLoginMgr extends Emitter<{ [UI_EVENT.LOGIN_STATUS_CHANGE]: [] }> {
  private loggedIn = false;

  get isLogin(): boolean {
    return this.loggedIn;
  }

  verifyCodeLogin(phone: string, code: string): Promise<boolean> {
    return this.loginBy(LHttpAPI.loginByVerifyCode_API(phone, code));
  }

  userAndpwdLogin(account: string, password: string): Promise<boolean> {
    return this.loginBy(LHttpAPI.loginByUsernameAndPassword_API(account, password));
  }

  channelLogin({ uid, type, nickName }: { uid: string; type: string; nickName?: string }): Promise<boolean> {
    return this.loginBy(LHttpAPI.loginByChannel_API(uid, type), nickName);
  }

  channelLoginEvent({ code, msg }: { code: number; msg?: string }): void {
    uicenter.lock(false);
    const text = code === ChannelLoginEvent.ShowErrorMsg ? msg : '登录取消';
    if (text) uicenter.createWaitBox(text);
  }

  /** With another saved account's token this switches to it; a failure leaves the current session as it was. */
  async autoLogin(token?: string, { enter = true, skipSucc = false, onFail }: AutoLoginOptions = {}): Promise<boolean> {
    const { accessToken, refreshToken, apiSalt = '' } = credentials;
    const renewed = await LTokenLoader.updateToken(token);
    if (!renewed.ok) {
      this.loginFail(renewed);
      onFail?.(renewed);
      return false;
    }
    const switched = refreshToken !== undefined && refreshToken !== credentials.refreshToken;
    const player = await LHttpAPI.getPlayerDetail_API();
    if (!player.ok) {
      if (switched && accessToken && !player.abandoned) credentials.adopt(accessToken, refreshToken, apiSalt);
      onFail?.(player);
      return this.loginFail(player);
    }
    if (switched) PlayerMgr.storeRefreshToken();
    if (!skipSucc) await this.loginSucc(enter);
    return true;
  }

  async autoLoginByGetToken(enter = true): Promise<boolean> {
    if (!DUser.kwemId || !DUser.loginChannel) return false;
    const opened = await this.openSession({ uuid: DUser.kwemId, channel: DUser.loginChannel }, DUser.nickName);
    if (opened) await this.loginSucc(enter);
    return opened;
  }

  /** False at once unless WeChat has just sent the page back with a code. `loginSucc` is left to the caller. */
  checkIsWxLoginFromWechat(): false | Promise<boolean> {
    const params = this.getUrlParams();
    if (!params.code || params.code === 'null' || !('state' in params)) return false;
    return this.identify(LHttpAPI.loginByWxH5(WX_APPID, params.code));
  }

  getWxLoginUrl(): string {
    const back = encodeURIComponent(`${GAME_URL}index.html${location.search}`);
    const query = `appid=${WX_APPID}&redirect_uri=${back}&response_type=code&scope=snsapi_userinfo&state=wx`;
    return `https://open.weixin.qq.com/connect/oauth2/authorize?${query}#wechat_redirect`;
  }

  async loginSucc(enter = true): Promise<void> {
    this.setLoggedIn(true);
    uicenter.removeUI('UILogin');
    void DDailSignInfo.reqSignLog();
    netPorts.tagMonitorUser();
    await this.enter(enter);
    FNative.getCid();
  }

  async enter(enter = true): Promise<void> {
    const { era } = credentials;
    const destination = this.destination(enter);
    if (destination === 'lobby') this.enterLoadScene();
    // Halls and the handlers of the socket's pushes are second-stage code.
    await netPorts.secondStage();
    if (era !== credentials.era) return;
    if (typeof destination === 'number') this.enterGameHall(destination);
    switches.getSetting();
    CSocket.initialize();
    CMall.start();
    uicenter.lock(false);
  }

  loginFail({ reply, abandoned }: HttpFailure): false {
    uicenter.lock(false);
    const result = typeof reply?.result === 'string' ? reply.result : '';
    if (!abandoned) uicenter.createWaitBox(reply?.msg || result || '登录失败');
    return false;
  }

  exitLogin(): void {
    this.enterLoginScene();
    this.exitSucc();
  }

  forceExitLogin(): void {
    this.exitSucc();
    this.enterLoginScene();
  }

  /** Whatever else is cached for an account is dropped in `onAccountChange`. */
  exitSucc(): void {
    // Sent in the ending session, so that its answer is abandoned and starts neither a renewal nor a logout.
    if (credentials.accessToken) void this.uploadcid('');
    credentials.clear();
    this.setLoggedIn(false);
    CSocket.forceClose();
    PlayerMgr.storeRefreshToken('');
    PlayerMgr.clearPlayerData();
  }

  /** Tells the server where to push; the empty text stops the pushes. */
  async uploadcid(cid: string): Promise<void> {
    const result = await LHttpAPI.httpReq(
      'api/im/cid',
      LHttpAPI.prodeceParam({ cid, type: FNative.isAndroid ? 0 : 1 }),
    );
    if (!result.ok) tellFailure(result);
  }

  enterLoadScene(): void {
    void LHttpAPI.floatDetail_API().then((result) => {
      if (!result.ok) return;
      DUser.arrFloatAdvertisingMsg = result.data || [];
      DUser.floatAdvertisingMsg = undefined;
    });
    uicenter.show('LoadScene', UILayer.sceneTop, { tween: false });
    uicenter.removeShowUI([...FRAME, 'LoadScene']);
  }

  /** With `canBack` the screens below stay: the player is adding an account. */
  enterLoginScene(canBack = false): void {
    uicenter.show('UILogin', UILayer.sceneTop, { data: { canBack }, tween: false });
    if (!canBack) uicenter.removeShowUI([...FRAME, 'UILogin']);
  }

  enterSplashScene(): void {
    uicenter.show('SplashScreen', UILayer.scene, { tween: false });
    uicenter.removeShowUI([...FRAME, 'UISystemMessage']);
  }

  enterGameHall(kind: GameKind): void {
    // A kiosk shows no newcomer guide.
    if (DPcContrl.isChessCourt) DUser.guidance = 99;
    uicenter.enterHall(HallResLoad.getGameResType(kind));
  }

  enterH5CnHall(): void {
    uicenter.show('HallCChess', UILayer.sceneTop);
  }

  /** The values are not decoded. */
  getUrlParams(): Record<string, string | undefined> {
    const pieces = location.search.slice(1).split('&').filter(Boolean);
    return Object.fromEntries(pieces.map((piece) => piece.split('=')));
  }

  checkWechatLogin(): boolean {
    return LoginSupport.includes(UserLoginChannel.WEIXIN) && DVersion.reaches(DVersion.wechat_login);
  }

  checkAppleLogin(): boolean {
    const offered = LoginSupport.includes(UserLoginChannel.APPLE) && FNative.isIos;
    if (!offered || !DVersion.reaches(DVersion.apple_login_app)) return false;
    // "… (iPhone; iOS 14.2; …)"
    const major = native.getNativeSystemProperty('http.agent').match(/\([^;)]*;[^;)\d]*(\d+)/)?.[1];
    return Number(major) >= 13;
  }

  private setLoggedIn(loggedIn: boolean): void {
    this.loggedIn = loggedIn;
    this.event(UI_EVENT.LOGIN_STATUS_CHANGE);
  }

  private async loginBy(identityStep: Promise<HttpResult<Identity>>, nickName?: string): Promise<boolean> {
    if (!(await uicenter.lockUntil(this.identify(identityStep, nickName)))) return false;
    await this.loginSucc();
    return true;
  }

  private async identify(identityStep: Promise<HttpResult<Identity>>, nickName?: string): Promise<boolean> {
    const identity = await identityStep;
    if (!identity.ok) return this.loginFail(identity);
    if (!identity.data?.uuid || !identity.data.channel) return this.loginFail(failure(identity.reply));
    return this.openSession(identity.data, nickName);
  }

  private async openSession({ uuid, channel }: Identity, nickName?: string): Promise<boolean> {
    const tokens = await LTokenLoader.getToken(uuid, channel, nickName);
    if (!tokens.ok) return this.loginFail(tokens);
    const player = await LHttpAPI.getPlayerDetail_API();
    // An added account has taken over by now, record and all: stopping here would leave the socket with the other one.
    return player.ok || (this.loggedIn && !player.abandoned) || this.loginFail(player);
  }

  /** A game kind stands for that game's hall. */
  private destination(enter: boolean): 'lobby' | GameKind | undefined {
    switch (DVersion.um_channel) {
      case 'veku-cnchess':
      case 'veku-checkers':
        return 'lobby';
      case 'veku-checkers-tv':
        return GameKind.checkers;
      case 'veku-cchess-tv':
        return GameKind.cchess;
      case 'veku':
        return CVeKu.quickBattle === 1 ? CVeKu.typesCard : undefined;
      default:
        if (DPcContrl.isChessCourt) return DPcContrl.chessCourtType;
        return enter ? 'lobby' : undefined;
    }
  }
}

export const LoginMgr = new LLoginMgr();

/** The ports through which the HTTP client and the socket, which the login flows use, call back into them. */
export const sessionPorts = {
  userAgent: () => LHttpAPI.getUserAgent(),
  renewToken: async (refused) => credentials.accessToken !== refused || (await LTokenLoader.updateToken()).ok,
  isLoggedIn: () => LoginMgr.isLogin,
  loginAgain: async () => {
    let unanswered = false;
    const onFail = (failure: HttpFailure) => (unanswered = isMissing(failure));
    const done = await LoginMgr.autoLogin(undefined, { enter: false, onFail });
    return unanswered ? undefined : done;
  },
  restoreSession: () => LoginMgr.autoLogin(undefined, { skipSucc: true }),
  sessionRestored: () => void LoginMgr.loginSucc(false),
  exitLogin: () => LoginMgr.exitLogin(),
  forceExitLogin: () => LoginMgr.forceExitLogin(),
  enterSplashScene: () => LoginMgr.enterSplashScene(),
  clearPushId: () => void LoginMgr.uploadcid(''),
} satisfies Partial<NetPorts>;
