import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { GameRespCode } from '#protocol/codes.ts';
import { type DGameResp, GameRequest, type JsonObject, parseJsonObject } from '#protocol/envelope.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp, svrToLocalOp } from '#protocol/operations.ts';
import { rsaSeal } from '#protocol/rsa.ts';
import { bearer, Sessions } from '../accounts/sessions.ts';
import { type Context, Hook, Service } from '../context.ts';
import { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { Refusal } from '../reply.ts';
import { Secrets } from '../secrets.ts';
import { BodyCipher } from './body-cipher.ts';
import { Groups } from './groups.ts';
import { type Message, type SocketRequest, toResp } from './message.ts';

export const SOCKET_PATH = '/chat';
export const HEARTBEAT_MS = 3000;
const MAX_MISSED = 3;
const MAX_FRAME_BYTES = 256 * 1024;
/** The ids of a request together, which its answer repeats. */
const MAX_ECHO_LENGTH = 1024;
/** What may wait here for a client that does not read. */
const MAX_UNSENT_BYTES = 2 * 1024 * 1024;

/** A handler may throw a `Refusal`: the asker gets its text and code. */
export type RequestHandler = (request: SocketRequest) => unknown;
type PlayerListener = (playerId: string) => void;

/** What the hub needs of a socket. */
export interface Peer {
  readonly bufferedAmount: number;
  on(event: 'message', listener: (data: unknown, isBinary: boolean) => void): unknown;
  on(event: 'ping' | 'pong' | 'close' | 'error', listener: () => void): unknown;
  removeAllListeners(event: 'message'): unknown;
  send(frame: string): void;
  ping(): void;
  close(): void;
  terminate(): void;
}

interface Connection {
  socket: Peer;
  cipher?: BodyCipher;
  playerId?: string;
  /** That of the token it has logged in with. */
  serial?: number;
  /** Heartbeats since the app was last heard of, and pings since anything was. */
  missed: number;
  unanswered: number;
}

/** The game socket's server side: keys, logins, one live connection a player, and the way to and from the players. */
export class Hub extends Service {
  readonly groups = new Groups();
  /** A player's app has fallen silent, or is heard again. */
  readonly dozed = new Hook<[playerId: string]>();
  /** While false, every new connection is turned away. */
  accepting = true;

  private readonly server = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES });
  private readonly online = new Map<string, Connection>();
  /** A client keeps its key across connections, so the key of each player's last login is kept too. */
  private readonly lastCiphers = new Map<string, BodyCipher>();
  private readonly handlers = new Map<number, RequestHandler>();
  private readonly loginListeners: PlayerListener[] = [];
  private readonly disconnectListeners: PlayerListener[] = [];

  constructor(ctx: Context) {
    super(ctx);
    ctx.onClose(() => this.close());
    // A token is checked only at the login, so a connection would outlive a changed password.
    ctx.service(Sessions).revoked.add((playerId) => this.drop(playerId));
  }

  /** Without `kinds`, the handler gets the operation for every kind that has no handler of its own. */
  handle(op: GameOp, handler: RequestHandler, kinds?: readonly GameKind[]): void {
    for (const wire of kinds?.map((kind) => localToSvrOp(op, kind)) ?? [op]) {
      if (this.handlers.has(wire)) throw new Error(`Operation ${wire} already has a handler`);
      this.handlers.set(wire, handler);
    }
  }

  /** The wire numbers that have a handler. */
  get operations(): number[] {
    return [...this.handlers.keys()];
  }

  /** Runs after the login is answered, also when it takes over from another device. */
  onLogin(listener: PlayerListener): void {
    this.loginListeners.push(listener);
  }

  onDisconnect(listener: PlayerListener): void {
    this.disconnectListeners.push(listener);
  }

  isOnline(playerId: string): boolean {
    return this.online.has(playerId);
  }

  isAwake(playerId: string): boolean {
    return (this.online.get(playerId)?.missed ?? Number.POSITIVE_INFINITY) <= MAX_MISSED;
  }

  /** For a server that people use: in most tests nobody sends heartbeats. */
  awaitHeartbeats(): void {
    this.clock.every(HEARTBEAT_MS, () => {
      for (const [playerId, connection] of this.online) this.checkOn(playerId, connection);
    });
  }

  /** In the background an app sends no heartbeats, but its browser still answers for it. A sleeping phone does not. */
  private checkOn(playerId: string, connection: Connection): void {
    connection.socket.ping();
    if (connection.unanswered++ >= MAX_MISSED) this.drop(playerId);
    else if (connection.missed++ === MAX_MISSED) this.dozed.fire(playerId);
  }

  get onlinePlayers(): string[] {
    return [...this.online.keys()];
  }

  /** Those who are offline miss it. Returns the message as they get it, which is what a game's record keeps. */
  push(playerIds: string | readonly string[], message: Message): DGameResp {
    const resp = toResp(message, this.clock.now());
    for (const playerId of new Set([playerIds].flat())) {
      const connection = this.online.get(playerId);
      if (connection) this.write(connection, resp);
    }
    return resp;
  }

  pushGroup(groupId: string, message: Message): DGameResp {
    return this.push(this.groups.members(groupId), { groupId, ...message });
  }

  /** Cuts a player's connection as a failing network would. */
  drop(playerId: string): void {
    const connection = this.online.get(playerId);
    if (!connection) return;
    this.logOut(connection);
    connection.socket.terminate();
  }

  /** Takes an HTTP upgrade request for `SOCKET_PATH`. */
  upgrade(request: IncomingMessage, stream: Duplex, head: Buffer): void {
    if (this.accepting) this.server.handleUpgrade(request, stream, head, (socket) => this.accept(socket));
    else stream.destroy();
  }

  /** Nobody hears of these disconnections: the server is going away. */
  private close(): void {
    this.accepting = false;
    this.online.clear();
    for (const socket of this.server.clients) socket.terminate();
  }

  accept(socket: Peer): void {
    const connection: Connection = { socket, missed: 0, unanswered: 0 };
    socket.on('message', (data, isBinary) => this.receive(connection, isBinary ? data : undefined));
    // The library answers each of these itself.
    socket.on('ping', () => closeIfClogged(socket));
    socket.on('pong', () => {
      connection.unanswered = 0;
    });
    socket.on('close', () => this.logOut(connection));
    // A broken or oversized frame: the library has told the client why, and closes the connection.
    socket.on('error', () => this.logOut(connection));
  }

  private receive(connection: Connection, data: unknown): void {
    const isWoken = connection.missed > MAX_MISSED;
    Object.assign(connection, { missed: 0, unanswered: 0 });
    if (isWoken && connection.playerId) this.dozed.fire(connection.playerId);
    const frame = readFrame(data);
    if (!frame) {
      send(connection.socket, { op: 0, code: GameRespCode.FAIL, msg: '无法识别的消息' });
    } else if (frame.op === GameOp.WS) this.exchangeKey(connection, frame);
    else if (frame.op === GameOp.HEART) this.respond(connection, frame);
    else if (frame.op === GameOp.LOGIN) this.guard(() => this.logIn(connection, frame));
    else this.dispatch(connection, frame);
  }

  private exchangeKey(connection: Connection, frame: GameRequest): void {
    // Several requests may be in flight: all of them get this connection's one key.
    connection.cipher ??= new BodyCipher(this.ctx.service(Secrets).shared.aesIv);
    try {
      const body = rsaSeal(JSON.stringify({ ak: connection.cipher.key }), String(parseJsonObject(frame.body)?.pk));
      send(connection.socket, { ...toResp(answerTo(frame), this.clock.now()), body });
    } catch {
      this.respond(connection, frame, { code: GameRespCode.FAIL, msg: '公钥无效' });
    }
  }

  private logIn(connection: Connection, frame: GameRequest): void {
    const cipher = connection.cipher ?? this.lastCiphers.get(frame.fromId);
    const verdict = this.authenticate(cipher?.openBody(frame.body)?.t);
    if ('code' in verdict) {
      this.logOut(connection);
      this.respond(connection, frame, verdict);
      return;
    }

    const { playerId, serial } = verdict;
    const isNew = connection.playerId !== playerId;
    if (isNew && cipher) {
      this.logOut(connection);
      const previous = this.online.get(playerId);
      // This device was away while its player went on at another one. It gets a new token if he wants it back.
      if (serial < (previous?.serial ?? 0)) {
        this.displace(connection);
        return;
      }
      if (previous) this.displace(previous);
      Object.assign(connection, { cipher, playerId, serial });
      this.online.set(playerId, connection);
      this.lastCiphers.set(playerId, cipher);
    }
    this.respond(connection, frame, { fromId: playerId });
    if (isNew) this.notify(this.loginListeners, playerId);
  }

  private authenticate(authorization: unknown): { playerId: string; serial: number } | { code: GameRespCode } {
    // A login that cannot be read was sealed with a key that we do not hold.
    if (typeof authorization !== 'string') return { code: GameRespCode.RELOAD_AES_KEY };
    const token = this.ctx.service(Sessions).check(bearer(authorization));
    if (token.state !== 'valid') return { code: GameRespCode.TOKEN_EXPIRED };
    const { playerId, serial } = token;
    return this.ctx.service(Players).find(playerId) ? { playerId, serial } : { code: GameRespCode.PLAYER_NOT_EXIST };
  }

  /** Tells a device that its player is at another one. */
  private displace(connection: Connection): void {
    this.write(connection, toResp({ op: GameOp.OFFLINE }, this.clock.now()));
    connection.playerId = undefined;
    // A login still on its way from that device must not take the session back.
    connection.socket.removeAllListeners('message');
    connection.socket.close();
  }

  private logOut(connection: Connection): void {
    const { playerId } = connection;
    connection.playerId = undefined;
    if (playerId && this.online.delete(playerId)) this.notify(this.disconnectListeners, playerId);
  }

  private dispatch(connection: Connection, frame: GameRequest): void {
    const { playerId } = connection;
    if (!playerId) {
      this.respond(connection, frame, { code: GameRespCode.PLAYER_LOGIN, msg: '还在登录中！' });
      return;
    }
    const body = connection.cipher?.openBody(frame.body);
    const request = this.requestOf(connection, frame, playerId, body ?? {});
    const handler = this.handlers.get(frame.op) ?? this.handlers.get(request.op);
    if (!body) request.fail('消息内容无法解析');
    else if (handler) this.guard(() => handler(request), request);
    else {
      this.ctx.fault(`Unknown socket operation: ${frame.op}`);
      request.fail(`服务器不支持该操作（${frame.op}）`);
    }
  }

  private requestOf(connection: Connection, frame: GameRequest, playerId: string, body: JsonObject): SocketRequest {
    const { op, game: kind } = svrToLocalOp(frame.op);
    const { requestId, groupId, roomId, toId } = frame;
    const answer: SocketRequest['answer'] = (body, changes) => answerTo(frame, { fromId: playerId, body, ...changes });
    const reply: SocketRequest['reply'] = (body, changes) => this.respond(connection, frame, answer(body, changes));
    const fail: SocketRequest['fail'] = (msg, code = GameRespCode.FAIL) => reply(undefined, { msg, code });
    return {
      playerId,
      op,
      kind,
      requestId,
      groupId,
      roomId,
      toId,
      body,
      params: new Params(body),
      answer,
      reply,
      fail,
    };
  }

  private respond(connection: Connection, frame: GameRequest, changes?: Partial<Message>): void {
    this.write(connection, toResp(answerTo(frame, changes), this.clock.now()));
  }

  private write({ socket, cipher }: Connection, resp: DGameResp): void {
    const frame = { ...resp, body: resp.body && cipher?.seal(resp.body) };
    // Nobody may hear of what is then not stored.
    this.db.afterwards(() => send(socket, frame));
  }

  private notify(listeners: readonly PlayerListener[], playerId: string): void {
    for (const listener of listeners) this.guard(() => listener(playerId));
  }

  /** Runs `work` at once. Its failure, now or later, is reported, unless it is a refusal, and does not stop the server. */
  private guard(work: () => unknown, request?: SocketRequest): void {
    new Promise((resolve) => resolve(work())).catch((error: unknown) => {
      if (error instanceof Refusal) return request?.fail(error.message, error.code);
      this.ctx.fault(error);
      request?.fail('服务器开小差了，请稍后再试');
    });
  }
}

function send(socket: Peer, resp: DGameResp): void {
  socket.send(JSON.stringify(resp));
  closeIfClogged(socket);
}

function closeIfClogged(socket: Peer): void {
  if (socket.bufferedAmount > MAX_UNSENT_BYTES) socket.terminate();
}

function readFrame(data: unknown): GameRequest | undefined {
  try {
    const frame = data instanceof Uint8Array ? GameRequest.decode(data) : undefined;
    if (!frame || frame.op <= 0) return undefined;
    const { requestId, groupId, roomId, toId } = frame;
    return [requestId, groupId, roomId, toId].join().length <= MAX_ECHO_LENGTH ? frame : undefined;
  } catch {
    return undefined;
  }
}

function answerTo({ op: wire, requestId, groupId, roomId, toId }: GameRequest, changes?: Partial<Message>): Message {
  const { op, game: kind } = svrToLocalOp(wire);
  return { op, kind, requestId, groupId, roomId, toId, ...changes };
}
