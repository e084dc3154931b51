import type { ComponentChildren } from 'preact';
import { Sounds } from '#core/sound/sounds.ts';
import { formatSeconds } from '#core/time/time.ts';
import type { Countdown } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Spinner } from '#ui/kit/status.tsx';
import { Hold, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './attempt.module.css';

const ANSWERED_SHOWN_MS = 2000;
const EFFECTS = {
  right: { ani: ['dui'], fontImg: '回答正确', sound: Sounds.tip.exam_right },
  wrong: { ani: ['cuo'], fontImg: '回答错误', sound: Sounds.tip.exam_err },
};

export interface ExamGameData {
  rank: number;
  /** Resumes the running attempt. */
  isReload?: boolean;
}

interface Attempt {
  /** None while it runs. */
  readonly result?: unknown;
  reqStartExamine(rank: number): void;
  reqExamReconnection(): void;
  reqQuestion(step: number): void;
  onDisable(): void;
}

/** Where a board game's exam is sat. It cannot be left: its result or a refusal closes it. */
export abstract class UIBoardExamGame<Data extends ExamGameData, Exam extends Attempt> extends Screen<Data> {
  @observable protected exam: Exam | undefined = undefined;

  protected abstract newAttempt(data: Data): Exam;

  override onLoadCompleted(data: Data): void {
    const exam = this.newAttempt(data);
    this.exam = exam;
    this.onRelease(() => {
      exam.onDisable();
      this.leaveItem();
    });
    if (data.isReload) exam.reqExamReconnection();
    else exam.reqStartExamine(data.rank);
  }

  override get hold(): Hold {
    return this.exam && !this.exam.result ? Hold.game : Hold.none;
  }

  override onBackPress(): void {}

  showAnwerUI(isRight: boolean): void {
    const effect = { ...EFFECTS[isRight ? 'right' : 'wrong'], curAnim: SkeAnimPath.go_Right_Err, loop: false };
    uicenter.show('ComAct', UILayer.dialog, { data: [{ ...effect, stopCallBack: () => this.moveOn() }] });
  }

  /** For a board question that was answered before the attempt was resumed: it has no button. */
  protected moveOnSoon(): void {
    this.after(ANSWERED_SHOWN_MS, this.moveOn);
  }

  /** Ends whatever the last item has left running. It would otherwise skip the item that a reconnection brings. */
  protected leaveItem(): void {
    this.clearTimer(this.moveOn);
    uicenter.closeIfOpen('ComAct');
  }

  protected moveOn(): void {
    this.exam?.reqQuestion(1);
  }
}

function TimeLeft({ of: countdown }: { of: Countdown | undefined }) {
  const seconds = countdown?.secondsLeft;
  return <span data-name="label_time">剩余时间 {seconds ? formatSeconds(seconds) : '--:--'}</span>;
}

/** Over the board of whoever has handed in: what he wrote on would be cut off as soon as the line is back. */
export function HandingIn() {
  return (
    <div class={css.handingIn} role="status" data-name="box_handing_in">
      <Spinner size={96} />
      <Text size="xl">正在提交</Text>
      <Text>如果网络中断，恢复后会自动提交</Text>
    </div>
  );
}

interface ExamHeaderProps {
  title: string;
  score: number;
  countdown: Countdown | undefined;
  /** Stands in place of the time left. */
  note?: ComponentChildren;
}

export function ExamHeader({ title, score, countdown, note }: ExamHeaderProps) {
  return (
    <header class={css.header}>
      <h1 data-name="label_title">{title}</h1>
      <div class={css.facts}>
        {note ?? <TimeLeft of={countdown} />}
        <span data-name="label_score">分数：{score}</span>
      </div>
    </header>
  );
}

export function QuestionLine({ children }: { children: ComponentChildren }) {
  return (
    <div class={css.seat}>
      <div class={css.question} data-name="label_question">
        {children}
      </div>
    </div>
  );
}

interface ExamSeatProps {
  name: string;
  nickName: string;
  avatar?: string;
  level: string;
  isWhite: boolean;
  /** A clock. */
  children?: ComponentChildren;
}

export function ExamSeat({ name, nickName, avatar, level, isWhite, children }: ExamSeatProps) {
  return (
    <div class={css.seat} data-name={name}>
      <Avatar src={avatar} nickName={nickName} />
      <div class={css.who}>
        <Text bold clip>
          {nickName}
        </Text>
        <Text size="s" tone="soft">
          {level}
        </Text>
      </div>
      {children}
      <span class={cx(css.side, isWhite && css.white)} role="img" aria-label={isWhite ? '执白' : '执黑'} />
    </div>
  );
}
