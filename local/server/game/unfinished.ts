import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import { Service } from '../context.ts';
import { Games } from './games.ts';

type Source = (playerId: string) => UnfinishedGame | undefined;

/** What the lobby offers a player to go back to. */
export class Unfinished extends Service {
  private readonly sources: Source[] = [];

  /** For exams, seat tables and clubs. They are asked first, as they know more about their own games. */
  addSource(source: Source): void {
    this.sources.push(source);
  }

  of(playerId: string): UnfinishedGame | undefined {
    const known = this.sources.map((source) => source(playerId)).find(Boolean);
    const games = this.ctx.service(Games);
    const game = (games.playing(playerId) ?? games.waitingRoomOf(playerId))?.game;
    if (known || !game) return known;
    const { kind, gt, title, setup, extra } = game.terms;
    return { type: kind, gt, gameId: game.id, title, gameTime: setup.tm, competitionCode: extra?.rc };
  }
}
