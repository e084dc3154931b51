/*
 * Shows the news hall: tabs for the recommended news and the playable games, a banner carousel,
 * and the entries of the chosen kind. Each tab has its own feed, and newsType decides which of
 * them is drawn, pulled and renewed. Loading the screen clears the feeds, goes back to the
 * recommended tab, and then asks for news and banners separately, so neither waits for the other.
 */
import { GAMES, gameName, gameOf } from '#core/games.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { dateFormat, plDate } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import { type NewsBanner, type NewsEntry, RECOMMENDED_NEWS } from '#protocol/replies/news.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import { PullPanel } from '#ui/widgets/pull-panel.tsx';
import { UIBanner } from '#ui/widgets/slides.ts';
import { DNewslist, newsFeed } from './feed.ts';
import css from './news.module.css';

const RECOMMENDED = '推荐';

const TABS = [
  { value: RECOMMENDED_NEWS, label: RECOMMENDED },
  ...PLAYABLE_KINDS.map((kind) => ({ value: kind, label: GAMES[kind].name })),
];

/**
 * An entry without a link is still listed, but a tap on it does nothing.
 */
function UINewsItem({ entry: { title, type, createAt, link } }: { entry: NewsEntry }) {
  // Where gameOf finds no game, the colour falls back to --cinnabar.
  const color = `var(--${gameOf(type)?.key ?? 'cinnabar'})`;
  const caption = type === RECOMMENDED_NEWS ? RECOMMENDED : gameName(type);
  return (
    <Tap
      name="news_item"
      class={css.item}
      style={{ '--kind': color }}
      onTap={() => link && FNative.openWeb(link, title)}
    >
      <span class={css.headline}>{title}</span>
      <Line justify="space-between">
        <span class={css.kind}>{caption}</span>
        <Text size="s" tone="soft">
          {dateFormat(new plDate(createAt), 'MM月dd日 HH:mm')}
        </Text>
      </Line>
    </Tap>
  );
}

export class UINewsHall extends QuietScreen {
  @observable private newsType = RECOMMENDED_NEWS;
  /**
   * Built once from TABS, so the feed getter finds nothing only for a newsType that is not among
   * the tabs.
   */
  private readonly feeds = new Map(TABS.map(({ value }) => [value, newsFeed(this, value)]));
  /**
   * Not observable, since the carousel gets its pictures through setImages. openBanner looks
   * entries up by picture index, so both must keep the same order.
   */
  private banners: readonly NewsBanner[] = [];
  private readonly carousel = new UIBanner(this, { clickHandler: (index) => this.openBanner(index) });

  override onLoadCompleted(): void {
    for (const feed of this.feeds.values()) feed.clearList();
    this.banners = [];
    this.newsType = RECOMMENDED_NEWS;
    // The rows are watched along with the game, though the event name uses only the game: its key
    // after information_, or information_recommended where there is none.
    this.watch(
      () => ({ game: gameOf(this.newsType), entries: this.feed?.bindDatas }),
      ({ game }) => calculate.sendEvent(`information_${game?.key ?? 'recommended'}`),
    );
    this.feed?.renew();
    void this.loadBanners();
  }

  private get feed() {
    return this.feeds.get(this.newsType);
  }

  private choose(newsType: number): void {
    // This comes first because the feed getter reads it; in the other order the tab being left
    // would be renewed.
    this.newsType = newsType;
    this.feed?.renew();
  }

  private async loadBanners(): Promise<void> {
    const reply = await this.own(DNewslist.reqBanner());
    // A failure is only logged, as the news below can be read without banners.
    if (!reply.ok) return Logger.warn('UINewsHall', 'no banners', reply.msg);
    // Stored before the pictures are set, so that a tap on one finds its entry.
    this.banners = reply.data ?? [];
    await this.carousel.setImages(this.banners.map(({ imgUrl }) => imgUrl));
  }

  private openBanner(index: number): void {
    const banner = this.banners[index];
    if (banner) FNative.openWeb(banner.newUrl, banner.title);
  }

  private renderStatus(feed: ReturnType<typeof newsFeed>) {
    const { bindDatas, loading, failure, next } = feed;
    // With rows on screen, the foot line tells the state: the end wins over loading, and a failure
    // is not mentioned. The loader, the retry and the empty notice are for a feed that holds
    // nothing.
    if (bindDatas.length > 0) {
      const more = loading ? '--努力加载中--' : '上拉加载更多';
      return <p class={css.foot}>{next === 'end' ? '--我是有底线的--' : more}</p>;
    }
    if (loading) return <Loading />;
    return failure ? <Failed onRetry={() => feed.refreshLoading()} /> : <Empty>暂无资讯</Empty>;
  }

  render() {
    // The pull panel is keyed by newsType, so each change of tab mounts a new panel and no state
    // of the old one is carried over.
    const { feed, newsType } = this;
    const tabs = <Tabs class={css.tabs} options={TABS} value={newsType} onChange={(kind) => this.choose(kind)} />;
    return (
      <Page title="资讯" header={tabs} bare>
        <PullPanel name="panel_news" key={newsType} onPull={(end) => feed?.pull(end)}>
          <Carousel of={this.carousel} name="banner" label="焦点图" class={css.banner} />
          {feed?.bindDatas.map((entry) => (
            <UINewsItem key={entry.orderNumber} entry={entry} />
          ))}
          {feed && this.renderStatus(feed)}
        </PullPanel>
      </Page>
    );
  }
}
