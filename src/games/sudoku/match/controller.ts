import { MATCH_EVENT, SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea } from '#net/analytics/analytics-events.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGame } from '#play/model/game.ts';
import { DRoom } from '#play/model/room.ts';
import { offerFirstGameReward } from '#play/online/reward.ts';
import { Seats } from '#play/online/seats.ts';
import { CGameMgr } from '#play/router.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameEnd, GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { SUDOKU_UI_TYPE } from '#rules/sudoku/model.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UISudokuBoard } from '../board/board.ts';
import { Arena } from './arena.ts';
import { CGameCtrl } from './base-controller.ts';
import { MatchClock } from './clock.ts';
import { Duel } from './duel.ts';
import { FriendRoom } from './friend-room.ts';
import { CsudokuMgr } from './manager.ts';
import { Offers } from './offers.ts';
import { MatchReview } from './review.ts';
import { Sheet } from './sheet.ts';
import { Topics } from './topics.ts';

const ROOM_TYPES: Partial<Record<GameGt, RoomType>> = {
  [GameGt.FAST]: RoomType.FAST,
  [GameGt.RANK]: RoomType.RANK,
  [GameGt.MATCH]: RoomType.MATCH,
  [GameGt.GOLD]: RoomType.GOLD,
};
const ROOMS_ENTERED_BY_ID = [RoomType.FAST, RoomType.RANK, RoomType.OBSERVAL, RoomType.GOLD, RoomType.MATCH];

/** Rooms in which a game is asked for only once it is the user's. */
const PAIRED_ROOMS = [RoomType.FAST, RoomType.RANK, RoomType.GOLD];

/** Replies after which there is no game to show. */
const CLOSING_CODES = [GameRespCode.GAME_GONE, 8305, 3011];
/** The `item` of a competition game in the behaviour counts. */
export const COMPETITION_GAME = 1;

/** One online sudoku game, played, watched or reviewed. The screen draws its state and that of its collaborators. */
export class CSudoku extends CGameCtrl {
  @observable matchMode = MatchMode.Duel;
  @observable viewCount: number | undefined = undefined;
  /** Speed competitions: how many have handed in. */
  @observable submitCount = 0;
  readonly events = new Emitter<{ ended: [end: DGameEnd] }>();
  readonly group = uiCreateGroup.sudoku;
  readonly seats = new Seats();
  readonly clock = new MatchClock();
  readonly sheet: Sheet;
  readonly review: MatchReview;
  readonly duel = new Duel(this);
  readonly topics = new Topics(this);
  readonly room = new FriendRoom(this);
  readonly offers = new Offers(this);
  readonly arena = new Arena(this);

  constructor(readonly board: UISudokuBoard) {
    super();
    this.sheet = new Sheet(this);
    this.review = new MatchReview(this);
  }

  /** One player against the clock. */
  get isSolo(): boolean {
    return this.matchMode !== MatchMode.Duel;
  }

  get isVariant(): boolean {
    return !this.isSolo && !!this.gameInfo?.specialMode;
  }

  /** The user is writing in this game now. */
  get takesPart(): boolean {
    return this.gameStatus === GameState.Playing && this.isSelfGame() && !this.isPlayRecord;
  }

  /** Or he has been paired, and the record is on its way. */
  get isBeingPlayed(): boolean {
    return this.takesPart || (this.isLive && !this.isLoaded && !!this.gameId && PAIRED_ROOMS.includes(this.roomType));
  }

  /** The side at the bottom. */
  get color(): ServerColor {
    return this.isSolo ? ServerColor.Black : (this.seats.bottom.color ?? ServerColor.Black);
  }

  /** Asks for the game that the room type calls for. */
  enterGame(roomType: RoomType, idOrCode: string | undefined): void {
    const { joinRule, isArrange, isSpeed } = DRoom;
    this.enterRoom(roomType);
    if (roomType === RoomType.CREATE && joinRule?.createInfo)
      this.reqCreate(joinRule.createInfo, (record, message) => this.room.onNew(message, record));
    if (roomType === RoomType.JOIN && joinRule?.roomCode) this.reqJoin(joinRule.roomCode, this.gameKind);
    if (!idOrCode || !ROOMS_ENTERED_BY_ID.includes(roomType)) return;
    if (roomType === RoomType.MATCH && isArrange) {
      this.gameInfo = { t: this.gameKind, rc: idOrCode };
      const request = isSpeed ? this.reqSudokuSpeedJoin : this.reqJoinMatchArrange;
      request(idOrCode, this.gameKind);
    } else {
      this.gameInfo = { t: this.gameKind, id: idOrCode };
      this.reqGame();
    }
  }

  override end(): void {
    super.end();
    this.isPlayRecord = false;
    this.clock.stopTimer();
    this.review.recordPlay.clear();
    this.board.canPlay = false;
  }

  leaveGameUI(): void {
    this.end();
    uicenter.clearGroup(this.group);
  }

  reqWatch(): void {
    if (this.gameId) CSocket.reqSudokuWatch(this.gameKind, this.gameId);
  }

  /** Until it knows the id of its game, it takes a message of any. */
  override checkGame(message: DGameResp): boolean {
    return !this.gameId || message.group_id === this.gameId;
  }

  /** Holds a record and draws it. */
  takeRecord(record: DGame): void {
    this.gameInfo = record;
    this.matchMode = record.md ?? this.matchMode;
    this.submitCount = record.submitCount ?? this.submitCount;
    this.onGameChanged(record);
    this.seats.setPlayers(record);
    this.duel.renderScores(record.sudokuGameInfoDTO);
    this.sheet.renderRecord(record);
    if (this.isPlayRecord) this.clock.renderFirstTimer(record.surplusTime ?? 0);
    else this.clock.renderTimer(record.surplusTime ?? 0);
    if (record.s !== GameState.Playing) this.clock.stopTimer();
  }

  /** A digit or a resignation that crosses with the end is refused, which is no news to the player. */
  checkPlayed(message: DGameResp): boolean {
    const isLate = this.gameStatus === GameState.Ended && message.code !== GameRespCode.SUCCESS;
    return !isLate && this.checkCode(message);
  }

  finish(end: DGameEnd): void {
    const hasPlayed = this.takesPart;
    uicenter.hideWaitBox();
    this.endGameMsg = end;
    this.gameInfo &&= { ...this.gameInfo, s: end.s ?? GameState.Ended };
    this.clock.stopTimer();
    this.sheet.close();
    this.events.event('ended', end);
    if (hasPlayed) offerFirstGameReward();
  }

  /** Also takes the message with which the screen was opened at a seat table. */
  onGameStart(message: DGameResp, record: DGame | undefined): void {
    this.onRecord(message, record, { asksRule: true });
    if (this.isLoaded) uicenter.removeUI('SudokuWaitTable');
  }

  protected addEvent(): void {
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.onSocketLogined());
    this.listen(stageBus, UI_EVENT.NET_RECOVER, () => this.syncGame());
    this.hear(GameOp.GAME, (record, message) => this.onRecord(message, record, { asksRule: true }));
    this.hear(GameOp.SUDO_SPEED_JOIN, (record, message) => this.onSudoSpeedJoin(message, record));
    this.hear(GameOp.QUICK_JOIN, (record) => void this.resumeGameInfo(record));
    this.hear(GameOp.START, (record, message) => this.onAgainStart(message, record));
    this.hear(GameOp.GAME_START, (record, message) => this.onGameStart(message, record));
    for (const op of [GameOp.JOIN_MATCH, GameOp.JOIN_MATCH_ARRANGE] as const)
      this.hear(op, (record, message) => this.onJoinMatch(message, record));
    for (const op of [GameOp.RESIGN, GameOp.GAME_END, GameOp.FLEE] as const)
      this.hear(op, (end, message, kind) => this.onGameEnd(message, end, kind));
    for (const part of [this.duel, this.sheet, this.room, this.offers]) part.start();
    this.hearOwn(GameOp.VIEW_COUNT, (count) => (this.viewCount = count?.vc));
    this.hearOwn(GameOp.ONLINE_TIP, (entries = []) => this.seats.setOnline(entries));
    this.hear(GameOp.MATCH_USER_ENTER_STATUS, (entries = [], message) => {
      if (this.checkCompetition(message) && this.checkCode(message)) this.seats.setEntered(entries);
    });
    this.hear(GameOp.SUDO_SPEED_PLAYER_COUNT, (count, message) => {
      if (this.checkCompetition(message) && this.checkCode(message)) this.submitCount = count?.submitCount ?? 0;
    });
  }

  private syncGame(): void {
    if (this.isPlayRecord || this.gameStatus !== GameState.Playing) return;
    this.sheet.repeatReports();
    this.reqGame();
  }

  /** The first record, or the start of a waiting room's game, may have been lost with the socket. */
  private onSocketLogined(): void {
    if (this.isPlayRecord || (this.isLoaded && this.gameStatus !== GameState.Waiting)) return;
    if (this.gameId) this.reqGame();
    else if (!this.isCreate()) this.enterGame(this.roomType, this.gameInfo?.rc);
  }

  private onSudoSpeedJoin(message: DGameResp, record: DGame | undefined): void {
    const isEntered = message.code === GameRespCode.SUCCESS && this.checkGame(message);
    if (isEntered && !this.isPlayRecord) this.countCompetitionGame();
    this.onRecord(message, record, { asksRule: false });
  }

  private onJoinMatch(message: DGameResp, record: DGame | undefined): void {
    if (this.resumeGameInfo(record) || !this.checkGame(message) || !this.isAwaited(record)) return;
    if (this.checkCode(message)) {
      this.countCompetitionGame();
      if (this.turnTo(record)) uicenter.clearGroup(uiCreateGroup.match);
      return;
    }
    this.leaveGameUI();
    uicenter.clearGroup(uiCreateGroup.match);
    stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  }

  /** A friend room's game begins, or a rematch. */
  private onAgainStart(message: DGameResp, record: DGame | undefined): void {
    const { code, msg, group_id = '' } = message;
    if (this.resumeGameInfo(record) || (record && this.isForOthers(record))) return;
    if (code === GameRespCode.SUCCESS) {
      this.turnTo(record);
    } else if (group_id && group_id !== this.gameId) {
      // A room that the player has left for this one.
    } else if (code === GameRespCode.WATCH_ONLY) {
      this.leaveGameUI();
      CGameMgr.startWatch(group_id, this.gameKind);
    } else {
      if (msg) uicenter.createWaitBox(msg);
      if (code === GameRespCode.GAME_GONE) CGameMgr.clearAllGame();
      if (code === GameRespCode.GAME_GONE || code === GameRespCode.ROOM_CLOSED) this.leaveGameUI();
    }
  }

  private onGameEnd(message: DGameResp, end: DGameEnd | undefined, kind: GameKind): void {
    if (!this.isLoaded || !this.checkGame(message)) return;
    this.sheet.isWaitingForResult = false;
    // A server may tell an end once more. A review has one of its own, which is replayed.
    if (this.isPlayRecord && kind !== GameKind.unknown) return;
    if (this.checkPlayed(message) && end) this.finish(end);
  }

  private onRecord(message: DGameResp, record: DGame | undefined, how: { asksRule: boolean }): void {
    uicenter.hideWaitBox();
    // An answer that comes after the end would lay a review under the result.
    const isLate = this.gameStatus === GameState.Ended && !this.isPlayRecord;
    if (!this.checkGame(message) || isLate) return;
    // Either answer says that the game is over.
    const hasEnded = !this.isPlayRecord && record?.s === GameState.Ended && this.isAwaited(record);
    if (hasEnded || message.code === GameRespCode.REPLAY_ONLY) {
      // His own game has ended without him, and he sees no result that would bring his coins up to date.
      if (!this.isOBServal()) reloadPlayer();
      void this.review.startReview(record?.id ?? message.group_id ?? '');
    } else if (!this.checkCode(message)) this.onRefused(message);
    else if (record && this.isAwaited(record)) this.accept(record, how);
  }

  private isAwaited(record: DGame | undefined): boolean {
    const { id, rc } = this.gameInfo ?? {};
    return !record || (id ? record.id === id : !rc || !record.rc || record.rc === rc);
  }

  /** Without a game there is nothing to stay for. */
  private onRefused({ code, group_id = '' }: DGameResp): void {
    if (code === GameRespCode.WATCH_ONLY) CGameMgr.startWatch(group_id, this.gameKind);
    else if (CLOSING_CODES.includes(code) || !this.isLoaded) this.leaveGameUI();
  }

  /** True in a review, where a message that would begin a game only draws it. */
  private resumeGameInfo(record: DGame | undefined): boolean {
    if (this.isPlayRecord && record && record.id === this.gameId) this.accept(record);
    return this.isPlayRecord;
  }

  private accept(record: DGame, { asksRule = true } = {}): void {
    const isFirst = !this.isLoaded;
    this.gameInfo = record;
    if (record.deskId) CsudokuMgr.uitype = SUDOKU_UI_TYPE.SEAT;
    if (!this.isPlayRecord) this.enterRoom(this.roomTypeOf(record));
    if (record.s === GameState.Waiting) {
      if (this.isFriendRoom) this.room.onJoinRoom(record);
    } else {
      this.takeRecord(record);
      this.room.closeDialogs();
    }
    if (asksRule && this.takesPart) void this.getJoinRule();
    if (record.s !== GameState.Playing || this.takesPart) return;
    if (isFirst && !this.isPlayRecord) uicenter.createWaitBox('对局已开始，进入观战');
    this.reqWatch();
  }

  private roomTypeOf({ s, gt = GameGt.UNKNOW, crb }: DGame): RoomType {
    if (s !== GameState.Waiting && !this.takesPart) return RoomType.OBSERVAL;
    if (gt === GameGt.FRIEND) return crb === DUser.playerId ? RoomType.CREATE : RoomType.JOIN;
    return ROOM_TYPES[gt] ?? this.roomType;
  }

  /** Holds a game that has just begun, and asks for the whole of it. */
  private turnTo(record: DGame | undefined): boolean {
    if (!record || (record.t ?? this.gameKind) !== this.gameKind || this.gameStatus === GameState.Playing) return false;
    this.gameInfo = record;
    this.endGameMsg = undefined;
    this.viewCount = undefined;
    uicenter.hideWaitBox();
    this.room.closeDialogs();
    uicenter.removeUI('SudokuResult');
    this.reqGame();
    return true;
  }

  private countCompetitionGame(): void {
    calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.competitions, COMPETITION_GAME, this.gameKind);
  }
}
