import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import { Service } from '../context.ts';
import { Games } from './games.ts';

type Source = (playerId: string) => UnfinishedGame | undefined;

/** What the lobby offers a player to go back to. */
export class Unfinished extends Service {
  private readonly sources: Source[] = [];
  private readonly soloSources: Source[] = [];

  /** For seat tables and clubs. They are asked first, as they know more about their own games. */
  addSource(source: Source): void {
    this.sources.push(source);
  }

  /** For exams and exercises. One that was left running must not hide a game in which an opponent is waiting. */
  addSoloSource(source: Source): void {
    this.soloSources.push(source);
  }

  of(playerId: string): UnfinishedGame | undefined {
    const firstOf = (sources: Source[]) => sources.map((source) => source(playerId)).find(Boolean);
    const known = firstOf(this.sources);
    const games = this.ctx.service(Games);
    const game = (games.playing(playerId) ?? games.waitingRoomOf(playerId))?.game;
    if (known || !game) return known ?? firstOf(this.soloSources);
    const { kind, gt, title, setup, extra } = game.terms;
    return { type: kind, gt, gameId: game.id, title, gameTime: setup.tm, competitionCode: extra?.rc };
  }
}
