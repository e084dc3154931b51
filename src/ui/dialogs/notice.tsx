/*
 * Shows a lobby or a maintenance notice in one dialog. Only the lobby kind gets a close handler,
 * which marks it read, closes the screen and sends HALL_WINDOW, so that the lobby can go on.
 */
import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { FString } from '#core/text/text.ts';
import { Dialog } from '../kit/dialog.tsx';
import { QuietScreen } from '../quiet-screen.ts';
import { parseHtml } from '../rich/convert.ts';
import { HtmlText } from '../rich/html-text.tsx';
import css from './notice.module.css';
import { markRead, type NoticeData, NoticeType } from './notice-data.ts';

const TITLE_WIDTH = 16;
const BODY_WIDTH = 560;

/** The lobby announcement, or the maintenance announcement, from which there is no way on. */
export class UINotice extends QuietScreen<NoticeData> {
  /**
   * The back key does nothing for either kind, so a lobby notice cannot be left without going
   * through `finishReading`.
   */
  override onBackPress(): void {}

  private finishReading(): void {
    if (this.data.type === NoticeType.HallNotice) markRead(this.data.data);
    this.close();
    // Sent last, so that a listener already finds the notice marked as read.
    stageBus.event(UI_EVENT.HALL_WINDOW, EHallWindow.NOTICE);
  }

  render() {
    const { type, data } = this.data;
    const closable = type === NoticeType.HallNotice;
    // The two kinds keep their text in different fields. Taking `type` and `data` out together
    // lets this test narrow `data` to the right one.
    const body = closable ? data.content : data.appTip;
    return (
      <>
        {!closable && <div class={css.maintenance} />}
        <Dialog
          wide
          title={FString.omitLongStr(data.title || '暂无标题', TITLE_WIDTH)}
          onClose={closable ? () => this.finishReading() : undefined}
        >
          <HtmlText name="html_content" class={css.body} html={parseHtml(body || '暂无公告', BODY_WIDTH)} />
        </Dialog>
      </>
    );
  }
}
