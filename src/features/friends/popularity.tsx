/*
 * Shows the popularity ranking, with the first three on a podium in the header and the rest as
 * rows below. Both read the same list: pages are loaded one by one, freed of double players,
 * sorted by rank, and then picked by position. The sorting therefore has to come before anything
 * is drawn.
 */
import { CircleHelp, Crown } from 'lucide-preact';
import { firstOfEach } from '#core/util/distinct.ts';
import { DGiftRankList } from '#play/gifts/requests.ts';
import type { DGiftRank } from '#protocol/replies/gifts.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { IconButton } from '#ui/kit/button.tsx';
import { Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, againWhenShort } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './popularity.module.css';

const PAGE_SIZE = 20;
/**
 * The length of this array is also the number of entries that the rows below leave out.
 */
const PODIUM = [1, 2, 3];
const HELP = '人气榜每月1日0点更新，人气榜\n前3名的奖励于每月5日前发放,\n请注意消息提醒';

const scoreText = ({ popularityScore }: DGiftRank) => `人气值：${popularityScore}`;

/** Places shift between two requests, so a player may come on two pages. The first copy stays. */
function distinctByRank(entries: readonly DGiftRank[]): DGiftRank[] {
  // If a player closes page 1 at rank 20 and opens page 2 at rank 21, the entry with rank 20 is
  // kept. The sort comes second, so it works on one entry for each player.
  return firstOfEach(entries, ({ playerId }) => playerId).sort((a, b) => a.rank - b.rank);
}

/**
 * Without an entry the place is still drawn with its medal, but with no name or score, so the
 * podium keeps its shape when fewer than three are ranked.
 */
function PodiumPlace({ place, entry }: { place: number; entry: DGiftRank | undefined }) {
  return (
    <div class={css.place} data-place={place} data-name="box_place">
      {place === 1 && <Crown class={css.crown} size={52} aria-hidden />}
      <Avatar src={entry?.avatar} nickName={entry?.nickName} size={place === 1 ? 148 : 116} />
      <Text class={css.winner} bold clip>
        {entry?.nickName}
      </Text>
      <div class={css.step}>
        <Medal place={place} />
        {entry && scoreText(entry)}
      </div>
    </div>
  );
}

function UIPopularityRankItem({ entry }: { entry: DGiftRank }) {
  const leading = (
    <>
      <Medal place={entry.rank} />
      <Avatar src={entry.avatar} nickName={entry.nickName} size={80} />
    </>
  );
  return <Row name="UIPopularityRankItem" card leading={leading} title={entry.nickName} value={scoreText(entry)} />;
}

export class UIPopularityRank extends Screen {
  /**
   * PAGE_SIZE goes both to the request and to againWhenShort; the two must agree, or a full page
   * could be taken for a short one.
   */
  private readonly list = new AdaptionList(this, {
    load: (page) => this.busy(DGiftRankList.req(page, PAGE_SIZE)),
    rows: (data) => data?.popularityDTOList,
    next: againWhenShort(PAGE_SIZE),
    arrange: distinctByRank,
  });

  override onLoadCompleted(): void {
    this.list.reload();
  }

  render() {
    const showHelp = () => uicenter.createSelectorBox2({ content: HELP, isSingle: true });
    const help = <IconButton name="btn_help" icon={CircleHelp} label="说明" onTap={showHelp} />;
    // Places are looked up by position: place 1 takes index 0. With only two entries loaded, place
    // 3 gets undefined.
    const podium = (
      <div class={css.podium}>
        {PODIUM.map((place) => (
          <PodiumPlace key={place} place={place} entry={this.list.bindDatas[place - 1]} />
        ))}
      </div>
    );
    // The rows skip indexes 0 to 2, which the podium already shows, so 20 loaded entries give 17
    // rows.
    return (
      <Page title="人气榜" actions={help} header={podium} bare>
        <PagedList name="list_rank" list={this.list} empty="还没有人上榜">
          {(entry, index) => index >= PODIUM.length && <UIPopularityRankItem entry={entry} />}
        </PagedList>
      </Page>
    );
  }
}
