/*
 * Joins a room, shows its desks and players, and turns taps into requests to CTableMgr. The screen
 * keeps no copy of the room: JOIN_ROOM only sets a flag, and rendering reads the desks and players
 * from CTableMgr. Invitations arrive as events, wait in calls under one id, and are put to the
 * player by the invitation dialog. Opening the screen sets the listeners and then joins, while
 * disabling it leaves the desk, then the room, and last forgets both.
 */
import { Users, Zap } from 'lucide-preact';
import { Dispatcher, SOCKET_EVENT, TABLE_EVENT } from '#core/events.ts';
import { nameInText } from '#core/text/text.ts';
import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { CSocket } from '#net/socket/socket.ts';
import { calls } from '#play/calls/calls.ts';
import { awaitOwnGame, seekAfterLogin } from '#play/online/own-game.ts';
import { CGameMgr } from '#play/router.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { GameKind } from '#protocol/kinds.ts';
import {
  type Desk,
  PLAYING,
  type RoomPlayer,
  type SeatRule,
  type TableInvite,
  type TableInviteAnswer,
} from '#protocol/tables.ts';
import { Button } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Line, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Empty, Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { TIER_NAMES } from '../hall/tiers.ts';
import { UISudokuSeatItem } from './desk.tsx';
import { isUser, ownDesk } from './own-desk.ts';
import css from './seats.module.css';

const JOIN_WAIT_MS = 8000;
/** Only the latest invitation can be answered. */
const DESK_CALL = 'desk';

export interface SeatHallData {
  rule: SeatRule;
  isReconnect: boolean;
  deskId?: Id;
}

/**
 * Lower status comes first, with a missing one counted as 0. Equal ones go by uid as numbers, so 9
 * stands before 10, which text order would reverse.
 */
const byStatusThenUid = (a: RoomPlayer, b: RoomPlayer) =>
  (a.status ?? 0) - (b.status ?? 0) || Number(a.uid) - Number(b.uid);

/** The desks of one room. It stays open, and in the room, beneath a game. */
export class UISudokuSeatHall extends HallPanel<SeatHallData> {
  protected readonly kind = GameKind.sudoku;
  @observable private showsPlayers = false;
  /**
   * Until this is set the desks give way to the pending notice and the player list counts as
   * empty.
   */
  @observable private joined = false;
  @observable private overdue = false;

  private get ruleId(): Id {
    return this.data.rule.id;
  }

  override onLoadCompleted(): void {
    this.showsPlayers = false;
    this.joined = false;
    CTableMgr.ruleId = this.ruleId;
    // The listeners go in before join() sends its request, so that its answer finds them waiting.
    this.listen(Dispatcher, TABLE_EVENT.JOIN_ROOM, () => (this.joined = true));
    this.listen(Dispatcher, TABLE_EVENT.ROOM_INVITE, (invitation) => this.onInvite(invitation));
    this.listen(Dispatcher, TABLE_EVENT.ROOM_INVITE_CNF, (answer) => this.onAnswer(answer));
    // The room is joined anew after a login. The flag joined stays set meanwhile, so the desks
    // remain on view.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.join());
    awaitOwnGame(this);
    // An invitation still waiting must not outlive the screen, since its answer is tied to this
    // room's rule.
    this.onRelease(() => calls.withdraw(DESK_CALL));
    this.join();
  }

  /**
   * The order matters: both the check and ownDesk.leave() read CTableMgr.deskInfo, so they must
   * run before forgetRoom() drops it.
   */
  override onDisable(): void {
    if (CTableMgr.deskInfo) seekAfterLogin();
    ownDesk.leave();
    CTableMgr.leaveRoom(this.kind, this.ruleId);
    // No answer comes without a connection, and a desk that he no longer has would follow him into other games.
    CTableMgr.forgetRoom();
  }

  /** Else the desk's game would begin beneath the other, with his stake. */
  override letGo(): void {
    // A desk whose game is running is kept. With no desk the test passes as well, but then
    // ownDesk.leave() does nothing.
    if (CTableMgr.deskInfo?.state !== PLAYING) ownDesk.leave();
  }

  private join(): void {
    // Clearing the flag first takes a retry back to plain waiting. The timer may still set it
    // after the room has answered, which does not show, because renderDesks() looks at joined
    // first.
    this.overdue = false;
    this.after(JOIN_WAIT_MS, () => (this.overdue = true));
    CTableMgr.joinRoom(this.kind, this.ruleId);
  }

  /**
   * A desk in play is watched, provided it has a game id. Otherwise the request depends on where
   * he sits: with no desk, or at desk 2 tapping desk 2, he joins it, while from desk 2 a tap on
   * desk 1 asks to change from 2 to 1.
   */
  private onSeat({ deskId, state, gameId }: Desk): void {
    const { kind, ruleId } = this;
    const own = CTableMgr.deskId;
    if (state === PLAYING) {
      if (gameId) CGameMgr.startWatch(gameId, kind);
    } else if (own === undefined || own === deskId) {
      CTableMgr.joinTable(kind, ruleId, deskId);
    } else {
      CTableMgr.changeTable(kind, ruleId, own, deskId);
    }
  }

  /**
   * The desk id is undefined when he sits nowhere, and the invitation is sent all the same.
   */
  private invite({ playerId }: RoomPlayer): void {
    CTableMgr.reqInvite(this.kind, playerId, this.ruleId, CTableMgr.deskId);
  }

  /**
   * An invitation that bears the user's own id is ignored. For others, answer() holds on to the
   * inviter and desk of this one message, so a later invitation cannot redirect it.
   */
  private onInvite(invitation: TableInvite): void {
    if (isUser(invitation)) return;
    const { playerId, nickName, deskId } = invitation;
    const { kind, ruleId } = this;
    const answer = (code: number) => CTableMgr.reqInviteCnf(kind, playerId, ruleId, deskId, code);
    const tip = `${nameInText(nickName)}正在邀请你对局\n是否同意邀请?`;
    // The id is shared by all invitations, so the older one is taken back before the new one is
    // put in its place.
    calls.withdraw(DESK_CALL);
    calls.put({
      kind: 'an invitation',
      id: DESK_CALL,
      // Resolves to true without asking the server whether the desk still has room.
      stands: async () => true,
      ask: (answers) => uicenter.show('UISudoSeatInviteTip', UILayer.dialog, { data: { tip, ...answers } }),
      // He stays in the room, and the server seats him or says why not.
      async look() {
        answer(1);
        return false;
      },
      decline: () => answer(0),
    });
  }

  /**
   * Code 0 is what decline sends. Other codes pass in silence, as does an answer from the user
   * himself.
   */
  private onAnswer(answer: TableInviteAnswer): void {
    if (answer.code !== 0 || isUser(answer)) return;
    uicenter.createSelectorBox2({
      title: '系统通知',
      content: `${nameInText(answer.nickName)}\n拒绝了你的对局请求?`,
      isSingle: true,
    });
  }

  private renderDesks() {
    if (!this.joined) return <Pending failure={this.overdue} onRetry={() => this.join()} />;
    // Sorting works in place, so a copy keeps CTableMgr's own array in its order. Ids compare as
    // numbers, which puts desk 10 after desk 9.
    const desks = [...(CTableMgr.roomInfo?.deskDtoList ?? [])].sort((a, b) => Number(a.deskId) - Number(b.deskId));
    if (desks.length === 0) return <Empty>本场暂无桌位</Empty>;
    return (
      <div class={css.desks} data-name="panel_desk">
        {desks.map((desk) => (
          <UISudokuSeatItem key={desk.deskId} desk={desk} onSeat={() => this.onSeat(desk)} />
        ))}
      </div>
    );
  }

  private renderPlayer(player: RoomPlayer) {
    const { playerId, nickName, avatar, goldCoin = 0, status } = player;
    const head = <Avatar src={avatar} nickName={nickName} />;
    return (
      <Row key={playerId} name="player_item" leading={head} title={nickName} detail={`${goldCoin}金币`}>
        {status === PLAYING && <Text tone="soft">对局中</Text>}
        {status !== PLAYING && !isUser(player) && (
          <Button name="btn_invite" variant="teal" small onTap={() => this.invite(player)}>
            邀请
          </Button>
        )}
      </Row>
    );
  }

  render() {
    // The footer and the sheet's title both count this array, so they agree, and both show 0 until
    // the room is joined.
    const players = this.joined ? [...CTableMgr.playerList].sort(byStatusThenUid) : [];
    const footer = (
      <Line class={css.footer} grow>
        <Button name="btn_player_list" variant="secondary" icon={Users} onTap={() => (this.showsPlayers = true)}>
          {`玩家 ${players.length}`}
        </Button>
        <Button name="btn_fast_start" icon={Zap} onTap={() => CTableMgr.reqRoomFastStart(this.kind, this.ruleId)}>
          快速开始
        </Button>
      </Line>
    );
    return (
      <>
        <Page title={TIER_NAMES[this.data.rule.si ?? 0]} footer={footer}>
          {this.renderDesks()}
        </Page>
        {this.showsPlayers && (
          <Sheet title={`房间玩家（${players.length}）`} onClose={() => (this.showsPlayers = false)}>
            <div class={css.players} data-name="panel_player">
              {players.map((player) => this.renderPlayer(player))}
              {players.length === 0 && <Empty>房间里还没有人</Empty>}
            </div>
          </Sheet>
        )}
      </>
    );
  }
}
