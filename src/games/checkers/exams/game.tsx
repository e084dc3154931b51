/*
 * Draws the play screen of the draughts exam, both its questions and the final game against the
 * computer. `CCheckersExam` talks to the server and calls back into this screen, which turns the
 * calls into board positions, clocks and locks on input. A tap leaves through `play`, but the line
 * grows only in `queueMove`, once the attempt reports a move. `line` changes when a slide starts
 * and `settled` follows when it ends, so turn, round and piece counts keep pace with the drawing.
 */
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { formatSeconds } from '#core/time/time.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import {
  type ExamGameData,
  ExamHeader,
  ExamSeat,
  QuestionLine,
  UIBoardExamGame,
} from '#modes/exams/attempt/play-screen.tsx';
import type { GameLine } from '#play/model/line.ts';
import { GameLayout } from '#play/screen/layout.tsx';
import { Loudspeaker, VoiceEffectScript } from '#play/voice-effect.tsx';
import type { CheckersFinalGame, DCCheckersExamEnd, ExamGameMove } from '#protocol/exams.ts';
import { otherColor, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CK_COLOR, ck_color_of_piece } from '#rules/checkers/model.ts';
import { AnimationMgr } from '#ui/anim/queue.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LineBoard, RouteChoice } from '../board/line-board.tsx';
import { MovePicker } from '../board/move-picker.ts';
import { LEG_MS } from '../board/play-board.ts';
import { controlOf, lineOf, readLine } from '../line.ts';
import { CCheckersExam } from './attempt.ts';
import css from './exams.module.css';

const { White, Black } = ServerColor;

/**
 * Reads the live countdown while this side is to move, and the last stored seconds otherwise. 498
 * seconds read 08:18.
 */
function GameClock({ running, seconds }: { running: Countdown | false; seconds: number }) {
  return (
    <span class={css.clock} data-name="label_clock" data-running={Boolean(running)}>
      局时{formatSeconds(running ? running.secondsLeft : seconds)}
    </span>
  );
}

/**
 * Counts by colour, whatever the kind of piece. Black is simply the rest: 20 pieces with 12 white
 * ones give 8.
 */
function menCount(line: GameLine): string {
  const pieces = controlOf(line).game.getPieces();
  const white = pieces.filter(({ piece }) => ck_color_of_piece(piece) === CK_COLOR.WHITE).length;
  return `当前兵数 ｜ 白方:${white} — 黑方:${pieces.length - white}`;
}

export class UICheckersExamGame extends UIBoardExamGame<ExamGameData, CCheckersExam> {
  private readonly picker = new MovePicker();
  private readonly voice = new VoiceEffectScript(this);
  private readonly clock = new Countdown(this, wallTime);
  /** What the board shows, and what the turn, the round and the counts go by: they wait until a move has been drawn. */
  @observable private line = readLine('');
  /**
   * Starts from `line`, so it has to stay declared below it: fields are initialised in order.
   */
  @observable private settled = this.line;
  @observable private canPlay = false;
  /** A move has been sent, and its result is not yet drawn. */
  @observable private isMoving = false;
  @observable private ownColor = White;
  /**
   * Seconds left for each colour as last reported by the server. The running side's live value is
   * in `clock` instead.
   */
  @observable private seconds = { [White]: 0, [Black]: 0 };

  protected newAttempt(): CCheckersExam {
    this.showLine(readLine(''), White);
    return new CCheckersExam(this);
  }

  /**
   * `showLine` clears `canPlay` through `leaveItem`, so the lock is opened only afterwards. An
   * answered question gets its answer appended to the record, stays locked and moves on by itself.
   */
  initUIFromData(): void {
    const { exam } = this;
    if (!exam?.data) return;
    const { book, answerBook = '' } = exam.data;
    const isAnswered = exam.isAnswered(exam.data);
    this.showLine(readLine(isAnswered ? book + answerBook : book, { isExam: true }), White);
    this.canPlay = !isAnswered;
    if (isAnswered) this.moveOnSoon();
    this.speak();
  }

  /**
   * A question takes one answer. `settle` releases `isMoving` after the slide, but `canPlay` stays
   * false until the next question is shown.
   */
  movePieceFromCmd(cmd: string): void {
    this.canPlay = false;
    this.queueMove(cmd, () => {});
  }

  /**
   * A refused move is never drawn, so no `settle` will come to release the lock that `play` has
   * set.
   */
  onMoveRefused(): void {
    this.isMoving = false;
  }

  /**
   * The other player is whoever is not the examinee. Without an entry for the examinee, the colour
   * falls back to Black and the first entry counts as the other. Both times must be stored before
   * `takeTurn`, which starts the clock from them.
   */
  initAiGame({ b = '', pp }: CheckersFinalGame): void {
    const own = pp.find(({ id }) => id === DUser.playerId);
    const other = pp.find((player) => player !== own);
    const color = own?.c === White ? White : Black;
    this.showLine(readLine(b), color);
    this.setSeconds(color, own?.t);
    this.setSeconds(otherColor(color), other?.t);
    this.takeTurn();
    this.speak();
  }

  /**
   * `t` is the mover's remaining time and is stored at once. The turn and the clock change only
   * when the slide is over, because `takeTurn` reads `settled`.
   */
  moveAiPieceFromCmd({ cmd, t }: ExamGameMove, moverId: string | undefined): void {
    this.setSeconds(moverId === DUser.playerId ? this.ownColor : otherColor(this.ownColor), t);
    this.queueMove(cmd, () => this.takeTurn());
  }

  refreshHall(): void {
    stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
  }

  showEnd(result: DCCheckersExamEnd): void {
    this.leaveItem();
    uicenter.show('CheckersExamOver', UILayer.sceneTop, { data: result, group: uiCreateGroup.checkers });
  }

  /**
   * Stops whatever belongs to the item on show. A slide whose timer has been cleared never reaches
   * `settle`, so both locks are reset here by hand.
   */
  protected override leaveItem(): void {
    super.leaveItem();
    AnimationMgr.endAnimations();
    this.clock.stopTimer();
    this.canPlay = false;
    this.isMoving = false;
  }

  /**
   * Leaves the old item first, so that a queued slide cannot add its move to the new line. `line`
   * and `settled` are set together because nothing is left to draw.
   */
  private showLine(line: GameLine, ownColor: ServerColor): void {
    this.leaveItem();
    this.line = line;
    this.settled = line;
    this.ownColor = ownColor;
  }

  private queueMove(cmd: string, onDrawn: () => void): void {
    // `settled` must be updated before `onDrawn`, since `takeTurn` reads the turn from it. The
    // queue is released last, so the next slide finds this one complete.
    const settle = () => {
      this.settled = this.line;
      this.isMoving = false;
      onDrawn();
      AnimationMgr.animationOver();
    };
    // Reads `line` when the slide starts, not when it is queued, so two moves that arrive together
    // build on one another.
    const slide = () => {
      const control = controlOf(this.line);
      // A capture over two legs holds the queue for 2 × `LEG_MS`. A move that yields no road still
      // counts as one leg, so `settle` comes in any case.
      const legs = control.addMove(cmd)?.road.length || 1;
      this.line = lineOf(control);
      this.after(legs * LEG_MS, settle);
    };
    AnimationMgr.addAnimation(slide, () => this.clearTimer(settle));
  }

  private setSeconds(color: ServerColor, seconds: number | undefined): void {
    // Assigns a new object instead of writing into the old one, as it is the field that is
    // observed. A missing time keeps the last known value.
    if (seconds !== undefined) this.seconds = { ...this.seconds, [color]: seconds };
  }

  /**
   * One countdown serves both sides: it restarts from the stored seconds of whoever is to move,
   * and input opens only if that is the examinee.
   */
  private takeTurn(): void {
    const { turn } = this.settled;
    this.canPlay = turn === this.ownColor;
    this.clock.start(this.seconds[turn]);
  }

  /**
   * Sets the lock before sending, so a second tap in the same moment is turned away. In the final
   * game the attempt's answer decides whether the lock stays. Moves are numbered from one: with
   * two on the line, the next goes out as 3.
   */
  private play(cmd: string): boolean {
    const { exam } = this;
    if (!exam || this.isMoving) return false;
    this.isMoving = true;
    if (exam.aiGameData) this.isMoving = exam.reqExamAiMove(cmd, this.line.moves.length + 1);
    else exam.reqExamMove(cmd);
    return this.isMoving;
  }

  /** The aim of the final game, or the question. */
  private get task(): string | undefined {
    const game = this.exam?.aiGameData;
    return game ? `在${game.passStep}回合内丢兵少于${game.lostNum}即为胜` : this.exam?.data?.titleName;
  }

  private speak(): void {
    if (this.task) void this.voice.playVoice(this.task);
  }

  private taskLine() {
    return (
      <QuestionLine>
        <Tap name="box_title" class={css.task} onTap={() => this.speak()}>
          <span class={css.speaker}>
            <Loudspeaker of={this.voice} />
          </span>
          {this.task}
        </Tap>
      </QuestionLine>
    );
  }

  private gameClock(color: ServerColor) {
    return <GameClock running={this.settled.turn === color && this.clock} seconds={this.seconds[color]} />;
  }

  /**
   * The final game takes the place of the last question, so with a total of 5 it reads 5/5. A
   * question's `num` counts from zero and is raised by one. Two moves make a round, so three still
   * show 1. The score comes from the result if there is one, then the game, then the question.
   */
  private header() {
    const { exam } = this;
    const game = exam?.aiGameData;
    const question = exam?.data;
    const title = game ? `第${exam.total}/${exam.total}题` : question ? `第${question.num + 1}/${question.nums}题` : '';
    const round = game && <span data-name="label_round">回合：{Math.floor(this.settled.moves.length / 2)}</span>;
    const score = (exam?.result ?? game ?? question)?.score ?? 0;
    return <ExamHeader title={title} score={score} countdown={exam?.countdown} note={round} />;
  }

  render() {
    const { line, ownColor, picker } = this;
    const isAi = Boolean(this.exam?.aiGameData);
    const level = `${this.data.rank}级`;
    // `canPlay` says whether a move is due, `isMoving` whether one is already under way; the board
    // takes input only when both allow it.
    const canMove = this.canPlay && !this.isMoving;
    const computer = (
      <ExamSeat name="box_other" nickName="国际跳棋智能AI" level={level} isWhite={ownColor !== White}>
        {this.gameClock(otherColor(ownColor))}
      </ExamSeat>
    );
    const nickName = isAi ? `${DUser.nickName} [${level}]` : DUser.nickName;
    const player = (
      <ExamSeat
        name="box_self"
        nickName={nickName}
        avatar={DUser.avatar}
        level={`${level}考生`}
        isWhite={ownColor === White}
      >
        {isAi && this.gameClock(ownColor)}
      </ExamSeat>
    );
    const count = isAi && (
      <Text name="label_count" tone="gold">
        {menCount(this.settled)}
      </Text>
    );
    return (
      <GameLayout
        kind={GameKind.checkers}
        header={this.header()}
        top={isAi ? computer : this.task && this.taskLine()}
        bottom={player}
        boardAspect={1}
        board={<LineBoard picker={picker} view={{ line, bottom: ownColor, canMove, play: (cmd) => this.play(cmd) }} />}
        canMove={canMove}
        keys={isAi && this.taskLine()}
        bar={count}
      >
        <RouteChoice picker={picker} />
      </GameLayout>
    );
  }
}
