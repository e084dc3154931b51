import { i18n } from '#core/text/text.ts';
import { appTime, Countdown } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { Tap } from '../kit/button.tsx';
import { Field, type FieldProps } from '../kit/field.tsx';
import css from './forms.module.css';

const WAIT_SECONDS = 60;
const TICK_MS = 200;

/** The state of a "send me a code" button. It stands still when its owner's showing ends. */
export class CodeCountdown {
  @observable private sent = false;
  private readonly wait: Countdown;

  constructor(
    readonly owner: Owner,
    private readonly firstLabel = '点击获取',
  ) {
    this.wait = new Countdown(owner, appTime, TICK_MS);
  }

  get running(): boolean {
    return this.sent && this.wait.msLeft > 0;
  }

  get label(): string {
    if (!this.sent) return this.firstLabel;
    return this.running ? `${Math.ceil(this.wait.msLeft / 1000)}S` : (i18n.t('UI_ReSendTip') ?? '');
  }

  start(): void {
    this.sent = true;
    this.wait.start(WAIT_SECONDS);
  }

  /** Goes on from where the last showing left it. */
  resume(): void {
    if (this.running) this.wait.start(this.wait.msLeft / 1000);
  }

  reset(): void {
    this.wait.stopTimer();
    this.sent = false;
  }
}

interface CodeFieldProps extends Omit<FieldProps, 'label' | 'suffix'> {
  countdown: CodeCountdown;
  onRequest: () => unknown;
  buttonName?: string;
}

/** The input for an SMS code, with the button that asks for one. */
export function CodeField({ countdown, onRequest, buttonName = 'button_code', ...field }: CodeFieldProps) {
  return (
    <Field
      name="input_code"
      label="验证码"
      placeholder="请输入验证码"
      inputMode="numeric"
      autoComplete="one-time-code"
      {...field}
      onInput={(text) => field.onInput(text.trim())}
      suffix={
        <Tap name={buttonName} class={css.getCode} disabled={countdown.running} onTap={onRequest}>
          {countdown.label}
        </Tap>
      }
    />
  );
}
