/*
 * Asks whether a code has an announcement and, if so, opens a dialog with its text and a box to
 * mute it. The question comes before the screen exists, so the static method lets the opener own
 * the request. The box just sets a field, which takes effect when the button is tapped.
 */
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { telling } from '#net/http/failure.ts';
import { Button } from '#ui/kit/button.tsx';
import { CheckBox } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatchNoMoreReminders, DMatchNotice } from '../api.ts';
import css from './texts.module.css';

const ON_OPENING = 1;

export interface NoticeData {
  text: string;
  code: string;
}

export class UICompetitionNotice extends QuietScreen<NoticeData> {
  @observable private muted = false;

  /** Shows the announcement of a competition or a series, if it has one. */
  static async openNotice(code: string, opener: Owner): Promise<void> {
    const reply = await opener.own(telling(DMatchNotice.req(code, undefined, ON_OPENING)));
    // A failure, an empty reply and status 0 end alike: no dialog opens.
    if (!reply.ok || !reply.data || reply.data.status === 0) return;
    // An announcement without content still opens, with an empty text.
    uicenter.show('CompetitionNotice', UILayer.sceneTop, { data: { text: reply.data.content ?? '', code } });
  }

  override onLoadCompleted(): void {
    this.muted = false;
  }

  private confirm(): void {
    // Not awaited, so the dialog closes at once. The box counts here and not when it is ticked, so
    // a tick that is taken back sends nothing.
    if (this.muted) void telling(DMatchNoMoreReminders.req(this.data.code));
    this.close();
  }

  render() {
    return (
      <Dialog
        title="赛事公告"
        actions={
          <Button name="btn_ok" onTap={() => this.confirm()}>
            我知道了
          </Button>
        }
      >
        <p class={css.reading} data-name="label_content">
          {this.data.text}
        </p>
        <CheckBox name="checkbox_mute" checked={this.muted} onChange={(muted) => (this.muted = muted)}>
          不再提醒
        </CheckBox>
      </Dialog>
    );
  }
}
