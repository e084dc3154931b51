import { batch } from '@preact/signals';
import { Dispatcher, SOCKET_EVENT, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import type { ClubTableVisit } from '#halls/frame/clubs.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGame } from '#play/model/game.ts';
import { DGamePlayer } from '#play/model/player.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { CGameOnline } from '#play/online/controller.ts';
import { playersOf } from '#play/online/seats.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameEnd, GameState, ServerColor } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { type ClubSeat, type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { hearClub, isOwn, senderOf, tellRefusal } from '../messages.ts';
import { haveSameSitters, otherSide, seatAt, sideOf, withoutSeat, withReady } from '../seats.ts';
import { leaveDesk } from './left-desk.ts';

/** What a table's screen shows: the waiting room, the player's own game, or somebody else's. */
export type Cover = 'ready' | 'play' | 'watch';

interface TableEvents {
  /** A table record has been taken. */
  cover: [cover: Cover];
  /** The seats have changed, or are known again after a login. */
  seats: [];
}

function playerAt(table: DClubTableInfo, side: ClubSeat): DGamePlayer | undefined {
  const { playerId: id, nickName: nn, avatar: a, rank } = seatAt(table, side);
  return id ? new DGamePlayer({ id, nn, a, cr: rank, ccr: rank }) : undefined;
}

/** A club table, for a player or a watcher: an online game with seats, which goes on listening between its games. */
export class ClubTableGame extends CGameOnline {
  readonly tableEvents = new Emitter<TableEvents>();
  override readonly drawHoldsClock = false;
  @observable roomInfo: DClubTableInfo | undefined = undefined;
  /** That of the last game, which the board keeps when a seat changes hands. */
  @observable bottomColor = ServerColor.White;
  protected override readonly asksFavourite = false;
  /** One side has asked for a rematch. */
  private restartGameType = false;
  /** The game that the table record has named, until a record is taken. */
  private askedFor: string | undefined;
  private isLeaving = false;
  /** His seat has gone, but he has yet to read how his game ended. */
  private isUnseated = false;

  constructor(
    adapter: GameAdapter,
    private readonly desk: ClubTableVisit,
  ) {
    super(adapter);
  }

  get isPlaying(): boolean {
    return this.gameStatus === GameState.Playing;
  }

  /** The user is playing, and loses the game if he leaves. */
  get isInGame(): boolean {
    return this.isPlaying && this.isSeatPlayer();
  }

  /**
   * A seat counts as well: the game begins as soon as both players are ready. So does one to which he is only just coming
   * back.
   */
  override get isBeingPlayed(): boolean {
    const isComingBack = !this.roomInfo && !!sideOf(this.desk, DUser.playerId);
    return (isComingBack || this.isSeatPlayer()) && this.isLive;
  }

  /** A seat alone is no game, but until the first records have come, one of his may be running here. */
  get hold(): Hold {
    if (!this.isBeingPlayed) return Hold.none;
    return this.isInGame || !this.roomInfo || this.askedFor ? Hold.game : Hold.place;
  }

  isSeatPlayer(): boolean {
    return !this.isUnseated && !!this.roomInfo && !!sideOf(this.roomInfo, DUser.playerId);
  }

  askForTable(): void {
    const { roomId, tableId } = this.desk;
    CSocket.reqClubJoinDesk(roomId, tableId, this.gameKind, String(roomId));
  }

  /** The screens close on the server's echo, but do not wait for it before the first table record. */
  leaveDesk(): void {
    if (this.isUnseated) {
      this.sendAway();
      return;
    }
    this.isLeaving = true;
    if (this.roomInfo) CSocket.reqLeave(this.roomInfo.gameId ?? '', this.gameKind);
    leaveDesk(this.desk, this.gameKind);
    if (!this.roomInfo) this.leaveGameUI();
  }

  /** It only tells the other player, so the second to ask sends nothing: the ready flags start the game. */
  override async againCall(): Promise<void> {
    const { gameId } = this;
    if (!this.isSeatPlayer()) return this.sendAway();
    if (gameId && !this.restartGameType && !(await CNoticMgr.checkPreTip()))
      CSocket.reqClubRestartGame(gameId, this.gameKind);
  }

  /** Every login asks for the end again, and this controller is still there to hear it. */
  override finish(end: DGameEnd, how?: { agreed?: boolean }): void {
    if (this.endGameMsg) return;
    // From here on, whoever is ready is so for the next game.
    if (this.roomInfo) this.roomInfo = { ...this.roomInfo, playerLeftStatus: 0, playerRightStatus: 0 };
    super.finish(end, how);
  }

  override takeRecord(record: DGame): void {
    const isNew = record.id !== this.gameId;
    const wasPlayed = isNew ? record.id === this.desk.ownGameId : this.isPlaying;
    const hasMissedEnd = wasPlayed && record.s === GameState.Ended;
    if (isNew) {
      this.askedFor = undefined;
      this.endGameMsg = undefined;
    }
    super.takeRecord(record);
    if (hasMissedEnd && record.id) CSocket.reqCheckGameEnd(this.gameKind, record.id);
  }

  protected override addEvent(): void {
    this.hearPlay();
    hearClub(
      this,
      GameOp.CLUB_JOIN_DESK,
      (table, message) => table && this.joinDesk(table, isOwn(message)),
      (refusal) => {
        // The table has gone, or been closed to him: while he was away, or since the club's list was loaded.
        if (this.isInGame) tellRefusal(refusal);
        else this.onUnseated(this.roomInfo ? undefined : refusal.msg);
      },
    );
    hearClub(
      this,
      GameOp.CLUB_START_DESK,
      (_, message) => this.readyInfo(message),
      () => {},
    );
    hearClub(
      this,
      GameOp.CLUB_LEAVE_DESK,
      (_, message) => this.leaveInfo(message),
      (refusal) => {
        this.isLeaving = false;
        this.checkCode(refusal);
      },
    );
    hearClub(
      this,
      GameOp.CLUB_GAME_START,
      (record) => this.gameStart(record),
      () => this.gameStart(undefined),
    );
    for (const op of [GameOp.CLUB_AGAIN, GameOp.AGAIN] as const)
      this.hearOwn(op, (_, message) => this.onRestartGame(message));
    for (const op of [GameOp.GAME, GameOp.LIVE] as const) this.hear(op, (record) => record && this.onGameResp(record));
    // Who comes and goes, and the start of a game, is pushed only once.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => {
      // Whoever is leaving would come back as a watcher.
      if (this.isLeaving) return;
      if (this.isSeatPlayer()) void this.readTable();
      else this.askForTable();
    });
  }

  /** A sitter looks at his table unheard: whoever comes to it by `CLUB_JOIN_DESK` is announced to the others. */
  private async readTable(): Promise<void> {
    const { tableSerial, roomId } = this.desk;
    const table = await untilAnswered(this, () => LHttpAPI.reqFindClubTable(tableSerial, roomId));
    if (table.ok && table.data) this.joinDesk(table.data, true);
    else if (!this.isInGame) this.onUnseated();
  }

  protected override conclude(end: DGameEnd): void {
    this.events.event('ended', end, this.isPlay ? this.bottomColor : undefined);
  }

  protected override fetchLastMoves(): void {
    this.reqGame();
  }

  /** The seats decide top and bottom; the game brings colours and clocks. */
  protected override seatPlayers(game: DGame): void {
    const { top, bottom } = this.seats;
    const players = playersOf(game, this.adapter.unnamedColor);
    // In a running game, a player whom no seat knows sat down while the socket was away.
    const strangers = game.s === GameState.Playing ? players.filter(({ id }) => !this.seats.ofPlayer(id)) : [];
    for (const seat of [bottom, top]) {
      seat.player = players.find(({ id }) => id === seat.player?.id) ?? strangers.shift() ?? seat.player;
    }
    this.bottomColor = bottom.color ?? this.bottomColor;
  }

  private joinDesk(table: DClubTableInfo, isForHim: boolean): void {
    const { roomInfo } = this;
    if (table.tableId !== this.desk.tableId || this.isUnseated || (roomInfo && this.isPlaying)) return;
    const bringsNobody = !!roomInfo && (isForHim || haveSameSitters(roomInfo, table));
    const isSeated = !!sideOf(table, DUser.playerId);
    if (this.isSeatPlayer() && !isSeated) {
      this.onUnseated();
      return;
    }
    this.refreshPlayerInfo(table);
    // After a login, or when a watcher comes, this only brings the seats, unless a game has begun meanwhile.
    if (bringsNobody && (table.status !== TableStatus.playing || table.gameId === this.gameId)) {
      this.tableEvents.event('seats');
      return;
    }
    this.enterRoom(isSeated ? RoomType.CLUB_VS : RoomType.OBSERVAL);
    if (!isSeated || table.status === TableStatus.playing) {
      this.tableEvents.event('cover', isSeated ? 'play' : 'watch');
      if (table.gameId) this.askForGame(table.gameId);
      if (table.gameId && !isSeated) CSocket.reqViewCount(table.gameId, this.gameKind);
    } else if (table.status === TableStatus.free || table.status === TableStatus.seated) {
      this.line = this.adapter.notation.read('', {});
      this.tableEvents.event('cover', 'ready');
      // His game has ended before he came back to it.
      if (this.desk.ownGameId && !this.gameId) this.askForGame(this.desk.ownGameId);
    }
  }

  private askForGame(gameId: string): void {
    this.askedFor = gameId;
    CSocket.reqGame(gameId, this.gameKind);
  }

  /** A watcher has the left seat at the bottom. */
  private refreshPlayerInfo(table: DClubTableInfo): void {
    const near = sideOf(table, DUser.playerId) ?? 'LEFT';
    batch(() => {
      this.roomInfo = table;
      this.seats.bottom.player = playerAt(table, near);
      this.seats.top.player = playerAt(table, otherSide(near));
    });
    if (!this.isOBServal() && !this.seats.top.player) Dispatcher.event(UI_EVENT.REFRESH_CLUB_SUCCESS_INFO, table);
  }

  private readyInfo(message: DGameResp): void {
    const { roomInfo } = this;
    const side = roomInfo && sideOf(roomInfo, senderOf(message));
    if (side) this.roomInfo = withReady(roomInfo, side);
  }

  /** Everybody in the club hears of every leaver, from whichever table. */
  private leaveInfo(message: DGameResp): void {
    const { roomInfo } = this;
    if (isOwn(message)) {
      // Before this table's record has come, it is another table that he has left.
      if (roomInfo) this.onUnseated();
      return;
    }
    const side = roomInfo && sideOf(roomInfo, message.from_id);
    if (!side) return;
    this.refreshPlayerInfo(withoutSeat(roomInfo, side));
    this.tableEvents.event('seats');
  }

  /** Without his asking: he was away for too long, is no longer in the club, or may not watch any more. */
  private onUnseated(text?: string): void {
    const { gameStatus, endGameMsg, adapter } = this;
    const hasEnded = this.isSelfGame() && gameStatus === GameState.Ended;
    // The result is on its way, or he is reading it.
    this.isUnseated = hasEnded && !this.isLeaving && (!endGameMsg || uicenter.checkShowUI(adapter.screens.result));
    if (!this.isUnseated) this.sendAway(text);
  }

  private sendAway(text = '您已被移出该棋桌'): void {
    this.leaveGameUI();
    if (this.isLeaving) return;
    uicenter.createWaitBox(text);
    // The club's screen learns what he is there now, and loads its tables again.
    CSocket.reqClubCome(this.gameKind, String(this.desk.roomId));
  }

  private gameStart(record: DGame | undefined): void {
    this.restartGameType = false;
    // The next game is not his, or a start that is sent again knows nothing of the moves made since.
    if (!record || this.isUnseated || (record.id === this.gameId && this.isPlaying)) return;
    uicenter.hideWaitBox();
    this.takeRecord(record);
    this.events.event('started', record);
  }

  private onGameResp(record: DGame): void {
    if (!record.id || (record.id !== this.gameId && record.id !== this.askedFor)) return;
    uicenter.hideWaitBox();
    if (record.id !== this.gameId) this.restartGameType = false;
    this.takeRecord(record);
  }

  private onRestartGame(message: DGameResp): void {
    if (!this.isSeatPlayer()) return;
    const wasPending = this.restartGameType;
    this.restartGameType = !wasPending;
    if (!isOwn(message)) uicenter.createWaitBox(wasPending ? '对方同意再来一局' : '对方请求再来一局');
    else if (!wasPending && this.seats.top.player) uicenter.createWaitBox('已通知对方再来一局');
  }
}
