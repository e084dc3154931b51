/*
 * Files contest problems for each player, judges new attempts at them and sells their solutions.
 * An entry must exist before a problem can be judged or shown, and held enforces this for the
 * methods that take a single problem. Entries store only the id, so title, position and solution
 * are looked up in the bank on each use.
 */
import { SolveEnd, type SolveRow, SolveTab, type SolveVerdict } from '#protocol/replies/go-puzzles.ts';
import { readNodes, writeNodes } from '#rules/sgf/plays.ts';
import { Service } from '../context.ts';
import { Hints } from '../levels/hints.ts';
import { contestProblems, judgeAnswer, type Problem } from '../puzzles/go/bank.ts';
import { sgfOf } from '../puzzles/go/position.ts';
import { refuse } from '../reply.ts';

interface Entry {
  playerId: string;
  id: number;
  tab: SolveTab;
  updateTime: number;
  isPaid?: boolean;
}

const problemOf = (id: number) => contestProblems.find((problem) => problem.id === id);

/** The problems that each player has met in contests, filed as right or wrong. */
export class ProblemLibrary extends Service {
  private readonly entries = this.db.collection<Entry>('go_problem_library');

  file(playerId: string, id: number, tab: SolveTab): void {
    const key = `${playerId}:${id}`;
    // The old entry is spread first, so that isPaid survives a refiling while the tab and time are
    // replaced.
    this.entries.put(key, { ...this.entries.get(key), playerId, id, tab, updateTime: this.clock.now() });
  }

  /** Newest first. */
  rows(playerId: string, tab: SolveTab): SolveRow[] {
    const entries = this.entries.where('playerId', playerId).filter((entry) => entry.tab === tab);
    const rows = entries.flatMap(({ id, updateTime }) => {
      const problem = problemOf(id);
      // An entry whose problem is no longer in the bank is left out instead of failing the list.
      return problem ? { id, updateTime, title: problem.title, color: problem.player, subject: sgfOf(problem) } : [];
    });
    return rows.sort((a, b) => b.updateTime - a.updateTime);
  }

  /** A problem that is solved here moves to the right ones. */
  judge(playerId: string, id: number, cmd: string): SolveVerdict {
    const { isRight, reply } = judgeAnswer(this.held(playerId, id).problem, readNodes(cmd));
    // A wrong try files nothing, so a problem already filed as right stays there.
    if (!isRight) return { success: '0', end: SolveEnd.failed };
    // A reply means that the line is not finished. Only an answer with no reply left to come is
    // filed as solved.
    if (reply) return { success: '1', next: writeNodes([reply]), end: SolveEnd.goesOn };
    this.file(playerId, id, SolveTab.right);
    return { success: '1', end: SolveEnd.solved };
  }

  isPaid(playerId: string, id: number): boolean {
    return !!this.held(playerId, id).entry.isPaid;
  }

  /** Costs a hint bag the first time. */
  answer(playerId: string, id: number): string {
    const { entry, problem } = this.held(playerId, id);
    if (!entry.isPaid) {
      this.db.transaction(() => {
        // Both writes share a transaction: a player without a bag is refused before the entry is
        // marked, and a bag is not spent without the mark.
        this.ctx.service(Hints).add(playerId, -1);
        this.entries.put(`${playerId}:${id}`, { ...entry, isPaid: true });
      });
    }
    return sgfOf(problem, problem.line);
  }

  forget(playerId: string): void {
    this.entries.removeWhere('playerId', playerId);
  }

  private held(playerId: string, id: number): { entry: Entry; problem: Problem } {
    const entry = this.entries.get(`${playerId}:${id}`);
    const problem = problemOf(id);
    // The refusal is the same for an unknown problem and one that the player does not hold.
    return entry && problem ? { entry, problem } : refuse('题目不存在');
  }
}
