/*
 * Finds players by nickname and lets the user send friend requests or challenge those who are
 * friends already. The typed text and the searched word are kept apart: typing changes only the
 * first, and a search copies it to the second and reloads the list. Requests sent are remembered
 * by player id, so their buttons turn to a disabled sent state without a new search.
 */
import { Search } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { Friend } from '#protocol/replies/friends.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './friends.module.css';
import type { AddingData } from './navigation.ts';
import { canBeChallenged, PlayerRow } from './player-row.tsx';
import { FriendsSearch } from './records.ts';

export class UIFriendsSearch extends Screen<AddingData> {
  @observable private typed = '';
  /** Later pages belong to this word, whatever has been typed since. */
  @observable private searched: string | undefined = undefined;
  /**
   * Ids of the players asked since the last search. A new search empties it, and its rows then
   * start from what the server says.
   */
  @observable private asked: readonly string[] = [];
  private readonly list = new AdaptionList(this, {
    load: (page) => FriendsSearch.getSearchFriends(this.searched ?? '', page),
    rows: (data) => data?.list,
    silent: true,
  });

  /**
   * With no searched word, render shows the hint instead of a list.
   */
  override onLoadCompleted(): void {
    this.typed = '';
    this.searched = undefined;
    this.list.clearList();
  }

  private search(): void {
    // Has to come before the reload, because the list's loader reads the word from this field.
    this.searched = this.typed;
    this.asked = [];
    this.list.reload();
  }

  private async add(playerId: string): Promise<void> {
    const reply = await this.busy(LHttpAPI.addFriendWithID(playerId));
    // The server's own message is preferred, and an empty one falls back to the general text. The
    // id is not noted as asked, so the button stays usable for another try.
    if (!reply.ok) return uicenter.createWaitBox(reply.reply?.msg || '好友申请失败！');
    this.asked = [...this.asked, playerId];
    // Someone who had asked the same is a friend at once.
    this.data?.onAdded();
  }

  /**
   * Oneself gets no button. A friend gets the challenge button only while online and not in a
   * game. Anyone else gets the add button.
   */
  private renderAction(player: Friend) {
    const { playerId } = player;
    if (playerId === DUser.playerId) return null;
    if (player.friend) {
      const pickGame = () => uicenter.show('FightView', UILayer.sceneTop, { data: { playerId } });
      return (
        canBeChallenged(player) && (
          <Button name="btn_fight" variant="teal" small onTap={pickGame}>
            约战
          </Button>
        )
      );
    }
    const sent = this.asked.includes(playerId);
    return (
      <Button name="btn_add" variant="secondary" small disabled={sent} onTap={() => this.add(playerId)}>
        {sent ? '已发送' : '添加'}
      </Button>
    );
  }

  render() {
    const bar = (
      <div class={css.searchBar}>
        <Field
          name="input_search"
          search
          label="昵称"
          placeholder="搜索昵称"
          icon={Search}
          boxed
          value={this.typed}
          onInput={(text) => (this.typed = text)}
          onEnter={() => this.search()}
        />
        <Button name="btn_search" small onTap={() => this.search()}>
          搜索
        </Button>
      </div>
    );
    // Compared with undefined and not tested for truth, so a search for an empty word still shows
    // the list.
    return (
      <Page title="添加好友" header={bar} bare>
        {this.searched === undefined ? (
          <Empty>输入昵称，查找棋友</Empty>
        ) : (
          <PagedList name="list_search" list={this.list} empty="没有找到这位棋友" end={ELoadType.END}>
            {(player) => (
              <PlayerRow name="FriendsSearchItem" card player={player} showsGame>
                {this.renderAction(player)}
              </PlayerRow>
            )}
          </PagedList>
        )}
      </Page>
    );
  }
}
