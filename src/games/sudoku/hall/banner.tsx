/*
 * Loads the sudoku advertisements and shows them as a carousel whose taps lead to a web page or a
 * competition. The ads and the slide urls are kept in the same order, so the index of a tapped
 * slide finds its ad.
 */
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { askRule, openCompetition } from '#halls/common/competitions.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind } from '#protocol/kinds.ts';
import { COMPETITION_AD, type GameAd } from '#protocol/replies/sudoku-hall.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import { UIBanner } from '#ui/widgets/slides.ts';
import css from './banner.module.css';

/** The hall's advertisements. Without any, or when they cannot be fetched, it takes no room. */
export class AdBanner {
  @observable private ads: readonly GameAd[] = [];
  private readonly slides: UIBanner;

  constructor(private readonly hall: Owner) {
    // The ads are read at the moment of the tap, so the handler sees the list of the latest load.
    this.slides = new UIBanner(hall, { clickHandler: (index) => this.open(this.ads[index]) });
  }

  async load(): Promise<void> {
    const reply = await this.hall.own(LHttpAPI.getGameAd(GameKind.sudoku));
    this.ads = (reply.ok && reply.data) || [];
    await this.slides.setImages(this.ads.map(({ url }) => url));
  }

  private async open(ad: GameAd | undefined): Promise<void> {
    if (!ad) return;
    calculate.sendEvent('sudoku_ad');
    // The meaning of code depends on the type: a competition's code is used to ask for its rule,
    // any other ad's code goes to the web view.
    if (ad.type !== COMPETITION_AD) return FNative.openWeb(ad.code);
    const rule = await askRule(ad.code, this.hall);
    if (rule.ok) uicenter.showPreLoadUI(EHallBtnType.COMPETITION, () => openCompetition(rule.data));
  }

  render() {
    return (
      this.slides.pages.length > 0 && <Carousel of={this.slides} name="panel_ad" label="推荐" class={css.banner} />
    );
  }
}
