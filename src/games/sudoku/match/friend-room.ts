/*
 * Guides a friend game from its first record to the players' consent. onNew admits a record whose
 * code matches and hands it to onJoinRoom, which loads it into the game and then opens one of two
 * dialogs. The answers from those dialogs come back through onAgreeJoin, onReject and
 * onInviteReject. Agreeing sends a request, while both refusals also leave the game screen.
 */
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type DGame, getTimeDes } from '#play/model/game.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameState } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CSudoku } from './controller.ts';
import { CsudokuMgr } from './manager.ts';

/**
 * Reads only the first entry of `pp`. A record without it gives an empty name and id, and a
 * missing `bot` or `tf` reads as 0.
 */
function getJoinRoomRuleDes({ pp, tm, bot = 0, tf = 0 }: DGame): string[] {
  const { nn = '', sdk = '' } = pp?.[0] ?? {};
  return [`${nn}（${sdk}）邀请你对战`, `局时：${getTimeDes(tm)}`, `输赢：${bot}金币`, `门票：${tf}金币`];
}

/** A friend room until its game starts, seen by its creator or by the player who joins it. */
export class FriendRoom {
  constructor(private readonly game: CSudoku) {}

  /**
   * Undefined once the game has left the waiting state, so a late answer to a dialog sends nothing
   * about a running game.
   */
  private get waitingGameId(): string | undefined {
    return this.game.gameStatus === GameState.Waiting ? this.game.gameId : undefined;
  }

  start(): void {
    const { game } = this;
    game.hearOwn(GameOp.REFUSE_INVITE, () => {
      if (!this.waitingGameId || !game.isCreate()) return;
      CsudokuMgr.dealCreate();
      uicenter.createWaitBox('好友已拒绝');
    });
  }

  onNew(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    // A game that is already loaded ignores further records here; otherwise a wrong code or a
    // missing record closes the screen.
    if (game.isLoaded) return;
    if (game.checkCode(message) && record) this.onJoinRoom(record);
    else game.leaveGameUI();
  }

  /** Shows the room's code while nobody else is in it, else its rules. */
  onJoinRoom(record: DGame): void {
    const { game } = this;
    const { gameKind, group } = game;
    const { id: gameId = '', ri: roomCode = '', friendId, ruleId, tm: time } = record;
    calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.sudoku, SudokuPlay.friendRoom);
    // Must come before the check of the top seat, which reads the seats as this record leaves
    // them.
    game.takeRecord(record);
    if (game.seats.top.player) {
      const data = { gameId, gameKind, rules: getJoinRoomRuleDes(record), isInvite: friendId === DUser.playerId };
      uicenter.show('ConfirmJoin', UILayer.dialog, { data, group });
    } else {
      const data = { gameId, gameKind, roomCode, friendId, ruleId, time };
      uicenter.show('SudokuCreateRoomSuccess', UILayer.dialog, { data, group });
    }
  }

  closeDialogs(): void {
    uicenter.removeUI('SudokuCreateRoomSuccess');
    uicenter.removeUI('ConfirmJoin');
  }

  onAgreeJoin(): void {
    if (this.waitingGameId) CSocket.reqConfimRule(this.waitingGameId, this.game.gameKind);
  }

  /**
   * The request goes out only while the room is waiting, but the screen closes in any case.
   */
  onReject(): void {
    if (this.waitingGameId) this.game.reqClearWatch();
    this.game.leaveGameUI();
  }

  onInviteReject(): void {
    this.game.reqRefuseInvite();
    this.game.leaveGameUI();
  }
}
