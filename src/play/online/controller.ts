import { batch } from '@preact/signals';
import { MATCH_EVENT, SOCKET_EVENT, stageBus } from '#core/events.ts';
import { GAMES } from '#core/games.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { audio } from '#core/sound/audio.ts';
import { DUser } from '#core/user.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import {
  type DGameEnd,
  type DGameMove,
  type EleBookTime,
  GameState,
  type MoveRequest,
  type RankChange,
  ServerColor,
} from '#protocol/game.ts';
import { GameGt, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Rematch } from '../calls/rematch.ts';
import { GameController } from '../controller.ts';
import { type DGame, filterChessBooks, recordText } from '../model/game.ts';
import { type GameLine, isSameLine } from '../model/line.ts';
import { DRoom, enterGame, setScreenRule } from '../model/room.ts';
import { CGameMgr } from '../router.ts';
import type { GameAdapter, MoveEffect } from './adapter.ts';
import { Clocks } from './clocks.ts';
import type { ScreenTaking } from './dialogs.ts';
import { Entry } from './entry.ts';
import { FriendRoom } from './friend-room.ts';
import { getGameRule } from './join-rule.ts';
import { DrawOffers } from './offers.ts';
import { hearRefereeCall } from './referee-wait.ts';
import { Resync } from './resync.ts';
import { offerFirstGameReward } from './reward.ts';
import { Seats } from './seats.ts';
import { TwoGameMatch } from './two-game-match.ts';

const END_OPS = [GameOp.RESIGN, GameOp.GAME_END, GameOp.FLEE, GameOp.LIVE_GAME_END] as const;

const PLAY_OF_ROOM: Partial<Record<RoomType, BoardPlay>> = {
  [RoomType.FAST]: BoardPlay.match,
  [RoomType.RANK]: BoardPlay.match,
  [RoomType.CREATE]: BoardPlay.friendRoom,
  [RoomType.JOIN]: BoardPlay.friendRoom,
};

/** The moments at which a game screen has to act. Everything else it reads from the controller's state. */
export interface GameEvents {
  /** A pairing, a friend's game or a rematch has begun. */
  started: [game: DGame];
  /** `line` already holds the move. */
  moved: [move: DGameMove, effect: MoveEffect | undefined];
  /** A whole record has brought other moves than those held. `line` already holds them. */
  refreshed: [earlier: GameLine];
  /** The colour is the user's; a watcher has none. */
  ended: [end: DGameEnd, color: ServerColor | undefined];
  /** Game 1 of a two-game match is over, in place of `ended`. The colour is the one that the user had in it. */
  halfEnded: [end: DGameEnd, color: ServerColor];
  /** The rematch was refused, and the finished game is to be reviewed. */
  reviewWanted: [];
}

export interface RankInfo extends RankChange {
  old: string;
}

/** One room of an online board game, played or watched. The server referees: nothing moves before its echo. */
export class CGameOnline extends GameController {
  readonly events = new Emitter<GameEvents>();
  readonly seats = new Seats();
  readonly clocks = new Clocks(this);
  readonly entry = new Entry(this);
  readonly room = new FriendRoom(this);
  readonly twoGames = new TwoGameMatch(this);
  private readonly resync = new Resync(this);
  private readonly draws = new DrawOffers(this);
  private readonly rematch = new Rematch(this, (gameId) => this.onRematchRefused(gameId));

  /** The moves so far. It is replaced only when they change, so a resynchronisation does not disturb the board. */
  @observable line: GameLine;
  /** The user's move has been sent, and neither its answer nor a whole record has come. */
  @observable awaitsEcho = false;
  @observable viewCount = 0;
  /** The rank change that this game brought the user. */
  @observable rankInfo: RankInfo | undefined = undefined;
  /** A competition game by arranged pairing. */
  @observable arrange = false;
  /** The clocks stand while a draw is offered. */
  readonly drawHoldsClock: boolean = true;
  protected readonly refetchCodes: readonly number[];

  constructor(readonly adapter: GameAdapter) {
    super(adapter.kind);
    this.refetchCodes = adapter.refetchesOutOfStep ? [GameRespCode.OUT_OF_STEP] : [];
    this.line = adapter.notation.read('', {});
  }

  get group() {
    return this.adapter.screens.group;
  }

  get currentStep(): number {
    return this.line.moves.length;
  }

  /** The side to move, while the game is being played. */
  get currentColor(): ServerColor | undefined {
    return this.gameStatus === GameState.Playing ? this.sideToMove() : undefined;
  }

  /** Relayed from an electronic board: its clocks are pushed, not counted here. */
  get isEleGame(): boolean {
    return !!this.gameInfo?.chessBooks?.length;
  }

  /** The user plays the server's computer. The room says so from the start, and the record after a reconnection. */
  get isComputerGame(): boolean {
    const isKnown = this.roomType === RoomType.SERVER_AI || this.gameInfo?.gt === GameGt.SERVER_AI;
    return isKnown && this.isSelfGame();
  }

  /** The game screen, if it is open, shows this controller's game. */
  get isOnScreen(): boolean {
    return DRoom.rule?.game === this && uicenter.checkShowUI(this.screenName);
  }

  /** The user's own game runs here, or the second of its match is about to begin. */
  get isBeingPlayed(): boolean {
    const { isInterval, isInVain } = this.twoGames;
    const isRunning = this.isPlay && this.gameStatus === GameState.Playing;
    return this.isLive && (isRunning || (isInterval && !isInVain));
  }

  protected get screenName(): ScreenTaking<undefined> {
    return this.adapter.screens.game;
  }

  isSelfTurn(): boolean {
    return this.isPlay && this.currentColor !== undefined && this.currentColor === this.seats.bottom.color;
  }

  /** False when nothing went out. */
  sendMove(move: MoveRequest): boolean {
    const isSent = !!this.gameId && this.isSelfTurn() && !!this.reqMove(move, this.gameId);
    if (isSent) this.awaitsEcho = true;
    return isSent;
  }

  /** Gives the request's id, or empty text when nothing went out. */
  protected reqMove(move: MoveRequest, gameId: string): string {
    return CSocket.reqMove(move, this.gameKind, gameId);
  }

  drawCall(): void {
    if (this.gameId) CSocket.reqDraw(this.gameKind, this.gameId);
  }

  againCall(): void {
    void this.rematch.ask();
  }

  applyJudge(needReferee = false): void {
    const sent =
      this.gameId && CSocket.reqJudge(needReferee ? { needReferee: 1 } : undefined, this.gameKind, this.gameId);
    if (!sent) uicenter.createWaitBox('操作失败,请检查连接');
  }

  /** All that is still heard of a finished game while it is on the screen. */
  protected hearRematch(): void {
    this.entry.hearStart();
    this.rematch.start();
  }

  /** The player leaves the game screen: the room is given up, on the server too where that is needed. */
  leaveRoom(): void {
    const manager = CGameMgr.getMgrByGameType(this.gameKind);
    const { gameId, roomType } = this;
    if (gameId) manager?.clearWatch(gameId);
    manager?.drop?.(this);
    this.leaveGameUI();
    if (roomType === RoomType.MATCH || roomType === RoomType.OBSERVAL) stageBus.event(MATCH_EVENT.REFRESH_STATUS);
    this.onBack();
  }

  leaveGameUI(): void {
    this.end();
    uicenter.clearGroup(this.adapter.screens.group);
  }

  override start(): void {
    batch(() => {
      super.start();
      this.seats.clear();
      this.rankInfo = undefined;
      this.viewCount = 0;
      this.line = this.adapter.notation.read('', {});
    });
  }

  /** Replaces the held game by a whole record from the server. */
  takeRecord(record: DGame): void {
    const chessBooks = this.adapter.relays === 'eleBoards' ? filterChessBooks(record.chessBooks) : undefined;
    const game = { ...record, chessBooks };
    batch(() => {
      this.gameInfo = game;
      this.onGameChanged(game);
    });
  }

  /**
   * Only the record of the ended game has its result as a title, and says how long it can be appealed. It is heard until the
   * next game starts here.
   */
  fetchEndedRecord(): void {
    this.hear(GameOp.GAME, (record, message) => {
      if (record?.s === GameState.Ended && this.checkGame(message)) this.takeRecord(record);
    });
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.reqGame());
    this.reqGame();
  }

  /** Opens the game screen, or turns the open one to this game. */
  openScreen(): void {
    const { screenName: screen, adapter } = this;
    const { group } = adapter.screens;
    const isCurrent = DRoom.rule?.game === this && DRoom.rule.id === this.gameId;
    enterGame(this);
    if (!isCurrent) setScreenRule({ ...getGameRule(this.gameInfo ?? {}), game: this });
    if (!uicenter.checkShowUI(screen)) uicenter.show(screen, UILayer.sceneTop, { group });
  }

  /** The game was over when its record came: only the number of watchers can still change. */
  settle(): void {
    this.release();
    if (this.isSelfGame()) this.hearRematch();
    if (this.adapter.countsLateWatchers) this.hearViewCount();
  }

  /** Takes the end of the game; `agreed` when it is a draw by agreement. */
  finish(end: DGameEnd, { agreed = false } = {}): void {
    uicenter.hideWaitBox();
    batch(() => {
      this.isPlay = this.isSelfGame();
      this.endGameMsg = end;
      this.gameInfo = { ...this.gameInfo, s: end.s ?? GameState.Ended };
    });
    if (this.isPlay && !agreed) this.reportEnd();
    if (!this.twoGames.takeEnd(end)) this.conclude(end, agreed);
  }

  protected conclude(end: DGameEnd, agreed: boolean): void {
    this.end();
    if (this.isPlay) this.hearRematch();
    this.events.event('ended', end, this.isPlay ? this.seats.bottom.color : undefined);
    if ((!agreed || this.adapter.rewardsAgreedDraw) && !this.twoGames.isOn) offerFirstGameReward();
  }

  /** An opening in which the sides do not alternate overrides it. */
  protected sideToMove(): ServerColor {
    return this.line.turn;
  }

  /** Whose clock an entry of an electronic board is. */
  protected eleColor({ colorType }: EleBookTime): ServerColor {
    return colorType === 1 ? ServerColor.White : ServerColor.Black;
  }

  protected override addEvent(): void {
    this.entry.start();
    this.room.start();
    this.twoGames.start();
    this.hearPlay();
    hearRefereeCall(this);
    this.entry.hearStart();
    this.hearOwn(GameOp.LEVEL_UP, (change) => change && this.onRankChange(change));
    if (this.adapter.relays === 'eleBoards')
      this.hearOwn(GameOp.LIVE_TIME, (entries = []) => this.onEleBoardTime(entries));
    this.hearOwn(GameOp.ONLINE_TIP, (entries = []) => this.seats.setOnline(entries));
    this.hear(GameOp.MATCH_USER_ENTER_STATUS, (entries = [], message) => {
      if (this.checkCompetition(message) && this.checkCode(message)) this.seats.setEntered(entries);
    });
  }

  /** What every game needs, however it was come by: moves, clocks, draws and the end. */
  protected hearPlay(): void {
    this.resync.start();
    this.clocks.start();
    this.draws.start();
    this.hearViewCount();
    this.hear(GameOp.MOVE, (move, message) => this.checkGame(message) && this.onMove(message, move));
    for (const op of END_OPS) this.hear(op, (end, message) => this.onGameEnd(message, end));
    this.hear(GameOp.CHECK_GAME_END, (end, message) => end && this.onMissedEnd(message, end));
  }

  protected seatPlayers(game: DGame): void {
    this.seats.setPlayers(game, this.adapter.unnamedColor);
  }

  protected readLine(game: DGame): GameLine {
    return this.adapter.notation.read(recordText(game), game);
  }

  protected override onGameChanged(game: DGame): void {
    super.onGameChanged(game);
    this.awaitsEcho = false;
    this.seatPlayers(game);
    this.viewCount = game.viewCount ?? this.viewCount;
    const [earlier, line] = [this.line, this.readLine(game)];
    const differs = !isSameLine(line, earlier);
    // The first record may have no moves yet, but its text has the tags.
    if (differs || (line.text && !earlier.text)) this.line = line;
    if (differs) this.events.event('refreshed', earlier);
    const { roomCreated, confirmJoin, result } = this.adapter.screens;
    if (game.s === GameState.Playing) uicenter.closeIfOpen(roomCreated, confirmJoin, result);
  }

  /** Every MOVE of the held game, the user's own and refused ones included. */
  protected onMove(message: DGameResp, move: DGameMove | undefined): void {
    if (this.isFromSelf(message)) this.awaitsEcho = false;
    if (!this.checkCode(message) || !move) return;
    if (message.msg && this.adapter.showsMoveMessage) uicenter.createWaitBox(message.msg);
    audio.playPiece(this.adapter.moveSound);
    const isNext = move.s === this.currentStep + 1;
    const played = isNext ? this.adapter.notation.play(this.line, move) : undefined;
    if (!played) {
      Logger.debug(this, isNext ? `  mv undefine:  server call cmd=${move.cmd}` : '手数校验失败，忽略');
      this.reqGame();
      return;
    }
    batch(() => {
      this.passClock(message, move);
      this.line = played.line;
    });
    this.events.event('moved', move, played.effect);
  }

  /** A watcher's clocks are put right by the record that he fetches every few seconds. */
  protected passClock(message: DGameResp, move: DGameMove): void {
    const mover = this.isPlay ? this.seats[this.isFromSelf(message) ? 'bottom' : 'top'].player : undefined;
    this.clocks.endTurn(mover, move.moveJson ?? move);
  }

  private onGameEnd(message: DGameResp, end: DGameEnd | undefined): void {
    // The record that is on its way tells of the end too, and opens the screen for it.
    if (this.gameId && this.gameStatus === GameState.Unloaded) return;
    if (this.checkGame(message) && this.checkCode(message) && end) this.finish(end);
    else this.reqGame();
  }

  /** The game ended while the socket was down, so more than its end may have been missed. */
  private onMissedEnd(message: DGameResp, end: DGameEnd): void {
    this.onGameEnd(message, end);
    if (this.endGameMsg !== end) return;
    // The rank that it brought was told only once.
    if (this.isPlay) reloadPlayer();
    if (this.twoGames.isInterval) void this.twoGames.seekSecondGame();
    else if (!this.isEleGame) this.fetchLastMoves();
  }

  /** The end does not say how many moves were made. */
  protected fetchLastMoves(): void {
    this.hear(GameOp.GAME, (record, message) => {
      const line = record && this.checkGame(message) && this.readLine(record);
      if (line && line.moves.length > this.currentStep) this.line = line;
    });
    this.reqGame();
  }

  private reportEnd(): void {
    const { roomType } = this;
    const play = PLAY_OF_ROOM[roomType];
    if (play) calculate.sendApiEvent('ENDGAME', BehaviorArea.boardGames, play);
    else if (roomType === RoomType.MATCH)
      calculate.sendApiEvent('ENDGAME', BehaviorArea.competitions, 1, this.gameKind);
  }

  private onRankChange(change: RankChange): void {
    const field = GAMES[this.gameKind].rankField;
    this.rankInfo = { ...change, old: DUser[field] };
    DUser[field] = change.r;
    this.seats.ofPlayer(DUser.playerId)?.player?.setRank(this.gameKind, change.r);
  }

  private onEleBoardTime(entries: readonly EleBookTime[]): void {
    for (const entry of entries) {
      const seat = this.seats.ofColor(this.eleColor(entry)) ?? this.seats.bottom;
      seat.eleTime = entry;
    }
  }

  private hearViewCount(): void {
    this.hearOwn(GameOp.VIEW_COUNT, (count) => {
      if (count) this.viewCount = count.vc;
    });
  }

  private onBack(): void {
    if (!CGameMgr.gameFromWeb) return;
    CGameMgr.gameFromWeb = false;
    FNative.showWeb();
  }

  private onRematchRefused(gameId: string): void {
    const { screens, afterRefusedRematch } = this.adapter;
    uicenter.removeUI(screens.result);
    if (afterRefusedRematch === 'reviewAsWatcher') this.isPlayRecord = true;
    if (afterRefusedRematch === 'watch') {
      // He leaves the game before he enters it again.
      this.end();
      CGameMgr.getMgrByGameType(this.gameKind)?.startWatch(gameId);
    } else {
      this.events.event('reviewWanted');
    }
  }
}
