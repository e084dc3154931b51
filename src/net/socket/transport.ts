import { Logger } from '#core/log/log.ts';
import { currentPlatform } from '#core/native/runtime.ts';
import { setServerTime } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { Owner } from '#engine/owner.ts';
import { type DGameResp, GameRequest, parseFrame, parseJsonObject } from '#protocol/envelope.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { loadRsa, PCrypto } from '../session/cipher.ts';
import { EVENT_SOCKET_CONNECTED, type SocketEvents } from './events.ts';
import { MoveGuard } from './move-guard.ts';
import { type NetCheck, NetworkWatch } from './network-watch.ts';
import { PingMeter } from './ping-meter.ts';
import type { RequestParts } from './requests/ask.ts';

export enum socketStatus {
  CLOSED = 0,
  CONNECTING = 1,
  CONNECTED = 2,
}

const HEARTBEAT_MS = 3000;
/** The connection is then taken for dead: a phone that changes its network is told of nothing. */
const MAX_UNANSWERED = 3;
const MAX_ATTEMPTS = 3;
const ATTEMPT_BOX_SECONDS = 4;
const LAST_ATTEMPT_MS = 3000;
const LETTERS = 'abcdefghijklmnopqrstuvwxyz';
const AES_KEY_BYTES = [16, 24, 32];

/** The run's RSA pair, with which the server's session key is received. */
interface ExchangeKeys {
  publicKey: string;
  open(sealed: string): string;
}

/** The lower half of the game socket: connection, session key, heartbeat and reconnection. It queues nothing. */
export abstract class FSocket extends Emitter<SocketEvents> {
  status = socketStatus.CLOSED;
  /** While set there is no heartbeat and no automatic reconnection. */
  pause = false;
  /** The address of the next connection. */
  Url = '';

  /** Outlives a connection: only the server can declare it unknown. */
  protected aesKey = '';
  protected readonly pingMeter = new PingMeter();
  protected readonly moveGuard = new MoveGuard();

  private socket: WebSocket | undefined;
  private forceClosed = false;
  private reconnectNum = 0;
  /** Heartbeats, not seconds: a timer may be late or stand still. */
  private unanswered = 0;
  private keys: ExchangeKeys | undefined;
  private makingKeys = false;
  private readonly timers = new Owner();
  private readonly network = new NetworkWatch(() => this.disconnectNet());

  /** The login has been neither granted nor refused for good. */
  protected abstract isLoggingIn(): boolean;
  protected abstract handlerMessage(message: DGameResp): void;
  protected abstract disconnectNet(): void;
  protected abstract showConectFail(): void;

  private static latestStamp = 0;

  /** Two of one millisecond might draw the same letter. */
  static requestId(): string {
    FSocket.latestStamp = Math.max(Date.now(), FSocket.latestStamp + 1);
    return `${FSocket.latestStamp}${LETTERS.charAt(Math.floor(Math.random() * LETTERS.length))}${currentPlatform()}`;
  }

  start(): void {
    this.forceClosed = false;
    this.reconnect();
    void this.initKey();
    this.setTimer();
  }

  checkNet(kind: NetCheck): void {
    this.network.check(kind);
  }

  close(): void {
    if (!this.socket) return;
    this.cleanSocket();
    this.closeHandler();
  }

  /** Nothing reconnects until the next `start`. */
  forceClose(): void {
    this.forceClosed = true;
    this.status = socketStatus.CLOSED;
    this.timers.release();
    this.pingMeter.release();
    this.close();
  }

  protected setTimer(): void {
    this.reconnectNum = 0;
    this.timers.release();
    this.timers.every(HEARTBEAT_MS, this.sendHeart);
    this.network.start();
  }

  protected reconnect(): void {
    if (this.forceClosed) return;
    this.status = socketStatus.CLOSED;
    this.cleanSocket();
    if (this.reconnectNum >= MAX_ATTEMPTS) this.timers.clearTimer(this.sendHeart);
    else this.connect();
  }

  protected openHandler(): void {
    this.status = socketStatus.CONNECTED;
    this.unanswered = 0;
    // A move that went out on the old connection is not answered any more.
    this.moveGuard.lift();
    Logger.info(this, 'socket connected', this.Url);
    this.event(EVENT_SOCKET_CONNECTED);
    this.reconnectNum = 0;
    this.timers.clearTimer(this.checkLastAttempt);
    uicenter.hideWaitBox();
  }

  /** A failed connection is closed too, so this follows every error. */
  protected closeHandler(): void {
    this.status = socketStatus.CLOSED;
    Logger.error(this, 'error close', this.Url);
  }

  protected createData(op: number, parts: RequestParts = {}, classId: readonly string[] = []): GameRequest {
    const body = JSON.stringify(parts.body || {});
    return GameRequest.create({
      op,
      requestId: FSocket.requestId(),
      fromId: DUser.playerId,
      toId: [parts.toId ?? []].flat(),
      timestamp: Math.round(Date.now() / 1000),
      body: body === '{}' ? '' : body,
      groupId: String(parts.groupId || ''),
      roomId: String(parts.roomId || ''),
      classId,
    });
  }

  /** Returns the request's id, or empty text when it was dropped. */
  protected sendMessage(request: GameRequest): string {
    const { op } = svrToLocalOp(request.op);
    if (op === GameOp.MOVE && !this.moveGuard.tryPass()) {
      Logger.debug(this, 'checkSameOp:', op);
      uicenter.createWaitBox('请等待上一手走子');
      return '';
    }
    if (op !== GameOp.HEART && op !== GameOp.LOGIN) Logger.debug(this, 'GameRequest', request);

    if (this.status === socketStatus.CLOSED) this.reconnect();
    if (this.status !== socketStatus.CONNECTED) return '';
    if (op !== GameOp.WS && !this.aesKey) {
      this.requestAeskey();
      return '';
    }
    const body = op === GameOp.WS ? request.body : PCrypto.aesEncode(request.body, this.aesKey);
    this.socket?.send(GameRequest.encode({ ...request, body }));
    return request.requestId;
  }

  protected requestAeskey(): void {
    if (this.keys) this.sendMessage(this.createData(GameOp.WS, { body: { pk: this.keys.publicKey } }));
    else void this.initKey();
  }

  private async initKey(): Promise<void> {
    if (this.keys || this.makingKeys) return;
    this.makingKeys = true;
    try {
      const { generateKeyPair, rsaOpen } = await loadRsa();
      const { publicKey, privateKey } = await generateKeyPair();
      this.keys = { publicKey, open: (sealed) => rsaOpen(sealed, privateKey) };
      // The connection may have opened first, and found no pair to ask with.
      if (this.status === socketStatus.CONNECTED) this.requestAeskey();
    } catch (error) {
      Logger.error(this, 'no key pair; the next heartbeat tries again', error);
    } finally {
      this.makingKeys = false;
    }
  }

  private connect(): void {
    Logger.info(this, 'socket connect to', this.Url);
    const socket = new WebSocket(this.Url);
    socket.onopen = () => this.openHandler();
    socket.onmessage = ({ data }) => this.receive(data);
    socket.onclose = () => this.closeHandler();
    socket.onerror = () => Logger.error(this, 'error request', this.Url);
    this.socket = socket;
    this.status = socketStatus.CONNECTING;
    this.unanswered = 0;
  }

  /** After this, no event of the old connection reaches us. */
  private cleanSocket(): void {
    const { socket } = this;
    if (!socket) return;
    Logger.info(this, 'socket cleanSocket', this.Url);
    const ignore = () => {};
    Object.assign(socket, { onopen: ignore, onmessage: ignore, onclose: ignore, onerror: ignore });
    socket.close();
    this.socket = undefined;
  }

  private receive(frame: unknown): void {
    const sealed = typeof frame === 'string' ? parseFrame(frame) : undefined;
    if (sealed?.timestamp) setServerTime(sealed.timestamp);
    // A connection that answers heartbeats but lets nobody in is of no use either.
    if (sealed?.op !== GameOp.HEART || !this.isLoggingIn()) this.unanswered = 0;
    const message = sealed && this.open(sealed);
    if (!message) {
      Logger.warn(this, 'dropped an unreadable frame', sealed?.op);
      return;
    }
    if (message.op !== GameOp.HEART && message.op !== GameOp.WS) Logger.info(this, 'message', message);
    this.handlerMessage(message);
  }

  private open(message: DGameResp): DGameResp | undefined {
    try {
      if (message.op === GameOp.WS) return this.takeSessionKey(message);
      return message.body ? { ...message, body: PCrypto.aesDecode(message.body, this.aesKey) } : message;
    } catch {
      return undefined;
    }
  }

  /** A reply without a usable key is dropped: answering it with a login would only ask for the key again, endlessly. */
  private takeSessionKey(message: DGameResp): DGameResp | undefined {
    const body = this.keys?.open(message.body ?? '');
    const key = parseJsonObject(body)?.ak;
    if (typeof key !== 'string' || !AES_KEY_BYTES.includes(new TextEncoder().encode(key).length)) return undefined;
    this.aesKey = key;
    return { ...message, body };
  }

  private readonly sendHeart = (): void => {
    if (this.pause) return;
    // Without a key pair nothing has been asked yet.
    if (this.keys && this.unanswered++ >= MAX_UNANSWERED) this.close();
    if (this.status === socketStatus.CLOSED) this.attemptReconnection();
    else if (this.status === socketStatus.CONNECTED) {
      this.sendMessage(GameRequest.create({ op: GameOp.HEART, requestId: FSocket.requestId() }));
      this.pingMeter.sent();
    }
  };

  private attemptReconnection(): void {
    Logger.debug(this, 'reconnect', this.reconnectNum);
    this.reconnect();
    const attempt = ++this.reconnectNum;
    if (attempt <= MAX_ATTEMPTS)
      uicenter.createWaitBox(`(${attempt}/${MAX_ATTEMPTS})自动重连中...`, ATTEMPT_BOX_SECONDS);
    if (attempt === MAX_ATTEMPTS) this.timers.after(LAST_ATTEMPT_MS, this.checkLastAttempt);
  }

  private readonly checkLastAttempt = (): void => this.showConectFail();
}
