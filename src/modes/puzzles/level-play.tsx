import { LogOut } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { DCache } from '#core/storage/cache.ts';
import { formatSeconds } from '#core/time/time.ts';
import { appTime, Countdown } from '#core/time/timer.ts';
import { useDerived } from '#engine/memo.ts';
import { GameResult } from '#play/model/result.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { PassType } from '#protocol/kinds.ts';
import { levelCode, wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameCheckPointPassPoint, DEndgameGame } from '#protocol/replies/levels.ts';
import type { BgmType } from '#ui/layers.ts';
import { reportLevel } from '../levels/requests.ts';
import type { LevelResultData } from '../levels/result.tsx';
import { Fact, Facts, factsOf } from './facts.tsx';
import { handIn } from './hand-in.ts';
import { restBeneathGames } from './level-clock.ts';
import { TryScreen } from './try-screen.tsx';

/** What differs between the games' level screens. */
export interface LevelTable {
  readonly music: BgmType;
  /** Closing reports nothing: the level goes on running on the server. */
  readonly backKey: 'closes' | 'ignored';
  readonly leaveName: string;
  readonly losesAtZero: boolean;
  /** What the report waits for, with the stage locked: the last move's animation. */
  readonly beforeReport: (() => Promise<void>) | undefined;
  /** After a refused report the leave button reports a failure, instead of closing the screen. */
  readonly reportsAgain: boolean;
  /** Where the game keeps its progress, which the end of a level empties. */
  readonly progressKey: string | undefined;
  showResult(data: LevelResultData, pass: DEndgameCheckPointPassPoint): void;
}

export interface LevelLabels {
  title: string;
  /** Under the title: the player's side, the targets. */
  notes: readonly string[];
  /** Beside the time, by the name of each label. */
  counters: Readonly<Record<string, string>>;
}

const secondsOf = (level: DEndgameGame) => Math.max(1, level.countDown || 0);

function TimeLeft({ countdown, seconds }: { countdown: Countdown; seconds: number }) {
  const left = useDerived(() => Math.ceil(countdown.msLeft / 1000), [countdown]);
  const time = left < seconds ? formatSeconds(left) : '--:--';
  return <Fact name="label_time">{left > 0 ? `剩余时间 ${time}` : '--'}</Fact>;
}

/** A level against the clock and the computer, which has cost a life point. */
export abstract class LevelPlay extends TryScreen<DEndgameGame> {
  protected abstract readonly table: LevelTable;
  protected readonly leaveQuestion = '退出即为提交答案\n请您慎重考虑';
  private readonly countdown = new Countdown(this, appTime);
  private isRefused = false;

  protected abstract labels(): LevelLabels;

  /** The buttons beside the one that leaves. */
  protected actions(): GameAction[] {
    return [];
  }

  protected get code(): string {
    return levelCode(this.data.bigPointCode, this.data.smallPointCode);
  }

  override bgmType(): BgmType {
    return this.table.music;
  }

  override onLoadCompleted(level: DEndgameGame): void {
    this.isRefused = false;
    this.countdown.start(secondsOf(level), () => this.table.losesAtZero && this.gameEnd(GameResult.LOSS));
    restBeneathGames(this, this.countdown);
    this.startTry(level);
  }

  override onBackPress(): void {
    if (this.table.backKey === 'closes') this.close();
  }

  protected override leave(): void {
    const fail = async () => {
      await this.report(GameResult.LOSS);
      if (this.isRefused) this.close();
    };
    if (this.isRefused && this.table.reportsAgain) this.askToLeave(fail);
    else super.leave();
  }

  protected async report(result: GameResult): Promise<void> {
    const { table } = this;
    const { bigPointCode, smallPointCode } = this.data;
    const isWin = result === GameResult.WIN;
    if (table.beforeReport) await this.busy(table.beforeReport());
    this.countdown.stopTimer();
    if (table.progressKey) DCache.setNativeDataByString(table.progressKey, '');
    return this.oneAtATime(async () => {
      const reply = await handIn(this, (isRepeat) => this.send(isWin, isRepeat));
      this.isRefused = !reply.ok;
      if (!reply.ok) return;
      const pass = reply.data ?? {};
      const passed = isWin && { nextLevel: wholeLevel(pass.nextPoint), passTime: pass.passTime, rank: pass.rank };
      table.showResult({ bigPointCode, smallPointCode, isWin, gameScene: this, ...passed }, pass);
    });
  }

  /** The map hears of a pass even if this screen has been closed meanwhile. */
  private async send(isPass: boolean, isRepeat: boolean) {
    const { code, data } = this;
    const { kind, answer } = this.game;
    const reply = await reportLevel({ code, kind, passType: PassType.NORMAL, answer, isPass }, isRepeat);
    if (reply.ok && isPass) {
      const level = wholeLevel(reply.data?.nextPoint) || wholeLevel(data.smallPointCode);
      Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_LEVEL, level);
    }
    return reply;
  }

  render() {
    const { title, notes, counters } = this.labels();
    const leave = { name: this.table.leaveName, icon: LogOut, label: '退出', onTap: () => this.leave() };
    const top = (
      <Facts>
        <TimeLeft countdown={this.countdown} seconds={secondsOf(this.data)} />
        {factsOf(counters)}
      </Facts>
    );
    return this.renderTry({ title, notes, top, actions: [leave, ...this.actions()] });
  }
}
