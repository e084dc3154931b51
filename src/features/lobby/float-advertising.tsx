/*
 * Shows one advertisement as a picture over a scrim and follows it on a tap. A link goes before a
 * competition code, and a code leads to a series or to a single competition. Closing reports to
 * the bus that the floating window is done.
 */
import { X } from 'lucide-preact';
import { EHallWindow, stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import type { Advertisement } from '#core/user.ts';
import { askRule, openCompetition, openSeries } from '#halls/common/competitions.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './lobby.module.css';

/**
 * The length alone tells the codes apart: 21 characters open a series, any other length asks for a
 * competition's rule.
 */
const SERIES_CODE_LENGTH = 21;

export class UIFloatAdvertising extends Screen<Advertisement> {
  override close(): void {
    super.close();
    stageBus.event(UI_EVENT.HALL_WINDOW, EHallWindow.FLOAT);
  }

  private async follow(): Promise<void> {
    const { link, competitionCode } = this.data;
    // Not awaited, so that a slow report does not hold up the tap.
    void LHttpAPI.floatClick_API();
    if (link) {
      FNative.openWeb(link);
      this.close();
    } else if (competitionCode?.length === SERIES_CODE_LENGTH) {
      openSeries(competitionCode, this.data);
    } else if (competitionCode) {
      const rule = await askRule(competitionCode, this);
      // Without the rule the advertisement stays open and can be tapped again.
      if (!rule.ok) return;
      this.close();
      uicenter.showPreLoadUI(EHallBtnType.COMPETITION, () => openCompetition(rule.data));
    }
  }

  render() {
    const { cover, title } = this.data;
    return (
      <Scrim>
        <Tap name="img_advertising" label={title || '广告'} onTap={() => this.follow()}>
          <Picture class={css.advert} src={cover} fit="contain" />
        </Tap>
        <IconButton name="box_btn" class={css.closeAdvert} icon={X} label="关闭" onTap={() => this.close()} />
      </Scrim>
    );
  }
}
