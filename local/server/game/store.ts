import { GameState } from '#protocol/game.ts';
import type { GameGt, PlayableKind } from '#protocol/kinds.ts';
import { type Context, Service } from '../context.ts';
import type { SqlValue } from '../db.ts';
import { refuse } from '../reply.ts';
import { type Game, type Outcome, outcomeOf } from './game.ts';

export interface GameQuery {
  kind?: PlayableKind;
  /** Games that any of them plays in. */
  playerIds?: readonly string[];
  status?: GameState;
  relayed?: boolean;
  /** False leaves out the running games that are played behind a password. */
  secluded?: boolean;
  /** Begun before this time. */
  older?: number;
  limit?: number;
  offset?: number;
}

/** Every game, running or finished. What it hands out are copies: a running game changes through its `Table`. */
export class GameStore extends Service {
  constructor(ctx: Context) {
    super(ctx);
    this.db.schema(`
      CREATE TABLE IF NOT EXISTS games (
        id TEXT PRIMARY KEY, kind INTEGER, status INTEGER, relayed INTEGER, createdAt INTEGER UNIQUE, record TEXT);
      CREATE TABLE IF NOT EXISTS game_seats (playerId TEXT, gameId TEXT, outcome TEXT, PRIMARY KEY (playerId, gameId));
      CREATE INDEX IF NOT EXISTS games_listed ON games (relayed, status, createdAt);
      CREATE INDEX IF NOT EXISTS games_of_kind ON games (kind, id, createdAt);
      CREATE INDEX IF NOT EXISTS seats_of_game ON game_seats (gameId, playerId, outcome);
    `);
  }

  save(game: Game): void {
    const { id, terms, status, createdAt, seats, result } = game;
    const row = [id, terms.kind, status, terms.relayed ?? false, createdAt, JSON.stringify(game)];
    this.db.transaction(() => {
      this.db.run('INSERT OR REPLACE INTO games VALUES (?, ?, ?, ?, ?, ?)', ...row);
      for (const seat of seats) {
        const outcome = result && outcomeOf(result, seat);
        this.db.run('INSERT OR REPLACE INTO game_seats VALUES (?, ?, ?)', seat.playerId, id, outcome);
      }
    });
  }

  remove(id: string): void {
    this.db.run('DELETE FROM games WHERE id = ?', id);
    this.db.run('DELETE FROM game_seats WHERE gameId = ?', id);
  }

  find(id: string): Game | undefined {
    return this.select('id = ?', id)[0];
  }

  get(id: string): Game {
    return this.find(id) ?? refuse('对局不存在');
  }

  /** Newest first. */
  list({ kind, playerIds, status, relayed, secluded, older, limit = -1, offset = 0 }: GameQuery): Game[] {
    const seated = 'id IN (SELECT gameId FROM game_seats WHERE playerId IN (SELECT value FROM json_each(?)))';
    const tests: [string, SqlValue][] = [
      ['status != ?', GameState.Waiting],
      ['kind = ?', kind],
      ['status = ?', status],
      ['relayed = ?', relayed],
      [`(status = ${GameState.Playing} AND json_extract(record, '$.terms.secluded') IS 1) = ?`, secluded],
      ['createdAt < ?', older],
      [seated, playerIds && JSON.stringify(playerIds)],
    ];
    const given = tests.filter(([, value]) => value !== undefined);
    const condition = `${given.map(([test]) => test).join(' AND ')} ORDER BY createdAt DESC LIMIT ? OFFSET ?`;
    return this.select(condition, ...given.map(([, value]) => value), limit, offset);
  }

  /** Waiting rooms, running games, and matches between their two games. */
  unfinished(): Game[] {
    return this.select(`status != ? OR json_extract(record, '$.nextGameAt')`, GameState.Ended);
  }

  /** How a player's finished games of a kind went: all of them, or those begun in one way. */
  tally(playerId: string, kind: PlayableKind, gt?: GameGt): Record<Outcome, number> {
    // A cross join begins with the player, who has fewer games than a kind.
    const sql = `SELECT COUNT(*) FROM game_seats CROSS JOIN games ON id = gameId
      WHERE playerId = ? AND kind = ? AND outcome = ? AND (? IS NULL OR json_extract(record, '$.terms.gt') = ?)`;
    const count = (outcome: Outcome) => this.db.count(sql, playerId, kind, outcome, gt, gt);
    return { win: count('win'), loss: count('loss'), draw: count('draw'), void: count('void') };
  }

  /** How the finished games of a kind went for each player, the one who began earliest first. */
  tallies(kind: PlayableKind) {
    const sql = `SELECT playerId, TOTAL(outcome = 'win') AS win, TOTAL(outcome = 'draw') AS draw, TOTAL(outcome = 'loss') AS loss
      FROM game_seats JOIN games ON id = gameId WHERE kind = ? GROUP BY playerId ORDER BY MIN(createdAt), playerId`;
    return this.db.all<{ playerId: string; win: number; draw: number; loss: number }>(sql, kind);
  }

  /** The first millisecond from `time` on at which no game began. */
  freeTime(time: number): number {
    let free = time;
    while (this.db.count('SELECT COUNT(*) FROM games WHERE createdAt = ?', free)) free++;
    return free;
  }

  private select(condition: string, ...args: SqlValue[]): Game[] {
    const rows = this.db.all<{ record: string }>(`SELECT record FROM games WHERE ${condition}`, ...args);
    return rows.map((row) => JSON.parse(row.record));
  }
}
