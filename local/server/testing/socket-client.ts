import { once } from 'node:events';
import { WebSocket } from 'ws';
import { GameRespCode } from '#protocol/codes.ts';
import { type DGameResp, GameRequest, type JsonObject, parseFrame, parseJsonObject } from '#protocol/envelope.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp, svrToLocalOp } from '#protocol/operations.ts';
import { generateKeyPair, type KeyPair, rsaOpen } from '#protocol/rsa.ts';
import { Secrets } from '../secrets.ts';
import { BodyCipher } from '../socket/body-cipher.ts';
import { SOCKET_PATH } from '../socket/hub.ts';
import type { PlayerCaller } from './caller.ts';
import type { Harness } from './harness.ts';

export interface TestRequest {
  kind?: GameKind;
  body?: object;
  groupId?: string;
  roomId?: string;
  toId?: readonly string[];
}

/** A message with its body parsed as `json`. */
export type Received = DGameResp & { json: JsonObject };

export interface ClientEnd {
  on(event: 'message', listener: (data: unknown) => void): unknown;
  on(event: 'close', listener: (value?: unknown) => void): unknown;
  send(frame: string | Uint8Array): void;
  close(): void;
}

let sharedKeys: Promise<KeyPair> | undefined;

/** A player's socket for server tests. It speaks the real protocol, and keeps every message until it is taken. */
export class SocketClient<Socket extends ClientEnd = WebSocket> {
  /** Messages that no `next` or `ask` has taken yet. */
  readonly inbox: Received[] = [];
  readonly closed: Promise<unknown>;
  cipher: BodyCipher | undefined;
  playerId = '';

  private readonly waiters = new Set<() => void>();
  private requestCount = 0;

  private constructor(
    readonly socket: Socket,
    private readonly aesIv: string,
    private readonly keys: KeyPair,
  ) {
    this.closed = new Promise((resolve) => socket.on('close', resolve));
    socket.on('message', (data) => this.receive(String(data)));
  }

  /** Connected, with no key and no login. */
  static async connect(server: Harness): Promise<SocketClient> {
    const socket = new WebSocket(server.url.replace(/^http/, 'ws') + SOCKET_PATH);
    // The server may speak as soon as it is open.
    const client = await SocketClient.over(socket, server);
    if (socket.readyState === WebSocket.CONNECTING) await once(socket, 'open');
    return client;
  }

  /** On a connection of the caller's own. */
  static async over<Socket extends ClientEnd>(socket: Socket, server: Harness): Promise<SocketClient<Socket>> {
    sharedKeys ??= generateKeyPair();
    return new SocketClient(socket, server.service(Secrets).shared.aesIv, await sharedKeys);
  }

  static async loggedIn(server: Harness, player = server.login()): Promise<SocketClient> {
    const client = await SocketClient.connect(server);
    await client.enter(player);
    return client;
  }

  async enter({ playerId, tokens }: PlayerCaller): Promise<void> {
    await this.exchangeKey();
    const { code } = await this.logIn(playerId, tokens.access_token);
    if (code !== GameRespCode.SUCCESS) throw new Error(`The socket login was refused with code ${code}`);
  }

  exchangeKey(): Promise<Received> {
    return this.ask(GameOp.WS, { body: { pk: this.keys.publicKey } });
  }

  logIn(playerId: string, accessToken: string): Promise<Received> {
    this.playerId = playerId;
    return this.ask(GameOp.LOGIN, { body: { id: playerId, t: `Bearer ${accessToken}` } });
  }

  /** Returns the request's id. */
  send(op: GameOp, { kind, body, ...ids }: TestRequest = {}): string {
    const requestId = `${this.playerId}-${++this.requestCount}`;
    const text = body ? JSON.stringify(body) : '';
    const sealed = op === GameOp.WS ? text : this.cipher?.seal(text);
    this.socket.send(
      GameRequest.encode({ ...ids, op: localToSvrOp(op, kind), requestId, fromId: this.playerId, body: sealed }),
    );
    return requestId;
  }

  /** Sends, and takes the first message that carries the request's id. */
  ask(op: GameOp, request?: TestRequest): Promise<Received> {
    const requestId = this.send(op, request);
    return this.take((message) => message.request_id === requestId);
  }

  /** Takes the oldest such message of any game kind, waiting for it if need be. */
  next(op: GameOp, matches: (message: Received) => boolean = () => true): Promise<Received> {
    return this.take((message) => svrToLocalOp(message.op).op === op && matches(message));
  }

  /** Everything the server has sent so far is in the inbox after this: the way to show that something did not come. */
  async settle(): Promise<void> {
    await this.ask(GameOp.HEART);
  }

  async close(): Promise<void> {
    this.socket.close();
    await this.closed;
  }

  take(matches: (message: Received) => boolean): Promise<Received> {
    return new Promise((resolve) => {
      const look = () => {
        const message = this.inbox.find(matches);
        if (!message) return;
        this.inbox.splice(this.inbox.indexOf(message), 1);
        this.waiters.delete(look);
        resolve(message);
      };
      this.waiters.add(look);
      look();
    });
  }

  private receive(frame: string): void {
    const message = parseFrame(frame);
    if (!message) throw new Error(`The server sent something that is no message: ${frame}`);
    const isKey = message.op === GameOp.WS;
    const body =
      message.body && (isKey ? rsaOpen(message.body, this.keys.privateKey) : this.cipher?.open(message.body));
    const json = parseJsonObject(body) ?? {};
    if (isKey && typeof json.ak === 'string') this.cipher = new BodyCipher(this.aesIv, json.ak);
    this.inbox.push({ ...message, body, json });
    for (const look of this.waiters) look();
  }
}
