import { DNetCfg } from '#core/config/config.ts';
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { DUser } from '#core/user.ts';
import { GameRespCode, LOGIN_REFUSED_CODES } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { FConst, GameOp, isMessageOp, localToSvrOp, svrToLocalOp } from '#protocol/operations.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CSystemMessageMgr } from '../messages/system-tips.ts';
import { netPorts } from '../ports.ts';
import { credentials } from '../session/credentials.ts';
import type { Body, Id, Receivers } from './requests/ask.ts';
import { requestCatalogue } from './requests/catalogue.ts';
import { FSocket } from './transport.ts';

export enum wsType {
  normal = 0,
  teach = 1,
}

export enum SocketLoginState {
  normal = 0,
  loggingIn = 1,
  success = 2,
  illegal = 3,
}

/** The game socket: logs each connection in, lets requests through only then, and emits what arrives. */
export class C_Socket extends FSocket {
  readonly localToSvrOp = localToSvrOp;
  readonly svrToLocalOp = svrToLocalOp;

  private loginState = SocketLoginState.normal;
  /** The server does not know the account, so a new connection does not log in by itself. */
  private isInvalidUser = false;
  private failTip: SystemTipOptions | undefined;
  private retriedWithNewToken = false;
  private triedToken: string | undefined;

  get token(): string {
    return `Bearer ${credentials.accessToken ?? null}`;
  }

  initialize(): void {
    this.Url ||= DNetCfg.ws;
    this.start();
  }

  override start(): void {
    // The app may come to the foreground before anyone has logged in.
    if (!this.Url) return;
    this.loginState = SocketLoginState.normal;
    super.start();
  }

  socketChange(line: wsType): void {
    this.Url = line === wsType.teach ? DNetCfg.teachWSS : DNetCfg.ws;
    this.start();
  }

  checkLoginOff(): boolean {
    return this.loginState !== SocketLoginState.success;
  }

  requestLogin(force = false): void {
    if (!force && this.loginState === SocketLoginState.loggingIn) return;
    this.loginState = SocketLoginState.loggingIn;
    this.triedToken = credentials.accessToken;
    const seconds = Math.round(Date.now() / 1000);
    const body = { id: DUser.playerId, d: seconds, t: this.token, ua: netPorts.userAgent(), v: '20000', ct: 1 };
    this.sendMessage(this.createData(GameOp.LOGIN, { body }));
  }

  /** `op` is a wire number. Returns the request's id, or empty text when it was dropped. */
  send(op: number, body?: Body, groupId?: Id, toId?: Receivers, roomId?: Id, classId?: readonly string[]): string {
    if (!this.checkLoginOff()) return this.sendMessage(this.createData(op, { body, groupId, toId, roomId }, classId));
    // Games ask for snapshots all the time, and ask again after the login anyway.
    if (svrToLocalOp(op).op !== GameOp.SNAPSHOT) this.requestLogin(true);
    return '';
  }

  /** The server has stopped: says so, and stays away until the next start. */
  stopForMaintenance(): void {
    CSystemMessageMgr.showStopServerTip();
    this.forceClose();
    this.pause = true;
  }

  handlerMessage(message: DGameResp): void {
    if (message.code === GameRespCode.PLAYER_LOGIN) {
      this.requestLogin(true);
      return;
    }
    const { op, game } = svrToLocalOp(message.op);
    if (op === GameOp.WS) this.requestLogin(true);
    else if (op === GameOp.LOGIN) this.onLoginReply(message);
    else if (op === GameOp.OFFLINE) this.onOffline();
    else if (op === GameOp.OUT) this.stopForMaintenance();
    else if (op === GameOp.MOVE) this.moveGuard.lift();

    if (op === GameOp.HEART) this.pingMeter.answered();
    else if (isMessageOp(op)) this.event(FConst.gameEvent.get(op), message, game);
    else Logger.debug(this, `Op:${op} 未注册`);
  }

  protected override openHandler(): void {
    super.openHandler();
    this.retriedWithNewToken = false;
    if (this.checkLoginOff() && !this.isInvalidUser) this.requestLogin(true);
  }

  protected override closeHandler(): void {
    super.closeHandler();
    this.loginState = SocketLoginState.normal;
  }

  protected isLoggingIn(): boolean {
    return this.loginState === SocketLoginState.loggingIn || this.retriedWithNewToken;
  }

  protected disconnectNet(): void {
    this.loginState = SocketLoginState.illegal;
    this.close();
  }

  protected showConectFail(): void {
    this.failTip = CSystemMessageMgr.showConnectFailTip(
      () => {
        this.setTimer();
        this.reconnect();
        uicenter.hideSystemTip();
      },
      () => netPorts.exitLogin(),
    );
  }

  private onLoginReply({ code, msg }: DGameResp): void {
    switch (code) {
      case GameRespCode.SUCCESS:
        this.loginState = SocketLoginState.success;
        this.isInvalidUser = false;
        this.retriedWithNewToken = false;
        if (this.failTip) uicenter.withdrawSystemTip(this.failTip);
        stageBus.event(UI_EVENT.NET_RECOVER);
        this.event(SOCKET_EVENT.LOGIN_SUCCESS);
        break;
      case GameRespCode.PLAYER_NOT_EXIST:
        this.loginState = SocketLoginState.illegal;
        this.isInvalidUser = true;
        CSystemMessageMgr.showReLoginTip();
        break;
      case GameRespCode.TOKEN_EXPIRED:
        this.loginState = SocketLoginState.illegal;
        void this.renewToken();
        break;
      case GameRespCode.RELOAD_AES_KEY:
        this.loginState = SocketLoginState.illegal;
        this.aesKey = '';
        this.requestAeskey();
        break;
      default:
        this.retriedWithNewToken = false;
        // After any other code the next connection tries again.
        if (LOGIN_REFUSED_CODES.includes(code)) this.loginState = SocketLoginState.illegal;
        else if (msg) uicenter.createWaitBox(msg);
    }
  }

  /** Logs in with the new token only once on each connection: a server that refuses every token must not make us loop. */
  private async renewToken(): Promise<void> {
    const renewed = await netPorts.renewToken(this.triedToken);
    if (this.loginState !== SocketLoginState.illegal) return;
    // Connected but not logged in, it would hear nothing. Closed, the next heartbeat tries again.
    if (!renewed) return this.close();
    if (this.retriedWithNewToken) return;
    this.retriedWithNewToken = true;
    this.requestLogin(true);
  }

  private onOffline(): void {
    if (!netPorts.isLoggedIn()) return;
    netPorts.clearPushId();
    this.offerSession();
    this.pause = true;
  }

  private offerSession(): void {
    CSystemMessageMgr.showUserOffTip(
      () => void this.takeSessionBack(),
      () => netPorts.exitLogin(),
    );
  }

  private async takeSessionBack(): Promise<void> {
    const done = await netPorts.loginAgain();
    if (done) this.pause = false;
    else if (done === undefined) this.offerSession();
    else netPorts.exitLogin();
  }
}

const socket = new C_Socket();

export const CSocket = Object.assign(
  socket,
  requestCatalogue((op, kind, { body, groupId, toId, roomId } = {}) =>
    socket.send(localToSvrOp(op, kind), body, groupId, toId, roomId),
  ),
);
