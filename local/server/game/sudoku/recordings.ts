import type { DGameResp } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { encodeRecording } from '#protocol/recording.ts';
import { type Context, Service } from '../../context.ts';
import { refuse } from '../../reply.ts';
import { toResp } from '../../socket/message.ts';
import { type Seat, seatOf } from '../game.ts';
import { GameStore } from '../store.ts';
import type { Table } from '../table.ts';

const REPLAYED = [GameOp.MOVE, GameOp.SUDO_SPECIAL_MOVE_PROGRESS].map((op) => localToSvrOp(op, GameKind.sudoku));

/** The messages from which a finished game is replayed. */
export class Recordings extends Service {
  constructor(ctx: Context) {
    super(ctx);
    this.db.schema(`
      CREATE TABLE IF NOT EXISTS sudoku_frames (id INTEGER PRIMARY KEY, gameId TEXT, owner TEXT, message TEXT);
      CREATE INDEX IF NOT EXISTS sudoku_frames_of_game ON sudoku_frames (gameId);
    `);
  }

  /** Keeps the moves that the table sees, and its end. */
  follow(table: Table): void {
    table.broadcasted.add((message) => {
      if (REPLAYED.includes(message.op)) this.keep(table, message);
    });
    table.ended.add(({ end, summary }) => this.add(table, GameOp.GAME_END, { ...end, rh: summary }));
  }

  /** With an `owner`, only the replay from his seat has it. */
  add(table: Table, op: GameOp, body: unknown, owner?: Seat): void {
    const message = { op, kind: GameKind.sudoku, groupId: table.id, fromId: owner?.playerId, body };
    this.keep(table, toResp(message, 0), owner);
  }

  /** Somebody who did not play sees the game from the second seat, which his screen puts at the bottom. */
  download(gameId: string, viewerId: string): string {
    const game = this.ctx.service(GameStore).get(gameId);
    if (!game.result) refuse('对局尚未结束');
    const seat = seatOf(game, viewerId) ?? game.seats.at(-1);
    const sql = `SELECT message FROM sudoku_frames WHERE gameId = ? AND owner IN ('', ?) ORDER BY id`;
    const rows = this.db.all<{ message: string }>(sql, gameId, seat?.playerId ?? '');
    return encodeRecording(rows.map(({ message }) => JSON.parse(message)));
  }

  /** Stamped with the game's own time, so that a replay does not sit through the hours that its table slept. */
  private keep(table: Table, message: DGameResp, owner?: Seat): void {
    const text = JSON.stringify({ ...message, timestamp: table.game.createdAt + table.elapsed });
    this.db.run('INSERT INTO sudoku_frames VALUES (NULL, ?, ?, ?)', table.id, owner?.playerId ?? '', text);
  }
}
