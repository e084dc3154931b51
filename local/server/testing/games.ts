import type { GameRecord } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { pluginOf } from '../game/plugins.ts';
import type { PlayerFields } from '../players/players.ts';
import type { PlayerCaller } from './caller.ts';
import type { Harness } from './harness.ts';
import { type Received, SocketClient } from './socket-client.ts';

/** A player with a socket, who speaks about one game at a time. */
export class GameClient {
  gameId = '';

  private constructor(
    readonly api: PlayerCaller,
    readonly socket: SocketClient,
    readonly kind: GameKind,
  ) {}

  static async enter(server: Harness, kind = GameKind.cchess, api = server.login()): Promise<GameClient> {
    return new GameClient(api, await SocketClient.loggedIn(server, api), kind);
  }

  get playerId(): string {
    return this.api.playerId;
  }

  /** The same player on a new connection. */
  async reconnect(server: Harness): Promise<GameClient> {
    const client = await GameClient.enter(server, this.kind, server.loginAs(this.playerId));
    client.gameId = this.gameId;
    return client;
  }

  /** Resolves, with the request's id, once the server has dealt with it. */
  async send(op: GameOp, body?: object): Promise<string> {
    const requestId = this.socket.send(op, { kind: this.kind, groupId: this.gameId, body });
    await this.socket.settle();
    return requestId;
  }

  /** For requests that are answered or refused, rather than followed by a push. */
  ask(op: GameOp, body?: object): Promise<Received> {
    return this.socket.ask(op, { kind: this.kind, groupId: this.gameId, body });
  }

  next(op: GameOp): Promise<Received> {
    return this.socket.next(op);
  }

  /** Takes the record that comes under `op`, and speaks about that game from now on. */
  async take(op: GameOp): Promise<GameRecord> {
    const { json, group_id } = await this.next(op);
    this.gameId = group_id ?? String(json.id);
    return json;
  }

  async watch(gameId: string): Promise<GameRecord> {
    this.gameId = gameId;
    return (await this.ask(GameOp.GAME)).json;
  }

  /** Seeks a game under the kind's rated rule or its second one, unless another is given. */
  seek(gt = GameGt.FAST, r = usualRule(this.kind, gt)?.id): Promise<string> {
    this.gameId = '';
    return this.send(GameOp.QUICK_JOIN, { r, gt });
  }
}

function usualRule(kind: GameKind, gt: GameGt) {
  const { joinRules } = pluginOf(kind);
  return gt === GameGt.RANK ? joinRules.find((rule) => rule.gt === gt) : joinRules[1];
}

/** Two new players in a game from the queue. The first of them moves first. */
export async function pairUp(server: Harness, kind = GameKind.cchess, gt = GameGt.FAST, fields: PlayerFields = {}) {
  const first = await GameClient.enter(server, kind, server.login(fields));
  const second = await GameClient.enter(server, kind, server.login(fields));
  await first.seek(gt);
  await second.seek(gt);
  await second.take(GameOp.QUICK_JOIN);
  return { first, second, record: await first.take(GameOp.QUICK_JOIN) };
}

export async function playInTurn(first: GameClient, second: GameClient, moves: readonly string[]): Promise<void> {
  for (const [index, cmd] of moves.entries()) await (index % 2 ? second : first).send(GameOp.MOVE, { cmd });
}
