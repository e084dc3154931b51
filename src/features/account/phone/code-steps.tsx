/*
 * Binds a phone number to the account, or replaces the bound one, by means of codes sent to the
 * phones. Each number and its code live in a proof object, which the input card edits in place and
 * the screen reads on commit. Binding is one request, while changing first has the old number
 * confirmed and only then binds the new one. Both paths end in the same function, which closes the
 * step and shows the success screen.
 */
import { FRegex } from '#core/text/validate.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settlingEach, tellFailure } from '#net/http/failure.ts';
import { phoneLengthFault, requestCode } from '#net/session/sms-code.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CodeCountdown, CodeField } from '#ui/widgets/code-field.tsx';

function phonePatternFault(mobile: string): string | undefined {
  // Tested before the pattern, so that an empty field gets its own message.
  if (!mobile) return '请先输入手机号';
  return FRegex.verifyPhoneRegex(mobile) ? undefined : '手机号码不正确';
}

/** A number and the code that proves it. Both outlast a showing, as the player may leave to read the message. */
class PhoneProof {
  @observable mobile = '';
  @observable code = '';
  readonly countdown: CodeCountdown;

  /**
   * The check is passed in because the screens differ: a first binding tests the number's pattern,
   * a change uses the length check for both numbers.
   */
  constructor(
    owner: Owner,
    private readonly check: (mobile: string) => string | undefined,
  ) {
    this.countdown = new CodeCountdown(owner);
  }

  /**
   * Only enables the commit button. Whether the number is acceptable is a separate question,
   * answered by `fault` on commit.
   */
  get filled(): boolean {
    return Boolean(this.mobile && this.code);
  }

  get fault(): string | undefined {
    return this.check(this.mobile);
  }
}

const FIRST_NAMES = { phone: 'input_phone', code: 'input_code', button: 'button_code' };
/**
 * The change page shows two cards at once, so the second needs control names of its own.
 */
const SECOND_NAMES = { phone: 'input_new_phone', code: 'input_new_code', button: 'btn_new_code' };

function ProofCard({
  of: proof,
  title,
  names = FIRST_NAMES,
  allow,
}: {
  of: PhoneProof;
  title: string;
  names?: typeof FIRST_NAMES;
  allow?: RegExp;
}) {
  return (
    <Card title={title}>
      <Column gap={0}>
        <Field
          name={names.phone}
          label="手机号"
          captioned
          placeholder="请输入手机号"
          type="tel"
          allow={allow}
          value={proof.mobile}
          onInput={(text) => (proof.mobile = text)}
        />
        <CodeField
          name={names.code}
          buttonName={names.button}
          captioned
          value={proof.code}
          onInput={(text) => (proof.code = text)}
          countdown={proof.countdown}
          onRequest={() => requestCode(proof.countdown, proof.mobile, proof.fault)}
        />
      </Column>
    </Card>
  );
}

/** The code is spent and the old number no longer proves anything, so a lost answer must not count as a failure. */
const bindMobile = settlingEach(LHttpAPI.bindMobile_API, {
  // Compares the number on the player's record with the one just sent. A match yields a success
  // with an answer made up here; otherwise the result only says whether the record could be read,
  // and carries no answer.
  async readAgain(mobile) {
    const record = await LHttpAPI.getPlayerDetail_API();
    return record.ok && record.data.mobile === mobile ? { ok: true, answer: { mobile } } : { ok: record.ok };
  },
});

/**
 * Number and code are taken out of the proof as the call begins, so later typing does not alter
 * what is sent. On failure the step stays open with its input kept.
 */
async function bind(step: Screen, { mobile, code }: PhoneProof): Promise<void> {
  const reply = await step.busy(bindMobile(mobile, code));
  if (!reply.ok) return;
  step.close();
  uicenter.show('BindPhoneSuccess', UILayer.sceneTop, { remove: ['ChangeBindPhone'] });
}

export class UIBindPhoneMessage extends Screen {
  /**
   * Field initialisers run after the base constructor, so `this` can already serve as the
   * countdown's owner.
   */
  private readonly phone = new PhoneProof(this, phonePatternFault);

  override onLoadCompleted(): void {
    this.phone.countdown.resume();
  }

  private commit(): void {
    if (this.phone.fault) uicenter.createWaitBox(this.phone.fault);
    else void bind(this, this.phone);
  }

  render() {
    return (
      <Page title="绑定手机">
        <ProofCard of={this.phone} title="验证手机号" allow={/\d/} />
        <Button name="btn_commit" block disabled={!this.phone.filled} onTap={() => this.commit()}>
          确认绑定
        </Button>
      </Page>
    );
  }
}

export class UIChangeBindPhoneMsg extends Screen {
  private readonly oldPhone = new PhoneProof(this, phoneLengthFault);
  private readonly newPhone = new PhoneProof(this, phoneLengthFault);

  override onLoadCompleted(): void {
    // Fills in the bound number, replacing what the field held before this load.
    this.oldPhone.mobile = DUser.bindPhone;
    this.oldPhone.countdown.resume();
    this.newPhone.countdown.resume();
  }

  private async commit(): Promise<void> {
    const { oldPhone, newPhone } = this;
    // Both numbers are checked before the first request, so a faulty new number does not use up
    // the old phone's code. If both are faulty, the old one's message is shown.
    const fault = oldPhone.fault ?? newPhone.fault;
    if (fault) return uicenter.createWaitBox(fault);
    // The new number is bound only after this succeeds. A failure here is reported by this method,
    // and both proofs keep their input.
    const proven = await this.busy(LHttpAPI.validBindMobile_API(oldPhone.mobile, oldPhone.code));
    if (proven.ok) await bind(this, newPhone);
    else tellFailure(proven);
  }

  render() {
    const { oldPhone, newPhone } = this;
    return (
      <Page title="换绑手机">
        <ProofCard of={oldPhone} title="验证原手机号" />
        <ProofCard of={newPhone} title="绑定新手机号" names={SECOND_NAMES} />
        <Button name="btn_commit" block disabled={!oldPhone.filled || !newPhone.filled} onTap={() => this.commit()}>
          确认换绑
        </Button>
      </Page>
    );
  }
}
