import { GameRespCode } from '#protocol/codes.ts';
import { ClockType, type DGameEnd, type GameRecord, otherColor, ServerColor } from '#protocol/game.ts';
import { type SolveGameInfo, type SolveNotice, SolveNoticeType, SolveState } from '#protocol/go-contest.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { type GoPlay, readGoMove, readGoRecord, startBoard } from '#rules/go/replay.ts';
import { isPass, playsToSgf } from '#rules/sgf/plays.ts';
import { refuse } from '../../reply.ts';
import { between } from '../chance.ts';
import type { Seat, Terms, Verdict } from '../game.ts';
import type { HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { drawProblems, PROBLEM_SIZE, type Problem } from './problems.ts';
import { JOIN_RULES, stoneOf } from './setup.ts';
import type { Contest, Progress } from './state.ts';

const REST = 5000;
const HOUSE_HITS = 0.65;
const HOUSE_PACE = { least: 6000, most: 16_000 };

const problemTime = ({ setup }: Terms) => (setup.st ?? 0) * 1000;

export function newContest(terms: Terms): Contest {
  const problems = drawProblems(JOIN_RULES.find(({ id }) => id === terms.ruleId)?.qn ?? 1);
  const start = (): Progress => ({
    index: 0,
    states: problems.map((_, index) => (index ? SolveState.Ahead : SolveState.Current)),
    answers: [],
    until: problemTime(terms),
    resting: false,
  });
  return { problems, progress: [start(), start()] };
}

/** Two players answer the same problems, each at his own pace. More right answers win. */
export class ContestRules implements Rules {
  constructor(
    private readonly table: Table,
    private readonly contest: Contest,
  ) {}

  turn(): undefined {
    return undefined;
  }

  move(): Played {
    return refuse('现在不能走棋');
  }

  freeMove(cmd: string, seat: Seat): void {
    const problem = this.problemOf(seat) ?? refuse('请稍候再答题', GameRespCode.OUT_OF_STEP);
    const play = readGoMove(cmd, PROBLEM_SIZE);
    const board = startBoard(readGoRecord(problem.sgf));
    if (play?.color !== stoneOf(problem.color) || isPass(play) || !board.canMove(play.pt.x, play.pt.y, play.color)) {
      refuse('无效落子', GameRespCode.ILLEGAL_MOVE);
    }
    const echo = { cmd: encodeGoMove(play.color, play.pt, PROBLEM_SIZE), s: 1, ...this.clockOf(seat) };
    this.table.tell(seat.playerId, GameOp.MOVE, echo, seat);
    this.judge(seat, problem, play);
  }

  record(viewer?: Seat): GameRecord {
    const { problems } = this.contest;
    const { seats } = this.table.game;
    // The rival's answers would give the solutions away.
    const shown = this.table.isPlaying ? seats.filter((seat) => seat === viewer) : seats;
    const info: SolveGameInfo = {
      qn: problems.length,
      ci: this.byPlayer(({ index }) => Math.min(index, problems.length - 1)),
      subject: problems.map(({ sgf, color, title }, index) => ({
        sgf,
        color,
        title,
        opt: this.byPlayer(({ answers }) => answers[index] ?? '', shown),
        status: this.byPlayer(({ states }) => states[index] ?? SolveState.Ahead),
      })),
    };
    return { b: JSON.stringify(info), pp: seats.map((seat) => this.clockOf(seat)) };
  }

  /** `rs` is the winner's colour, -1 for none, or the loser's before "+R"; `sc` holds coins. */
  ending({ winner, cause }: Verdict): DGameEnd {
    const stake = winner === undefined ? 0 : (this.table.game.terms.wager?.stake ?? 0);
    return {
      rs: winner !== undefined && cause === 'resign' ? `${otherColor(winner)}+R` : `${winner ?? -1}`,
      sc: (winner === ServerColor.Black ? [stake, -stake] : [-stake, stake]).join(),
      rp: JSON.stringify(this.byPlayer(({ states }) => states)),
    };
  }

  alarm() {
    const busy = this.table.game.seats.filter((seat) => !this.isThrough(seat));
    const [due] = busy.sort((a, b) => this.progressOf(a).until - this.progressOf(b).until);
    if (!due) return undefined;
    const { until, resting } = this.progressOf(due);
    const ring = () => (resting ? this.moveOn(due, SolveState.Failed) : this.rest(due, SolveNoticeType.TimedOut));
    return { at: until, ring };
  }

  awaits(seat: Seat): boolean {
    return !!this.problemOf(seat);
  }

  pace(): number {
    return between(HOUSE_PACE.least, HOUSE_PACE.most);
  }

  think(seat: Seat): HouseAction {
    const knows = Math.random() < HOUSE_HITS;
    return () => (knows ? this.moveOn(seat, SolveState.Right) : this.rest(seat, SolveNoticeType.Wrong));
  }

  private progressOf({ color }: Seat): Progress {
    return this.contest.progress[color];
  }

  private isThrough(seat: Seat): boolean {
    return this.progressOf(seat).index >= this.contest.problems.length;
  }

  /** The problem that he may answer now. */
  private problemOf(seat: Seat): Problem | undefined {
    const { index, resting } = this.progressOf(seat);
    return resting || !this.table.isPlaying ? undefined : this.contest.problems[index];
  }

  private byPlayer<T>(read: (progress: Progress) => T, seats = this.table.game.seats): Record<string, T> {
    return Object.fromEntries(seats.map((seat) => [seat.playerId, read(this.progressOf(seat))]));
  }

  private clockOf(seat: Seat) {
    const left = this.problemOf(seat) ? this.progressOf(seat).until - this.table.elapsed : 0;
    return { tp: ClockType.PerProblem, t: Math.max(0, Math.ceil(left / 1000)) };
  }

  private judge(seat: Seat, { answer }: Problem, play: GoPlay): void {
    const { answers, index } = this.progressOf(seat);
    answers[index] = playsToSgf([play]).slice(1);
    if (play.pt.x === answer.x && play.pt.y === answer.y) this.moveOn(seat, SolveState.Right);
    else this.rest(seat, SolveNoticeType.Wrong);
  }

  private rest(seat: Seat, why: SolveNoticeType): void {
    Object.assign(this.progressOf(seat), { resting: true, until: this.table.elapsed + REST });
    this.notify(seat, why);
  }

  private moveOn(seat: Seat, state: SolveState): void {
    const { table } = this;
    const progress = this.progressOf(seat);
    progress.states[progress.index++] = state;
    if (!this.isThrough(seat)) progress.states[progress.index] = SolveState.Current;
    Object.assign(progress, { resting: false, until: table.elapsed + problemTime(table.game.terms) });
    this.notify(seat, state === SolveState.Right ? SolveNoticeType.Right : SolveNoticeType.Failed);
    if (table.game.seats.every((each) => this.isThrough(each))) this.finish();
  }

  /** Clients place a notice by the record that they hold, so a new one follows each. */
  private notify(seat: Seat, type: SolveNoticeType): void {
    const ci = this.isThrough(seat) ? -1 : this.progressOf(seat).index;
    const notice: SolveNotice = { playerId: seat.playerId, type, data: { ci } };
    this.table.broadcast(GameOp.SOLVE_TIME_OUT, notice);
    this.table.announce(GameOp.SNAPSHOT);
  }

  private finish(): void {
    const [black, white] = this.contest.progress;
    const rights = ({ states }: Progress) => states.filter((state) => state === SolveState.Right).length;
    const lead = rights(black) - rights(white);
    const leader = lead > 0 ? ServerColor.Black : ServerColor.White;
    this.table.finish({ winner: lead ? leader : undefined, cause: 'rules', reason: '答题结束' });
  }
}
