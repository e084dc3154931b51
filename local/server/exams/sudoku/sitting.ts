/*
 * Carries a sudoku paper from its issue to its mark, for any exam whose subclass says in `admit`
 * who may sit and on what terms. `issue` turns those terms into questions and a deadline,
 * `question` and `report` work on the stored sitting, and `mark` judges the latest reports at the
 * end. Reading, reporting and submitting go through `opened`, which holds them back until the
 * opening time. `serveSudokuExam` binds all this to the socket for one kind.
 */
import { EXAM_RUNNING, type ExamProgress, type ExamResult } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { EXAM_NOT_OPEN, ExamOutcome, type SudokuQuestion } from '#protocol/sudoku-exams.ts';
import { isSolution } from '#rules/sudoku/conflicts.ts';
import { digitsOf, gridOf, wireText } from '#rules/sudoku/grid.ts';
import { readMove, splitMoves } from '#rules/sudoku/notation.ts';
import { MINUTE } from '../../calendar.ts';
import type { Context } from '../../context.ts';
import { refuse } from '../../reply.ts';
import { Hub } from '../../socket/hub.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { type Attempt, Attempts, ExamKinds, type Mark } from '../attempts.ts';
import { minutesAt, NEEDED_TO_PASS, type Question, questionsAt } from './papers.ts';

const LONGEST_MOVE_LIST = 60_000;

interface SudokuPaper {
  /** The suite's code or the level exam's id; 0 in a graded exam. */
  code: number;
  /**
   * The deadline and the time spent count from here, not from when the player came in.
   */
  opensAt: number;
  questions: Question[];
}

export type Sitting = Attempt<SudokuPaper>;

interface PaperTerms {
  rank: number;
  step: number;
  seed: number;
  code: number;
  opensAt: number;
}

/**
 * No result means the sitting has not been marked yet, which is different from a failure.
 */
export function outcomeOf({ result }: Sitting): ExamOutcome {
  if (!result) return ExamOutcome.pending;
  return result.passed ? ExamOutcome.passed : ExamOutcome.failed;
}

/** A sudoku exam of any kind: questions in any order, each with its latest report, and marked when handed in. */
export abstract class SudokuExam extends Attempts<SudokuPaper> {
  /** Refuses a player who may not sit the exam. */
  protected abstract admit(request: SocketRequest): PaperTerms;

  question(request: SocketRequest): SudokuQuestion {
    const { questions } = this.opened(request).paper;
    const num = request.params.int('num');
    // `num` counts from 0. The move list is left out of the reply, while `book` stays, so the page
    // can restore the grid as last reported.
    const { operation: _moves, ...question } = questions[num] ?? refuse('题目不存在');
    return { ...question, num, total: questions.length };
  }

  report(request: SocketRequest): void {
    const { params } = request;
    const sitting = this.opened(request);
    const question = sitting.paper.questions[params.int('num')] ?? refuse('题目不存在');
    const grid = gridOf(question.gong, question.specialMode);
    const answer = params.text('answer');
    // One digit for each cell: 16 for a four-wide grid, 81 for a nine-wide one. A 0 stands for an
    // empty cell.
    if (!/^\d+$/.test(answer) || answer.length !== grid.width ** 2) refuse('答案格式不正确');
    const operation = params.text('operation', LONGEST_MOVE_LIST);
    const last = readMove(splitMoves(operation).at(-1) ?? '');
    const [x, y, digit] = [params.int('x'), params.int('y'), params.int('number')];
    // When no move can be read, the first comparison already differs, so `last.y` is not reached.
    if (last?.x !== x || last.y !== y || last.digit !== digit) refuse('最后一步与记录不符');
    // Givens win over the answer, so a report cannot alter the puzzle. All checks are done by now,
    // and a refused report leaves the earlier one in place.
    const digits = digitsOf(grid, question.subject).map((given, cell) => given || Number(answer[cell]));
    question.book = wireText(grid, digits);
    question.operation = operation;
    this.save(sitting);
  }

  submit(request: SocketRequest): ExamResult {
    return this.finish(this.opened(request));
  }

  /** In milliseconds, without the wait for the exam to open. */
  timeSpent(sitting: Sitting): number {
    const { createTime, paper } = sitting;
    // Someone who enters a minute early is timed from the opening, a latecomer from his entry. A
    // sitting that ends before the opening counts as 0.
    return Math.max(0, this.timeIn(sitting) - Math.max(createTime, paper.opensAt));
  }

  protected issue(request: SocketRequest) {
    const { rank, step, seed, code, opensAt } = this.admit(request);
    const paper = { code, opensAt, questions: questionsAt(step, seed) };
    // Counted from the opening, so a latecomer has less time. Step 0 closes 15 minutes after it.
    return { rank, deadline: opensAt + minutesAt(step) * MINUTE, paper };
  }

  protected mark({ paper: { questions } }: Sitting): Mark {
    // Just the final grid is judged; the moves are not replayed. A question without a report goes
    // in with an empty book.
    const solved = questions.filter(({ gong, specialMode, subject, book = '' }) =>
      isSolution(gridOf(gong, specialMode), subject, book),
    ).length;
    // Two solved of three give 67 and a pass, one gives 33 and a fail.
    return { score: Math.round((100 * solved) / questions.length), passed: solved >= NEEDED_TO_PASS };
  }

  protected progress(sitting: Sitting): Partial<ExamProgress> {
    const wait = sitting.paper.opensAt - this.timeIn(sitting);
    // Before the opening `examineTime` is the wait; afterwards it is left out here and the base
    // class supplies the time. At a wait of exactly 0 the exam is running, which agrees with
    // `opened`.
    return wait > 0 ? { state: EXAM_NOT_OPEN, examineTime: wait } : { state: EXAM_RUNNING };
  }

  /**
   * Does nothing by default, so a subclass overrides it just when a mark has consequences.
   */
  protected onMarked(_sitting: Sitting, _mark: Mark): void {}

  private opened(request: SocketRequest): Sitting {
    const sitting = this.named(request);
    return sitting.paper.opensAt <= this.timeIn(sitting) ? sitting : refuse('考级尚未开始');
  }
}

export function serveSudokuExam(ctx: Context, kind: GameKind, exam: () => SudokuExam): void {
  const hub = ctx.service(Hub);
  ctx.service(ExamKinds).add(kind, exam);
  // The three exams share these operations, and the list with `kind` keeps each handler to its own
  // exam.
  hub.handle(GameOp.EXAM_QUESTION, (request) => request.reply(exam().question(request)), [kind]);
  hub.handle(GameOp.SUDO_UPDATE_INFO, (request) => request.reply(exam().report(request)), [kind]);
  hub.handle(GameOp.EXAM_SUBMIT, (request) => request.reply(exam().submit(request)), [kind]);
}
