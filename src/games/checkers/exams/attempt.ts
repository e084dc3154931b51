import { BoardAttempt, type ExamBoard } from '#modes/exams/attempt/board-attempt.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type CheckersFinalGame, type DCCheckersExamQuestion, UNANSWERED } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';

type Board = ExamBoard<CheckersFinalGame>;

/** The draughts exam. Only some levels end in a game, which runs on the players' clocks in place of the countdown. */
export class CCheckersExam extends BoardAttempt<DCCheckersExamQuestion, CheckersFinalGame, Board> {
  constructor(board: Board) {
    super(board, GameKind.checkers_exam);
    this.hear<DCCheckersExamQuestion>(GameOp.ENDGAME_QUESTION, (question) => this.onEndQuestion(question));
  }

  protected sendBegin(rank: number): void {
    CSocket.reqCheckersExamBegin(rank, this.examType);
  }

  protected get endsInGame(): boolean {
    return this.examData?.aiStatus === 1;
  }

  /** Without a game, the server ends the attempt after the last question. */
  protected mayAskFor(index: number): boolean {
    return !this.data?.nums || index < this.data.nums;
  }

  protected totalOf({ nums }: DCCheckersExamQuestion): number {
    return nums;
  }

  protected sendQuestion(num: number, recordId: Id): void {
    CSocket.reqCheckersExamQuestion(num, recordId, this.examType);
  }

  protected sendCreateAi(recordId: Id): void {
    CSocket.reqCheckersExamCreateAI(this.examType, recordId);
  }

  protected sendAnswer(num: number, cmd: string, recordId: Id): string {
    return CSocket.reqCheckersExamMove(num, cmd, this.examType, recordId);
  }

  isAnswered({ code = UNANSWERED }: DCCheckersExamQuestion): boolean {
    return code !== UNANSWERED;
  }

  protected onForeground(): void {
    this.reqExamReconnection();
  }

  protected override checkCode(message: DGameResp): boolean {
    if (message.code === GameRespCode.OUT_OF_STEP) this.reqExamReconnection();
    return super.checkCode(message);
  }

  /** The reconnection that `checkCode` has asked for brings a running attempt back, or closes the screen. */
  protected override onStartRefused(message: DGameResp): void {
    if (message.code !== GameRespCode.OUT_OF_STEP) super.onStartRefused(message);
  }

  /** The server has pushed it: the examinee's place among the items stays. */
  private onEndQuestion(question: DCCheckersExamQuestion): void {
    this.showQuestion(question);
  }

  protected override onExamCreateAi(game: CheckersFinalGame): void {
    super.onExamCreateAi(game);
    this.countdown.stopTimer();
  }
}
