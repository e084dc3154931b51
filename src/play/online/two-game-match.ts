import { SOCKET_EVENT } from '#core/events.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type DGameEnd, GameState, otherColor, TWO_GAME_MATCH } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGame } from '../model/game.ts';
import { DRoom } from '../model/room.ts';
import type { CGameOnline } from './controller.ts';
import { enterOwnGame, findOwnGame } from './own-game.ts';
import { SYNC_MS } from './resync.ts';

/** A competition pairing of two games. Between them the controller goes on listening, but to no game. */
export class TwoGameMatch {
  /** The id of game 1, and the time at which game 2 is due. */
  private interval: { firstId: string | undefined; endsAt: number } | undefined;

  constructor(private readonly game: CGameOnline) {}

  get isOn(): boolean {
    const { adapter, gameInfo } = this.game;
    return !!adapter.screens.interval && DRoom.roomType === RoomType.MATCH && gameInfo?.gameRule === TWO_GAME_MATCH;
  }

  get isInterval(): boolean {
    return !!this.interval;
  }

  start(): void {
    const { game } = this;
    this.interval = undefined;
    game.every(SYNC_MS, () => void this.seekSecondGame());
    game.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => void this.seekSecondGame());
  }

  /** Whether this end was that of game 1, and the interval has begun. */
  takeEnd(end: DGameEnd): boolean {
    const { gameInfo, seats, events } = this.game;
    if (!this.isOn || gameInfo?.gn === 2) return false;
    this.beginInterval(end.cdt);
    if (seats.bottom.color !== undefined) events.event('halfEnded', end, seats.bottom.color);
    return true;
  }

  /** A record that the screen now shows. Game 2 still waits for a player who comes back during the interval. */
  takeRecord({ gn, s, lg, cdt }: DGame): void {
    const { game } = this;
    const { interval } = game.adapter.screens;
    if (!interval || !this.isOn || gn !== 2) return;
    if (s === GameState.Waiting) {
      const { color } = game.seats.bottom;
      this.beginInterval(cdt);
      if (color !== undefined) game.events.event('halfEnded', { ...lg, cdt }, otherColor(color));
    } else if (this.isInterval) {
      this.interval = undefined;
      game.endGameMsg = undefined;
      game.clocks.resume();
      uicenter.removeUI(interval);
    }
  }

  /** Game 2 begins whether or not its push arrives, and may even be over. */
  private async seekSecondGame(): Promise<void> {
    const { game, interval } = this;
    if (!interval) return;
    const isOverdue = Date.now() > interval.endsAt + SYNC_MS;
    const gameId = await findOwnGame(game, game.gameKind);
    if (this.interval !== interval || gameId === undefined || gameId === interval.firstId) return;
    if (gameId) {
      enterOwnGame(gameId, game.gameKind, game.group);
    } else if (isOverdue) {
      game.leaveRoom();
      uicenter.createWaitBox('对局已结束');
    }
  }

  /** The record stays for the screen, but without its id no message or request concerns it. */
  private beginInterval(seconds = 0): void {
    const { game } = this;
    this.interval = { firstId: game.gameId, endsAt: Date.now() + seconds * 1000 };
    game.gameInfo = { ...game.gameInfo, id: undefined, s: GameState.Ended };
  }
}
