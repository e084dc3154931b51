/*
 * Runs the board on which sudoku exams are sat, and on which a finished mock exam is reviewed. On
 * load it either creates a CSudoExam, which drives everything through the server, or shows saved
 * records from the screen's data. In an exam, initUIFromData rebuilds the board for the current
 * question, quick clicks report moves at once, and reportChanges sends what is left when the exam
 * asks for it. The field reported ties these together: it holds the move text last sent or
 * restored, and a difference from the current moves means something is unsent.
 */
import { Dispatcher, EXAM_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { switches } from '#core/storage/switches.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { formatSeconds } from '#core/time/time.ts';
import type { Countdown } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { HandingIn } from '#modes/exams/attempt/play-screen.tsx';
import { EXAM_RUNNING, type ExamResult } from '#protocol/exams.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { digitsOf, type Grid, gridOf, pointAt, variantGrid } from '#rules/sudoku/grid.ts';
import { type Placement, readMove, splitMoves, writeMove } from '#rules/sudoku/notation.ts';
import { Button } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Hold, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UICellItem } from '../../board/cell.ts';
import { SOLO_TOOLS } from '../../board/play-panel.tsx';
import { PuzzleMarks } from '../../board/puzzle-marks.ts';
import { TimeBox } from '../../game/parts.tsx';
import { SoloPlay, type SoloScene } from '../../puzzles/solo-play.tsx';
import css from '../exams.module.css';
import { CSudoExam } from './attempt.ts';
import { EXAM_NAMES, ExamType, type SudoExamGameData } from './opening.ts';

const group = uiCreateGroup.sudoku;

/** A reviewed question names no grid, so the length of its text has to tell. */
const GRIDS_BY_LENGTH: Partial<Record<number, Grid>> = {
  16: gridOf(EGong.Four),
  36: gridOf(EGong.Six),
  162: variantGrid(ESpecialMode.NineConjoined),
};

/**
 * Each kind of exam has its own hall, and the mock and level halls listen on another bus than the
 * graded one.
 */
const REFRESH_HALL: Record<ExamType, () => unknown> = {
  [ExamType.mock]: () => Dispatcher.dispatch(EXAM_EVENT.SIMULATION_LIST_REFRESH),
  [ExamType.graded]: () => stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH),
  [ExamType.level]: () => Dispatcher.dispatch(UI_EVENT.REFRESH_SUDO_EXAM_LEVEL_HALL),
};

/** A fill for each digit that a saved answer adds to the puzzle. */
function savedMoves(grid: Grid, subject: string, book: string): string {
  const givens = digitsOf(grid, subject);
  // Cells that the puzzle gives are skipped. If the puzzle has a 5 in cell 0 and the saved answer
  // reads 5 there and 3 in cell 1, only the fill of 3 in cell 1 is written.
  return digitsOf(grid, book)
    .flatMap((digit, cell) =>
      digit && !givens[cell] ? writeMove({ old: 0, digit, ...pointAt(grid, cell), kind: 'N' }) : [],
    )
    .join();
}

function ReadyPanel({ countdown }: { countdown: Countdown }) {
  return (
    <div class={css.ready} role="timer" data-name="box_ready">
      <Text size="xl">距离考级开始还有</Text>
      <b>{formatSeconds(countdown.secondsLeft)}</b>
      <Text>请留在考场，时间一到自动发题</Text>
    </div>
  );
}

/** Where a sudoku exam of any kind is sat, and a mock exam reviewed. A graded or level exam cannot be left. */
export class UISudoExamGame extends SoloPlay<SudoExamGameData> {
  protected readonly skin = 'style1';
  protected readonly tools = SOLO_TOOLS;
  /** None in a review. */
  @observable private exam: CSudoExam | undefined = undefined;
  /**
   * The index into answerSequence of the question under review, counted from 0.
   */
  @observable private reviewed = 0;
  /**
   * The seconds in the time box. Only followClock changes them.
   */
  @observable private timeShown = 0;
  /** The moves that the server knows of. The grid does not tell: a cell that wavers between digits looks empty in it. */
  private reported = '';
  private marks = new PuzzleMarks(this.board);

  /**
   * The exam is created and its clock followed before any request goes out, so the replies find
   * both in place. isRestart means a review here, which has no exam; isReload joins an attempt
   * that already exists.
   */
  override onLoadCompleted(data: SudoExamGameData): void {
    super.onLoadCompleted(data);
    this.watch(() => switches.sudoku.isNum, this.restartInput);
    this.marks = new PuzzleMarks(this.board);
    const exam = data.isRestart ? undefined : new CSudoExam(this);
    this.exam = exam;
    if (exam) this.followClock(exam);
    // Releases the exam together with the screen; a review has none to release.
    this.onRelease(() => exam?.onDisable());
    if (!exam) this.review(0);
    else if (data.isReload) exam.reqExamReconnection();
    else exam.reqStartExamine(data.rank || data.levelRank || 0);
  }

  override onDisable(): void {
    super.onDisable();
    // A duel that was played meanwhile is in the same group, and keeps its result.
    if (uicenter.checkShowUI('SudokuGame')) uicenter.closeIfOpen('SudoExamOver', 'SudokuSetting');
    else uicenter.clearGroup(group);
  }

  /**
   * The screen holds the player as a game only while an exam has no result yet. A review, or an
   * exam that has ended, holds nothing.
   */
  override get hold(): Hold {
    return this.exam && !this.exam.result ? Hold.game : Hold.none;
  }

  /**
   * Left empty so that the back key does nothing; leaving goes through onLeaveClick.
   */
  override onBackPress(): void {}

  /** In an exam another layout of the pad drops the selection too, as every other setting does. */
  private restartInput(): void {
    this.board.input.reset();
    this.board.setConfig();
  }

  /** The clock moves at the ticks only: it begins with 00:00, and a reconnection does not blank it. */
  private followClock(exam: CSudoExam): void {
    this.timeShown = 0;
    const showTick = (seconds: number) => {
      const { state, examineTime = 0 } = exam.examData ?? {};
      // The full time itself is never shown. With an examineTime of 1800000, 1800 seconds is
      // skipped and the first value on show is 1799. Ticks outside a running exam, such as the
      // wait for a level exam, are ignored too.
      if (state === EXAM_RUNNING && seconds < Math.floor(examineTime / 1000)) this.timeShown = seconds;
    };
    this.watch(() => exam.countdown.secondsLeft, showTick);
  }

  getBoardData(): SudoExamGameData {
    return this.data;
  }

  /**
   * The order matters. The saved answer can be replayed only once play has set up the grid, since
   * savedMoves reads it. The moves are noted as reported last, so that the replay is not taken for
   * new input and sent back.
   */
  initUIFromData(): void {
    if (!this.exam?.data) return;
    const { subject, book, gong, specialMode } = this.exam.data;
    // Kept across play so that the player's input tool survives a change of question.
    const tool = this.board.input.touchType;
    this.marks.turnTo(subject);
    this.play(subject, gong, specialMode);
    this.board.input.touchType = tool;
    if (book) this.control.showMoveStr(savedMoves(this.board.grid, subject, book));
    this.marks.show();
    this.reported = this.moves;
  }

  reportChanges(): void {
    // An empty move list has no last move, and then nothing is reported.
    const last = readMove(this.control.totalMoveList.at(-1) ?? '');
    if (last && this.moves !== this.reported) this.report(last);
  }

  refreshHall(): void {
    REFRESH_HALL[this.data.type]();
  }

  showEnd({ adopt, rank }: ExamResult): void {
    const { type } = this.data;
    this.board.canPlay = false;
    // A question such as the one before submitting may still be open when the result arrives, so
    // it is closed first.
    uicenter.closeIfOpen('UICommonSelectorBox');
    uicenter.show('SudoExamOver', UILayer.dialog, { data: { result: adopt, type, rank }, group });
  }

  protected override onQuickClick(cell: UICellItem): void {
    super.onQuickClick(cell);
    // Sent at once, unlike other changes, which wait for reportChanges.
    this.report({ ...cell.cellPoint, digit: cell.number });
  }

  private report({ x, y, digit }: Placement): void {
    // Noted before sending, so that a following reportChanges finds no difference and does not
    // send the same moves twice.
    this.reported = this.moves;
    this.exam?.reqExamMove(x, y, digit, this.reported, this.board.getBoardNum());
  }

  private review(index: number): void {
    const { subject = '', operation = '' } = this.data.answerSequence?.[index] ?? {};
    // A text of 36 characters gives the grid of Six. A length that is not in the table, such as
    // 81, takes the default of gridOf.
    const { gong, mode } = GRIDS_BY_LENGTH[subject.length] ?? gridOf();
    this.reviewed = index;
    this.showReview(subject, splitMoves(operation), gong, mode);
  }

  /** The question on show, counted from 0. */
  private get place(): { title: string; num: number; total: number } | undefined {
    // Numbers in the heading count from 1: num 0 of 5 questions reads 第1/5题. Exam questions are
    // therefore raised by one, while a reviewed record brings its own questionNo.
    const heading = (name: string, number: number, total: number) => `${name}（第${number}/${total}题）`;
    if (this.exam) {
      const { data } = this.exam;
      return data && { title: heading(data.questionName, data.num + 1, data.total), num: data.num, total: data.total };
    }
    const { answerSequence: records = [] } = this.data;
    const [record, total] = [records[this.reviewed], records.length];
    return record && { title: heading(record.questionName, record.questionNo, total), num: this.reviewed, total };
  }

  private turn(step: number): void {
    // A review moves through the local records and asks the server nothing. The paging buttons
    // keep the index in range.
    if (!this.exam) this.review(this.reviewed + step);
    else if (this.exam.data) this.exam.reqQuestion(step);
    else uicenter.createWaitBox('数据获取失败请刷新后重试');
  }

  private askToSubmit(content: string): void {
    const { exam } = this;
    // The screen may have closed before the answer is given, and then nothing is submitted.
    uicenter.createSelectorBox2({ content, rightCallBack: () => this.isOpen && exam?.reqSubmit() });
  }

  /** Before the server has answered there is nothing to hand in. */
  private onLeaveClick(): void {
    if (this.exam?.examData) this.askToSubmit('是否确认离开？\n离开将提交当前答案。');
    else if (this.exam) this.exam.abandon();
    else this.close();
  }

  private pagingButtons() {
    const { place, isReview } = this;
    // With num 4 of 5 questions, 5 >= 5 makes it the last, and the submit button takes the place
    // of the next one. Without a question, an exam still offers the next button, whose tap asks
    // the player to refresh, while a review shows no buttons at all.
    const isLast = place ? place.num + 1 >= place.total : isReview;
    return (
      <>
        {place && place.num > 0 && (
          <Button name="btn_previous" class={css.paging} variant="light" onTap={() => this.turn(-1)}>
            上一题
          </Button>
        )}
        {!isLast && (
          <Button name="btn_next" class={css.paging} variant="gold" onTap={() => this.turn(1)}>
            下一题
          </Button>
        )}
        {isLast && !isReview && (
          <Button name="btn_submit" class={css.paging} onTap={() => this.askToSubmit('是否确认提交？')}>
            提交
          </Button>
        )}
      </>
    );
  }

  protected scene(): SoloScene {
    const { exam, isReview } = this;
    const { gong, specialMode = ESpecialMode.Normal } = exam?.data ?? {};
    // While a level exam waits, the countdown covers the board and the paging buttons are gone;
    // while an exam is being handed in, HandingIn is the cover. Only a review or a mock exam gets
    // a leave action.
    return {
      title: EXAM_NAMES[this.data.type],
      above: (
        <h2 class={css.question} data-name="label_question">
          {this.place?.title}
        </h2>
      ),
      notes: gong === EGong.Special ? [ComSystemFun.getSpecialModeCn(specialMode)] : [],
      clock: <Apart draw={() => <TimeBox clock={{ secondsLeft: this.timeShown }} />} />,
      cover: exam?.isWaiting ? <ReadyPanel countdown={exam.countdown} /> : exam?.isHandingIn && <HandingIn />,
      buttons: !exam?.isWaiting && this.pagingButtons(),
      leave: isReview || this.data.type === ExamType.mock ? () => this.onLeaveClick() : undefined,
      menuRows: [],
    };
  }
}
