/*
 * The checkers exam: positions in which white must find the right move and, at the two higher
 * levels, a timed game against the computer. `issue` builds the paper, `judgeMove` marks a
 * question and `play` carries both sides' moves in the game. The game is kept as a list of moves,
 * and the board is rebuilt from it whenever it is needed. Time in the game is measured on the
 * attempt's own clock, and the examinee's remaining time is the attempt's deadline itself.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { CHECKERS_EXAM_RANKS, type DCCheckersExamQuestion, ECheckersExamRank, UNANSWERED } from '#protocol/exams.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CheckersExamTip } from '#protocol/replies/exams.ts';
import { CheckersAILevel } from '#rules/checkers/model.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { aiPlay } from '#rules/checkers/search.ts';
import type { Context } from '../../context.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import type { Attempt, Mark } from '../attempts.ts';
import { BoardExam, type BoardPaper, drawn, OPPONENT_ID, POINTS_A_QUESTION, type Turn } from '../board-exam.ts';
import { Ladder } from '../ladder.ts';
import { POSITIONS } from './positions.ts';
import { rightMoves, TASK_TEXTS, type Task } from './tasks.ts';

const MINUTES = 20;
/**
 * Counts the final game as one, so a level with a game has nine questions.
 */
const ITEMS = 10;
const GAME_SECONDS = 600;

/**
 * The examinee wins by lasting `passStep` moves of each side, and loses once `lostNum` of his
 * pieces have been taken.
 */
interface Aim {
  passStep: number;
  lostNum: number;
}

/**
 * At 80 an examinee may miss two of ten questions. At 90 with a game, nine right answers are
 * enough without a win, and a win makes up for one wrong answer.
 */
const LEVELS: Record<ECheckersExamRank, { passMark: number; aim?: Aim }> = {
  [ECheckersExamRank.FIFTEEN]: { passMark: 80 },
  [ECheckersExamRank.FOURTEEN]: { passMark: 80 },
  [ECheckersExamRank.THIRTEEN]: { passMark: 90, aim: { passStep: 10, lostNum: 5 } },
  [ECheckersExamRank.TWELVE]: { passMark: 90, aim: { passStep: 15, lostNum: 7 } },
};

export interface CheckersItem {
  task: Task;
  fen: string;
}

/** The examinee has white. His clock is the attempt's deadline, which is put off while the opponent thinks. */
interface Game extends Aim {
  /**
   * Both sides' moves in turn, white's first, so the length also tells whose turn it is.
   */
  moves: string[];
  /**
   * A reading of `timeIn`, not of the wall clock, so sleep and restarts are not charged to either
   * side.
   */
  lastMoveAt: number;
  /**
   * For display only: reaching 0 does not end the game.
   */
  opponentMs: number;
  isWon?: boolean;
}

type Paper = BoardPaper<CheckersItem, Game>;

const levelOf = (rank: ECheckersExamRank) => LEVELS[rank];
const seconds = (ms: number) => Math.floor(ms / 1000);

export class CheckersExam extends BoardExam<CheckersItem, Game> {
  readonly ladder: Ladder = new Ladder(this.ctx, {
    game: GameKind.checkers,
    ranks: CHECKERS_EXAM_RANKS,
    waitDays: 7,
    attemptsOf: (playerId) => this.of(playerId),
  });

  constructor(ctx: Context) {
    super(ctx, GameKind.checkers_exam);
  }

  tip(playerId: string, rank: number): CheckersExamTip {
    this.ladder.admit(playerId, rank);
    const { passMark, aim } = levelOf(rank);
    const rule = [
      `共${ITEMS}题，每题${POINTS_A_QUESTION}分，均由白方走一步棋，走出后不能修改。`,
      ...(aim ? [`最后一题为人机对弈，另计局时${GAME_SECONDS / 60}分钟。`] : []),
      `总分达到${passMark}分通过。考核开始后不能暂停。`,
    ].join('\n');
    return { rank, examineTime: MINUTES, rule };
  }

  override onMove(request: SocketRequest): void {
    const { game } = this.named(request).paper;
    // `s` is the number of the move about to be played: after four moves it must be 5. A page that
    // has missed a move is told so here, before its move is tried on the wrong position.
    if (game && request.params.int('s') !== game.moves.length + 1) refuse('棋局已更新', GameRespCode.OUT_OF_STEP);
    super.onMove(request);
  }

  protected issue({ playerId, params }: SocketRequest) {
    const rank = params.oneOf('rank', CHECKERS_EXAM_RANKS);
    this.ladder.admit(playerId, rank);
    const endsInGame = Boolean(levelOf(rank).aim);
    // A level's first position offers two capture paths, and is in every paper.
    const positions = POSITIONS[rank] ?? [];
    // The inner draw takes nine of the other positions, or eight when a game follows. The outer
    // one shuffles, so that the fixed position can turn up anywhere.
    const items = drawn([...positions.slice(0, 1), ...drawn(positions.slice(1), ITEMS - 1 - Number(endsInGame))]);
    // `begin` has just read the same clock for `createTime`, where the exam's own clock starts, so
    // the deadline fits that clock too.
    return { rank, deadline: this.clock.now() + MINUTES * 60_000, paper: { items, endsInGame } };
  }

  protected override progress(attempt: Attempt<Paper>) {
    return { ...super.progress(attempt), aiStatus: Number(attempt.paper.endsInGame) };
  }

  protected mark({ paper, rank }: Attempt<Paper>): Mark {
    // A won game is worth as much as one question; a lost or unfinished one adds nothing.
    const score = this.score(paper) + (paper.game?.isWon ? POINTS_A_QUESTION : 0);
    return { score, passed: score >= levelOf(rank).passMark };
  }

  protected onMarked(attempt: Attempt<Paper>, mark: Mark): void {
    this.ladder.settle(attempt, mark);
  }

  protected question(paper: Paper, num: number): DCCheckersExamQuestion {
    const { task, fen, answer } = paper.items[num] ?? refuse('题目不存在');
    return {
      num,
      nums: ITEMS,
      titleName: TASK_TEXTS[task],
      score: this.score(paper),
      code: answer ? Number(!answer.isRight) : UNANSWERED,
      book: `[FEN "${fen}"]`,
      answerBook: answer && ` 1. ${answer.text}`,
    };
  }

  protected judgeMove({ task, fen }: CheckersItem, cmd: string): boolean {
    const offered = new FCheckersPlayControl({ fen, isExam: true }).getMoves();
    // A move that the rules do not offer is refused and leaves the question open. A legal but
    // wrong move uses up the only answer.
    if (!offered.some((move) => move.cmd === cmd)) refuse('非法走棋');
    return rightMoves(task, fen).some((move) => move.cmd === cmd);
  }

  protected newGame(attempt: Attempt<Paper>): Game {
    const aim = levelOf(attempt.rank).aim ?? refuse('本级别没有实战题');
    const now = this.timeIn(attempt);
    // Replaces the time for the questions instead of adding to it. Opened after 12 of the 20
    // minutes, the game sets the deadline at minute 22.
    attempt.deadline = now + GAME_SECONDS * 1000;
    return { ...aim, moves: [], lastMoveAt: now, opponentMs: GAME_SECONDS * 1000 };
  }

  protected gameRecord(attempt: Attempt<Paper>, { moves, passStep, lostNum, opponentMs }: Game) {
    const examineTime = this.timeLeft(attempt);
    const pp = [
      { id: attempt.playerId, c: ServerColor.White, t: seconds(examineTime) },
      { id: OPPONENT_ID, c: ServerColor.Black, t: seconds(opponentMs) },
    ];
    return { b: new FCheckersPlayControl({}, moves).getPgnStr(), pp, passStep, lostNum, examineTime };
  }

  protected isOpponentsTurn({ moves }: Game): boolean {
    return moves.length % 2 === 1;
  }

  protected opponentsMove({ moves }: Game): string {
    return aiPlay(new FCheckersPlayControl({}, moves).game, CheckersAILevel.Level_Simple);
  }

  protected play(attempt: Attempt<Paper>, game: Game, cmd: string): Turn {
    const control = new FCheckersPlayControl({}, game.moves);
    const offered = control.getMoves();
    // Checked before the clock or the move list changes, so a refused move leaves the game as it
    // was. If the first offered move captures, the message explains that capturing is compulsory.
    if (!offered.some((move) => move.cmd === cmd)) refuse(offered[0]?.captured ? '有吃必吃，有多吃多' : '非法走棋');
    // Must come before the move is pushed: `passClock` tells the mover from the number of moves
    // and would otherwise charge the other side.
    const t = this.passClock(attempt, game);
    control.addMove(cmd);
    game.moves.push(cmd);

    // Odd plies are black's, so what they captured is what the examinee has lost.
    const lost = control.moveHistory.flatMap(({ capturedpieces }, ply) => (ply % 2 ? capturedpieces : [])).length;
    const result = control.checkover();
    const isLost = lost >= game.lostNum || result === '0-1';
    // Losing goes first when both limits are reached together. Any other result, a draw included,
    // counts as won. The list holds both sides' moves, so a `passStep` of 10 is met at 20 entries,
    // after black's tenth move.
    game.isWon = !isLost && (Boolean(result) || game.moves.length >= 2 * game.passStep);
    return { body: { cmd, t }, isOver: isLost || game.isWon };
  }

  /** Gives the mover's seconds left. */
  private passClock(attempt: Attempt<Paper>, game: Game): number {
    const spent = this.timeIn(attempt) - game.lastMoveAt;
    game.lastMoveAt += spent;
    if (!this.isOpponentsTurn(game)) return seconds(this.timeLeft(attempt));
    // Gives the examinee back the time that the opponent used. A reply after 600 ms puts the
    // deadline off by 600 ms and takes the opponent from 600 seconds to 599.4, sent as 599. The
    // new deadline is stored when `goOn` saves the attempt.
    attempt.deadline += spent;
    game.opponentMs = Math.max(0, game.opponentMs - spent);
    return seconds(game.opponentMs);
  }
}
