import { type DGameEnd, GameState, otherColor, TWO_GAME_MATCH } from '#protocol/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGame } from '../model/game.ts';
import { DRoom } from '../model/room.ts';
import type { CGameOnline } from './controller.ts';

/** A competition pairing of two games. Between them the controller goes on listening, but to no game. */
export class TwoGameMatch {
  private stage: 'first' | 'interval' | 'second' = 'first';

  constructor(private readonly game: CGameOnline) {}

  get isOn(): boolean {
    const { adapter, gameInfo } = this.game;
    return !!adapter.screens.interval && DRoom.roomType === RoomType.MATCH && gameInfo?.gameRule === TWO_GAME_MATCH;
  }

  get isInterval(): boolean {
    return this.stage === 'interval';
  }

  /** From the interval on, the game is no longer polled. */
  get isPastFirstGame(): boolean {
    return this.stage !== 'first';
  }

  start(): void {
    this.stage = 'first';
  }

  /** Whether this end was that of game 1, and the interval has begun. */
  takeEnd(end: DGameEnd): boolean {
    const { gameInfo, seats, events } = this.game;
    if (!this.isOn || gameInfo?.gn === 2) return false;
    this.beginInterval();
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
      this.beginInterval();
      if (color !== undefined) game.events.event('halfEnded', { ...lg, cdt }, otherColor(color));
    } else if (this.isInterval) {
      this.stage = 'second';
      game.endGameMsg = undefined;
      game.clocks.resume();
      uicenter.removeUI(interval);
    }
  }

  /** The record stays for the screen, but without its id no message or request concerns it. */
  private beginInterval(): void {
    const { game } = this;
    this.stage = 'interval';
    game.gameInfo = { ...game.gameInfo, id: undefined, s: GameState.Ended };
  }
}
