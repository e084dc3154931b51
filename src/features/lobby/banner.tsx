/*
 * Loads the lobby's recommendations, shows their pictures in a carousel and opens what a tapped
 * slide stands for. Slides and records are matched by index alone, so both must keep the same
 * order and number. The record's type and matchType decide between a web page, a series and a
 * single competition.
 */
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { askRule, openCompetition, openSeries } from '#halls/common/competitions.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { type Recommendation, RecommendPlace } from '#protocol/replies/lobby.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import { UIBanner } from '#ui/widgets/slides.ts';
import css from './lobby.module.css';

const WEB_LINK = 0;
const SERIES = 1;

const vekuEventCode: string = import.meta.env.VITE_VEKU_EVENT_CODE ?? '';
const vekuEventPage: string = import.meta.env.VITE_VEKU_EVENT_PAGE ?? '';

/** The recommended competitions and pages at the head of the lobby. */
export class Banner {
  /** Its room is kept until the list is known, so that the tiles do not move under the finger. */
  @observable private records: readonly Recommendation[] | undefined;
  private readonly slides: UIBanner;

  constructor(private readonly lobby: Owner) {
    this.slides = new UIBanner(lobby, { clickHandler: (index) => this.tap(index) });
  }

  async load(): Promise<void> {
    const reply = await this.lobby.own(LHttpAPI.reqMatchesRecommendList(RecommendPlace.banner));
    if (!reply.ok) tellFailure(reply);
    // After a failure the records of an earlier load stay; if there are none, the list becomes
    // empty and the banner gives up its room.
    this.records = (reply.ok ? reply.data : this.records) ?? [];
    // A missing picture becomes an empty string instead of being dropped, which would shift the
    // later slides to the wrong record.
    await this.slides.setImages(
      this.records.map(({ type, cover, imgUrl }) => (type === WEB_LINK ? cover : imgUrl) ?? ''),
    );
  }

  private tap(index: number): void {
    const record = this.records?.[index];
    if (!record) return;
    calculate.sendEvent('home_match_carousel');
    // The event page opens at once, while other records, web links included, go through the
    // competition preload first.
    if (vekuEventCode && record.code === vekuEventCode) FNative.openWeb(vekuEventPage);
    else uicenter.showPreLoadUI(EHallBtnType.COMPETITION, () => this.open(record));
  }

  /**
   * A single competition needs its rule from the server, and nothing opens here if that fails. In
   * a web link "%20" becomes "%2520" by encodeURI and then "%20" again, while "100%" ends as
   * "100%25".
   */
  private async open(record: Recommendation): Promise<void> {
    const { type, link = '', code = '', matchType } = record;
    // Escapes that the link has already must not be escaped again.
    if (type === WEB_LINK) return FNative.openWeb(encodeURI(link).replace(/%25(?=[\da-f]{2})/gi, '%'));
    if (matchType === SERIES) return openSeries(code, record);
    const rule = await askRule(code, this.lobby);
    if (rule.ok) openCompetition(rule.data);
  }

  render() {
    if (this.records?.length === 0) return null;
    return (
      <Carousel
        of={this.slides}
        name="panel_banner"
        pagerName="label_banner_num"
        label="推荐"
        class={css.banner}
        placeholder={<span />}
      />
    );
  }
}
