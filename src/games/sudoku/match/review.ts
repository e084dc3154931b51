import { observable } from '#engine/observable.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { FRecordPlay } from '#play/replay/record-play.ts';
import { type RecordFrame, RecordMgr } from '#play/replay/records.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode, type SudokuAnswer } from '#protocol/sudoku-match.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ReviewStepper } from '../board/review-stepper.ts';
import type { CSudoku } from './controller.ts';

/** For the result of a game without a recording. */
const LONGEST_WAIT = 5000;

/** Each report holds the whole list so far, so without a submission the last one counts. */
function submissionOf(frames: readonly RecordFrame[]): SudokuAnswer | undefined {
  const frame =
    frames.find(({ op }) => op.op === GameOp.SUDO_CONFIRM) ??
    frames.findLast(({ op }) => op.op === GameOp.SUDO_UPDATE_INFO);
  return frame && jsonFromResp(GameOp.SUDO_CONFIRM, frame.msg);
}

/** A finished game. One of two players is replayed in time; a speed match is stepped through. */
export class MatchReview {
  /** Set once the recording is here. */
  @observable resultText: string | undefined = undefined;
  readonly recordPlay = new FRecordPlay();
  readonly stepper: ReviewStepper;

  constructor(private readonly game: CSudoku) {
    this.stepper = new ReviewStepper(game.board);
  }

  async startReview(gameId: string): Promise<void> {
    const { game } = this;
    uicenter.createWaitBox('对局已结束，进入复盘录像');
    game.isPlayRecord = true;
    game.sheet.close();
    game.viewCount = undefined;

    const recording = await game.own(RecordMgr.getRecord(game.gameKind, gameId));
    if (!recording.ok) return game.isSelfGame() ? this.showResult(gameId) : game.leaveGameUI();
    game.offers.release();
    const { frames, operations } = recording;
    const bodyAt = (index: number) => {
      const frame = frames.at(index);
      return frame && jsonFromResp(GameOp.GAME, frame.msg);
    };
    const record = bodyAt(0);
    const submission = submissionOf(frames);
    if (!record || (record.md && !submission)) {
      uicenter.createWaitBox('无复盘记录');
      return game.leaveGameUI();
    }

    this.resultText = bodyAt(-1)?.rh ?? '未知';
    game.clock.renderTimer(0);
    game.takeRecord({ ...record, operations: operations.map((list) => (typeof list === 'string' ? list : '')) });
    if (game.matchMode === MatchMode.Speed) this.stepper.setReviewData(record.b ?? '', submission?.operation);
    if (game.isSolo) {
      game.clock.stopTimer();
      game.reqWatch();
    } else {
      this.recordPlay.init(game.clock, frames);
      this.recordPlay.start();
    }
  }

  /** Whoever has missed the end of his own game reads its result, though there is no recording. */
  private async showResult(gameId: string): Promise<void> {
    const { game } = this;
    const leave = () => game.leaveGameUI();
    game.after(LONGEST_WAIT, leave);
    const requestId = CSocket.reqCheckGameEnd(game.gameKind, gameId);
    const answer = await game.own(answerTo(GameOp.CHECK_GAME_END, requestId));
    game.clearTimer(leave);
    const end = answer && jsonFromResp(GameOp.CHECK_GAME_END, answer);
    if (!end) return leave();
    game.isPlayRecord = false;
    game.finish(end);
  }
}
