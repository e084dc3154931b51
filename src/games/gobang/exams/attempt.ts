/*
 * Fits the shared exam attempt to gobang: it supplies the socket requests and reads the fields of
 * a gobang question. `BoardAttempt` runs the course of the exam and calls the protected methods.
 * The screen calls the three public `req` methods, for theory answers and for the candidates of
 * the final game. Replies come back through the handlers set up in the constructor, which pass
 * them on to the board.
 */
import { BoardAttempt, type ExamBoard } from '#modes/exams/attempt/board-attempt.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type {
  DCGoBangExamHitPoint,
  DCGoBangExamMove,
  DCGoBangExamQuestion,
  DCGoBangExamSubmit,
  GobangExamKind,
  GobangFinalGame,
} from '#protocol/exams.ts';
import { GameOp } from '#protocol/operations.ts';

interface GobangExamBoard extends ExamBoard<GobangFinalGame> {
  showTheoryAnwerUI(answer: DCGoBangExamSubmit): void;
  showHitPoint(points: string): void;
  resetPoints(): void;
}

/** A graded or mock gobang exam. Its countdown runs on through the final game. */
export class CGoBangExam extends BoardAttempt<DCGoBangExamQuestion, GobangFinalGame, GobangExamBoard> {
  protected readonly endsInGame = true;

  constructor(board: GobangExamBoard, examType: GobangExamKind) {
    super(board, examType);
    this.hear<DCGoBangExamSubmit>(GameOp.EXAM_THEORY_SUBMIT, (answer) => this.onTheorySubmit(answer));
    // Candidate points must belong to this attempt's final game, as `isOwn` checks. A refusal
    // takes them all off the board, so the player starts the set over.
    this.hear<DCGoBangExamHitPoint>(GameOp.HIT_POINT, (points) => this.onHitPoint(points), {
      isOwn: (message) => this.isOfFinalGame(message),
      onRefused: () => board.resetPoints(),
    });
  }

  protected sendBegin(rank: number): void {
    CSocket.reqGoBangExamBegin(rank, this.examType);
  }

  reqTheorySubmit(letter: string): void {
    // `answer` provides the question and the record that the letter belongs to.
    this.answer(GameOp.EXAM_THEORY_SUBMIT, ({ num }, recordId) =>
      CSocket.reqGoBangTheorySubmit(num, letter, this.examType, recordId),
    );
  }

  reqHitCount(count: number): void {
    // Nothing is sent before the final game exists, as its id is part of the request. The same
    // holds for `reqExamHitPoint`.
    if (this.aiGameData) CSocket.reqHitCount(String(this.aiGameData.id), count, this.examType);
  }

  reqExamHitPoint(points: string): void {
    if (this.aiGameData) CSocket.reqGoBangExamHitPoint(this.aiGameData.id, points, this.examType);
  }

  /**
   * Gobang holds back no question.
   */
  protected mayAskFor(): boolean {
    return true;
  }

  protected totalOf({ total }: DCGoBangExamQuestion): number {
    return total;
  }

  protected sendQuestion(num: number, recordId: Id): void {
    CSocket.reqGoBangExamQuestion(num, recordId, this.examType);
  }

  protected sendCreateAi(recordId: Id): void {
    CSocket.reqGoBangExamCreateAI(this.examType, recordId);
  }

  /**
   * The text returned is that of the socket call, for the base class to use.
   */
  protected sendAnswer(num: number, cmd: string, recordId: Id): string {
    return CSocket.reqGoBangExamMove(num, cmd, this.examType, recordId);
  }

  protected isAnswered({ finish }: DCGoBangExamQuestion): boolean {
    return !!finish;
  }

  protected onForeground(): void {
    // The answer is not waited for. Time may have run out while the app was in the background.
    void this.askEndIfOverdue();
  }

  protected override onExamMove(answer: DCGoBangExamMove): void {
    // The score is stored before the shared handling runs, so that it can already read the new
    // one. With `??` a score of 0 counts, and an answer without a score keeps the old one.
    if (this.data) this.data = { ...this.data, score: answer.score ?? this.data.score };
    super.onExamMove(answer);
  }

  private onHitPoint({ dotPosition }: DCGoBangExamHitPoint): void {
    this.board.showHitPoint(dotPosition);
  }

  private onTheorySubmit(answer: DCGoBangExamSubmit): void {
    // Marks the question as answered for `isAnswered`, without waiting for the server to send it
    // again.
    if (this.data) this.data = { ...this.data, finish: 1 };
    this.board.showTheoryAnwerUI(answer);
  }
}
