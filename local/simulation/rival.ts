import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { PlayerFields } from '#server/players/players.ts';
import { HEARTBEAT_MS, Hub } from '#server/socket/hub.ts';
import type { PlayerCaller } from '#server/testing/caller.ts';
import type { Harness } from '#server/testing/harness.ts';
import { type Received, SocketClient, type TestRequest } from '#server/testing/socket-client.ts';
import { directLine, type End } from './wire.ts';

/** Another player, who speaks the protocol without an app, and whose line is perfect. */
export class Rival {
  private constructor(
    readonly api: PlayerCaller,
    public socket: SocketClient<End>,
    readonly kind: GameKind,
  ) {}

  static async enter(server: Harness, kind: GameKind, fields: PlayerFields): Promise<Rival> {
    const api = server.login({ nickName: '对手', goldCoin: 5000, ...fields });
    return new Rival(api, await connect(server, api), kind);
  }

  /** On a new connection, after he or the server has been away. */
  async comeBack(server: Harness): Promise<void> {
    this.socket = await connect(server, server.loginAs(this.id));
  }

  get id(): string {
    return this.api.playerId;
  }

  /** Sends, and gives the answer that has come at once, if there is one. */
  say(op: GameOp, body?: object, ids: TestRequest = {}): Received | undefined {
    const requestId = this.socket.send(op, { kind: this.kind, body, ...ids });
    return this.socket.inbox.findLast((message) => message.request_id === requestId);
  }

  /** The latest message under this operation. */
  heard(op: GameOp): Received | undefined {
    return this.socket.inbox.findLast((message) => message.op % 10_000 === op);
  }
}

/** Like a phone that is awake, it sends its heartbeats. */
export async function connect(server: Harness, player: PlayerCaller): Promise<SocketClient<End>> {
  const { near, far } = directLine();
  const socket = await SocketClient.over(near, server);
  server.service(Hub).accept(far);
  await socket.enter(player);
  const stop = server.ctx.clock.every(HEARTBEAT_MS, () => socket.send(GameOp.HEART));
  void socket.closed.then(stop);
  return socket;
}
