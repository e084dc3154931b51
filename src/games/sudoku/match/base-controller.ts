/*
 * Holds the requests and lookups that a sudoku controller needs around the record in gameInfo, and
 * leaves the handling of messages to its subclasses. Requests about the held game stay silent when
 * its id or state does not suit them. getJoinRule depends on its order: it sets a provisional
 * rule, waits for the list, and replaces the rule only if the same game is still held.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameController } from '#play/controller.ts';
import { playerIdOf } from '#play/model/game.ts';
import { type DGameJoinRule, setJoinRule } from '#play/model/room.ts';
import { restoreCompetition } from '#play/online/join-rule.ts';
import { leaveRoom } from '#play/online/left-rooms.ts';
import { requestRoom } from '#play/online/room-request.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type GameSetup, GameState, type PlayerRecord } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';

/**
 * The element type includes undefined so that includes() accepts a record without gt, which then
 * matches nothing.
 */
const LISTED_RULES: readonly (GameGt | undefined)[] = [GameGt.FAST, GameGt.RANK, GameGt.GOLD, GameGt.FRIEND];

/** What the sudoku controller asks of the server, whatever it plays. */
export abstract class CGameCtrl extends GameController {
  protected readonly refetchCodes = [GameRespCode.OUT_OF_STEP, GameRespCode.PUZZLE_OUT_OF_STEP];

  readonly reqGameInfo = CSocket.reqGame;
  /**
   * CSudoku.enterGame picks this or the next one and calls it without a receiver, so neither may
   * depend on this.
   */
  readonly reqSudokuSpeedJoin = CSocket.reqJoinSudokuSpeed;
  readonly reqJoinMatchArrange = CSocket.reqJoinMatchArrange;

  constructor() {
    super(GameKind.sudoku);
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
    if (this.gameId && this.isCreate()) leaveRoom(this.gameId, this.gameKind);
  }

  reqRefuseInvite(): void {
    if (this.gameId && this.gameStatus === GameState.Waiting) CSocket.reqRefuseInvite(this.gameId, this.gameKind);
  }

  reqCreate(setup: GameSetup, onNew: Parameters<typeof requestRoom>[2]): void {
    void requestRoom(this, setup, onNew);
  }

  reqJoin(roomCode: string, kind: GameKind): void {
    CSocket.reqJoinCode(kind, roomCode);
  }

  getPlayerById(playerId: string): PlayerRecord | undefined {
    return this.gameInfo?.pp?.find((player) => playerIdOf(player) === playerId);
  }

  getOtherPlayerById(playerId: string): PlayerRecord | undefined {
    // An id that is not in the list, such as a watcher's, yields the first player.
    return this.gameInfo?.pp?.find((player) => playerIdOf(player) !== playerId);
  }

  getGameRule(): DGameJoinRule {
    return { id: this.gameId, type: this.gameInfo?.t };
  }

  /** Finds the rule of the held game again, for a player who did not come through the hall. */
  async getJoinRule(): Promise<void> {
    // Kept from before the wait, because gameInfo may hold another game by the time the answer
    // comes.
    const game = this.gameInfo;
    const joinRule = this.getGameRule();
    // Applies while the list is fetched, and remains when the request fails or no rule matches.
    setJoinRule(joinRule);
    if (game?.gt === GameGt.MATCH) return restoreCompetition(game, joinRule);
    if (!game?.id || !LISTED_RULES.includes(game.gt)) return;
    const reply = await untilAnswered(this, () => LHttpAPI.reqJoinRule());
    if (!reply.ok || this.gameId !== game.id) return;
    // Ids are compared as text, so 7 matches '7'. The type must match too, since another game's
    // rule can have the wanted id.
    const listed = reply.data.find(({ type, id }) => type === this.gameKind && String(id) === String(game.ruleId));
    setJoinRule(listed ?? joinRule);
  }
}
