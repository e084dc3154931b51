/*
 * Runs the sudoku game in which two sides race for the cells of one board. A player's move and a
 * house player's action both end in `judge`, which writes, scores, broadcasts and, once the board
 * is full, finishes the game. Scores live in the game's state and outlast this object.
 */
import { type DGameMove, type GameRecord, otherColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { pick } from '../chance.ts';
import type { Seat, Verdict } from '../game.ts';
import type { HouseAction } from '../plugin.ts';
import { Match, NOT_IN_THIS_MATCH } from './match.ts';
import type { Entry } from './paper.ts';
import { BLUE, RED } from './state.ts';

const POINTS = 10;
const HOUSE_ERROR_RATE = 0.1;

/** Both fill one board. A right digit scores for its writer, a wrong one for the other side. */
export class Duel extends Match {
  private get scores() {
    return { bscore: this.state.scores[BLUE], wscore: this.state.scores[RED] };
  }

  protected progress(): GameRecord {
    return { sudokuGameInfoDTO: { bmoveList: this.paper.text(BLUE), wmoveList: this.paper.text(RED), ...this.scores } };
  }

  protected take({ op, params }: SocketRequest, seat: Seat): void {
    if (op !== GameOp.MOVE) refuse(NOT_IN_THIS_MATCH);
    const entry = this.paper.read(params.text('cmd'));
    if (!entry.digit) refuse('无效的填数');
    // Both sides are asked about, so a cell that either has filled is closed to the other.
    if (!this.paper.openCells(BLUE, RED).includes(entry.cell)) refuse('该格已有数字');
    this.judge(seat, entry);
  }

  protected timeUp(): Verdict {
    return this.byPoints((color) => this.state.scores[color], '时间到');
  }

  think(seat: Seat): HouseAction {
    const { paper } = this;
    const { cell, digit } = paper.rightEntry(pick(paper.openCells(BLUE, RED)) ?? 0);
    const errs = Math.random() < HOUSE_ERROR_RATE;
    // A slip takes the next digit and wraps at the top: with nine digits 4 becomes 5 and 9 becomes
    // 1, so it differs from the right one.
    return () => this.judge(seat, { cell, digit: errs ? (digit % paper.grid.digits) + 1 : digit });
  }

  private judge(seat: Seat, entry: Entry): void {
    const { paper, table, state } = this;
    const isRight = entry.digit === paper.rightEntry(entry.cell).digit;
    // A wrong digit is never written: the cell stays open, and the other side gains the 10 points.
    if (isRight) paper.write(seat.color, entry);
    state.scores[isRight ? seat.color : otherColor(seat.color)] += POINTS;
    table.game.step++;
    const move: Omit<DGameMove, 's'> = {
      cmd: paper.command(entry),
      result: isRight ? 0 : 1,
      t: this.secondsLeft,
      ...this.scores,
    };
    table.broadcast(GameOp.MOVE, move, seat);
    if (paper.openCells(BLUE, RED).length === 0) table.finish(this.byPoints((color) => state.scores[color], '比分'));
  }
}
