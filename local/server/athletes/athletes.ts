import type { GameKind } from '#protocol/kinds.ts';
import { Service } from '../context.ts';

/** Who is a registered athlete of a game. Some competitions admit nobody else. */
export class Athletes extends Service {
  private readonly registered = this.db.collection<{ playerId: string; kind: GameKind }>('athletes');

  register(playerId: string, kind: GameKind): void {
    this.registered.put(`${playerId}:${kind}`, { playerId, kind });
  }

  isRegistered(playerId: string, kind: GameKind): boolean {
    return this.registered.get(`${playerId}:${kind}`) !== undefined;
  }
}
