/*
 * Runs one daily puzzle on the solo board, from opening the sealed answer to showing the result.
 * Loading either shows a saved solution as a review or calls start, which opens the answer,
 * reports a first attempt to the server and begins play and clock. A full grid can be submitted:
 * judge compares it with the solution, and outside practice also hands it in. The puzzle is the
 * shared record of the day, so giving up an attempt through changePuzzle is seen by the screens
 * that list it.
 */
import { Trophy } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { handIn, isHandingIn } from '#modes/puzzles/hand-in.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import type { DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { SOLO_TOOLS } from '../../board/play-panel.tsx';
import { REFRESH_ROW } from '../../game/menu.ts';
import { ClockFace } from '../../game/parts.tsx';
import { openAnswer } from '../answer.ts';
import css from '../puzzles.module.css';
import { OwnSeat, SoloPlay, type SoloScene } from '../solo-play.tsx';
import { changePuzzle, type DailyGameData } from './day.ts';
import { DSudokuDailyTest } from './requests.ts';
import type { DailyResultData } from './result.ts';

const group = uiCreateGroup.sudoku;
/** 99:59:59 */
const LAST_SECOND = 359_999;

/** An attempt at a daily puzzle, a practice on a solved one, or its review. The grid is judged once, when it is full. */
export class UISudokuDailyGame extends SoloPlay<DailyGameData> {
  protected readonly skin = undefined;
  protected readonly tools = SOLO_TOOLS;
  @observable private seconds = 0;
  /**
   * Set by start before the board is played, as judge compares the grid with it.
   */
  private solution = '';

  private get puzzle(): DSudokuDailyQuestion {
    const [difficulty, puzzles] = this.data;
    const puzzle = puzzles[difficulty];
    // openDailyGame has already turned away a difficulty without a puzzle, so this meets only a
    // caller that skipped it.
    if (!puzzle) throw new Error(`the day has no puzzle ${difficulty}`);
    return puzzle;
  }

  private get isPractice(): boolean {
    return this.data[2] === true;
  }

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  override onLoadCompleted(data: DailyGameData): void {
    super.onLoadCompleted(data);
    this.seconds = 0;
    const { subject, answerSequence } = this.puzzle;
    // Practice starts afresh even where a saved solution exists; otherwise a saved one is
    // reviewed.
    if (this.isPractice || !answerSequence) {
      void this.start();
    } else {
      uicenter.createWaitBox('进入每日五题复盘');
      this.showReview(subject, answerSequence);
    }
  }

  /** Asks nothing: only the menu gives the first attempt up. */
  override onBackPress(): void {
    this.onExitClick();
  }

  onExitClick(): void {
    this.close();
    // Takes down what else was opened in the group, such as the ranking or the result.
    uicenter.clearGroup(group);
  }

  /** The answer is opened first, so that a broken one does not use up the first attempt. */
  private async start(): Promise<void> {
    const { puzzle } = this;
    const { answer, questionNo, subject } = puzzle;
    const solution = await openAnswer(this, answer);
    if (!solution) return this.onExitClick();
    this.solution = solution;
    // Practice is not reported to the server. For an attempt, play waits for an ok, and a refusal
    // leaves the screen.
    if (!this.isPractice) {
      const { ok } = await this.busy(DSudokuDailyTest.getStartDailyTest(questionNo, puzzle));
      if (!ok) return this.onExitClick();
      this.control.initMoveTime();
    }
    this.play(subject);
    let ticks = 0;
    // The clock stands still at LAST_SECOND.
    this.every(1000, () => (this.seconds = Math.min(ticks++, LAST_SECOND)));
  }

  private onSubmitClick(): void {
    // A hand-in under way must not be joined by a second one.
    if (isHandingIn(this)) return;
    // The box may outlast this screen, so whether it is still open is checked on confirming, not
    // on asking.
    const rightCallBack = () => this.isOpen && this.oneAtATime(() => this.judge());
    uicenter.createSelectorBox2({ content: '提交答案后将无法更改\n是否提交答案？', rightCallBack });
  }

  private async judge(): Promise<void> {
    calculate.sendApiEvent('ENDGAME', BehaviorArea.sudoku, SudokuPlay.daily);
    // Locked before the grid is read, so what is judged and sent is also what the result shows.
    this.board.canPlay = false;
    const grid = this.board.getBoardNum();
    const isRight = grid === this.solution;
    // Practice is judged here alone and ends without a request.
    if (this.isPractice) return this.showResult({ isWin: isRight, isRestart: true });
    const answerSequence = isRight ? this.moves : '';
    const { puzzle } = this;
    // A wrong attempt is handed in too, but with neither its grid nor its moves.
    const answer = { submitAnswer: isRight ? grid : '', questionNo: puzzle.questionNo, answerSequence };
    const reply = await handIn(this, (isRepeat) => DSudokuDailyTest.submitAnswer(answer, puzzle, isRepeat));
    if (!reply.ok) return;
    // A win needs both the comparison here and the server's word; if either says no, the result is
    // a loss.
    if (!isRight || !reply.data?.answerCorrect) return this.showResult({ isWin: false });
    const { awardNum, timeSpent, rank } = reply.data;
    reloadPlayer();
    this.showResult({ isWin: true, answerSequence, awardNum, timeSpent, rank });
  }

  /**
   * The outcome is spread first, so the fields named after it would win over the same names in it.
   */
  private showResult(outcome: Partial<DailyResultData>): void {
    const { puzzle: gameInfo } = this;
    const [curLevel, gameArr] = this.data;
    const data = {
      ...outcome,
      pgn: gameInfo.subject,
      levelName: gameInfo.questionName,
      submitAnswer: this.board.getBoardNum(),
      gameScene: this,
      gameInfo,
      gameArr,
      curLevel,
    };
    uicenter.show('SudokuDailyGameOver', UILayer.sceneTop, { data, group });
  }

  private onLeaveClick(): void {
    const { puzzle } = this;
    // Nothing is lost by leaving a review, a practice or a puzzle whose first is already 0, so no
    // question is asked.
    if (puzzle.first === 0 || this.isReview || this.isPractice) {
      this.onExitClick();
      return;
    }
    uicenter.createSelectorBox2({
      content: '是否确认离开？\n再次进入将重新答题不计入排行且无法获得羽毛奖励！',
      refuseText: '返回',
      rightCallBack: () => {
        // Announced before the exit, so the listing screens have the new state when they come back
        // into view.
        changePuzzle(puzzle, { first: 0 });
        this.onExitClick();
      },
    });
  }

  private onRankClick(): void {
    const { useTime: day, questionNo } = this.puzzle;
    uicenter.show('SudokuDailyRank', UILayer.sceneTop, { data: { day, questionNo }, group });
  }

  private submitButton() {
    // The button appears once checkWinEnd holds, whether or not the grid is right; that is settled
    // in judge.
    if (this.isReview || !this.board.checkWinEnd()) return null;
    return (
      <Button name="btn_answer" class={css.submit} onTap={() => this.onSubmitClick()}>
        提交答案
      </Button>
    );
  }

  protected scene(): SoloScene {
    const { isReview } = this;
    return {
      title: this.puzzle.questionName,
      notes: isReview ? ['复盘'] : this.isPractice ? ['练习'] : [],
      clock: <Apart draw={() => <ClockFace caption="用时" seconds={this.seconds} />} />,
      below: !isReview && <OwnSeat />,
      buttons: (
        <>
          <Apart draw={() => this.submitButton()} />
          <IconButton name="btn_rank" icon={Trophy} label="排行" captioned onTap={() => this.onRankClick()} />
        </>
      ),
      // The menu's way out asks before giving up a first attempt, unlike onBackPress, which leaves
      // the attempt as it is.
      leave: () => this.onLeaveClick(),
      menuRows: [REFRESH_ROW],
    };
  }
}
