/*
 * Adds a row stamped with the server's clock for each reported login, so repeated logins
 * accumulate, and reads the times back by player.
 */
import { Service } from '../context.ts';

/** The logins that the app has reported. */
export class Logins extends Service {
  private readonly logins = this.db.collection<{ playerId: string; loginType?: string; at: number }>('logins');

  note(playerId: string, loginType?: string): void {
    this.logins.add(() => ({ playerId, loginType, at: this.clock.now() }));
  }

  timesOf(playerId: string): number[] {
    return this.logins.where('playerId', playerId).map(({ at }) => at);
  }
}
