/*
 * Lists the sudoku teaching videos, sells the locked ones and plays them. A tap goes through
 * choose: a locked video asks for confirmation and is bought by unlock, and any other goes
 * straight to play. Play fetches the list again when a row has no address, then hands the film to
 * the mobile shell or opens it in a dialog. The list holds the rows and inPage the film in the
 * dialog, and both are reset when the screen loads.
 */
import { BookOpenText, Lock, Play } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settlingEach, telling } from '#net/http/failure.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { GameKind } from '#protocol/kinds.ts';
import { type TeachVideo, UNLOCKED } from '#protocol/replies/sudoku-hall.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { BgmType } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './panels.module.css';

/** By `buyType`. */
const CURRENCY_NAMES = ['金币', '元宝', '元', '枰券', '羽毛', '积分', '金币', '锦囊', '钻石'];

/**
 * A priced video is locked while its status is 0; a free one is never locked, whatever its status.
 */
const isLocked = ({ price, status }: TeachVideo) => price > 0 && status === 0;
/**
 * A buyType outside the table leaves the bare price.
 */
const priceText = ({ price, buyType }: TeachVideo) => `${price}${CURRENCY_NAMES[buyType] ?? ''}`;

function UISudokuTeachItem({ video, onTap }: { video: TeachVideo; onTap: () => void }) {
  const Icon = isLocked(video) ? Lock : Play;
  return (
    <Tap name="teach_item" class={css.video} onTap={onTap}>
      <span class={css.cover}>
        <Picture src={video.coverUrl} />
        <Icon size={48} aria-hidden />
      </span>
      <Column gap={6} align="start" grow>
        <Text size="l" bold>
          {video.title}
        </Text>
        <Text size="s" tone="soft">
          {video.detail}
        </Text>
        {isLocked(video) && <Tag tone="gold">{`${priceText(video)}解锁`}</Tag>}
        {video.price <= 0 && <Tag>免费</Tag>}
      </Column>
    </Tap>
  );
}

export class UISudokuTeach extends HallPanel {
  protected readonly kind = GameKind.sudoku;
  /** A browser has no shell to play it. */
  @observable private inPage: TeachVideo | undefined;

  private readonly list = new AdaptionList<TeachVideo, readonly TeachVideo[] | null>(this, {
    load: () => LHttpAPI.getSuDokuTeach(),
    rows: (videos) => videos,
    next: ({ total }) => (total > 0 ? 'again' : 'end'),
  });

  /**
   * readAgain judges a purchase by a fresh list: it has arrived if the bought id is there and no
   * longer locked. A list without that id does not count.
   */
  private readonly buy = settlingEach(LHttpAPI.buySuDokuTeach, {
    readAgain: async (id) =>
      arrivedIf(
        await LHttpAPI.getSuDokuTeach(),
        (videos) => !!videos?.some((video) => video.id === id && !isLocked(video)),
      ),
  });

  override bgmType(): BgmType {
    return BgmType.ignore;
  }

  override onLoadCompleted(): void {
    this.inPage = undefined;
    this.list.reload();
  }

  /**
   * The first press closes the film and a second one the panel.
   */
  override onBackPress(): void {
    if (this.inPage) this.inPage = undefined;
    else this.close();
  }

  /**
   * Nothing is bought here: the purchase hangs on okCall, so cancelling leaves the video locked.
   */
  private choose(video: TeachVideo): void {
    const tip = `是否花费${priceText(video)}解锁视频`;
    if (isLocked(video))
      uicenter.showSystemTip({ tip, okTxt: '确定', cancelTxt: '取消', okCall: () => this.unlock(video) });
    else void this.play(video);
  }

  private async unlock(video: TeachVideo): Promise<void> {
    const { ok } = await this.busy(this.buy(video.id));
    // Without an ok the row stays locked and nothing is played.
    if (!ok) return;
    // A copy, so that the row shown before is not changed in place. Its videoUrl may still be
    // missing, in which case play fetches it.
    const unlocked = { ...video, status: UNLOCKED };
    const { list } = this;
    // Matched by id and not by object, since the list may have been loaded anew while the purchase
    // was under way.
    list.refreshDatas(list.bindDatas.map((row) => (row.id === video.id ? unlocked : row)));
    // What was asked for before the purchase does not know of it.
    if (list.loading) list.renew();
    reloadPlayer();
    void this.play(unlocked);
  }

  private async play(row: TeachVideo): Promise<void> {
    // A row with an address plays without a request. When the new list fails or no longer has the
    // video, play ends quietly.
    const video = row.videoUrl ? row : await this.fetchAgain(row);
    if (!video) return;
    if (FNative.isMobile) FNative.playVideo(video.videoUrl, 0);
    else this.inPage = video;
  }

  /** The address of a locked film may be given only once it is paid for. */
  private async fetchAgain(row: TeachVideo): Promise<TeachVideo | undefined> {
    const videos = await this.busy(telling(LHttpAPI.getSuDokuTeach()));
    const video = videos.ok ? videos.data?.find(({ id }) => id === row.id) : undefined;
    // The fetched row takes the old one's place, so its address is at hand for the next tap.
    if (video) this.list.replace(row, video);
    return video;
  }

  private showGuide(): void {
    calculate.sendEvent('sudoku_teaching_graphic');
    opens('NewGuide')();
  }

  render() {
    const { inPage } = this;
    // Clearing inPage takes the dialog and its video element off the page; the close button and a
    // tap outside share this.
    const closeVideo = () => (this.inPage = undefined);
    const guide = (
      <Button name="btn_guide" variant="teal" icon={BookOpenText} block onTap={() => this.showGuide()}>
        图文教学
      </Button>
    );
    return (
      <>
        <Page title="数独教学" footer={guide} bare>
          <PagedList name="list_teach" list={this.list} empty="暂无教学视频">
            {(video) => <UISudokuTeachItem video={video} onTap={() => this.choose(video)} />}
          </PagedList>
        </Page>
        {inPage && (
          <Dialog wide title={inPage.title} onClose={closeVideo} onTapOutside={closeVideo}>
            <video class={css.player} src={inPage.videoUrl} controls autoPlay playsInline>
              <track kind="captions" />
            </video>
          </Dialog>
        )}
      </>
    );
  }
}
