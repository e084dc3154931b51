/*
 * Lets the player work on one library problem while the server judges his moves. A tap on the
 * board runs through `answer` to `judge`, which sends the whole line so far and appends the moves
 * that come back. `shownLine` decides what is on the board: the solution, else a trial, else the
 * problem with the moves played. Watches set on loading redraw the board and open or close it for
 * play, so the other methods mostly just change state. `actions` offers different buttons for the
 * same three modes.
 */
import { ChevronLeft, RotateCcw } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { type GameLine, lineUpTo } from '#play/model/line.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { sideOf } from '#play/stones/board.tsx';
import { ServerColor } from '#protocol/game.ts';
import { SolveEnd, type SolveRow } from '#protocol/replies/go-puzzles.ts';
import { GoColor } from '#rules/go/model.ts';
import type { GoPlay } from '#rules/go/replay.ts';
import { readNodes, writeNodes } from '#rules/sgf/plays.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoBoard } from '../../board/board.tsx';
import { UIGoBoard } from '../../board/go-board.ts';
import { lineAfter, readGoLine, withNodes } from '../../line.ts';
import { type Stepper, stepButtons } from '../../review/step-buttons.ts';
import { FGoTry } from '../../review/try.ts';
import { PuzzleLayout, promptOf } from '../layout.tsx';
import css from './solve.module.css';
import { answerButton, offerAnswer, tryButton } from './study.ts';

export interface QuestionData {
  data: SolveRow;
  /** Run on leaving. */
  callBack: () => unknown;
}

const tellOfEnd = (delta: number) => uicenter.createWaitBox(delta < 0 ? '没有上一手了' : '没有下一手了');

/** A problem of the library, answered alone. The server judges each move. */
export class UIGoSolveQuestion extends Screen<QuestionData> {
  /** Both sides' moves of the answer so far. */
  @observable private plays: readonly GoPlay[] = [];
  /**
   * False once the attempt is solved or failed; `reset` opens it again.
   */
  @observable private playStatus = true;
  @observable private isJudging = false;
  /** The answer view. It has no line while the server has sent none. */
  @observable private solution: { line?: GameLine; step: number } | undefined = undefined;
  private readonly goBoard = new UIGoBoard();
  private readonly goTry = new FGoTry(this.goBoard);

  override onLoadCompleted(): void {
    const { goBoard, goTry } = this;
    this.solution = undefined;
    this.reset();
    this.onRelease(() => goTry.clear());
    goBoard.needConfirm = false;
    goBoard.playCall = (x, y, color) => this.answer({ pt: { x, y }, color });
    this.watch(
      () => this.shownLine,
      (line) => goBoard.showLine(line),
    );
    // Moves are taken while the attempt is open, no move is with the server and no solution is on
    // view. Judging closes the board, so a second move can't overtake the first.
    this.watch(
      () => this.playStatus && !this.isJudging && !this.solution,
      (isOpen) => (isOpen ? goBoard.startPlay(this.currentColor) : goBoard.awaitPlay()),
    );
  }

  override onBackPress(): void {
    this.closeAfter(this.data.callBack);
  }

  private get currentColor(): GoColor {
    return this.data.data.color === ServerColor.Black ? GoColor.BLACK : GoColor.WHITE;
  }

  private get problem(): GameLine {
    // The side to move comes from the row's colour and overrides whatever the SGF text gave.
    return { ...readGoLine(this.data.data.subject), turn: sideOf(this.currentColor) };
  }

  private get shownLine(): GameLine {
    const { line, step = 0 } = this.solution ?? {};
    // A solution still without a line falls through to the trial or the moves played, so the board
    // is never left without a position.
    return line ? lineUpTo(line, step) : (this.goTry.line ?? this.plays.reduce(lineAfter, this.problem));
  }

  private reset(): void {
    // The fresh array matters even when `plays` is already empty: `judge` compares identities, so
    // a reply to an earlier attempt is dropped.
    this.plays = [];
    this.playStatus = true;
    this.isJudging = false;
  }

  /**
   * Tells the board at once whether the move is legal. The server's judgement follows later and
   * isn't awaited.
   */
  private answer(play: GoPlay): boolean {
    const isLegal = this.goBoard.canMove(play);
    if (isLegal) void this.judge(play);
    else uicenter.createWaitBox('当前位置无法下棋');
    return isLegal;
  }

  private async judge(play: GoPlay): Promise<void> {
    const before = this.plays;
    const sent = [...before, play];
    // The move is shown before it is judged; `before` is kept so that a failed request can take it
    // back.
    this.plays = sent;
    this.isJudging = true;
    const reply = await this.own(telling(LHttpAPI.reqDoSolve(this.data.data.id, writeNodes(sent))));
    // He has started again meanwhile.
    if (this.plays !== sent) return;
    this.isJudging = false;
    if (!reply.ok) {
      this.plays = before;
      return;
    }
    const { success, next, end } = reply.data;
    // Compared as text, so both the number 1 and the string "1" count as accepted.
    const isAccepted = String(success) === '1';
    if (isAccepted) this.plays = [...sent, ...readNodes(next ?? '')];
    // A rejected move ends the attempt as failed, whatever `end` says, and stays on the board.
    // After an accepted one, an `end` that is neither solved nor failed leaves the attempt open
    // for the next move.
    const outcome = isAccepted ? Number(end) : SolveEnd.failed;
    if (outcome !== SolveEnd.solved && outcome !== SolveEnd.failed) return;
    this.playStatus = false;
    uicenter.createWaitBox(outcome === SolveEnd.solved ? '恭喜你，答对了' : '答错了，再想想吧');
  }

  private async askForSolution(): Promise<void> {
    const reply = await this.busy(telling(LHttpAPI.reqIsAlreadyLookAnswer(this.data.data.id)));
    if (!reply.ok) return;
    // An answer looked at before is shown without asking; otherwise the player must first agree to
    // spend a hint bag.
    if (reply.data?.used) await this.showSolution();
    else offerAnswer(this, { agreed: () => this.buySolution() });
  }

  private buySolution(): Promise<void> {
    // Switches to the answer view before the request, which closes the board for play and changes
    // the buttons while the answer is on its way.
    this.solution = { step: 0 };
    return this.showSolution();
  }

  private async showSolution(): Promise<void> {
    const reply = await this.busy(telling(LHttpAPI.reqSolveAnswer(this.data.data.id)));
    if (!reply.ok) return;
    const { sgf, subject = '', answer } = reply.data?.solve ?? {};
    // A complete SGF text is preferred. Failing that, the answer's nodes are joined to the
    // subject; with neither, the view has no line.
    const text = sgf || (answer && withNodes(subject, answer));
    const line = text ? readGoLine(text) : undefined;
    // Opens at the final move, so the player sees the finished answer and steps back from there.
    this.solution = { line, step: line?.moves.length ?? 0 };
  }

  private solutionStepper(): Stepper {
    const { line, step = 0 } = this.solution ?? {};
    const last = line?.moves.length ?? 0;
    // Stepping stops at move 1, not at the bare problem. With 5 moves the range is 1 to 5, and a
    // step back from 1 gives 0 and the message instead. A line without moves has the range 0 to 0.
    const first = Math.min(1, last);
    const goTo = (to: number) => (this.solution = { line, step: to });
    return {
      transStep(delta) {
        const to = step + delta;
        return line && (to < first || to > last ? tellOfEnd(delta) : goTo(to));
      },
      transFirstStep: () => goTo(first),
      transLastStep: () => goTo(last),
    };
  }

  private tryStepper(): Stepper {
    const { goTry } = this;
    // Holds back the step buttons while the trial is at step 0 on an empty board. With stones on
    // the board, step 0 doesn't block them.
    const onLine = (step: () => unknown) => {
      const isBare = goTry.lastStep === 0 && this.goBoard.board.isEmpty();
      return isBare ? uicenter.createWaitBox('还未开始试下，无法进行此操作') : step();
    };
    return {
      // A falsy result from the trial means it could not step that way, and the player is told he
      // is at the end.
      transStep: (delta) => onLine(() => goTry.transStep(delta) || tellOfEnd(delta)),
      transFirstStep: () => onLine(() => goTry.transFirstStep()),
      transLastStep: () => onLine(() => goTry.transLastStep()),
    };
  }

  private actions(): GameAction[] {
    const { goTry } = this;
    // The solution is checked before the trial, in the same order as in `shownLine`, so the
    // buttons act on the line that is shown. Leaving either view brings back the answering
    // buttons.
    if (this.solution) return stepButtons(this.solutionStepper(), () => (this.solution = undefined));
    if (goTry.tryEnable) return stepButtons(this.tryStepper(), () => goTry.clear());
    return [
      tryButton(() => goTry.startTryGame({ gameId: '', line: this.problem, isProblem: true })),
      { name: 'btn_reset', icon: RotateCcw, label: '重新答题', onTap: () => this.reset() },
      answerButton(() => this.oneAtATime(() => this.askForSolution())),
    ];
  }

  render() {
    const { goBoard } = this;
    const leave = <IconButton name="btn_leave" icon={ChevronLeft} label="返回" onTap={() => this.onBackPress()} />;
    const tellIsOver = () => uicenter.createWaitBox('答题已结束，请重新答题');
    // The cover catches taps on the board after the attempt has ended. It has to give way to a
    // trial, which needs those taps.
    const isCovered = !this.playStatus && !this.goTry.tryEnable;
    return (
      <PuzzleLayout
        board={goBoard}
        picture={
          <>
            <GoBoard board={goBoard} numbers="always" />
            {isCovered && <Tap name="img_cover" class={css.cover} label="答题已结束" onTap={tellIsOver} />}
          </>
        }
        title={this.data.data.title}
        leading={leave}
        task={<span data-name="label_notify">{promptOf(this.currentColor)}</span>}
        actions={this.actions()}
      />
    );
  }
}
