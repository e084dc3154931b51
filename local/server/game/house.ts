import type { Cancel } from '../clock.ts';
import { Service } from '../context.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { pick } from './chance.ts';
import type { Terms } from './game.ts';
import { Games } from './games.ts';
import { scaleOf } from './results.ts';

export const HOUSE_JOIN_DELAY = 5000;
/** How many of the nearest in strength may be picked, so that the rival is not always the same. */
const CANDIDATES = 3;

/** Finds house players for those who wait alone. */
export class House extends Service {
  /** Tests switch it off to pair two players of their own. */
  joins = true;

  /** Runs `join` once a player has waited for a while. */
  afterWait(join: () => void): Cancel {
    return this.clock.after(HOUSE_JOIN_DELAY, () => this.joins && join());
  }

  /** One of about the player's strength; a house player sits at a second table only when all are busy. */
  rivalFor(playerId: string, terms: Terms): Player {
    const players = this.ctx.service(Players);
    const games = this.ctx.service(Games);
    const rating = (player: Player) => player.ratings[terms.kind][scaleOf(terms)];
    const own = rating(players.get(playerId));
    const nearest = players.house().sort((a, b) => Math.abs(rating(a) - own) - Math.abs(rating(b) - own));
    const free = nearest.filter((player) => !games.playing(player.playerId)).slice(0, CANDIDATES);
    const rival = pick(free) ?? nearest[0];
    if (!rival) throw new Error('There are no house players');
    return rival;
  }
}
