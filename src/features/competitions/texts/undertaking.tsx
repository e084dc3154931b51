/*
 * Shows an undertaking that the player signs after a reading time and a tick. Opening starts the
 * countdown, and its end sets `hasRead`, which enables the button. The button leads to sign(),
 * which checks the tick, sends the request and closes the dialog when that succeeds.
 */
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import type { Undertaking } from '#protocol/replies/competitions.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { Agreement, AgreementTick } from '#ui/widgets/agreement.tsx';
import { DMatchCnf } from '../api.ts';
import css from './texts.module.css';

export interface CnfData {
  /** The opener's own record: it is marked as signed. */
  cnf: Undertaking;
  code: string;
}

export class UICompetitionCnf extends QuietScreen<CnfData> {
  @observable private hasRead = false;
  private readonly countdown = new Countdown(this, wallTime, 1000);
  private readonly consent = new Agreement('请先勾选知情同意');

  override onLoadCompleted({ cnf }: CnfData): void {
    this.hasRead = false;
    this.consent.agreed = false;
    // A record without a limit starts the countdown at 0.
    this.countdown.start(cnf.limitTime ?? 0, () => (this.hasRead = true));
  }

  private async sign(): Promise<void> {
    // The button depends on the reading time alone, so the tick is checked here, before a request
    // is sent.
    if (!this.consent.check()) return;
    // Read before the wait, so that the record marked below is the one that was on show at the
    // tap.
    const { cnf, code } = this.data;
    const reply = await this.busy(telling(DMatchCnf.reqCnf(code)));
    if (!reply.ok) return;
    // Set after a good reply; a failure leaves the record unsigned and the dialog open for another
    // try.
    cnf.signed = true;
    this.close();
  }

  render() {
    const confirm = (
      <Button name="btn_confirm" disabled={!this.hasRead} onTap={() => this.sign()}>
        {this.hasRead ? '确认签署' : `确认签署(${this.countdown.secondsLeft}s)`}
      </Button>
    );
    return (
      <Dialog title="参赛承诺书" wide onClose={() => this.close()} actions={confirm}>
        <p class={css.reading} data-name="label_content">
          {this.data.cnf.content}
        </p>
        <AgreementTick of={this.consent} caption="我已知晓并同意" />
      </Dialog>
    );
  }
}
