/*
 * Shows the player's friends, with buttons to chat with them or challenge them, and a corner menu
 * that leads to messages, scanning, inviting and searching. The rows come from one list object;
 * the screens opened from here get callbacks that reload it or ask again for the unread count.
 * Choosing a game goes through state: a tap stores the friend's id, render then puts the picker
 * over the page, and the pick clears the id before the game's screen is preloaded.
 */
import { type LucideIcon, Mail, MessageCircle, Plus, QrCode, ScanLine, Search, UserPlus } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { scanQrcode } from '#halls/qr-scan.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CGameMgr } from '#play/router.ts';
import { PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { FriendEntry } from '#protocol/replies/friends.ts';
import { Badge } from '#ui/kit/badge.tsx';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Card, Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { challenge, GamePicker } from './challenge.tsx';
import css from './friends.module.css';
import { openChat } from './navigation.ts';
import { canBeChallenged, PlayerRow } from './player-row.tsx';

export class UIFriends extends Screen {
  @observable private hasUnread = false;
  @observable private menuShown = false;
  /** The friend for whom a game is being chosen. */
  @observable private challenged: string | undefined = undefined;
  /**
   * The request takes no page number, so one reply brings the full list and a reload replaces
   * paging.
   */
  private readonly list = new AdaptionList(this, {
    load: () => LHttpAPI.getFriendList_API(),
    rows: (data) => data?.list,
    next: whole,
  });

  /**
   * The menu, the picker and the unread mark are reset before the requests start, so nothing left
   * in these fields shows while the answers are under way.
   */
  override onLoadCompleted(): void {
    this.hasUnread = false;
    this.menuShown = false;
    this.challenged = undefined;
    this.checkData();
    // Once the list reports a failure the whole screen closes, so render has no failed state to
    // draw.
    this.watch(
      () => this.list.failure,
      (failure) => failure && this.close(),
    );
    void this.requestFriendUnRead();
  }

  private checkData(): void {
    this.list.reload();
  }

  /**
   * A failed request leaves the mark as it was. A count of 0 takes the mark away, a count of 3
   * sets it.
   */
  private async requestFriendUnRead(): Promise<void> {
    const reply = await this.own(LHttpAPI.getFriendsMsgCount());
    if (reply.ok) this.hasUnread = reply.data.count > 0;
  }

  private showAboutWar(playerId: string): void {
    this.challenged = playerId;
  }

  /**
   * The id is cleared first so that the picker goes away at once. By the time the preload calls
   * back, the field no longer holds the friend, which is why the id comes in as an argument.
   */
  private pickGame(kind: PlayableKind, friendId: string): void {
    this.challenged = undefined;
    CGameMgr.preloadUI(kind, () => void challenge(kind, friendId));
  }

  /**
   * Both screens can gain the player a friend, so both get the callback that reloads this list.
   */
  private open(screen: 'FriendsAdd' | 'FriendsSearch'): void {
    uicenter.show(screen, UILayer.sceneTop, { data: { onAdded: () => this.checkData() } });
  }

  /**
   * The mark goes out with the tap, without asking the server. A later requestFriendUnRead may set
   * it again.
   */
  private openMessages(): void {
    this.hasUnread = false;
    this.open('FriendsAdd');
  }

  /**
   * The two callbacks differ on purpose: the detail screen can delete the friend, so it reloads
   * the list, while the chat can only change what is unread.
   */
  private renderFriend(friend: FriendEntry) {
    const { playerId } = friend;
    const openDetail = () =>
      uicenter.show('FriendsDetail', UILayer.sceneTop, { data: { playerId, backFun: () => this.checkData() } });
    return (
      <PlayerRow name="Friends_Item" card player={friend} showsGame onAvatar={openDetail}>
        {canBeChallenged(friend) && (
          <Button name="btn_fight" variant="teal" small onTap={() => this.showAboutWar(playerId)}>
            约战
          </Button>
        )}
        <IconButton
          name="btn_chat"
          class={css.chatButton}
          icon={MessageCircle}
          label="聊天"
          onTap={() => openChat({ playerId, backFun: () => this.requestFriendUnRead() })}
        />
      </PlayerRow>
    );
  }

  private renderMenu() {
    const entry = (name: string, icon: LucideIcon, title: string, action: () => unknown, dot = false) => {
      // The menu closes before the action runs, so it is not still open under the screen that the
      // action shows.
      const choose = () => {
        this.menuShown = false;
        action();
      };
      return (
        <Row name={name} icon={icon} title={title} arrow={false} onTap={choose}>
          <Badge value={dot} />
        </Row>
      );
    };
    return (
      <Scrim clear onTap={() => (this.menuShown = false)}>
        <Card name="box_menu" class={css.menu} flush>
          {entry('btn_messages', Mail, '我的消息', () => this.openMessages(), this.hasUnread)}
          {entry('btn_scan', ScanLine, '扫一扫', scanQrcode)}
          {entry('btn_invite', QrCode, '邀请好友', () => uicenter.show('MyQRCode', UILayer.sceneTop))}
          {entry('btn_add_friend', UserPlus, '添加好友', () => this.open('FriendsSearch'))}
        </Card>
      </Scrim>
    );
  }

  render() {
    // The local copy keeps its narrowed type inside the callbacks below, and the pick still has
    // the id after pickGame has cleared the field.
    const { challenged } = this;
    const menuButton = (
      <IconButton
        name="btn_menu"
        icon={Plus}
        label="更多"
        badge={this.hasUnread}
        selected={this.menuShown}
        onTap={() => (this.menuShown = !this.menuShown)}
      />
    );
    const searchEntry = (
      <Tap name="btn_find" class={css.searchEntry} onTap={() => this.open('FriendsSearch')}>
        <Search size={34} aria-hidden />
        搜索昵称
      </Tap>
    );
    return (
      <>
        <Page title="我的好友" actions={menuButton} header={searchEntry} bare>
          <PagedList name="list_friends" list={this.list} empty="还没有好友，去添加一位棋友吧">
            {(friend) => this.renderFriend(friend)}
          </PagedList>
        </Page>
        {this.menuShown && this.renderMenu()}
        {challenged && (
          <GamePicker
            kinds={PLAYABLE_KINDS}
            onPick={(kind) => this.pickGame(kind, challenged)}
            onClose={() => (this.challenged = undefined)}
          />
        )}
      </>
    );
  }
}
