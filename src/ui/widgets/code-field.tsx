import { i18n } from '#core/text/text.ts';
import { clock } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { Tap } from '../kit/button.tsx';
import { Field, type FieldProps } from '../kit/field.tsx';
import css from './forms.module.css';

const WAIT_MS = 60_000;
const TICK_MS = 200;

/** The state of a "send me a code" button. It stands still when its owner's showing ends. */
export class CodeCountdown {
  /** Absent until a code was sent. */
  @observable private msLeft?: number;
  private endsAt = 0;

  constructor(readonly owner: Owner) {}

  get running(): boolean {
    return Boolean(this.msLeft);
  }

  get label(): string {
    if (this.msLeft === undefined) return '点击获取';
    return this.running ? `${Math.ceil(this.msLeft / 1000)}S` : (i18n.t('UI_ReSendTip') ?? '');
  }

  start(): void {
    this.msLeft = WAIT_MS;
    this.resume();
  }

  /** Goes on from where the last showing left it. */
  resume(): void {
    if (!this.msLeft) return;
    this.endsAt = clock.now + this.msLeft;
    this.owner.every(TICK_MS, this.tick);
  }

  reset(): void {
    this.owner.clearTimer(this.tick);
    this.msLeft = undefined;
  }

  private readonly tick = () => {
    this.msLeft = Math.max(0, this.endsAt - clock.now);
    if (!this.running) this.owner.clearTimer(this.tick);
  };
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
