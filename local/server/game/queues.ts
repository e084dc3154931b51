import { GameRespCode } from '#protocol/codes.ts';
import { otherColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { Refusal, refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import type { Terms } from './game.ts';
import { Games } from './games.ts';
import { House } from './house.ts';
import { checkMinimum, joinRuleOf, termsOf } from './join-rules.ts';
import { pluginOf } from './plugins.ts';

interface Ticket {
  queue: string;
  terms: Terms;
  request: SocketRequest;
  seatHouse(): void;
  cancelHouse: Cancel;
}

/** Pairs the players who seek the same kind of game. A player waits in one queue at a time. */
export class Queues extends Service {
  private readonly games = this.ctx.service(Games);
  private readonly house = this.ctx.service(House);
  private readonly tickets = new Map<string, Ticket>();

  constructor(ctx: Context) {
    super(ctx);
    const hub = ctx.service(Hub);
    hub.onDisconnect((playerId) => this.withdraw(playerId));
    // The device that takes a session over knows nothing of the other's search.
    hub.onLogin((playerId) => this.withdraw(playerId));
    this.games.came.add((playerId) => this.withdraw(playerId));
  }

  isSeeking(playerId: string): boolean {
    return this.tickets.has(playerId);
  }

  quickJoin(request: SocketRequest): void {
    const { params, playerId } = request;
    const plugin = pluginOf(request.kind);
    const rule = joinRuleOf(plugin, params.int('r'));
    // A coin game is asked for as a quick one, and a quick rule's own `gt` may be its minutes.
    const gt = [GameGt.RANK, GameGt.GOLD, GameGt.SOLVE].find((own) => own === rule.gt) ?? GameGt.FAST;
    const wantsRated = params.optionalInt('gt') === GameGt.RANK;
    if (rule.gt === GameGt.FRIEND || wantsRated !== (gt === GameGt.RANK)) refuse('对局规则不存在');
    checkMinimum(this.ctx.service(Players).get(playerId), rule);
    this.join(request, `rule:${rule.id}:${gt}`, termsOf(plugin, rule, gt));
  }

  /** The game is sent to both players under the request's operation. */
  join(request: SocketRequest, queue: string, terms: Terms): void {
    const { playerId } = request;
    this.games.checkFree(playerId, terms);
    this.withdraw(playerId);
    this.games.moveOn(playerId);
    for (const waiting of this.tickets.values()) if (waiting.queue === queue && this.pair(waiting, playerId)) return;
    const seatHouse = () => void this.pair(ticket, this.house.rivalFor(playerId, terms).playerId);
    const ticket = { queue, terms, request, seatHouse, cancelHouse: this.house.afterWait(seatHouse) };
    this.tickets.set(playerId, ticket);
  }

  /** Nobody can join any more: whoever still waits there gets his rival at once. */
  close(queue: string): void {
    for (const ticket of [...this.tickets.values()]) if (ticket.queue === queue && this.house.joins) ticket.seatHouse();
  }

  cancel({ playerId, params, reply }: SocketRequest): void {
    if (this.tickets.get(playerId)?.request.requestId === params.optionalText('id')) this.withdraw(playerId);
    if (this.games.playing(playerId)) refuse('已匹配到对手，无法取消', GameRespCode.TOO_LATE_TO_CANCEL);
    reply();
  }

  private withdraw(playerId: string): void {
    this.tickets.get(playerId)?.cancelHouse();
    this.tickets.delete(playerId);
  }

  /** False when the waiting player can no longer play, having spent his coins meanwhile, say. */
  private pair({ request, terms }: Ticket, rivalId: string): boolean {
    const { playerId } = request;
    this.withdraw(playerId);
    try {
      this.games.checkFree(playerId, terms);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      request.fail(error.message, error.code);
      return false;
    }
    const color = this.games.nextColor(playerId, terms);
    const sitters = [
      { playerId, color },
      { playerId: rivalId, color: otherColor(color) },
    ];
    this.games.start(terms, sitters, request.op);
    return true;
  }
}

export function serveQueues(ctx: Context): void {
  const hub = ctx.service(Hub);
  const queues = ctx.service(Queues);
  hub.handle(GameOp.QUICK_JOIN, (request) => queues.quickJoin(request));
  hub.handle(GameOp.CANCEL, (request) => queues.cancel(request));
}
