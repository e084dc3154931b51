/*
 * Builds, asks and marks the gobang exams: three theory questions, four positions and a game
 * against the house. `issue` draws the paper, `onTheory` and `judgeMove` judge the answers, and
 * the game methods wrap the stored game in a `GobangProgress` for the length of one call. `mark`
 * adds up questions and game. The subclasses differ in whom they admit and in what follows a mark:
 * the graded exam goes through a ladder, the mock exam doesn't.
 */
import {
  COMPETITION_RULE_TYPE,
  type DCGoBangExamQuestion,
  type DCGoBangExamSubmit,
  EGoBangExamRank,
  GOBANG_EXAM_RANKS,
  THEORY_QUESTION,
  type TheoryOption,
} from '#protocol/exams.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { GobangExamTip } from '#protocol/replies/exams.ts';
import { decodeCandidates } from '#rules/gobang/gtp.ts';
import { GOBANG_SIZE, GobangColor, GobangRule, type GobangStone } from '#rules/gobang/model.ts';
import { MOST_CANDIDATES } from '#rules/gobang/opening.ts';
import { isOccupied, OCCUPIED, readGobangMove } from '#rules/gobang/play.ts';
import { isPass, playsToSgf } from '#rules/sgf/plays.ts';
import { SGF_HEADER } from '#rules/sgf/writer.ts';
import type { Context } from '../../context.ts';
import { GobangProgress, type State } from '../../game/gobang/progress.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import type { Attempt, Mark } from '../attempts.ts';
import { BoardExam, type BoardPaper, drawn, type Turn } from '../board-exam.ts';
import { Codes } from '../codes.ts';
import { Ladder } from '../ladder.ts';
import { POSITIONS } from './positions.ts';
import { colorToMove, meetsTask, stonesOf, TASK_TEXTS, type Task } from './tasks.ts';
import { THEORY, type TheoryQuestion } from './theory.ts';

const MINUTES = 30;
const THEORY_COUNT = 3;
const MOVE_COUNT = 4;
/**
 * Seven right answers reach this without help from the game. With four right, only a win is
 * enough: 40 + 30.
 */
const PASS_MARK = 70;
const WIN_POINTS = 30;
/** A game that is not won earns a point for every three stones on the board, up to this. */
const MOST_FOR_A_LOSS = 20;
const MOVE_QUESTION = 2;

export type GobangItem =
  | { task: Task; moves: string }
  | { task?: undefined; text: string; options: TheoryOption[]; key: string; diagram?: string };

interface Game extends State {
  rule: GobangRule;
  isWon?: boolean;
}

type Paper = BoardPaper<GobangItem, Game>;

/**
 * A smaller number is a higher level, so ranks up to seven play with fouls and the fixed opening.
 */
const ruleOf = (rank: number) => (rank <= EGoBangExamRank.SEVEN ? GobangRule.competition : GobangRule.public);
const sgfOf = (stones: readonly GobangStone[]) => `${SGF_HEADER}SZ[${GOBANG_SIZE}]${playsToSgf(stones)})`;
/**
 * The wrapper is made anew for each call and then dropped, so whatever has to last must be in
 * `game` itself.
 */
const progressOf = (game: Game) => new GobangProgress(game, game.rule);

export function theoryItem([text, choices, diagram]: TheoryQuestion): GobangItem {
  const contents = choices.split('|');
  const options = drawn(contents).map((content, index) => ({ op: 'ABCD'.charAt(index), content }));
  // The table lists the right choice first, but `drawn` sets a new order. The key is therefore
  // found by its text: if that text lands third, the key is C.
  return { text, options, diagram, key: options.find(({ content }) => content === contents[0])?.op ?? '' };
}

/** Seven questions and a game, in which the examinee keeps black. */
export abstract class GobangExam extends BoardExam<GobangItem, Game> {
  /**
   * Must refuse a player who may not sit this rank; returning means admission. Both `tip` and
   * `issue` rely on it.
   */
  protected abstract admit(playerId: string, rank: number): void;

  tip(playerId: string, rank: number): GobangExamTip {
    this.admit(playerId, rank);
    const num = THEORY_COUNT + MOVE_COUNT;
    const rule = [
      `习题共${num}题，每题10分，提交后不能修改。`,
      `实战执黑对弈，${ruleOf(rank) === GobangRule.competition ? '采用指定开局、五手打点，黑方有禁手' : '无禁手'}；获胜得${WIN_POINTS}分，未胜按手数给分。`,
      `总分达到${PASS_MARK}分通过。考核开始后不能暂停。`,
    ].join('\n');
    return { rank, time: MINUTES, num, rule };
  }

  onTheory(request: SocketRequest): void {
    const { item, num, text, score } = this.takeAnswer(request, (asked, letter) => {
      if (asked.task || !asked.options.some(({ op }) => op === letter)) refuse('没有这个选项');
      return letter === asked.key;
    });
    // An item with a task was refused in the callback above, so the empty answer is there for the
    // type and not for a real case.
    request.reply({ num, submitAnswer: text, answer: item.task ? '' : item.key, score } satisfies DCGoBangExamSubmit);
  }

  onCount(request: SocketRequest): void {
    const hitCount = request.params.int('hitCount', { min: 1, max: MOST_CANDIDATES });
    // The change is made in the callback, so declaring is tied to the examinee's turn. The game
    // can't end by it, hence `isOver: false`.
    this.inOwnTurn(request, (game) => {
      progressOf(game).declare(hitCount);
      return { body: { hitCount }, isOver: false };
    });
  }

  onCandidates(request: SocketRequest): void {
    const points = decodeCandidates(request.params.text('dotPosition'));
    this.inOwnTurn(request, (game) => ({ body: { dotPosition: progressOf(game).offer(points) }, isOver: false }));
  }

  protected issue({ playerId, params }: SocketRequest) {
    const rank = params.oneOf('rank', GOBANG_EXAM_RANKS);
    // Checked again although `tip` did so, because a client can begin without having asked for the
    // tip.
    this.admit(playerId, rank);
    const items = [...drawn(THEORY[rank], THEORY_COUNT).map(theoryItem), ...drawn(POSITIONS[rank] ?? [], MOVE_COUNT)];
    // The deadline is stored as a point in time, not as a remaining span, so a restart of the
    // server doesn't extend it.
    return { rank, deadline: this.clock.now() + MINUTES * 60_000, paper: { items, endsInGame: true } };
  }

  protected mark({ paper }: Attempt<Paper>): Mark {
    const { isWon, plays = [] } = paper.game ?? {};
    // Fifty stones without a win give 16 points, and the cap of 20 is reached at sixty. An attempt
    // that never got to its game has no plays and earns 0 here.
    const score = this.score(paper) + (isWon ? WIN_POINTS : Math.min(MOST_FOR_A_LOSS, Math.floor(plays.length / 3)));
    return { score, passed: score >= PASS_MARK };
  }

  protected question(paper: Paper, num: number): DCGoBangExamQuestion {
    const item = paper.items[num] ?? refuse('题目不存在');
    const { answer } = item;
    // The extra one in `total` is the game, which follows the questions.
    const common = { num, total: paper.items.length + 1, score: this.score(paper), finish: answer ? 1 : 0 };
    if (!item.task) {
      const { text, options, key, diagram } = item;
      const book = diagram ? sgfOf(stonesOf(diagram)) : '';
      // The key leaves the server only with an answer already given. Before that nothing is spread
      // into the reply, so the client can't see it.
      const answered = answer && { choice: answer.text, answer: key };
      return { ...common, type: THEORY_QUESTION, questionName: text, op: JSON.stringify(options), book, ...answered };
    }
    const stones = stonesOf(item.moves);
    // Stays empty until the question is answered; then the examinee's own stone is added to the
    // position for display.
    const played = answer && readGobangMove(answer.text);
    return {
      ...common,
      type: MOVE_QUESTION,
      questionName: `${colorToMove(stones) === GobangColor.BLACK ? '黑' : '白'}先，${TASK_TEXTS[item.task]}`,
      book: sgfOf(stones),
      answerBook: played && sgfOf([...stones, played]),
      ruleType: item.task === 'foul' ? COMPETITION_RULE_TYPE : 1,
    };
  }

  protected judgeMove(item: GobangItem, cmd: string): boolean {
    if (!item.task) refuse('本题是选择题');
    const stones = stonesOf(item.moves);
    const stone = readGobangMove(cmd);
    // An unreadable command has no colour and so fails the first comparison, as does a stone of
    // the side that isn't to move.
    if (stone?.color !== colorToMove(stones) || isPass(stone)) refuse('落子失败');
    if (isOccupied(stones, stone)) refuse(OCCUPIED);
    return meetsTask(item.task, stones, stone.pt);
  }

  protected newGame({ rank }: Attempt<Paper>): Game {
    return { rule: ruleOf(rank), plays: [], count: 0, swapped: false };
  }

  protected gameRecord(_attempt: Attempt<Paper>, game: Game) {
    return progressOf(game).record();
  }

  protected isOpponentsTurn(game: Game): boolean {
    // The examinee keeps black throughout, so white to play means that the house has to move.
    return progressOf(game).turn() === ServerColor.White;
  }

  protected opponentsMove(game: Game): string {
    return progressOf(game).houseMove();
  }

  protected play(_attempt: Attempt<Paper>, game: Game, cmd: string): Turn {
    const verdict = progressOf(game).play(cmd);
    // Without a verdict the game goes on and this is false. It has to be stored in the game,
    // because `mark` reads it later.
    game.isWon = verdict?.winner === ServerColor.Black;
    return { body: { cmd, s: game.plays.length }, isOver: Boolean(verdict) };
  }
}

export class GobangGradedExam extends GobangExam {
  /**
   * The initialiser runs after the base constructor, so `this.ctx` is set by then. The ladder gets
   * at the attempts through a callback, which reads them when it needs them.
   */
  readonly ladder: Ladder = new Ladder(this.ctx, {
    game: GameKind.gobang,
    ranks: GOBANG_EXAM_RANKS,
    waitDays: 0,
    attemptsOf: (playerId) => this.of(playerId),
  });

  constructor(ctx: Context) {
    super(ctx, GameKind.gobang_exam);
  }

  protected admit(playerId: string, rank: number): void {
    this.ladder.admit(playerId, rank);
  }

  protected onMarked(attempt: Attempt<Paper>, mark: Mark): void {
    this.ladder.settle(attempt, mark);
  }
}

/** It costs no try and gives no certificate. */
export class GobangMockExam extends GobangExam {
  constructor(ctx: Context) {
    super(ctx, GameKind.gobang_simulation);
  }

  /**
   * All ranks or none: an invitation or a graded attempt at rank nine opens the whole list.
   */
  permitted(playerId: string): readonly number[] {
    const graded = this.ctx.service(GobangGradedExam).rows(playerId);
    const hasSat = graded.some(({ rank }) => rank === EGoBangExamRank.NINE);
    return hasSat || this.ctx.service(Codes).isInvited(playerId) ? GOBANG_EXAM_RANKS : [];
  }

  protected admit(playerId: string, rank: number): void {
    if (!this.permitted(playerId).includes(rank)) refuse('请先参加10级组考核');
  }

  /**
   * There is no ladder behind the mock exam, so a mark has nothing to settle.
   */
  protected onMarked(): void {}
}
