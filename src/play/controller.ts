import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { hear, type MessageHandler } from '#net/socket/hear.ts';
import { answerTo, hasLeft, Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameEnd, GameState } from '#protocol/game.ts';
import { GameKind, type PlayableKind, RoomType } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Announcement } from './announcement.ts';
import { Favourite } from './favourite.ts';
import { type DGame, isPlayerIn } from './model/game.ts';
import { enterGame } from './model/room.ts';
import { leaveRoom } from './online/left-rooms.ts';

/** What the controllers of all six games share: the game they hold, their subscriptions, and the checks on a message. */
export abstract class GameController extends Owner {
  /** The server's last record, or a placeholder with the id or room code while the first one is awaited. */
  @observable gameInfo: DGame | undefined = undefined;
  /** The user plays in this game. It stays set through the game's end, for the result and the rematch. */
  @observable isPlay = false;
  @observable endGameMsg: DGameEnd | undefined = undefined;
  /** Between `start` and `end`. */
  protected isLive = false;
  private readonly resignation = new Said(this);
  /** As what the user has come into this room. */
  @observable private ownType = RoomType.UNKNOW;
  /** A finished game is shown again. */
  @observable isPlayRecord = false;
  readonly favourite = new Favourite(this);
  /** Replies with these codes mean that the client has fallen behind. */
  protected abstract readonly refetchCodes: readonly number[];
  /** Each game is looked up among the favourites, so that it can also be taken out of them. */
  protected readonly asksFavourite: boolean = true;
  private readonly announcement = new Announcement(this);

  constructor(readonly gameKind: PlayableKind) {
    super();
  }

  /** The user's own game runs here. */
  abstract get isBeingPlayed(): boolean;

  get gameId(): string | undefined {
    return this.gameInfo?.id;
  }

  get roomCode(): string | undefined {
    return this.gameInfo?.ri;
  }

  /** Whoever looks at a finished game is its watcher. */
  get roomType(): RoomType {
    return this.isPlayRecord ? RoomType.OBSERVAL : this.ownType;
  }

  /** Also while it is reviewed. */
  get isCompetition(): boolean {
    return this.ownType === RoomType.MATCH;
  }

  enterRoom(roomType: RoomType): void {
    this.ownType = roomType;
    enterGame(this);
  }

  get gameStatus(): GameState {
    return this.gameInfo?.s ?? GameState.Unloaded;
  }

  /** A controller is started again for each game it serves. */
  start(): void {
    // First, as a game that is followed by the next has not been left.
    this.gameInfo = undefined;
    this.release();
    this.isLive = true;
    this.isPlay = false;
    this.isPlayRecord = false;
    this.endGameMsg = undefined;
    this.addEvent();
  }

  /** Stops listening and every timer. What the controller holds stays readable until the next `start`. */
  end(): void {
    this.leaveOwnRoom();
    this.release();
    this.isLive = false;
    this.announcement.hide();
  }

  /** However its creator leaves a friend room that still waits, the room goes with him. */
  private leaveOwnRoom(): void {
    const { gameId, gameInfo, gameStatus } = this;
    const isOwn = gameInfo?.crb ? gameInfo.crb === DUser.playerId : this.isCreate();
    if (gameId && isOwn && gameStatus === GameState.Waiting && !hasLeft(gameId)) leaveRoom(gameId, this.gameKind);
  }

  /** Takes the subscriptions and timers of one game. They all end with `end`. */
  protected abstract addEvent(): void;

  /** Hears an operation of this kind, whatever its game and code, for as long as `owner` lives. */
  hear<Op extends MessageOp>(op: Op, handler: MessageHandler<Op>, owner: Owner = this): void {
    hear(owner, op, (body, message, kind, instant) => {
      if (kind === this.gameKind || kind === GameKind.unknown) handler(body, message, kind, instant);
    });
  }

  /** Hears the successful messages of the held game. The player is told of a failed one. */
  hearOwn<Op extends MessageOp>(op: Op, handler: MessageHandler<Op>, owner: Owner = this): void {
    this.hear(
      op,
      (body, message, ...rest) => this.checkGame(message) && this.checkCode(message) && handler(body, message, ...rest),
      owner,
    );
  }

  /** A placeholder without an id matches the messages without a group id. */
  checkGame(message: DGameResp, acceptWithoutGame = false): boolean {
    return this.gameInfo ? (message.group_id || undefined) === this.gameId : acceptWithoutGame;
  }

  checkCompetition(message: DGameResp): boolean {
    return !!message.group_id && message.group_id === this.gameInfo?.rc;
  }

  /** Whether the message reports success; if not, the player is told why. */
  checkCode({ code, msg }: DGameResp): boolean {
    if (code === GameRespCode.SUCCESS) return true;
    if (code === GameRespCode.SYSTEM_TIP) {
      uicenter.showSystemTip({ tip: msg ?? '', okTxt: '确定', onlyConfirm: true });
      return false;
    }
    if (this.refetchCodes.includes(code)) this.reqGame();
    if (msg) uicenter.createWaitBox(msg);
    return false;
  }

  isFromSelf(message: DGameResp): boolean {
    return message.from_id === DUser.playerId;
  }

  isSelfGame(): boolean {
    return !!this.gameInfo && isPlayerIn(this.gameInfo, DUser.playerId);
  }

  get isFriendRoom(): boolean {
    return this.isCreate() || this.isJoinRoom();
  }

  isCreate(): boolean {
    return this.roomType === RoomType.CREATE;
  }

  isJoinRoom(): boolean {
    return this.roomType === RoomType.JOIN;
  }

  isOBServal(): boolean {
    return this.roomType === RoomType.OBSERVAL;
  }

  addFavority(): Promise<void> {
    return this.favourite.add();
  }

  giveUpCall(): void {
    const { gameId, gameKind } = this;
    // A review shows it running as well.
    const stillStands = () => this.gameId === gameId && this.gameStatus === GameState.Playing && this.isBeingPlayed;
    if (gameId) this.resignation.say(GameOp.RESIGN, () => CSocket.reqGiveUp(gameKind, gameId), stillStands);
  }

  /** A start is told to everybody who has looked into the room, but leads only its players into another game. */
  isForOthers(record: DGame): boolean {
    return record.id !== this.gameId && !isPlayerIn(record, DUser.playerId);
  }

  /** Asks for the whole game. Until its id is known that is by its room's code, and nothing else can be opened meanwhile. */
  reqGame(): void {
    const { gameId, gameKind, roomCode } = this;
    if (gameId) CSocket.reqGame(gameId, gameKind);
    else if (roomCode) void uicenter.lockWhile(this, answerTo(GameOp.GAME, CSocket.reqJoinCode(gameKind, roomCode)));
  }

  /** Runs after every new record. */
  protected onGameChanged(game: DGame): void {
    this.isPlay = game.s !== GameState.Ended && this.isSelfGame() && (game.pp?.length ?? 0) > 1;
    if (this.asksFavourite) void this.favourite.load();
    void this.announcement.load();
    this.resignation.repeat();
  }
}
