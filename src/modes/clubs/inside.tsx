/*
 * Shows one club with its notice and tables and keeps them current. HTTP brings the club's details
 * and then its tables, while the socket reports the player's role, seats taken and left, and
 * changes of the notice. The listeners are set up before either request goes out, so that no
 * answer is missed. The player's role lives in the shared DUser and decides which buttons appear.
 * A game table opens only through onSeated, and only while a request for a seat is noted in
 * selectTableData.
 */
import { CircleX, DoorOpen, ScrollText, Search, Settings, SquarePen, UserRoundPlus, Users } from 'lucide-preact';
import { CLUB_EVENT, Dispatcher, SOCKET_EVENT } from '#core/events.ts';
import { DUser, EClubRole } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { openClubTable } from '#halls/frame/clubs.ts';
import { CSocket } from '#net/socket/socket.ts';
import { follow } from '#net/socket/told-once.ts';
import { BarButtons, type GameAction } from '#play/screen/layout.tsx';
import { GameOp } from '#protocol/operations.ts';
import { type DClubRoomInfo, type DClubTableInfo, NO_REVIEW, TableStatus } from '#protocol/replies/clubs.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { escapeMarkup } from '#ui/rich/markup.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Marquee, MarqueeScript } from '#ui/widgets/marquee.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type ClubContext, DClubApi } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { hearClub, isOwn, senderOf, tellRefusal } from './messages.ts';
import { findLostSeat, readRole } from './seating.ts';
import { isEmpty, sideOf, withoutSeat } from './seats.ts';
import { wishedDesk } from './table/left-desk.ts';
import { tableList } from './table-list.ts';
import { ClubInsideHallItem } from './table-row.tsx';

/** Design units a second. */
const NOTICE_SPEED = 60;

/**
 * Takes the player off the table if he sits there, and marks the table free once nobody is left.
 * When one of two players goes, the status stays as it was.
 */
function vacated(table: DClubTableInfo, playerId: string | undefined): DClubTableInfo {
  const side = sideOf(table, playerId);
  const rest = side ? withoutSeat(table, side) : table;
  return isEmpty(rest) ? { ...rest, status: TableStatus.free } : rest;
}

/** One club and its tables. It goes on listening under the game screen. */
export class UIClubInside extends ClubScreen<ClubContext> {
  @observable private clubInfo: DClubRoomInfo | undefined = undefined;
  @observable private hasFailed = false;
  @observable private freeTable = 0;
  /** The table at which the player has asked for a seat. */
  private selectTableData: DClubTableInfo | undefined;
  /**
   * True once the server has answered CLUB_COME. From then on a new login renews the tables
   * instead of coming in again, a repeated answer reloads them, and a refusal means leaving the
   * club.
   */
  private hasCome = false;
  private readonly notice = new MarqueeScript(this);
  /**
   * The room is passed as a function, so it is read when the list needs it and not while this
   * field is being set up.
   */
  private readonly tables = tableList(
    this,
    () => this.data.roomId,
    (page) => this.showFree(page),
  );

  override onLoadCompleted(): void {
    this.clubInfo = undefined;
    this.selectTableData = undefined;
    this.freeTable = 0;
    this.hasCome = false;
    // The role is shared and may still be that of another club. Until the server answers, the
    // player counts as an outsider.
    DUser.joinClubRole = EClubRole.other;
    this.listen(Dispatcher, CLUB_EVENT.CLUB_REFRESH_SET, () => this.tables.reload());
    // Whoever asks for a seat must raise this event with the table, or the grant will open
    // nothing.
    this.listen(Dispatcher, CLUB_EVENT.SET_TABLEDATA, (table) => (this.selectTableData = table));
    this.hearMessages();
    // Who sits down and gets up is told only once.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => (this.hasCome ? this.tables.renew() : this.comeIn()));
    findLostSeat(this, (table) => this.onSeated(table));
    // The wish for a desk is dropped only if the screen goes while a request is still open. After
    // a granted seat selectTableData is empty and the wish stays.
    this.onRelease(() => this.selectTableData && wishedDesk.drop());
    void this.load();
    this.comeIn();
  }

  private get isBoss(): boolean {
    const { roomId, gameType } = this.data;
    // Either source is enough, so an owner known to DUser has his buttons in the header before the
    // socket has answered.
    return DUser.joinClubRole === EClubRole.master || DUser.isClubBossFromId(roomId, gameType);
  }

  private comeIn(): void {
    CSocket.reqClubCome(this.data.gameType, String(this.data.roomId));
  }

  private hearMessages(): void {
    const { tables } = this;
    hearClub(
      this,
      GameOp.CLUB_COME,
      (body) => {
        // An answer without a body changes nothing: hasCome stays as it was, and so does the role.
        if (!body) return;
        // Asked again by one who was sent away from a table: the list may know too little of it.
        if (this.hasCome) tables.reload();
        // Set after the check above, so that the first answer doesn't reload the tables; load()
        // takes care of the first time.
        this.hasCome = true;
        DUser.joinClubRole = body.roomRole;
      },
      (refusal) => {
        // Somebody refused at the first attempt sees the reason and stays on the screen as an
        // outsider.
        tellRefusal(refusal);
        // The club that he was in is gone.
        if (this.hasCome) this.leaveClub();
      },
    );
    hearClub(this, GameOp.CLUB_SEAT, (body, message) => {
      const changed = body?.roomTableVO;
      // Every seat taken in the club is heard here, but only the player's own leads to the game
      // screen. The others just update the list.
      if (isOwn(message)) this.onSeated(changed);
      this.showFree(body);
      // Replaces the table with the same id. One that isn't in the loaded list is not added, and
      // without a table in the message the rows stay the same.
      tables.refreshDatas(tables.bindDatas.map((table) => (table.tableId === changed?.tableId ? changed : table)));
    });
    // The table may have been locked since the list was loaded.
    const readAnew = () => tables.refresh();
    // CLUB_SEAT is heard a second time for its refusals alone, as its successes are handled above.
    for (const op of [GameOp.CLUB_CREATE_RULE, GameOp.CLUB_SEAT] as const) hearClub(this, op, () => {}, readAnew);
    hearClub(this, GameOp.CLUB_LEAVE_DESK, (body, message) => {
      // Without a body the count of free tables is kept, as showFree would turn it into 0. The
      // sender is taken off his table all the same.
      if (body) this.showFree(body);
      tables.refreshDatas(tables.bindDatas.map((table) => vacated(table, senderOf(message))));
    });
    hearClub(this, GameOp.CLUB_BUY_DESK, () => tables.reload());
    // Fetches the club's details again when the notice changes. renewRoomInfo is the request that
    // doesn't tell the player of a failure; if it fails, the old details stay.
    follow(
      this,
      [GameOp.CLUB_CHANGE_NOTICE],
      () => DClubApi.renewRoomInfo(this.data.roomId),
      // Without a first answer there is a way to ask for it, and for the tables.
      (reply) => reply.ok && this.clubInfo && this.showClub(reply.data),
    );
  }

  /**
   * Also the action behind the retry button. The tables are asked for only after the details have
   * come, since body() shows no list without them.
   */
  private async load(): Promise<void> {
    this.hasFailed = false;
    const reply = await this.own(DClubApi.reqChessRoomInfo(this.data.roomId));
    if (!reply.ok) {
      this.hasFailed = true;
      return;
    }
    this.showClub(reply.data);
    this.tables.reload();
  }

  private showFree(counted: { freeTable?: number } | undefined): void {
    // A message without a count is shown as 0.
    this.freeTable = counted?.freeTable ?? 0;
  }

  private showClub(club: DClubRoomInfo): void {
    this.clubInfo = club;
    // The notice runs along a single line, so its line breaks go. It is escaped below because
    // players' text must not act as markup. If nothing is left, clearAll stops the notice that was
    // running.
    const line = club.notice?.replace(/[\r\n]/g, '');
    if (line) this.notice.startLoopByNum([escapeMarkup(line)], Number.POSITIVE_INFINITY);
    else this.notice.clearAll();
  }

  /** Whoever has asked for two seats on a slow line is given the first. */
  private onSeated(granted = this.selectTableData): void {
    // Has to be read before the next line clears it. A first grant finds the request and opens the
    // table; a second one finds nothing and is ignored. If the message names no table, the
    // parameter falls back to the one that was asked for.
    const isWanted = !!this.selectTableData;
    this.selectTableData = undefined;
    if (isWanted && granted) openClubTable(this.data.gameType, granted);
  }

  private async join(): Promise<void> {
    const { gameType, roomId } = this.data;
    const reply = await this.own(DClubApi.reqJoin(gameType, roomId));
    // He may have been admitted already.
    if (!reply.ok) return void readRole(this, roomId);
    // NO_REVIEW means that the club admits without asking, so he is a member at once. Any other
    // answer leaves the role alone until the owner decides.
    const isIn = reply.data?.audit === NO_REVIEW;
    if (isIn) DUser.joinClubRole = EClubRole.people;
    uicenter.createWaitBox(isIn ? '入社成功' : '等待社长审核');
  }

  /**
   * The event makes the hall show the player's own clubs and load them anew, without the one just
   * left.
   */
  private leaveClub(): void {
    this.close();
    Dispatcher.event(CLUB_EVENT.REFRESH_MY_CLUB_LIST);
  }

  private onExitClick(): void {
    const { gameType, roomId } = this.data;
    // Read once at the tap, so that the question, the update after the request and the final
    // message all speak of the same act, even if the role changes meanwhile.
    const isMaster = this.isBoss;
    const verb = isMaster ? '解散' : '退出';
    const exit = async () => {
      if (!(await this.own(DClubApi.reqExit(roomId))).ok) return;
      // Only the owner's record in DUser is changed, from master to ordinary member. It happens
      // before leaveClub, so the hall reloads with the new role in place.
      if (isMaster) DUser.refreshClubInfo(gameType, EClubRole.people, roomId);
      this.leaveClub();
      uicenter.createWaitBox(`${verb}成功`);
    };
    uicenter.createSelectorBox2(
      { content: `您确定要${verb}棋社吗？`, rightCallBack: () => this.oneAtATime(exit) },
      UILayer.dialog,
    );
  }

  private async onGiftClick(): Promise<void> {
    // The gift screen gets the fee along with the club, so it can't open before the fee is known.
    const reply = await this.own(DClubApi.reqTableFee());
    if (reply.ok) uicenter.show('UIClubGift', UILayer.sceneTop, { data: { ...this.data, fee: reply.data.fee } });
  }

  private open(name: 'UIClubMember' | 'UIClubGameHistory' | 'UIClubFinde' | 'UIClubNotice'): void {
    uicenter.show(name, UILayer.sceneTop, { data: this.data });
  }

  /**
   * An owner can dissolve the club, a member can leave it and an outsider can join. The list of
   * games and the settings are withheld from outsiders, and a role unknown here sees the members
   * alone.
   */
  private bottomButtons(): GameAction[] {
    const members = { name: 'btn_member', icon: Users, label: '成员', onTap: () => this.open('UIClubMember') };
    const games = {
      name: 'btn_games',
      icon: ScrollText,
      label: '对局记录',
      onTap: () => this.open('UIClubGameHistory'),
    };
    const exit = { name: 'btn_exit', onTap: () => this.onExitClick() };
    // This screen takes the bare room id, unlike those opened through open(), which get the whole
    // club context.
    const openSettings = () => uicenter.show('UIClubSet', UILayer.sceneTop, { data: this.data.roomId });
    switch (DUser.joinClubRole) {
      case EClubRole.master:
        return [
          members,
          { name: 'btn_set', icon: Settings, label: '设置', onTap: openSettings },
          { ...exit, icon: CircleX, label: '解散' },
          games,
        ];
      case EClubRole.people:
        return [members, { ...exit, icon: DoorOpen, label: '退出' }, games];
      case EClubRole.other:
        return [
          members,
          { name: 'btn_join', icon: UserRoundPlus, label: '加入', onTap: () => this.oneAtATime(() => this.join()) },
        ];
      default:
        return [members];
    }
  }

  /**
   * Until the details arrive this shows a waiting state, or a retry after a failure. The header
   * and the bottom bar are drawn regardless.
   */
  private body() {
    if (!this.clubInfo) return <Pending failure={this.hasFailed} onRetry={() => this.load()} />;
    return (
      <PagedList list={this.tables} empty="暂无棋桌～">
        {(table) => <ClubInsideHallItem owner={this} kind={this.data.gameType} table={table} />}
      </PagedList>
    );
  }

  render() {
    const { clubInfo, isBoss } = this;
    const title = clubInfo && (
      <>
        <span class={css.oneLine}>{clubInfo.title}</span>
        <small class={css.number}>（棋社号：{clubInfo.roomId}） </small>
      </>
    );
    return (
      <Page
        title={title ?? ''}
        bare
        actions={
          isBoss && (
            <IconButton name="btn_edit" icon={SquarePen} label="编辑公告" onTap={() => this.open('UIClubNotice')} />
          )
        }
        header={
          <>
            <Marquee of={this.notice} speed={NOTICE_SPEED} class={css.notice} />
            <div class={css.tools}>
              <Text name="label_free" class={css.free} clip>
                空闲桌数：{this.freeTable}
              </Text>
              <Button name="btn_find" variant="link" small icon={Search} onTap={() => this.open('UIClubFinde')}>
                搜索桌号 |
              </Button>
              <Button name="btn_gift" variant="gold" small onTap={() => this.onGiftClick()}>
                {isBoss ? '购入棋桌' : '捐赠棋桌'}
              </Button>
            </div>
          </>
        }
      >
        {this.body()}
        <nav class={css.bottomBar} aria-label="棋社操作">
          <BarButtons actions={this.bottomButtons()} />
        </nav>
      </Page>
    );
  }
}
