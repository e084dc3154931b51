import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp, isMessageOp } from '#protocol/operations.ts';
import { AnimationMgr } from '#ui/anim/queue.ts';
import type { RecordFrame } from './records.ts';

const TICK_MS = 100;

/** The game clock of the screen on which the replay runs. Times are seconds since the game began. */
export interface ReplayClock {
  setTimer?(elapsed: number): void;
  stopTimer?(): void;
  refreshTime?(elapsed: number): void;
}

/**
 * Replays a recorded game by raising its messages as socket events, so that the game's own controller shows it.
 * The screen draws its controls from `playing`, `curTime` and `maxTime`.
 */
export class FRecordPlay extends Owner {
  @observable playing = false;
  /** Milliseconds since the first frame. */
  @observable curTime = 0;
  @observable private msgData: readonly RecordFrame[] = [];
  /** Keeps later GAME frames, and shows the frame jumped to without its effects. */
  protected readonly stepwise: boolean = false;
  /** The last frame delivered. */
  private curMsgIndex = -1;
  private gameUI: ReplayClock = {};

  get maxTime(): number {
    return this.timeOf(this.lastIndex);
  }

  init(gameUI: ReplayClock, frames: readonly RecordFrame[]): void {
    this.stop();
    const isGame = ({ op }: RecordFrame) => op.op === GameOp.GAME;
    const firstGame = frames.find(isGame);
    this.msgData = frames.filter((frame) => this.stepwise || !isGame(frame) || frame === firstGame);
    this.gameUI = gameUI;
    this.rewind();
  }

  start(): void {
    this.release();
    this.playing = true;
    this.every(TICK_MS, this.tick);
  }

  stop(): void {
    this.release();
    this.playing = false;
  }

  clear(): void {
    this.init({}, []);
  }

  /** The play button: at the end, it begins again. */
  play(): void {
    if (this.curMsgIndex >= this.lastIndex) this.rewind();
    this.start();
    this.gameUI.setTimer?.(this.elapsed);
  }

  /** The pause button, and a press on the slider. */
  pause(): void {
    this.stop();
    this.gameUI.stopTimer?.();
  }

  previous(): void {
    this.jumpTo(this.curMsgIndex - 1);
  }

  next(): void {
    this.jumpTo(this.curMsgIndex + 1);
  }

  /** Jumps to the frame nearest to the time; halfway between two, to the earlier. */
  seek(time: number): void {
    const after = this.msgData.findIndex((_, index) => this.timeOf(index) >= time);
    if (after < 0) this.jumpTo(this.lastIndex);
    else this.jumpTo(time - this.timeOf(after - 1) > this.timeOf(after) - time ? after : after - 1);
  }

  private get lastIndex(): number {
    return this.msgData.length - 1;
  }

  private get elapsed(): number {
    return Math.floor(this.curTime / 1000);
  }

  private timeOf(index: number): number {
    const start = this.msgData[0]?.msg.timestamp ?? 0;
    return (this.msgData[index]?.msg.timestamp ?? start) - start;
  }

  private rewind(): void {
    this.curTime = 0;
    this.curMsgIndex = -1;
  }

  private tick(): void {
    this.curTime += TICK_MS;
    while (this.curMsgIndex < this.lastIndex && this.timeOf(this.curMsgIndex + 1) <= this.curTime) {
      this.deliver(++this.curMsgIndex, false);
    }
    if (this.curMsgIndex >= this.lastIndex) this.pause();
  }

  /** Messages cannot be undone, so every jump rebuilds the game from the first frame. */
  private jumpTo(wanted: number): void {
    const target = clamp(wanted, 0, this.lastIndex);
    this.pause();
    for (let index = 0; index <= target; index++) this.deliver(index, this.stepwise || index < target);
    this.curMsgIndex = target;
    this.curTime = this.timeOf(target);
    this.after(0, this.settle);
  }

  /** The delivered messages may have started the game clock and queued animations. */
  private settle(): void {
    this.pause();
    this.gameUI.refreshTime?.(this.elapsed);
    AnimationMgr.endAnimations();
  }

  private deliver(index: number, instant: boolean): void {
    const frame = this.msgData[index];
    if (frame && isMessageOp(frame.op.op)) {
      CSocket.event(FConst.gameEvent.get(frame.op.op), frame.msg, GameKind.unknown, instant);
    }
  }
}

export class FStepRecordPlay extends FRecordPlay {
  protected override readonly stepwise = true;
}
