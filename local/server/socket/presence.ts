import { type Context, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { Hub } from './hub.ts';

/** Who is there, and who stays away. House players never leave. */
export class Presence extends Service {
  private readonly hub = this.ctx.service(Hub);
  private readonly players = this.ctx.service(Players);
  /** Whoever has not been seen since the server started is away since then. */
  private readonly startedAt = this.clock.awake();
  private readonly leftAt = new Map<string, number>();

  constructor(ctx: Context) {
    super(ctx);
    this.hub.onDisconnect((playerId) => void this.leftAt.set(playerId, this.clock.awake()));
  }

  /** His app may be in the background. */
  isThere(playerId: string): boolean {
    return this.hub.isOnline(playerId) || this.isHouse(playerId);
  }

  /** What others are told: 在线 or 离线. */
  isAwake(playerId: string): boolean {
    return this.hub.isAwake(playerId) || this.isHouse(playerId);
  }

  /** Does so once he has been away all that time; nothing if he comes back before. */
  afterAbsence(playerId: string, ms: number, act: () => unknown): void {
    const since = () => this.leftAt.get(playerId) ?? this.startedAt;
    this.clock.after(ms, () => !this.isThere(playerId) && this.clock.awake() - since() >= ms && act());
  }

  private isHouse(playerId: string): boolean {
    return !!this.players.find(playerId)?.house;
  }
}
