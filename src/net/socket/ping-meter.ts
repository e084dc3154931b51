import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { wallTime } from '#core/time/timer.ts';
import { Owner } from '#engine/owner.ts';

const REPORT_MS = 1000;
const SLOW_PING_MS = 300;

/** Times each heartbeat. While its answer is late, a growing ping is reported every second. */
export class PingMeter extends Owner {
  /** Half the round trip, in milliseconds. */
  ping = 0;
  /** Slow measurements in a row. */
  pingNum = 0;
  private heartBeatBegin = 0;

  sent(): void {
    this.heartBeatBegin = wallTime();
    this.every(REPORT_MS, this.report);
  }

  answered(): void {
    this.clearTimer(this.report);
    this.report();
  }

  private report(): void {
    this.ping = Math.floor((wallTime() - this.heartBeatBegin) / 2);
    this.pingNum = this.ping > SLOW_PING_MS ? this.pingNum + 1 : 0;
    Dispatcher.dispatch(UI_EVENT.PING_CHANGE, { ping: this.ping, num: this.pingNum });
  }
}
