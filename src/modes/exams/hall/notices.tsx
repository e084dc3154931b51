/*
 * Two small hall dialogs are defined here. The first counts down the wait before an exam and
 * closes itself at zero; agreeing closes it too and then hands the caller's `data` to the caller's
 * `callfun`. The second introduces the exam: on loading it either starts the film through the
 * native shell or shows a notice that there is none, while its own dialog stays up behind.
 */
import { Clapperboard } from 'lucide-preact';
import { IS_LOCAL_BUILD } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { formatSeconds } from '#core/time/time.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Dialog, Question } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './hall.module.css';

/**
 * An address set at build time wins over the local film, which only a local build falls back to.
 */
const VIDEO: string = import.meta.env.VITE_EXAM_VIDEO || (IS_LOCAL_BUILD ? '/local/exams/introduction.webm' : '');
const BOUGHT = 1;

export interface CountTimeData {
  /** 0 asks whether to buy the exam; 1 is for an exam that is bought. */
  type: number;
  /** Seconds until it can be taken. */
  time: number;
  callfun?(data: unknown): unknown;
  data?: unknown;
  rank?: number;
}

export class UIExamCountTime extends QuietScreen<CountTimeData> {
  private readonly countdown = new Countdown(this, wallTime);

  override onLoadCompleted({ time }: CountTimeData): void {
    // Running out of time closes the dialog just as refusing does, so `callfun` is not called.
    this.countdown.start(time, () => this.close());
  }

  private agree(): void {
    // Both are read before `close()`, so the call does not depend on what `this.data` holds once
    // the screen is closed.
    const { callfun, data } = this.data;
    this.close();
    callfun?.(data);
  }

  render() {
    return (
      <Question refuse={{ onTap: () => this.close() }} agree={{ onTap: () => this.agree() }}>
        <Column align="center" gap={12}>
          {this.data.type !== BOUGHT && <Text name="label_question">是否确定购买？</Text>}
          <b class={css.clock} data-name="label_time">
            {formatSeconds(this.countdown.secondsLeft, true)}
          </b>
          <Text tone="soft">倒计时后才能进行考核</Text>
        </Column>
      </Question>
    );
  }
}

/** The shell plays the introduction in its own player, over this screen. */
export class UIExamViedo extends Screen<GameKind> {
  override onLoadCompleted(kind: GameKind): void {
    // For a kind that is not one of the two exams this is `false`, which takes the same path as
    // having no film. Outside the mobile shell nothing plays, and the text in `render` sends the
    // user to the app.
    const address = (kind === GameKind.gobang_exam || kind === GameKind.checkers_exam) && VIDEO;
    if (!address) uicenter.createWaitBox('该视频无法播放，请联系客服');
    else if (FNative.isMobile) FNative.playVideo(address, 0);
  }

  render() {
    return (
      <Dialog wide title="考核介绍" onClose={() => this.close()}>
        <div class={css.film}>
          <Clapperboard size={96} strokeWidth={1.3} aria-hidden />
          {FNative.isMobile ? '考核流程与注意事项' : '请在枰澜app中观看视频'}
        </div>
      </Dialog>
    );
  }
}
