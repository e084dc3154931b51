/*
 * Runs the game in which each side fills a sheet of its own for the same puzzle. Single digits and
 * whole reported boards both reach the sheet first and then `show`, which records the digits for
 * their owner and broadcasts the progress of both. Handing in ends the game at once, right or
 * wrong.
 */
import { type GameRecord, otherColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { PlayerProgress } from '#protocol/sudoku-match.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { pick } from '../chance.ts';
import type { Seat, Verdict } from '../game.ts';
import type { HouseAction } from '../plugin.ts';
import { Match, NOT_IN_THIS_MATCH } from './match.ts';
import type { Entry } from './paper.ts';

/** A variant game: each fills a board of his own, and the first answer handed in decides. */
export class Race extends Match {
  /**
   * Counts filled cells, right or wrong: 50 blanks with 20 still open give 30.
   */
  private get filled(): PlayerProgress[] {
    const { paper } = this;
    return this.table.game.seats.map(({ playerId, color }) => ({
      playerId,
      progressNumber: paper.blanks.length - paper.openCells(color).length,
    }));
  }

  /** A board draws its own player's digits in blue, whichever side he has. */
  protected progress(viewer?: Seat): GameRecord {
    return { sudokuGameInfoDTO: { bmoveList: viewer && this.paper.text(viewer.color), progressVOs: this.filled } };
  }

  protected take(request: SocketRequest, seat: Seat): void {
    if (request.op === GameOp.SUDO_SPECIAL_MOVE) {
      // Reading checks only that the cell is no given, so a player may replace a digit of his own.
      this.enter(seat, this.paper.read(request.params.text('cmd')));
    } else if (request.op === GameOp.SUDO_UPDATE_INFO) {
      this.show(seat, this.takeReport(request, seat));
    } else if (request.op === GameOp.SUDO_SPECIAL_SUBMIT) {
      // Checked before anything is stored, so a refused answer leaves the sheet as it was.
      this.checkFull(request);
      // The last digits must be on the sheet before `handIn` judges it, and in the recording
      // before the game's end is added.
      this.show(seat, this.takeReport(request, seat));
      this.handIn(seat);
    } else {
      refuse(NOT_IN_THIS_MATCH);
    }
  }

  protected timeUp(): Verdict {
    return this.byPoints((color) => this.paper.countRight(color), '时间到，填对');
  }

  think(seat: Seat): HouseAction {
    // No open cell gives undefined, and the house player then hands in; until that point it enters
    // only right digits.
    const cell = pick(this.paper.openCells(seat.color));
    return () => (cell === undefined ? this.handIn(seat) : this.enter(seat, this.paper.rightEntry(cell)));
  }

  private enter(seat: Seat, entry: Entry): void {
    this.paper.write(seat.color, entry);
    this.table.game.step++;
    this.show(seat, [entry]);
  }

  /** Others see only how far he is; the digits are kept for his replay. */
  private show(seat: Seat, entries: readonly Entry[]): void {
    for (const entry of entries) {
      const body = { cmd: this.paper.command(entry), t: this.secondsLeft };
      this.recordings.add(this.table, GameOp.SUDO_SPECIAL_MOVE, body, seat);
    }
    // One broadcast covers a whole report, and a report without changes sends none.
    if (entries.length > 0) this.table.broadcast(GameOp.SUDO_SPECIAL_MOVE_PROGRESS, this.filled);
  }

  private handIn({ color }: Seat): void {
    const isRight = this.paper.isSolved(color);
    const reason = `${this.table.plugin.sideNames[color]}方${isRight ? '率先完成' : '答案有误'}`;
    this.table.finish({ winner: isRight ? color : otherColor(color), cause: 'rules', reason });
  }
}
