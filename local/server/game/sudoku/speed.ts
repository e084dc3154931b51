/*
 * Runs a speed match, in which one player reports his sheet again and again until he hands in, his
 * time ends or he gives up. Each report passes through take and report, which make its puzzle the
 * current one and show the changes to the watchers. Handing in leads through Table.finish back to
 * conclude, which marks the sheets, scores them and records the last answer. A house player writes
 * cell by cell through think and ends in the same handIn. RED has no player here; as winner it
 * stands for a lost match.
 */
import type { GameRecord } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode, type SudokuAnswer, type SudokuEntry } from '#protocol/sudoku-match.ts';
import { pointAt } from '#rules/sudoku/grid.ts';
import { splitMoves, writeMove } from '#rules/sudoku/notation.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { pick } from '../chance.ts';
import type { Seat, Verdict } from '../game.ts';
import type { HouseAction } from '../plugin.ts';
import { watchersOf } from '../records.ts';
import { Entrants } from './entrants.ts';
import { Match, NOT_IN_THIS_MATCH } from './match.ts';
import type { Entry } from './paper.ts';
import { BLUE, RED } from './state.ts';

/** One player, always blue, against the clock: on one puzzle or on several. Only solved puzzles score. */
export class Speed extends Match {
  /**
   * Tells recordAnswer under which op to record the answer. handIn sets it before finish, because
   * finish calls conclude at once.
   */
  private handedIn = false;

  private get hasSeveral(): boolean {
    return this.table.game.terms.setup.md === MatchMode.MoreSpeed;
  }

  checkWatcher(playerId: string): void {
    this.table.ctx.service(Entrants).checkWatcher(this.table.game.terms, playerId);
  }

  protected progress(): GameRecord {
    const { problems } = this.state;
    // The lists share one order, that of the problems. operations stays an array because a move
    // list has commas of its own.
    const several = {
      books: problems.map(({ puzzle }) => puzzle).join(),
      gongs: problems.map(({ gong }) => gong).join(),
      specialModes: problems.map(({ mode }) => mode).join(),
      scores: problems.map(({ score }) => score).join(),
      operations: problems.map(({ sheets }) => sheets[BLUE].operation),
    };
    return {
      submitCount: this.table.ctx.service(Entrants).countHandedIn(this.table.game.terms),
      ...(this.hasSeveral ? several : { sudokuGameInfoDTO: { bmoveList: this.paper.text(BLUE) } }),
    };
  }

  protected take(request: SocketRequest, seat: Seat): void {
    const last = this.papers.length - 1;
    if (request.op === GameOp.SUDO_UPDATE_INFO) {
      this.report(request, seat, request.params.optionalInt('num', { min: 0, max: last }) ?? 0);
    } else if (request.op === GameOp.SUDO_CONFIRM) {
      // Checked before the report is taken in, so a refused answer leaves the sheet as it was.
      // With several puzzles the unsolved ones may stay open.
      if (!this.hasSeveral) this.checkFull(request);
      this.report(request, seat, last);
      request.reply();
      this.handIn(seat);
    } else {
      refuse(NOT_IN_THIS_MATCH);
    }
  }

  /**
   * No winner is named: conclude marks the sheets, so what was solved in time still scores.
   */
  protected timeUp(): Verdict {
    return { cause: 'time' };
  }

  think(seat: Seat): HouseAction {
    // No open cell anywhere gives -1, hence no paper, and the house player hands in.
    const index = this.papers.findIndex((paper) => paper.openCells(BLUE).length > 0);
    const paper = this.papers[index];
    const cell = pick(paper?.openCells(BLUE) ?? []);
    if (!paper || cell === undefined) return () => this.handIn(seat);
    const entry = paper.rightEntry(cell);
    return () => {
      const sheet = paper.problem.sheets[BLUE];
      const move = writeMove({ old: 0, digit: entry.digit, ...pointAt(paper.grid, cell), kind: 'N' });
      sheet.operation = [...splitMoves(sheet.operation), move].join();
      paper.write(BLUE, entry);
      this.state.current = index;
      this.showWatchers(seat, [entry]);
    };
  }

  /** However the game ends, the sheets are marked as they stand; giving up earns nothing. */
  conclude({ cause }: Verdict): Verdict {
    const solved = cause === 'resign' ? [] : this.papers.filter((paper) => paper.isSolved(BLUE));
    // With scores 5, 15 and 30 and only the second puzzle solved, the sum is 15 and sc is "15,0".
    const score = solved.reduce((sum, { problem }) => sum + problem.score, 0);
    const summary = this.summaryOf(cause, solved.length);
    this.recordAnswer();
    return {
      winner: solved.length > 0 ? BLUE : RED,
      cause,
      summary,
      end: { rr: summary, tgs: summary, sc: `${score},0` },
    };
  }

  private summaryOf(cause: Verdict['cause'], solved: number): string {
    if (cause === 'resign') return '放弃答题';
    if (this.hasSeveral) return `答对${solved}题，共${this.papers.length}题`;
    if (!solved) return cause === 'time' ? '答题超时' : '答案有误';
    // Rounding before the split keeps the seconds below 60: 119,600 ms become 120 s, shown as 2分0秒
    // and not 1分60秒.
    const seconds = Math.round(this.table.elapsed / 1000);
    return `答案正确，用时${Math.floor(seconds / 60)}分${seconds % 60}秒`;
  }

  private report(request: SocketRequest, seat: Seat, index: number): void {
    const changes = this.takeReport(request, seat, this.papers[index]);
    // Set before the watchers are told, since the record they get shows the current puzzle.
    this.state.current = index;
    this.showWatchers(seat, changes);
  }

  /** An entry does not name its puzzle, so the watchers of several get the whole game. */
  private showWatchers(seat: Seat, entries: readonly Entry[]): void {
    const { table } = this;
    for (const watcher of watchersOf(table.ctx, table.game)) {
      if (this.hasSeveral) {
        table.tell(watcher, GameOp.GAME, table.record());
        continue;
      }
      for (const entry of entries) {
        const body: SudokuEntry = { cmd: this.paper.command(entry), t: this.secondsLeft };
        // Digit 0 means that the cell was emptied.
        table.tell(watcher, entry.digit ? GameOp.SUDO_SPEED_MOVE : GameOp.SUDO_CLEAR_MOVE, body, seat);
      }
    }
  }

  private handIn(seat: Seat): void {
    this.handedIn = true;
    this.table.ctx.service(Entrants).handIn(this.table.game.terms, seat.playerId);
    this.table.finish({ cause: 'rules' });
  }

  /** Every report holds the whole list, so the last is enough for a review. */
  private recordAnswer(): void {
    const body: SudokuAnswer = { answer: this.paper.text(BLUE), operation: this.paper.problem.sheets[BLUE].operation };
    // Without a hand-in, an empty move list means that nothing was written, and nothing is
    // recorded.
    if (this.handedIn) this.recordings.add(this.table, GameOp.SUDO_CONFIRM, body);
    else if (body.operation) this.recordings.add(this.table, GameOp.SUDO_UPDATE_INFO, body);
  }
}
