/*
 * Shows the ranking of a chapter or of a single level as a dialog. A subclass says through its
 * query what to rank; on loading, the base screen picks the matching request and puts a good reply
 * into an observed field, from which the table, the player's own place and the tip are drawn. The
 * same query also decides the title and the columns, so it has to stay the same while the screen
 * is open.
 */
import { formatSeconds } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { DEndgameRank, DEndgameRankItem } from '#protocol/replies/levels.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { SCROLLS } from '#ui/kit/scrolls.ts';
import { Empty } from '#ui/kit/status.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import css from './levels.module.css';

export interface RankQuery {
  gameType: GameKind;
  bigPointCode: string;
  /** A level's number; without it the chapter is ranked. */
  smallCode?: string;
}

/** A place that comes as text need not be a number. */
const placeText = ({ myPlace }: DEndgameRank) => (myPlace && myPlace !== '0' ? myPlace : '暂无排名');

/**
 * `rank` counts from 0, so an item of rank 0 gets the medal for place 1. `time` is in
 * milliseconds: 42000 is formatted as 42 seconds. The level column is left out when a single level
 * is ranked, where it would be the same in each row.
 */
function UIComEndgameBigRankItem({ item, isBig }: { item: DEndgameRankItem; isBig: boolean }) {
  return (
    <li class={css.rankRow} data-name="item_rank">
      <Medal place={item.rank + 1} />
      <Avatar src={item.avatar} nickName={item.nickName} size={60} />
      <Text name="label_name" clip>
        {item.nickName}
      </Text>
      {isBig && (
        <Text name="label_pass" clip>
          {item.level}
        </Text>
      )}
      <Text name="label_time" clip>
        {formatSeconds(item.time / 1000)}
      </Text>
    </li>
  );
}

const UIEndgameBigRankItem = ({ item }: { item: DEndgameRankItem }) => <UIComEndgameBigRankItem item={item} isBig />;
const UIEndgameSmallRankItem = ({ item }: { item: DEndgameRankItem }) => (
  <UIComEndgameBigRankItem item={item} isBig={false} />
);

/** The best players of a chapter or of a level. */
export abstract class LevelRanking<Data> extends Screen<Data> {
  /** Says how often it is updated and how many places it has. */
  protected abstract readonly showsTips: boolean;
  /**
   * Stays undefined while the request runs and after it has failed. The dialog then shows the
   * empty box, '无' as the player's place, and no tip.
   */
  @observable private ranking: DEndgameRank | undefined = undefined;

  /**
   * Read once on loading and again at each render, so it should be cheap and change nothing.
   */
  protected abstract query(): RankQuery;
  abstract override bgmType(): BgmType;

  /**
   * The old ranking is dropped first. Otherwise a screen that is loaded again would show the
   * former list until the reply came, and keep it if the request failed.
   */
  override onLoadCompleted(): void {
    this.ranking = undefined;
    void this.load();
  }

  private async load(): Promise<void> {
    const { gameType, bigPointCode, smallCode } = this.query();
    // An empty `smallCode` counts as none, here as in `render`, so request and columns agree.
    const request = smallCode
      ? LHttpAPI.reqCheckPointSmallRankInfo(bigPointCode, smallCode, gameType)
      : LHttpAPI.reqCheckPointBigRankInfo(bigPointCode, gameType);
    const reply = await this.own(telling(request));
    if (reply.ok) this.ranking = reply.data;
  }

  render() {
    const { ranking } = this;
    const isBig = !this.query().smallCode;
    const Item = isBig ? UIEndgameBigRankItem : UIEndgameSmallRankItem;
    // A reply without a list is treated like an empty one.
    const rows = ranking?.rankList ?? [];
    return (
      <Dialog wide title={isBig ? '闯关排行榜' : '本关排行榜'} closeName="btn_cancel" onClose={() => this.close()}>
        <div class={css.ranking} data-big={isBig}>
          <div class={cx(css.rankRow, css.rankHead)}>
            <span>名次</span>
            <span>头像</span>
            <span>昵称</span>
            {isBig && <span data-name="label_level">关数</span>}
            <span>用时</span>
          </div>
          {rows.length === 0 ? (
            <Empty name="box_empty" />
          ) : (
            <ol data-name="list_rank" {...SCROLLS}>
              {rows.map((item, index) => (
                <Item key={index} item={item} />
              ))}
            </ol>
          )}
        </div>
        <Text name="label_my_rank" class={css.myRank} bold center clip>
          我的排名：{ranking ? placeText(ranking) : '无'}
        </Text>
        {this.showsTips && ranking && (
          <Text name="label_tips" size="s" tone="soft" center>
            {`温馨提示：每5分钟更新一次数据，排名展示前${isBig ? 100 : 20}名`}
          </Text>
        )}
      </Dialog>
    );
  }
}

export class UIComEndgameBigRank extends LevelRanking<RankQuery> {
  protected readonly showsTips = true;

  /**
   * The opener's data already has the shape of a query. With only `gameType` and `bigPointCode` it
   * ranks the chapter.
   */
  protected query(): RankQuery {
    return this.data;
  }

  bgmType(): BgmType {
    return BgmType.sudoku;
  }
}
