import { Service } from '../context.ts';

/** One table of a round: two players, or one who has a bye or solves puzzles. */
export interface Pairing {
  id: number;
  code: string;
  round: number;
  group: number;
  table: number;
  startAt: number;
  /** The first of two moves first. */
  playerIds: string[];
  /** No person plays at it. */
  house: boolean;
  /** Who has turned up. */
  arrived: string[];
  gameIds: string[];
  /** Why it has no game. */
  unplayed?: 'bye' | 'absent';
  /** For each player, once it is decided. */
  points?: number[];
  /** What a solver took. */
  seconds?: number;
}

export class Pairings extends Service {
  private readonly pairings = this.db.collection<Pairing>('competition_pairings');

  add(pairing: Omit<Pairing, 'id' | 'arrived' | 'gameIds'>): Pairing {
    return this.pairings.add((id) => ({ ...pairing, id, arrived: [], gameIds: [] }));
  }

  get(id: string | number | undefined): Pairing | undefined {
    return this.pairings.get(id ?? '');
  }

  of(code: string, round?: number): Pairing[] {
    return this.pairings.where('code', code).filter((pairing) => round === undefined || pairing.round === round);
  }

  ofPlayer(code: string, round: number | undefined, playerId: string): Pairing[] {
    return this.of(code, round).filter(({ playerIds }) => playerIds.includes(playerId));
  }

  update(id: number, changes: Partial<Pairing>): void {
    const pairing = this.get(id);
    if (pairing) this.pairings.put(id, { ...pairing, ...changes });
  }
}
