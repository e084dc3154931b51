/*
 * Takes the player through an exam's items one at a time, with a final game as the last item where
 * the subclass says so. Place and length are kept in `examData`: an arriving question or game
 * writes `num` and `total` there, and the next request is worked out from them. A request locks
 * the interface, and the reply that the base class hears unlocks it. Answers go out through
 * `Said`, so one can be repeated when its question returns unanswered.
 */
import { observable } from '#engine/observable.ts';
import { Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type ExamAnswer, type ExamGameMove, RIGHT_ANSWER } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ExamAttempt, type ExamAttemptBoard } from './attempt.ts';
import { checkCode } from './reply-check.ts';

export interface ExamBoard<Game> extends ExamAttemptBoard {
  movePieceFromCmd(cmd: string): void;
  showAnwerUI(isRight: boolean): void;
  initAiGame(game: Game): void;
  moveAiPieceFromCmd(move: ExamGameMove, moverId: string | undefined): void;
  onMoveRefused(): void;
}

/** An attempt of a board game: questions that are answered in their order, and perhaps a game at the end. */
export abstract class BoardAttempt<
  Question extends { num: number; book?: string },
  Game extends { id: Id },
  Board extends ExamBoard<Game>,
> extends ExamAttempt<Question, Board> {
  /** The final game, while it is on show. */
  @observable aiGameData: Game | undefined = undefined;
  /**
   * Kept apart from `submission`, because `isHandingIn` reads that one: an answer still under way
   * must not look like a hand-in.
   */
  protected readonly answers = new Said(this);

  constructor(board: Board, examType: GameKind) {
    super(board, examType);
    const onRefused = () => board.onMoveRefused();
    // Looked up for each message, as the final game comes and goes. A message that fails here is
    // dropped before it can lift the lock.
    const isOwn = (message: DGameResp) => this.isOfFinalGame(message);
    this.hear<ExamAnswer>(GameOp.EXAM_MOVE, (answer) => this.onExamMove(answer), { onRefused });
    this.hear<Game>(GameOp.EXAM_CREATE_AI, (game) => this.onExamCreateAi(game));
    this.hear<ExamGameMove>(GameOp.MOVE, (move, message) => this.onAiMove(move, message), { isOwn, onRefused });
  }

  /** The present item, from 0. */
  get num(): number {
    return this.examData?.num ?? 0;
  }

  /** The number of items: 0 until the server has named it. */
  get total(): number {
    return this.examData?.total ?? 0;
  }

  protected abstract get endsInGame(): boolean;
  /**
   * Sets the upper bound for `reqQuestion`, which itself turns away only negative indices.
   */
  protected abstract mayAskFor(index: number): boolean;
  protected abstract totalOf(question: Question): number;
  protected abstract sendQuestion(num: number, recordId: Id): void;
  protected abstract sendCreateAi(recordId: Id): void;
  protected abstract sendAnswer(num: number, cmd: string, recordId: Id): string;
  protected abstract isAnswered(question: Question): boolean;

  /**
   * Step 0 asks for the present item again and 1 for the next. Nothing is sent without a record,
   * after the result, or for an index out of bounds.
   */
  reqQuestion(step: number, recordId = this.examData?.recordId): void {
    const index = this.num + step;
    if (recordId === undefined || this.result || index < 0 || !this.mayAskFor(index)) return;
    // Locked only after the checks above, since a return with the lock on would leave no reply to
    // lift it.
    uicenter.lock(true);
    // With `num` 3 and `total` 5, step 1 gives index 4, the last, so a game is created if the exam
    // ends in one. While the total is still 0, index 0 never equals -1 and a plain question is
    // asked for.
    if (index === this.total - 1 && this.endsInGame) this.sendCreateAi(recordId);
    else this.sendQuestion(index, recordId);
  }

  reqExamMove(cmd: string): void {
    this.answer(GameOp.EXAM_MOVE, ({ num }, recordId) => this.sendAnswer(num, cmd, recordId));
  }

  /** It is given again if its question is back without one. */
  protected answer(op: MessageOp, send: (question: Question, recordId: Id) => string): void {
    const { data, examData } = this;
    if (!data || !examData) return;
    const { num, book } = data;
    // Compares with the question on show at that time, not the one captured above. The book must
    // match as well as the number, so an answer is not given to a different question in the same
    // place.
    const isMissing = () => this.data?.num === num && this.data.book === book && !this.isAnswered(this.data);
    this.answers.say(op, () => send(data, examData.recordId), isMissing);
  }

  /** False when nothing went out. */
  reqExamAiMove(cmd: string, s: number): boolean {
    return Boolean(this.aiGameData && CSocket.reqMove({ cmd, s }, this.examType, String(this.aiGameData.id)));
  }

  /**
   * A message without a group id is let through. With no final game the right side is the text
   * 'undefined', so a real id does not match.
   */
  protected isOfFinalGame({ group_id: id }: DGameResp): boolean {
    return !id || id === String(this.aiGameData?.id);
  }

  protected checkCode(message: DGameResp): boolean {
    return checkCode(message, () => this.leave());
  }

  /**
   * The place is reset before the request, which would otherwise count from the `num` that came
   * with the progress.
   */
  protected onExamStart(): void {
    this.standAt(0, 0);
    this.reqQuestion(0);
  }

  protected onExamReconnection(): void {
    this.reqQuestion(0);
  }

  protected override onExamQuestion(question: Question): void {
    this.standAt(question.num, this.totalOf(question));
    this.showQuestion(question);
  }

  /**
   * The base method must come before `repeat`, because the test for a missing answer reads the new
   * `data`.
   */
  protected showQuestion(question: Question): void {
    this.aiGameData = undefined;
    super.onExamQuestion(question);
    this.answers.repeat();
  }

  protected onExamMove({ submitAnswer, code }: ExamAnswer): void {
    this.board.movePieceFromCmd(submitAnswer);
    if (typeof code === 'number') this.board.showAnwerUI(code === RIGHT_ANSWER);
  }

  /**
   * The game counts as the last item: with `total` 5 it stands at 4, so step 0 after a
   * reconnection asks for the game again.
   */
  protected onExamCreateAi(game: Game): void {
    this.aiGameData = game;
    this.standAt(this.total - 1, this.total);
    this.board.initAiGame(game);
  }

  /**
   * Assigns a new object instead of changing the old one, so that the observable field itself is
   * set.
   */
  private standAt(num: number, total: number): void {
    if (this.examData) this.examData = { ...this.examData, num, total };
  }

  /**
   * Checked again here, since a message without a group id passes `isOfFinalGame` even when no
   * game is on show.
   */
  private onAiMove(move: ExamGameMove, { from_id: moverId }: DGameResp): void {
    if (this.aiGameData) this.board.moveAiPieceFromCmd(move, moverId);
  }
}
