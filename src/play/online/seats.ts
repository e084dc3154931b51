import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { EleBookTime, EnterEntry, OnlineEntry, ServerColor } from '#protocol/game.ts';
import type { DGame } from '../model/game.ts';
import { DGamePlayer } from '../model/player.ts';

/** One side of the board. A flag is unknown until the server has said something of it. */
export class Seat {
  @observable player: DGamePlayer | undefined = undefined;
  @observable online: boolean | undefined = undefined;
  /** Competition games: the player has entered the game. */
  @observable entered: boolean | undefined = undefined;
  /** The last clock pushed by an electronic board. It stands in for the player's own clock. */
  @observable eleTime: EleBookTime | undefined = undefined;

  get color(): ServerColor | undefined {
    return this.player?.c;
  }
}

/** The players of a record, with the clocks it gives them. */
export function playersOf(game: DGame, unnamedColor?: ServerColor): DGamePlayer[] {
  return (game.pp ?? []).map((record) => {
    const player = new DGamePlayer(record);
    player.c ??= unnamedColor;
    player.initTime(game);
    return player;
  });
}

export class Seats {
  readonly top = new Seat();
  /** The user's seat whenever he is in the game. */
  readonly bottom = new Seat();
  private readonly both = [this.top, this.bottom];

  clear(): void {
    for (const seat of this.both) {
      seat.player = undefined;
      seat.online = undefined;
      seat.entered = undefined;
      seat.eleTime = undefined;
    }
  }

  /** A watcher sees the first player at the top. */
  setPlayers(game: DGame, unnamedColor?: ServerColor): void {
    if (!game.pp) return;
    const players = playersOf(game, unnamedColor);
    this.bottom.player = players.find(({ id }) => id === DUser.playerId) ?? players[1];
    this.top.player = players.find((player) => player !== this.bottom.player);
  }

  ofPlayer(playerId: string | undefined): Seat | undefined {
    return this.both.find(({ player }) => player && player.id === playerId);
  }

  ofColor(color: ServerColor | undefined): Seat | undefined {
    return color === undefined ? undefined : this.both.find((seat) => seat.color === color);
  }

  setOnline(entries: readonly OnlineEntry[]): void {
    for (const { p, o } of entries) {
      const seat = this.ofPlayer(p);
      if (seat) seat.online = o === 0;
    }
  }

  setEntered(entries: readonly EnterEntry[]): void {
    for (const seat of this.both) {
      const entry = entries.find(({ playerId }) => playerId === seat.player?.id);
      seat.entered = entry && entry.lastCode === 0;
      if (entry) seat.online = entry.isonline === 0;
    }
  }
}
