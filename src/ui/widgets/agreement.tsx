import { type ComponentChildren, createRef } from 'preact';
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { Tap } from '../kit/button.tsx';
import { CheckBox } from '../kit/choice.tsx';
import { fAnimation } from '../shake.ts';
import { uicenter } from '../uicenter.ts';
import css from './forms.module.css';

/** A tick that must be set before a form goes on; `AgreementTick` draws it. */
export class Agreement {
  @observable agreed = false;
  readonly box = createRef<HTMLDivElement>();

  constructor(private readonly reminder: string) {}

  /** Shakes the tick and shows the reminder when it is missing. */
  check(): boolean {
    if (!this.agreed) {
      fAnimation.exe(this.box.current);
      uicenter.createWaitBox(this.reminder);
    }
    return this.agreed;
  }
}

interface TickProps {
  of: Agreement;
  caption: string;
  name?: string;
  boxName?: string;
  /** Follow the caption: the links to what is agreed to. */
  children?: ComponentChildren;
}

export function AgreementTick({ of: agreement, caption, name = 'checkbox_rule', boxName, children }: TickProps) {
  return (
    <div class={css.agreement} data-name={boxName} ref={agreement.box}>
      <CheckBox name={name} checked={agreement.agreed} onChange={(agreed) => (agreement.agreed = agreed)}>
        {caption}
      </CheckBox>
      {children}
    </div>
  );
}

export function PageLink({ name, url, children }: { name: string; url: string; children: string }) {
  return (
    <Tap name={name} class={css.link} onTap={() => FNative.openWeb(url)}>
      {children}
    </Tap>
  );
}
