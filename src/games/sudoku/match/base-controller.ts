import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameController, type MessageHandler } from '#play/controller.ts';
import { playerIdOf } from '#play/model/game.ts';
import { type DGameJoinRule, setJoinRule } from '#play/model/room.ts';
import { restoreCompetition } from '#play/online/join-rule.ts';
import { leftRooms } from '#play/online/left-rooms.ts';
import { requestRoom } from '#play/online/room-request.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type GameSetup, GameState, type PlayerRecord } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';

/** What a hook for that operation is given: the message, its body, and whether a replay wants it applied at once. */
export type Heard<Op> = Parameters<MessageHandler<Op>>;

const LISTED_RULES: readonly (GameGt | undefined)[] = [GameGt.FAST, GameGt.RANK, GameGt.GOLD, GameGt.FRIEND];

/** The base of the sudoku controller, which defines the hooks it needs. Hooks check the game and the code themselves. */
export abstract class CGameCtrl extends GameController {
  protected readonly refetchCodes = [GameRespCode.OUT_OF_STEP, GameRespCode.PUZZLE_OUT_OF_STEP];

  readonly reqGameInfo = CSocket.reqGame;
  readonly reqSudokuSpeedJoin = CSocket.reqJoinSudokuSpeed;
  readonly reqJoinMatchArrange = CSocket.reqJoinMatchArrange;

  constructor() {
    super(GameKind.sudoku);
  }

  /** After every network recovery. A socket login counts as one. */
  protected syncGame?(): void;
  /** After the `syncGame` of a socket login. */
  protected onSocketLogined?(): void;
  protected onSudoSpeedJoin?(...heard: Heard<GameOp.SUDO_SPEED_JOIN>): void;
  protected onQuickJoin?(...heard: Heard<GameOp.QUICK_JOIN>): void;
  protected onAgainStart?(...heard: Heard<GameOp.START>): void;
  protected onLine?(...heard: Heard<GameOp.ONLINE_TIP>): void;
  protected onGameResp?(...heard: Heard<GameOp.GAME>): void;
  protected onGameInfo?(...heard: Heard<GameOp.SNAPSHOT>): void;
  protected onMove?(...heard: Heard<GameOp.MOVE>): void;
  protected onCancel?(...heard: Heard<GameOp.CANCEL>): void;
  protected onGameEnd?(...heard: Heard<GameOp.GAME_END>): void;
  protected onViewCount?(...heard: Heard<GameOp.VIEW_COUNT>): void;
  protected onRestartGame?(...heard: Heard<GameOp.AGAIN>): void;
  protected onCnfAgain?(...heard: Heard<GameOp.CNF_AGAIN>): void;
  protected onLeave?(...heard: Heard<GameOp.LEAVE>): void;
  protected onNew?(...heard: Heard<GameOp.NEW>): void;
  protected onDraw?(...heard: Heard<GameOp.DRAW>): void;
  protected onDrawResp?(...heard: Heard<GameOp.CNF_DRAW>): void;
  protected onDelRoom?(...heard: Heard<GameOp.DEL>): void;
  /** Also for an arranged pairing. */
  protected onJoinMatch?(...heard: Heard<GameOp.JOIN_MATCH>): void;
  protected onJudge?(...heard: Heard<GameOp.JUDGE>): void;
  protected onCheckGameEnd?(...heard: Heard<GameOp.CHECK_GAME_END>): void;
  protected refuseInvite?(...heard: Heard<GameOp.REFUSE_INVITE>): void;
  protected onMatchEnter?(...heard: Heard<GameOp.MATCH_USER_ENTER_STATUS>): void;
  protected onGameStart?(...heard: Heard<GameOp.GAME_START>): void;

  protected addEvent(): void {
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.onSocketLogined?.());
    this.listen(stageBus, UI_EVENT.NET_RECOVER, () => this.syncGame?.());
    this.hook(GameOp.SUDO_SPEED_JOIN, this.onSudoSpeedJoin);
    this.hook(GameOp.QUICK_JOIN, this.onQuickJoin);
    this.hook(GameOp.START, this.onAgainStart);
    this.hook(GameOp.ONLINE_TIP, this.onLine);
    this.hook(GameOp.GAME, this.onGameResp);
    this.hook(GameOp.SNAPSHOT, this.onGameInfo);
    this.hook(GameOp.MOVE, this.onMove);
    this.hook(GameOp.CANCEL, this.onCancel);
    this.hook(GameOp.RESIGN, this.onGameEnd);
    this.hook(GameOp.GAME_END, this.onGameEnd);
    this.hook(GameOp.FLEE, this.onGameEnd);
    this.hook(GameOp.VIEW_COUNT, this.onViewCount);
    this.hook(GameOp.AGAIN, this.onRestartGame);
    this.hook(GameOp.CNF_AGAIN, this.onCnfAgain);
    this.hook(GameOp.LEAVE, this.onLeave);
    this.hook(GameOp.DRAW, this.onDraw);
    this.hook(GameOp.CNF_DRAW, this.onDrawResp);
    this.hook(GameOp.DEL, this.onDelRoom);
    this.hook(GameOp.JOIN_MATCH_ARRANGE, this.onJoinMatch);
    this.hook(GameOp.JOIN_MATCH, this.onJoinMatch);
    this.hook(GameOp.JUDGE, this.onJudge);
    this.hook(GameOp.CHECK_GAME_END, this.onCheckGameEnd);
    this.hook(GameOp.REFUSE_INVITE, this.refuseInvite);
    this.hook(GameOp.MATCH_USER_ENTER_STATUS, this.onMatchEnter);
    this.hook(GameOp.GAME_START, this.onGameStart);
  }

  /** Unlike a board game's controller, it keeps nothing of the game. */
  override end(): void {
    super.end();
    this.gameInfo = undefined;
    this.endGameMsg = undefined;
  }

  /** Until then, the game info says only which game is awaited: by its id, or by its competition's code. */
  get isLoaded(): boolean {
    return this.gameStatus !== GameState.Unloaded;
  }

  reqClearWatch(): void {
    if (this.gameId && this.isLoaded) CSocket.reqLeave(this.gameId, this.gameKind);
  }

  reqDelCreate(): void {
    if (this.gameId && this.isCreate()) leftRooms.add(this.gameId, this.gameKind);
  }

  reqRefuseInvite(): void {
    if (this.gameId && this.gameStatus === GameState.Waiting) CSocket.reqRefuseInvite(this.gameId, this.gameKind);
  }

  reqCreate(setup: GameSetup): void {
    requestRoom(this, setup, (...heard) => this.onNew?.(...heard));
  }

  reqJoin(roomCode: string, kind: GameKind): void {
    CSocket.reqJoinCode(kind, roomCode);
  }

  getPlayerById(playerId: string): PlayerRecord | undefined {
    return this.gameInfo?.pp?.find((player) => playerIdOf(player) === playerId);
  }

  getOtherPlayerById(playerId: string): PlayerRecord | undefined {
    return this.gameInfo?.pp?.find((player) => playerIdOf(player) !== playerId);
  }

  getGameRule(): DGameJoinRule {
    return { id: this.gameId, type: this.gameInfo?.t };
  }

  /** Finds the rule of the held game again, for a player who did not come through the hall. */
  async getJoinRule(): Promise<void> {
    const game = this.gameInfo;
    const joinRule = this.getGameRule();
    setJoinRule(joinRule);
    if (game?.gt === GameGt.MATCH) return restoreCompetition(game, joinRule);
    if (!game?.id || !LISTED_RULES.includes(game.gt)) return;
    const reply = await untilAnswered(this, () => LHttpAPI.reqJoinRule());
    if (!reply.ok || this.gameId !== game.id) return;
    uicenter.lock(false);
    const listed = reply.data.find(({ type, id }) => type === this.gameKind && String(id) === String(game.ruleId));
    setJoinRule(listed ?? joinRule);
  }

  /** Ends with the game, like every subscription of the table above. */
  protected hook<Op extends MessageOp>(op: Op, handler: MessageHandler<Op> | undefined): void {
    if (handler) this.hear(op, handler.bind(this));
  }
}
