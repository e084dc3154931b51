/*
 * Carries one sudoku exam over the socket: beginning, asking for questions, reporting moves and
 * handing in. The board calls the req methods, and this class calls back into the board for its
 * data and for moves not yet reported. Moves are flushed before another question is asked for and
 * before the exam is handed in, so the server has the latest state of the question being left. A
 * level exam that is not open yet polls until it is.
 */
import { ExamAttempt, type ExamAttemptBoard } from '#modes/exams/attempt/attempt.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { EXAM_NOT_OPEN, type SudokuQuestion } from '#protocol/sudoku-exams.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ExamType, type SudoExamGameData } from './opening.ts';

/**
 * The interval at which a waiting level exam checks whether its countdown has ended.
 */
const ASK_AGAIN_MS = 2000;

const KINDS: Record<ExamType, GameKind> = {
  [ExamType.mock]: GameKind.sudokuSimulation,
  [ExamType.graded]: GameKind.sudokuExam,
  [ExamType.level]: GameKind.sudokuExamLevel,
};

interface SudokuExamBoard extends ExamAttemptBoard {
  getBoardData(): SudoExamGameData;
  /** Reports the moves since the last report, such as a clear. */
  reportChanges(): void;
}

/** One sudoku exam. The player moves freely between its questions, and the server keeps each one's latest report. */
export class CSudoExam extends ExamAttempt<SudokuQuestion, SudokuExamBoard> {
  /**
   * Sends the last move report again; replaced by each new report.
   */
  private repeatReport: (() => unknown) | undefined;

  constructor(board: SudokuExamBoard) {
    super(board, KINDS[board.getBoardData().type]);
  }

  getGameKind(): GameKind {
    return this.examType;
  }

  /** A level exam that has not opened: the countdown is the wait. */
  get isWaiting(): boolean {
    return this.getGameKind() === GameKind.sudokuExamLevel && this.examData?.state === EXAM_NOT_OPEN;
  }

  protected sendBegin(rank: number): void {
    uicenter.lock(true);
    CSocket.reqStartExamine(rank, this.getGameKind(), this.board.getBoardData().code);
  }

  reqQuestion(step: number, recordId?: Id): void {
    // The step is relative: from question 2, a step of -1 asks for 1, while from question 0 it
    // gives -1 and nothing is sent. Before the first question has arrived, question 0 is asked for
    // whatever the step.
    const num = this.data ? this.data.num + step : 0;
    if (num >= 0) this.askQuestion(num, recordId);
  }

  reqExamMove(x: number, y: number, number: number, operation: string, answer: string): void {
    const { data, examData } = this;
    if (!data || !examData || this.result) return;
    // The closure holds the question number and record of this moment, so a repeat after a
    // reconnection still goes to the question on which the move was made.
    this.repeatReport = () =>
      CSocket.reqSudokuSubmitMove(x, y, number, data.num, this.getGameKind(), examData.recordId, operation, answer);
    this.repeatReport();
  }

  reqSubmit(): void {
    const { examData } = this;
    if (!examData || this.result) return;
    this.handIn(() => {
      // Moves such as a clear are not sent as they happen, so they must go out before the
      // submission.
      this.board.reportChanges();
      return CSocket.reqSubmitQuestion(this.getGameKind(), examData.recordId);
    });
  }

  /**
   * Only SUCCESS lets the reply through. A failure without a message is refused silently.
   */
  protected checkCode({ code, msg }: DGameResp): boolean {
    if (code !== GameRespCode.SUCCESS && msg) uicenter.createWaitBox(msg);
    return code === GameRespCode.SUCCESS;
  }

  protected onExamStart(): void {
    if (this.isWaiting) this.every(ASK_AGAIN_MS, this.askIfOpen);
    else this.askQuestion(0);
  }

  protected onExamReconnection(): void {
    // A submission that was still pending is repeated first. Only if there was none does the exam
    // go on from question 0 or the wait.
    if (!this.submission.repeat()) this.onExamStart();
  }

  /** What was typed without a connection goes first, or the question would come back without it. */
  protected override onSocketLogined(): void {
    this.repeatReport?.();
    this.board.reportChanges();
    super.onSocketLogined();
  }

  protected onForeground(): void {
    this.askIfOpen();
    void this.askEndIfOverdue();
  }

  private askIfOpen(): void {
    // Asks by reconnecting, and only once the countdown is over, so the polling sends nothing
    // before that.
    if (this.isWaiting && this.countdown.isOver) this.reqExamReconnection();
  }

  private askQuestion(num: number, recordId = this.examData?.recordId): void {
    if (recordId === undefined || this.result) return;
    // Must come before the request, as the reply puts another question on the board and the moves
    // of this one would be gone.
    this.board.reportChanges();
    CSocket.reqFindQuestion(num, recordId, this.getGameKind());
  }
}
