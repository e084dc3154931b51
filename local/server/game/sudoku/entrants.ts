import { GameOp } from '#protocol/operations.ts';
import { Hook, Service } from '../../context.ts';
import { refuse } from '../../reply.ts';
import { Hub } from '../../socket/hub.ts';
import type { Terms } from '../game.ts';
import { GameStore } from '../store.ts';

interface Entrant {
  round: string;
  playerId: string;
  gameId: string;
  handedIn?: boolean;
}

export const STILL_SECRET = '交卷后可查看本轮其他对局';

const roundOf = ({ extra }: Terms) => `${extra?.rc}:${extra?.rotation}`;

/** Who has entered each round of a speed competition, and with which game. A round is known by its games' terms. */
export class Entrants extends Service {
  /** Somebody without a game of the round would see another's; a listener refuses him if he may still enter. */
  readonly watching = new Hook<[playerId: string, terms: Terms]>();

  private readonly entrants = this.db.collection<Entrant>('sudoku_entrants');

  of(terms: Terms): Entrant[] {
    return this.entrants.where('round', roundOf(terms));
  }

  find(terms: Terms, playerId: string): Entrant | undefined {
    return this.entrants.get(`${roundOf(terms)}:${playerId}`);
  }

  add(terms: Terms, playerId: string, gameId: string): void {
    this.save({ round: roundOf(terms), playerId, gameId });
  }

  /** All have the same puzzles, so any other game would give away what a player has still to find. */
  checkWatcher(terms: Terms, playerId: string): void {
    const own = this.find(terms, playerId);
    if (!own) this.watching.fire(playerId, terms);
    else if (!this.ctx.service(GameStore).get(own.gameId).result) refuse(STILL_SECRET);
  }

  countHandedIn(terms: Terms): number {
    return this.of(terms).filter(({ handedIn }) => handedIn).length;
  }

  handIn(terms: Terms, playerId: string): void {
    const entrant = this.find(terms, playerId);
    if (!entrant) return;
    this.save({ ...entrant, handedIn: true });
    const everybody = this.of(terms).map((other) => other.playerId);
    const body = { submitCount: this.countHandedIn(terms) };
    const message = { op: GameOp.SUDO_SPEED_PLAYER_COUNT, kind: terms.kind, groupId: terms.extra?.rc, body };
    this.ctx.service(Hub).push(everybody, message);
  }

  private save(entrant: Entrant): void {
    this.entrants.put(`${entrant.round}:${entrant.playerId}`, entrant);
  }
}
