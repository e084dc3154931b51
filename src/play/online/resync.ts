import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameState } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DGame } from '../model/game.ts';
import type { CGameOnline } from './controller.ts';

const AWAY_CHECK_MS = 200;
const LONGEST_GAP_MS = 1000;
const SYNC_MS = 5000;

/** Makes up for lost messages: every few seconds, after a reconnection, and after the app was in the background. */
export class Resync {
  private checkedAt = 0;

  constructor(private readonly game: CGameOnline) {}

  start(): void {
    const { game } = this;
    this.checkedAt = Date.now();
    game.every(SYNC_MS, () => game.twoGames.isSecondGame || this.syncGame());
    game.every(AWAY_CHECK_MS, () => this.checkBack());
    game.listen(stageBus, UI_EVENT.NET_RECOVER, () => this.netRecover());
    game.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.onSocketLogined());
    game.hear(GameOp.SNAPSHOT, (record, message) => this.onSyncGame(message, record));
  }

  /**
   * More than moves may have been lost with the socket: the first record, the start of a waiting room's game, the answer
   * to a move without which the board stays locked. A snapshot tells nothing to a page that holds every move.
   */
  private onSocketLogined(): void {
    if (this.game.gameStatus !== GameState.Ended) this.game.reqGame();
  }

  private syncGame(): void {
    const { game } = this;
    if (!game.gameId || game.gameStatus !== GameState.Playing || game.isEleGame) return;
    if (game.isOBServal()) game.reqGame();
    else CSocket.reqSyncGame({ stp: game.currentStep }, game.gameKind, game.gameId);
  }

  private onSyncGame(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    if (message.code === GameRespCode.GAME_GONE) {
      const isThisRoom = game.isJoinRoom() && (!message.group_id || game.checkGame(message));
      if (!isThisRoom || !game.adapter.closesGoneRoom) return;
      if (game.isBeingPlayed) game.reqGame();
      else game.leaveGameUI();
    } else if (record?.id && record.id === game.gameId) {
      game.takeRecord(record);
    }
  }

  private netRecover(): void {
    Logger.debug(this, '==========netRecover========');
    if (this.game.gameId) CSocket.reqCheckGameEnd(this.game.gameKind, this.game.gameId);
  }

  /** Nothing runs in the background or in a sleep, so a gap between two checks means that the app has been away. */
  private checkBack(): void {
    const now = Date.now();
    if (now - this.checkedAt > LONGEST_GAP_MS) {
      Logger.debug(this, '==========resumeGame========');
      this.game.reqGame();
    }
    this.checkedAt = now;
  }
}
