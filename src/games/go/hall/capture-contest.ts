import { stageBus, UI_EVENT } from '#core/events.ts';
import { DAY_SEC, HOUR_SEC, MIN_SEC } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { fetches } from '#halls/frame/entry.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export function countdownText(seconds: number): string {
  const part = (count: number, unit: string) => (count >= 1 ? `${Math.floor(count)}${unit}` : '');
  const days = part(seconds / DAY_SEC, '天');
  const hours = part((seconds % DAY_SEC) / HOUR_SEC, '小时');
  return `${days}${hours}${part((seconds % HOUR_SEC) / MIN_SEC, '分钟')}${seconds % MIN_SEC}秒`;
}

const resumeOrChoose = fetches(LHttpAPI.reqGoCaptureCurrentGaming, (running) => {
  const group = uiCreateGroup.go;
  if (!running?.bigCode) return uicenter.show('EatPassHall', UILayer.sceneTop, { group });
  const { bigCode, smallCode } = running;
  uicenter.show('EatGame', UILayer.sceneTop, { data: { bigCode, smallCode, isReload: true }, group });
});

/** The hall's door to capture go, which is shut while a round's scores are counted. */
export class CaptureContest {
  /** Unknown until the server has answered; the door stays shut so long. */
  @observable private countTime: number | undefined = undefined;

  constructor(private readonly hall: Screen) {}

  get countdown(): string | undefined {
    return this.countTime ? countdownText(this.countTime) : undefined;
  }

  start(): void {
    this.countTime = undefined;
    this.hall.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => void this.ask());
    void this.ask();
  }

  enter(): void {
    if (this.countTime === 0) void resumeOrChoose(this.hall);
    else uicenter.createWaitBox('比赛结束，分数统计中');
  }

  private async ask(): Promise<void> {
    const reply = await this.hall.own(LHttpAPI.reqGoCaptureSeconds());
    if (!reply.ok) return tellFailure(reply);
    this.countTime = Math.max(0, reply.data ?? 0);
    if (this.countTime) this.hall.every(1000, this.tick);
  }

  private readonly tick = (): void => {
    if (this.countTime) this.countTime--;
    else this.hall.clearTimer(this.tick);
  };
}
