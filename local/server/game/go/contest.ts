/*
 * Runs a race between two players through one list of go problems, each against his own clock.
 * `newContest` builds the state, and `ContestRules` changes it when a player's stone reaches
 * `freeMove`, when the computer's `think` has decided, or when the deadline from `alarm` rings. A
 * right answer goes to the next problem at once, while a wrong or late one first passes through a
 * rest. When both players are through, `finish` compares their right answers. Deadlines are points
 * of the table's elapsed time, in milliseconds.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { ClockType, type DGameEnd, type GameRecord, otherColor, ServerColor } from '#protocol/game.ts';
import { type SolveGameInfo, type SolveNotice, SolveNoticeType, SolveState } from '#protocol/go-contest.ts';
import { GameOp } from '#protocol/operations.ts';
import { SolveTab } from '#protocol/replies/go-puzzles.ts';
import { GoGame } from '#rules/go/game.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { readGoMove } from '#rules/go/replay.ts';
import { isPass, readNodes, writeNodes } from '#rules/sgf/plays.ts';
import { ProblemLibrary } from '../../life-and-death/library.ts';
import type { Player } from '../../players/player.ts';
import { judgeAnswer, type Problem } from '../../puzzles/go/bank.ts';
import { sgfOf } from '../../puzzles/go/position.ts';
import { refuse } from '../../reply.ts';
import { between } from '../chance.ts';
import type { Seat, Terms, Verdict } from '../game.ts';
import type { HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { drawProblems } from './problems.ts';
import { JOIN_RULES } from './setup.ts';
import type { Contest, Progress } from './state.ts';

const REST = 5000;
const HOUSE_HITS = 0.65;
const HOUSE_PACE = { least: 6000, most: 16_000 };

const problemTime = ({ setup }: Terms) => (setup.st ?? 0) * 1000;

export function newContest(terms: Terms, players: readonly Player[]): Contest {
  // A rule id that is not in `JOIN_RULES` gives a contest of one problem.
  const problems = drawProblems(JOIN_RULES.find(({ id }) => id === terms.ruleId)?.qn ?? 1, players);
  // Called once for each player, because `states` and `answers` are changed in place and must not
  // be shared. Three problems begin as Current, Ahead, Ahead.
  const start = (): Progress => ({
    index: 0,
    states: problems.map((_, index) => (index ? SolveState.Ahead : SolveState.Current)),
    answers: [],
    until: problemTime(terms),
    resting: false,
  });
  // `progressOf` looks a player up here by his colour, and `finish` takes the pair as black and
  // white, so the order matters.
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
    const { answers, index } = this.progressOf(seat);
    // No board is kept between moves: the position is rebuilt from the problem's set-up and the
    // moves stored for this problem so far.
    const game = new GoGame(problem.size, 0, readNodes(answers[index] ?? ''), problem.setUp);
    const play = readGoMove(cmd, problem.size);
    // An unreadable command leaves `play` undefined, so its colour fails the first test and the
    // other two are not reached.
    if (play?.color !== problem.color || isPass(play) || !game.allows(play)) {
      refuse('无效落子', GameRespCode.ILLEGAL_MOVE);
    }
    const { isRight, reply } = judgeAnswer(problem, [...game.plays, play]);
    // A client hears only the moves that come in its own player's name.
    for (const next of reply ? [play, reply] : [play]) {
      // Played before the message is built, since `s` is the number of moves including this one: a
      // first move goes out as 1 and the reply to it as 2.
      game.play(next);
      const move = { cmd: encodeGoMove(next.color, next.pt, problem.size), s: game.plays.length };
      this.table.tell(seat.playerId, GameOp.MOVE, { ...move, ...this.clockOf(seat) }, seat);
    }
    // Stored before `rest` or `solve`, which send out new records that must contain these moves. A
    // right move that drew a reply leaves the problem open, and the next call goes on from here.
    answers[index] = writeNodes(game.plays);
    if (!isRight) this.rest(seat, SolveNoticeType.Wrong);
    else if (!reply) this.solve(seat);
  }

  record(viewer?: Seat): GameRecord {
    const { problems } = this.contest;
    const { seats } = this.table.game;
    // The rival's answers would give the solutions away.
    const shown = this.table.isPlaying ? seats.filter((seat) => seat === viewer) : seats;
    // A player who is through has an index one past the last problem, so `ci` is held at the last:
    // with 5 problems, index 5 is sent as 4.
    const info: SolveGameInfo = {
      qn: problems.length,
      ci: this.byPlayer(({ index }) => Math.min(index, problems.length - 1)),
      subject: problems.map((problem, index) => ({
        sgf: sgfOf(problem),
        color: problem.player,
        title: problem.title,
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

  /**
   * Gives the earliest deadline among the players who are not through. `filter` makes a new array,
   * so sorting it leaves the game's seats in order. A problem that times out rings twice: first to
   * begin the rest, then, 5 seconds later, to mark it failed and move on.
   */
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

  /**
   * The computer places no stones. Whether it succeeds is drawn here, and the returned action
   * carries it out later.
   */
  think(seat: Seat): HouseAction {
    const knows = Math.random() < HOUSE_HITS;
    return () => (knows ? this.solve(seat) : this.rest(seat, SolveNoticeType.Wrong));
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

  /**
   * Keyed by player id. `record` passes fewer seats to leave a rival's answers out.
   */
  private byPlayer<T>(read: (progress: Progress) => T, seats = this.table.game.seats): Record<string, T> {
    return Object.fromEntries(seats.map((seat) => [seat.playerId, read(this.progressOf(seat))]));
  }

  private clockOf(seat: Seat) {
    // Shows 0 during a rest and after the end. Part of a second counts as a whole one, so 1 ms
    // left is sent as 1.
    const left = this.problemOf(seat) ? this.progressOf(seat).until - this.table.elapsed : 0;
    return { tp: ClockType.PerProblem, t: Math.max(0, Math.ceil(left / 1000)) };
  }

  private file(seat: Seat, tab: SolveTab): void {
    // Works only while the problem is still open, so `solve` and `rest` call this before they
    // change the progress.
    const problem = this.problemOf(seat);
    if (problem && !seat.house) this.table.ctx.service(ProblemLibrary).file(seat.playerId, problem.id, tab);
  }

  private solve(seat: Seat): void {
    this.file(seat, SolveTab.right);
    this.moveOn(seat, SolveState.Right);
  }

  private rest(seat: Seat, why: SolveNoticeType): void {
    this.file(seat, SolveTab.wrong);
    // `until` now marks the end of the rest, counted from this moment and not from the old
    // deadline.
    Object.assign(this.progressOf(seat), { resting: true, until: this.table.elapsed + REST });
    this.notify(seat, why);
  }

  private moveOn(seat: Seat, state: SolveState): void {
    const { table } = this;
    const progress = this.progressOf(seat);
    // The result goes to the old index, and then the index advances. The check below keeps a state
    // from being written past the last problem.
    progress.states[progress.index++] = state;
    if (!this.isThrough(seat)) progress.states[progress.index] = SolveState.Current;
    Object.assign(progress, { resting: false, until: table.elapsed + problemTime(table.game.terms) });
    this.notify(seat, state === SolveState.Right ? SolveNoticeType.Right : SolveNoticeType.Failed);
    // Comes after the notice, so that the last result is sent before the game ends. The first
    // player through waits for the other.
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
