/*
 * Keeps the entrance to capture go shut until a countdown from the server has run out. `start`
 * resets the state and waits for the UI_BACK_GROUND event, which runs `ask`; that fetches the
 * seconds and starts the timer. `countTime` decides whether `enter` lets the player in, while
 * `countdown` is the text shown, undefined once the door is open.
 */
import { stageBus, UI_EVENT } from '#core/events.ts';
import { DAY_SEC, HOUR_SEC, MIN_SEC } from '#core/time/time.ts';
import { FTimer } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { fetches } from '#halls/frame/entry.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DEatGoCaptureCurrentGaming } from '../puzzles/capture/requests.ts';

/**
 * Not zero, so `enter` refuses until an answer has come.
 */
const UNKNOWN_SECONDS = 999_999;
const UNKNOWN_WAIT = '99天99小时99分钟';

/**
 * Parts below one are left out, but seconds are kept even at 0: 3600 gives '1小时0秒', and 90061
 * gives '1天1小时1分钟1秒'.
 */
export function countdownText(seconds: number): string {
  const part = (count: number, unit: string) => (count >= 1 ? `${Math.floor(count)}${unit}` : '');
  const days = part(seconds / DAY_SEC, '天');
  const hours = part((seconds % DAY_SEC) / HOUR_SEC, '小时');
  return `${days}${hours}${part((seconds % HOUR_SEC) / MIN_SEC, '分钟')}${seconds % MIN_SEC}秒`;
}

/**
 * A game still running is reopened at its place with `isReload`; without a `bigCode` the player
 * goes to the choice of levels.
 */
const resumeOrChoose = fetches(DEatGoCaptureCurrentGaming.reqGoCaptureCurrentGaming, (running) => {
  const group = uiCreateGroup.go;
  if (!running?.bigCode) return uicenter.show('EatPassHall', UILayer.sceneTop, { group });
  const { bigCode, smallCode } = running;
  uicenter.show('EatGame', UILayer.sceneTop, { data: { bigCode, smallCode, isReload: true }, group });
});

/** The hall's door to capture go, which is shut while a round's scores are counted. */
export class CaptureContest {
  /** What the shut door says. It is shut until the server has answered. */
  @observable countdown: string | undefined = UNKNOWN_WAIT;
  private countTime = UNKNOWN_SECONDS;
  private readonly timer: FTimer;

  constructor(private readonly hall: Screen) {
    this.timer = new FTimer(hall);
  }

  start(): void {
    this.countTime = UNKNOWN_SECONDS;
    this.countdown = UNKNOWN_WAIT;
    this.hall.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => void this.ask());
  }

  enter(): void {
    if (this.countTime === 0) void resumeOrChoose(this.hall);
    else uicenter.createWaitBox('比赛结束，分数统计中');
  }

  async ask(): Promise<void> {
    const reply = await this.hall.own(LHttpAPI.reqGoCaptureSeconds());
    // After a failure `countTime` and the text stay as they were, so a door not yet opened remains
    // shut.
    if (!reply.ok) return tellFailure(reply);
    // An answer without a number counts as 0 and opens the door at once.
    this.countTime = Math.max(0, reply.data ?? 0);
    const open = () => {
      this.timer.stopCountTimer();
      this.countdown = undefined;
    };
    if (this.countTime === 0) return open();
    this.timer.initCountTimer(1000, this.countTime, open, (left) => {
      // The text shows one second more than `countTime` holds. With 2 seconds the ticks pass 1 and
      // 0, and the player reads '2秒' and '1秒' before `open` clears the text.
      this.countdown = countdownText(left + 1);
      this.countTime = left;
    });
  }
}
