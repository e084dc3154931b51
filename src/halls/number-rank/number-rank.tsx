/*
 * Shows the ranking by games played, the player's own standing above it and a way to the
 * certificate. The list and the standing come from separate requests, started together once the
 * screen has loaded, and either may arrive first. The certificate is asked for on tap and opens in
 * a screen of its own.
 */
import { Award } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { tellFailure } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { numberRankEndpoints } from '#protocol/endpoints/number-rank.ts';
import { type DMyRankInfo, type DRankInfo, NUMBER_RANK_LENGTH, UNRANKED } from '#protocol/replies/number-rank.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import rankingCss from '../ranking/ranking.module.css';
import css from './number-rank.module.css';

const DNumberRank = methodsOf(numberRankEndpoints);

/**
 * The defaults turn missing figures into 0, but a null would pass through as it is.
 */
function UINumberRankeItem({ player: { rank, avatar, nickName, total = 0, score = 0 } }: { player: DRankInfo }) {
  // The `||` replaces an empty name as well as a missing one; the avatar is given the same result
  // as the title.
  const name = nickName || '棋友0527';
  const leading = (
    <>
      <Medal place={rank} />
      <Avatar src={avatar} nickName={name} size={72} />
    </>
  );
  return (
    <Row card name="rank_item" leading={leading} title={name}>
      <span class={css.figures}>
        <b data-name="label_total">{total}</b>
        <span data-name="label_score">{score}</span>
      </span>
    </Row>
  );
}

/** Who has played the most games of gobang. */
export class UINumberRank extends Screen {
  @observable private standing: DMyRankInfo | undefined = undefined;

  private readonly list = new AdaptionList(this, {
    // Asks for the whole ranking at once, from place 1 to NUMBER_RANK_LENGTH.
    load: () => DNumberRank.getRank(1, NUMBER_RANK_LENGTH),
    rows: (reply) => reply?.list,
    next: whole,
  });

  override onLoadCompleted(): void {
    // Cleared first, so an earlier standing is not shown while the new one is on its way or after
    // it fails.
    this.standing = undefined;
    // Not awaited, so the list does not wait for the standing.
    void this.loadStanding();
    this.list.reload();
  }

  private async loadStanding(): Promise<void> {
    const reply = await this.busy(DNumberRank.getMyRankInfo());
    // A successful reply without data leaves the standing undefined, which is drawn as unranked. A
    // failure is told to the player and looks the same in the header.
    if (reply.ok) this.standing = reply.data ?? undefined;
    else tellFailure(reply);
  }

  private async showCertificate(): Promise<void> {
    const reply = await this.busy(DNumberRank.gobangCertificate());
    // Three outcomes: an address opens the certificate, success without one says there is none
    // yet, and a failure shows the reply's own message.
    if (reply.ok && reply.data) uicenter.show('UINumberRankCertificate', UILayer.sceneTop, { data: reply.data });
    else uicenter.createWaitBox(reply.ok ? '暂无证书' : reply.msg);
  }

  render() {
    // Covers both a standing not yet loaded and one without these fields: the header then reads as
    // unranked with 0 games. A rank of 7 would be shown as the number itself.
    const { rank = UNRANKED, gameTotal = 0 } = this.standing ?? {};
    const note = (
      <Text size="s" tone="soft" center>
        排行只展示前50名，每隔30分钟更新一次
      </Text>
    );
    return (
      <Page title="局数榜" backName="btn_close" footer={note} bare>
        <div class={rankingCss.standing}>
          <span data-name="label_my_rank">{`我的排名:${rank === UNRANKED ? '暂未上榜' : rank}`}</span>
          <span data-name="label_game_total">{`总局数:${gameTotal}`}</span>
          <Button name="btn_certificate" variant="link" small icon={Award} onTap={() => this.showCertificate()}>
            查看证书
          </Button>
        </div>
        <div class={`${css.figures} ${css.columns}`}>
          <span>对局数</span>
          <span>积分</span>
        </div>
        <PagedList name="panel_rank" list={this.list} gap={16} empty="暂无排名">
          {(player) => <UINumberRankeItem player={player} />}
        </PagedList>
      </Page>
    );
  }
}
