/*
 * Runs an exam made of questions answered once each and, at some levels, a final game against a
 * computer opponent. Socket requests enter through `serveBoardExam`, find the running attempt by
 * `named`, change its paper and end in `save` or `finish` of the base class. A subclass supplies
 * the rules of its game through the abstract methods. The steps of the final game pass through
 * `goOn`, which stores the attempt and sets the opponent's next move going.
 */
import type { ExamGameMove } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../context.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { type Attempt, Attempts, ExamKinds } from './attempts.ts';

export const POINTS_A_QUESTION = 10;
export const OPPONENT_ID = 'examiner';
/**
 * Handed to `finish`, which stores the mark at once and holds back only the message about the end.
 */
const RESULT_PAUSE_MS = 1500;
const THINKING_MS = 600;

export interface BoardPaper<Item, Game> {
  /**
   * `answer` is missing until the question is answered; its presence is what closes the question.
   */
  items: (Item & { answer?: { text: string; isRight: boolean } })[];
  endsInGame: boolean;
  /** From the moment the examinee reaches it. */
  game?: Game;
}

/** A move of the final game as it is sent, and whether it has ended the game. */
export interface Turn {
  body: ExamGameMove;
  isOver: boolean;
}

/** An exam of questions that are each answered once, and perhaps a game. That game is at no table and moves no rating. */
export abstract class BoardExam<Item, Game> extends Attempts<BoardPaper<Item, Game>> {
  /**
   * Record ids whose opponent move is already on a timer. Without it, opening the final game again
   * during the wait would schedule a second move. It lives in memory only, so after a restart
   * opening the game schedules the move afresh.
   */
  private readonly thinking = new Set<number>();

  protected abstract question(paper: BoardPaper<Item, Game>, num: number): object;
  /** Refuses a move that cannot be played. */
  protected abstract judgeMove(item: Item, cmd: string): boolean;
  /**
   * May also change the attempt, for example its deadline: `onFinalGame` calls `goOn` next, which
   * stores the attempt and sets its timer again.
   */
  protected abstract newGame(attempt: Attempt<BoardPaper<Item, Game>>): Game;
  protected abstract gameRecord(attempt: Attempt<BoardPaper<Item, Game>>, game: Game): object;
  protected abstract isOpponentsTurn(game: Game): boolean;
  /**
   * The text goes straight to `play`, so it must be a move that `play` accepts.
   */
  protected abstract opponentsMove(game: Game): string;
  /** Plays for whoever's turn it is. */
  protected abstract play(attempt: Attempt<BoardPaper<Item, Game>>, game: Game, cmd: string): Turn;

  onQuestion(request: SocketRequest): void {
    const { paper } = this.named(request);
    request.reply(this.question(paper, this.itemNumber(request, paper)));
  }

  /**
   * The `code` is 0 for a right answer and 1 for a wrong one.
   */
  onAnswer(request: SocketRequest): void {
    const { text, isRight, score } = this.takeAnswer(request, (item, cmd) => this.judgeMove(item, cmd));
    request.reply({ submitAnswer: text, code: Number(!isRight), score });
  }

  onFinalGame(request: SocketRequest): void {
    const attempt = this.named(request);
    const { paper } = attempt;
    if (!paper.endsInGame) refuse('本级别没有实战题');
    // An existing game is kept, so the request can be repeated after a reconnection. Once the game
    // is there, `takeAnswer` refuses further answers, and questions left open earn nothing.
    paper.game ??= this.newGame(attempt);
    this.goOn(attempt, paper.game);
    request.reply({ id: String(attempt.recordId), score: this.score(paper), ...this.gameRecord(attempt, paper.game) });
  }

  onMove(request: SocketRequest): void {
    this.inOwnTurn(request, (game, attempt) => this.play(attempt, game, request.params.text('cmd', 100)));
  }

  protected progress({ paper }: Attempt<BoardPaper<Item, Game>>) {
    const { items, endsInGame, game } = paper;
    // The first open question, or the number of questions once all are answered or the game has
    // begun. With nine questions and a game, three answers in order give num 3 of 10, and the
    // started game gives num 9.
    const open = game ? -1 : items.findIndex(({ answer }) => !answer);
    return { num: open < 0 ? items.length : open, total: items.length + Number(endsInGame) };
  }

  /** Of the questions alone. */
  protected score({ items }: BoardPaper<Item, Game>): number {
    return POINTS_A_QUESTION * items.filter(({ answer }) => answer?.isRight).length;
  }

  protected takeAnswer(request: SocketRequest, judge: (item: Item, text: string) => boolean) {
    const attempt = this.named(request);
    const { paper } = attempt;
    if (paper.game) refuse('实战已经开始');
    const num = this.itemNumber(request, paper);
    const item = paper.items[num];
    if (!item || item.answer) refuse('本题已经作答');
    const text = request.params.text('submitAnswer', 100);
    // `judge` may refuse the text. It does so before the assignment, so the question stays open
    // for another try.
    item.answer = { text, isRight: judge(item, text) };
    // With a final game the last answer only saves; the exam then ends through the game or by the
    // deadline.
    if (!paper.endsInGame && paper.items.every(({ answer }) => answer)) this.finish(attempt, RESULT_PAUSE_MS);
    else this.save(attempt);
    return { ...item.answer, item, num, score: this.score(paper) };
  }

  /** A step of the examinee's in the final game, answered with the body that `act` gives. */
  protected inOwnTurn(
    request: SocketRequest,
    act: (game: Game, attempt: Attempt<BoardPaper<Item, Game>>) => { body: object; isOver: boolean },
  ): void {
    const attempt = this.named(request);
    const { game } = attempt.paper;
    if (!game || this.isOpponentsTurn(game)) refuse('还没轮到您走棋');
    // A refusal in `act` leaves here before anything is stored. The reply goes out only after
    // `goOn` has stored the step.
    const { body, isOver } = act(game, attempt);
    this.goOn(attempt, game, isOver);
    request.reply(body);
  }

  private itemNumber({ params }: SocketRequest, { items }: BoardPaper<Item, Game>): number {
    return params.int('num', { min: 0, max: items.length - 1 });
  }

  private goOn(attempt: Attempt<BoardPaper<Item, Game>>, game: Game, isOver = false): void {
    const { recordId, playerId } = attempt;
    if (isOver) this.finish(attempt, RESULT_PAUSE_MS);
    else this.save(attempt);
    if (isOver || !this.isOpponentsTurn(game) || this.thinking.has(recordId)) return;
    this.thinking.add(recordId);
    // The timer keeps the player's id and not the attempt, because the exam may end during the
    // wait. The id leaves `thinking` first, so that `goOn` can schedule again if the opponent is
    // still to move.
    this.clock.after(THINKING_MS, () => {
      this.thinking.delete(recordId);
      this.moveOpponent(playerId);
    });
  }

  private moveOpponent(playerId: string): void {
    // `running` marks an overdue attempt as it reads it, so no move is played after the time is
    // up.
    const attempt = this.running(playerId);
    const game = attempt?.paper.game;
    if (!attempt || !game) return;
    const { body, isOver } = this.play(attempt, game, this.opponentsMove(game));
    this.goOn(attempt, game, isOver);
    const move = { op: GameOp.MOVE, kind: this.kind, groupId: String(attempt.recordId), fromId: OPPONENT_ID, body };
    this.ctx.service(Hub).push(playerId, move);
  }
}

/** Answers the operations that every board game's exam has. */
export function serveBoardExam<Item, Game>(ctx: Context, kind: GameKind, exam: () => BoardExam<Item, Game>): void {
  const hub = ctx.service(Hub);
  ctx.service(ExamKinds).add(kind, exam);
  hub.handle(GameOp.EXAM_QUESTION, (request) => exam().onQuestion(request), [kind]);
  // Despite its name this operation answers a question; the moves of the final game come as
  // `MOVE`.
  hub.handle(GameOp.EXAM_MOVE, (request) => exam().onAnswer(request), [kind]);
  hub.handle(GameOp.EXAM_CREATE_AI, (request) => exam().onFinalGame(request), [kind]);
  hub.handle(GameOp.MOVE, (request) => exam().onMove(request), [kind]);
}

/** `count` different entries, in a random order. */
export function drawn<T>(pool: readonly T[], count = pool.length): T[] {
  // A copy, since `splice` removes what it draws and the caller's pool must stay whole. Asking for
  // more than the pool holds gives the whole pool: five out of two entries yields two.
  const left = [...pool];
  return Array.from({ length: count }).flatMap(() => left.splice(Math.floor(Math.random() * left.length), 1));
}
