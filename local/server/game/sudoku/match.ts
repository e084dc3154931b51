import { GameRespCode } from '#protocol/codes.ts';
import { type DGameEnd, type GameRecord, GameState, type ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { Players } from '../../players/players.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { between } from '../chance.ts';
import type { Seat, Verdict } from '../game.ts';
import type { HouseAction, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { type Entry, Paper } from './paper.ts';
import { Recordings } from './recordings.ts';
import { BLUE, RED, type SudokuState } from './state.ts';

const LONGEST_MOVE_LIST = 100_000;
const SHORTEST_PAUSE = 6000;
const LONGEST_PAUSE = 14_000;

export const NOT_IN_THIS_MATCH = '本局不支持该操作';

/** What all sudoku games share: nobody has a turn, and one clock runs for the whole game. */
export abstract class Match implements Rules {
  protected readonly papers: readonly Paper[];
  protected readonly recordings: Recordings;

  constructor(protected readonly table: Table<SudokuState>) {
    this.papers = this.state.problems.map((problem) => new Paper(problem));
    this.recordings = table.ctx.service(Recordings);
    this.recordings.follow(table);
  }

  /** A request of a player while the game runs. */
  protected abstract take(request: SocketRequest, seat: Seat): void;

  /** The verdict when the time is up. */
  protected abstract timeUp(): Verdict;

  /** The digits and scores that this player, or a watcher, may see. */
  protected abstract progress(viewer?: Seat): GameRecord;

  abstract think(seat: Seat): HouseAction;

  protected get state(): SudokuState {
    return this.table.game.state;
  }

  protected get paper(): Paper {
    return this.papers[this.state.current] ?? refuse('题目不存在');
  }

  protected get secondsLeft(): number {
    return Math.max(0, Math.ceil((this.table.game.terms.setup.tm ?? 0) - this.table.elapsed / 1000));
  }

  turn(): undefined {
    return undefined;
  }

  move(): never {
    return refuse(NOT_IN_THIS_MATCH);
  }

  awaits(): boolean {
    return true;
  }

  pace(): number {
    return between(SHORTEST_PAUSE, LONGEST_PAUSE);
  }

  alarm() {
    const { tm } = this.table.game.terms.setup;
    return tm ? { at: tm * 1000, ring: () => this.table.finish(this.timeUp()) } : undefined;
  }

  record(viewer?: Seat): GameRecord {
    const { seats, terms, status } = this.table.game;
    const players = this.table.ctx.service(Players);
    return {
      // The creator of a room gets no head start.
      b: status === GameState.Waiting ? undefined : this.paper.problem.puzzle,
      surplusTime: this.secondsLeft,
      bot: terms.wager?.stake,
      tf: terms.wager?.ticket,
      pp: seats.map(({ playerId }) => ({ goldCoin: players.get(playerId).goldCoin })),
      ...this.progress(viewer),
    };
  }

  handle(request: SocketRequest, seat: Seat | undefined): void {
    // Asking has put the watcher at the table already.
    if (request.op === GameOp.SUDO_WATCH) return;
    if (!seat) refuse('您不在该对局中');
    if (!this.table.isPlaying) refuse('对局不在进行中');
    this.take(request, seat);
  }

  /** A game for coins reports the coins in place of the rating. */
  ending({ winner }: Verdict): DGameEnd {
    const stake = this.table.game.terms.wager?.stake;
    if (!stake) return {};
    const gain = (color: ServerColor) => (winner === undefined ? 0 : winner === color ? stake : -stake);
    return { sc: [gain(BLUE), gain(RED)].join() };
  }

  protected byPoints(points: (color: ServerColor) => number, reason: string): Verdict {
    const [blue, red] = [points(BLUE), points(RED)];
    const winner = blue === red ? undefined : blue > red ? BLUE : RED;
    return { winner, cause: 'rules', reason: `${reason} ${blue}:${red}` };
  }

  /** Keeps the board and the move list that a player reports, and gives what has changed on it. */
  protected takeReport({ params }: SocketRequest, { color }: Seat, paper = this.paper): Entry[] {
    const changes = paper.changes(color, params.text('answer'));
    paper.problem.sheets[color].operation = params.optionalText('operation', LONGEST_MOVE_LIST) ?? '';
    for (const entry of changes) paper.write(color, entry);
    this.table.game.step += changes.length;
    return changes;
  }

  protected checkFull({ params }: SocketRequest): void {
    const answer = params.text('answer');
    if (this.paper.blanks.some((cell) => answer[cell] === '0')) {
      refuse('请填完所有空格后再提交', GameRespCode.ANSWER_REFUSED);
    }
  }
}
