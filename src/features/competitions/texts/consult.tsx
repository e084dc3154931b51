/*
 * Lists the contacts of the advisory that the dialog was opened with, and below them a block of
 * tips when there are some. A tap on a contact either dials its details or copies them, as its
 * type decides.
 */
import { Copy, Phone } from 'lucide-preact';
import { native } from '#core/native/native.ts';
import type { Advisory } from '#protocol/replies/competitions.ts';
import { copyText } from '#ui/copy-text.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import css from './texts.module.css';

/**
 * Contacts past the fourth are dropped without a word: of six, the last two are not drawn.
 */
const MOST_CONTACTS = 4;
/**
 * The type that is dialled. A contact of another type gets the copy icon and has its details
 * copied.
 */
const TELEPHONE = 1;

export class UICompetitionConsult extends QuietScreen<Advisory | undefined> {
  render() {
    // Without data both values are undefined, and the dialog still opens with its title and
    // button.
    const { competitionAdvisoryList: contacts, tips } = this.data ?? {};
    const done = (
      <Button name="btn_ok" onTap={() => this.close()}>
        确定
      </Button>
    );
    return (
      <Dialog title="赛事咨询" wide actions={done}>
        <div>
          {contacts?.slice(0, MOST_CONTACTS).map(({ name, details, type }, index) => (
            <Row
              key={index}
              name="item_contact"
              icon={type === TELEPHONE ? Phone : Copy}
              title={name}
              detail={details}
              onTap={() => (type === TELEPHONE ? phoneOnly(() => native.callPhone(details)) : copyText(details))}
            />
          ))}
        </div>
        {tips && (
          <section class={css.tips} data-name="box_tips">
            <h3>温馨提示</h3>
            {tips}
          </section>
        )}
      </Dialog>
    );
  }
}
