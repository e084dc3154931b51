/*
 * Works out standings, team tables, honours and display rows from the entries and pairings of an
 * edition. `standings` is the base: teams and honours are both sums or selections over it, for one
 * group up to a given round. `rowsOf` goes another way and turns a single pairing into rows, from
 * its games if it has some and from the pairing itself if not. As each call computes afresh, a
 * changed pairing or ban shows at the next request.
 */
import { BOTH_ABSENT, BYE } from '#protocol/competitions.ts';
import type { AgainstRow, DMatchAgainstPlayer, TeamRow } from '#protocol/replies/competitions.ts';
import { Service } from '../context.ts';
import type { Game } from '../game/game.ts';
import { pluginOf } from '../game/plugins.ts';
import { GameStore } from '../game/store.ts';
import { Players } from '../players/players.ts';
import type { Edition } from './editions.ts';
import { Entries } from './entries.ts';
import { type Pairing, Pairings } from './pairings.ts';
import { planOf } from './plans.ts';
import { pointsIn, sittersOf } from './rounds.ts';
import { type Standing, standingsOf } from './standings.ts';

const TITLES = ['冠军', '亚军', '季军'];

export interface Honour {
  playerId: string;
  name: string;
  place: number;
  honour: string;
}

/** What the pairings of an edition add up to. Nothing here is stored. */
export class Results extends Service {
  private readonly entries = this.ctx.service(Entries);
  private readonly pairings = this.ctx.service(Pairings);

  /**
   * Group numbers come in the order in which the field first mentions them; without entries the
   * list is empty.
   */
  groupsOf({ code }: Edition): number[] {
    return [...new Set(this.entries.field(code).map(({ group }) => group))];
  }

  /** Counts up with every result, whatever the group. */
  version({ code }: Edition, round: number): number {
    // Three decided pairings give 4. The 1 keeps the version from ever being 0, which the ranking
    // route reads as not sent.
    return 1 + this.pairings.of(code).filter((pairing) => pairing.round <= round && pairing.points).length;
  }

  /** After that round. */
  standings({ code }: Edition, round: number, group = 1): Standing[] {
    const field = this.entries.field(code).filter((entry) => entry.group === group);
    return standingsOf(
      field,
      this.pairings.of(code).filter((pairing) => pairing.round <= round),
    );
  }

  teams(edition: Edition, round: number, group?: number): TeamRow[] {
    // Banned members add neither points nor heads to their team.
    const counted = this.standings(edition, round, group).filter(({ entry }) => !entry.banned);
    const endAt = edition.rounds[round - 1]?.endAt ?? 0;
    // Players without a team yield an empty array, which `flatMap` drops, so they form no team of
    // their own.
    const rows = [...new Set(counted.flatMap(({ entry }) => entry.team ?? []))].map((teamName) => {
      const members = counted.filter(({ entry }) => entry.team === teamName);
      return {
        teamName,
        teamNum: members.length,
        totalScore: members.reduce((sum, { points }) => sum + points, 0),
        endAt,
      };
    });
    // Teams with equal totals get successive places, and the one that `standings` mentions first
    // stays ahead.
    return rows.sort((a, b) => b.totalScore - a.totalScore).map((row, index) => ({ ...row, place: index + 1 }));
  }

  /** Once it has ended, everybody who was not banned has one. */
  honours(edition: Edition): Honour[] {
    // Before the end there are no groups to go through, so the result is empty and no certificate
    // can be drawn.
    const groups = edition.phase === 'ended' ? this.groupsOf(edition) : [];
    const all = groups.flatMap((group) => this.standings(edition, edition.rounds.length, group));
    // Sorting by place puts the winners of all groups before the runners-up. With several groups,
    // place 2 in group 2 reads 第2组亚军; with one group, place 4 has no title and reads 第4名.
    return all
      .filter(({ entry }) => !entry.banned)
      .sort((a, b) => a.place - b.place)
      .map(({ entry, place }) => ({
        playerId: entry.playerId,
        name: this.entries.nameOf(entry),
        place,
        honour: (groups.length > 1 ? `第${entry.group}组` : '') + (TITLES[place - 1] ?? `第${place}名`),
      }));
  }

  /** A row for each game of a pairing, or one for the pairing while it has none. */
  rowsOf(edition: Edition, pairing: Pairing): AgainstRow[] {
    const plan = planOf(edition.key);
    const { unplayed, gameIds, table: tn, points } = pairing;
    const games = gameIds.map((id) => this.ctx.service(GameStore).get(id));
    // In the speed format a table has one solver, so the ban of the first player holds for the
    // whole row.
    const forbid = plan.format === 'speed' && this.entries.find(edition.code, pairing.playerIds[0] ?? '')?.banned;
    const shared = { t: plan.kind, tn, forbid };
    if (games.length > 0) return games.map((game) => ({ ...shared, ...this.gameRow(edition, game) }));
    // Points are matched to sitters by index, so `sittersOf` must keep the order of `playerIds`.
    // Until they are decided, 0 is shown.
    const pp = sittersOf(pairing, plan).map(({ playerId, color }, index) => ({
      ...this.playerOf(edition, playerId),
      color,
      score: points?.[index] ?? 0,
      rt: unplayed,
    }));
    // Stays undefined while the pairing can still be played.
    const rh = unplayed && (unplayed === 'bye' ? BYE : BOTH_ABSENT);
    // A game that nobody has come for begins at the latest when the time to enter is over.
    const stt = unplayed ? pairing.startAt : edition.dueAt;
    return [{ ...shared, pp, rh, stt, state: Number(unplayed === 'bye'), fmPlayerId: pairing.playerIds[0] }];
  }

  private gameRow(edition: Edition, game: Game): AgainstRow {
    const { id, seats, terms, result, createdAt } = game;
    const plugin = pluginOf(terms.kind);
    // Whoever has the colour that begins comes first and is also sent as `fmPlayerId`. `toSorted`
    // copies, so the seats of the game itself keep their order.
    const ordered = seats.toSorted(
      (a, b) => Number(b.color === plugin.firstColor) - Number(a.color === plugin.firstColor),
    );
    const pp = ordered.map((seat) => {
      // A kind of game whose plugin has no `figures` leaves `rt` and `playTime` undefined.
      const { rt, playTime } = plugin.figures?.(game, seat) ?? {};
      return {
        ...this.playerOf(edition, seat.playerId),
        color: seat.color,
        score: pointsIn(game, seat.playerId),
        rt,
        playTime,
      };
    });
    return { id, pp, rh: result?.summary, stt: createdAt, gn: terms.extra?.gn, fmPlayerId: ordered[0]?.playerId };
  }

  private playerOf({ code }: Edition, playerId: string): DMatchAgainstPlayer {
    const { nickName, avatar } = this.ctx.service(Players).get(playerId);
    // Without an entry the name and number stay undefined and the team is blank; the nickname and
    // picture come from the player in any case.
    const entry = this.entries.find(code, playerId);
    return {
      playerId,
      nickName,
      avatar,
      name: entry && this.entries.nameOf(entry),
      s: entry?.number,
      cp: entry?.team ?? '',
    };
  }
}
