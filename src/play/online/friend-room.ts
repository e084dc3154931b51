/*
 * Carries a friend room from its request, or from its code, up to the start of the game. A
 * creator's room comes back through `onNew`, while a joiner asks with the code alone and gets his
 * record through the entry, which calls `show` when a friend room's record is waiting. `show`
 * picks the dialog by whether the top seat is taken, and the player's answers come back through
 * the manager. They count only while the held game is waiting.
 */
import { nameInText } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type GameSetup, GameState } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGame } from '../model/game.ts';
import { DGamePlayer } from '../model/player.ts';
import { CGameMgr } from '../router.ts';
import type { CGameOnline } from './controller.ts';
import { requestRoom } from './room-request.ts';

/** A friend room until its game starts, seen by its creator or by the player who joins it. */
export class FriendRoom {
  constructor(private readonly game: CGameOnline) {}

  /**
   * Undefined once the game has left the waiting state, and also while its id is unknown, so
   * callers need a single test.
   */
  private get waitingGameId(): string | undefined {
    return this.game.gameStatus === GameState.Waiting ? this.game.gameId : undefined;
  }

  start(): void {
    this.game.hear(GameOp.REFUSE_INVITE, (_, message) => this.refuseInvite(message));
  }

  startCreate(setup: GameSetup): void {
    const { game } = this;
    game.start();
    game.enterRoom(RoomType.CREATE);
    void requestRoom(game, setup, (record, message) => this.onNew(message, record));
  }

  startJoinRoom(roomCode: string): void {
    const { game } = this;
    game.start();
    // Only the code is known yet: while no game id is held, the entry accepts a record whose `ri`
    // equals it.
    game.gameInfo = { t: game.gameKind, ri: roomCode };
    game.enterRoom(RoomType.JOIN);
    game.reqGame();
  }

  /** The creator gives the room up. */
  delCreate(): void {
    if (this.game.isCreate()) this.game.end();
  }

  onAgreeJoin(): void {
    if (this.waitingGameId) CSocket.reqConfimRule(this.waitingGameId, this.game.gameKind);
  }

  /** A player who came by the code just leaves. */
  onReject(): void {
    this.decline(CSocket.reqLeave);
  }

  /** An invited friend refuses the invitation. */
  onInviteReject(): void {
    this.decline(CSocket.reqRefuseInvite);
  }

  /** Shows a waiting room: its code to the creator while he is alone in it, else its rules. */
  show(record: DGame): void {
    const { game } = this;
    const { gameKind, adapter } = game;
    const { id: gameId = '', ri: roomCode = '', friendId } = record;
    const { roomCreated, confirmJoin, group } = adapter.screens;
    const isAlone = !game.seats.top.player;
    // A joiner who is alone takes the room over: the manager moves his controller from the joined
    // rooms to the created ones, so clearing the joined rooms no longer ends it.
    if (isAlone && game.isJoinRoom()) {
      game.enterRoom(RoomType.CREATE);
      CGameMgr.getMgrByGameType(gameKind)?.join2Create?.(game);
    }
    game.openScreen();
    // The top seat may fill or empty between two records, so the dialog of the other case goes
    // first. If the right one is already up, it stays and the event is not sent again.
    uicenter.removeUI(isAlone ? confirmJoin : roomCreated);
    if (uicenter.checkShowUI(isAlone ? roomCreated : confirmJoin)) return;
    calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.boardGames, BoardPlay.friendRoom);
    if (isAlone) {
      uicenter.show(roomCreated, UILayer.dialog, { data: { gameId, gameKind, roomCode, friendId }, group });
    } else {
      const creator = new DGamePlayer(record.pp?.[0]);
      const rank = creator.getRank(gameKind);
      const inviter = adapter.inviterName?.(creator.nn, rank) ?? `${creator.nn}(${rank})`;
      const rules = [`${nameInText(inviter)}邀请你对战`, ...adapter.roomRules(record)];
      const data = { gameId, gameKind, rules, isInvite: friendId === DUser.playerId };
      uicenter.show(confirmJoin, UILayer.dialog, { data, group });
    }
  }

  private onNew(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    // A late answer must not replace a record that the controller already holds.
    if (game.gameInfo) return;
    if (game.checkCode(message) && record) {
      game.takeRecord(record);
      this.show(record);
    } else {
      game.end();
    }
  }

  /**
   * `request` is called as a bare function, so only one that works without `this` may be passed.
   */
  private decline(request: typeof CSocket.reqLeave): void {
    const { game, waitingGameId } = this;
    if (!waitingGameId) return;
    request(waitingGameId, game.gameKind);
    game.leaveGameUI();
  }

  /** The invited friend has refused. */
  private refuseInvite(message: DGameResp): void {
    const { game } = this;
    // A refusal that names no game is taken to mean this room; the checks below still demand a
    // waiting room of the user's own.
    const isThisRoom = message.group_id ? game.checkGame(message) : true;
    if (message.code !== GameRespCode.SUCCESS || !isThisRoom || !this.waitingGameId || !game.isCreate()) return;
    CGameMgr.getMgrByGameType(game.gameKind)?.dealCreate();
    uicenter.createWaitBox('好友已拒绝');
  }
}
