import { GameState, otherColor, ServerColor } from '#protocol/game.ts';
import { type Context, Hook, Service } from '../context.ts';
import { pick } from '../game/chance.ts';
import { CompetitionGames } from '../game/competition-games.ts';
import { type Game, outcomeOf, seatOf, type Terms } from '../game/game.ts';
import { Games, type Sitter } from '../game/games.ts';
import { pluginOf } from '../game/plugins.ts';
import { GameStore } from '../game/store.ts';
import { SpeedRounds } from '../game/sudoku/rounds.ts';
import type { Table } from '../game/table.ts';
import { type Edition, Editions } from './editions.ts';
import { Entries, type Entry } from './entries.ts';
import { playOpening, playOut } from './house-play.ts';
import { type Pairing, Pairings } from './pairings.ts';
import { difficultyRuleOf, gamesInPairing, type Plan, termsOfRound } from './plan.ts';
import { planOf } from './plans.ts';
import { POINTS, swissPairs } from './standings.ts';

/** What one game has earned a player; nothing while it runs. */
export function pointsIn(game: Game, playerId: string): number {
  const seat = seatOf(game, playerId);
  if (!seat || !game.result) return 0;
  if (game.terms.setup.md) return pluginOf(game.terms.kind).figures?.(game, seat).score ?? 0;
  return POINTS[outcomeOf(game.result, seat)];
}

/** The sides change for game 2. */
export function sittersOf({ playerIds }: Pairing, { kind }: Plan, gn = 1): Sitter[] {
  const { firstColor } = pluginOf(kind);
  return playerIds.map((playerId, index) => ({
    playerId,
    color: (index + gn) % 2 ? firstColor : otherColor(firstColor),
  }));
}

/** Pairs a round, seats its games and notes their results. When rounds begin and end is not its business. */
export class Rounds extends Service {
  /** A table with a person at it has got a game, or a result. */
  readonly changed = new Hook<[code: string]>();

  private readonly games = this.ctx.service(Games);
  private readonly competitionGames = this.ctx.service(CompetitionGames);
  private readonly speed = this.ctx.service(SpeedRounds);
  private readonly editions = this.ctx.service(Editions);
  private readonly entries = this.ctx.service(Entries);
  private readonly pairings = this.ctx.service(Pairings);

  constructor(ctx: Context) {
    super(ctx);
    this.games.started.add(({ game }) => this.noteStart(game));
    this.games.ended.add(({ game }) => this.noteEnd(game));
  }

  /** `absentees` is a table whose players both stay away. */
  open({ code, key }: Edition, round: number, startAt: number, absentees?: number): void {
    const plan = planOf(key);
    const terms = termsOfRound(plan, round);
    if (plan.format === 'speed')
      this.speed.open({ code, rotation: round, startsAt: startAt, terms }, difficultyRuleOf(plan));
    else this.competitionGames.openRound({ code, terms, arranged: plan.format === 'swiss' });
    const field = this.entries.field(code);
    const isHouse = (playerId: string) => field.some((entry) => entry.playerId === playerId && entry.house);
    for (const group of new Set(field.map((entry) => entry.group))) {
      const tables = this.tablesOf(
        plan,
        code,
        field.filter((entry) => entry.group === group),
      );
      for (const [index, playerIds] of tables.entries()) {
        const table = index + 1;
        const house = playerIds.every(isHouse);
        const pairing = this.pairings.add({ code, round, group, table, startAt, playerIds, house });
        if (plan.format !== 'speed' && playerIds.length === 1) {
          this.pairings.update(pairing.id, { unplayed: 'bye', points: [POINTS.win * gamesInPairing(plan)] });
        } else if (table === absentees) this.noteAbsence(pairing);
        else if (house) this.seatHouse(pairing, plan);
      }
    }
  }

  /** An arranged game is seated when the first of its players comes for it. Its time begins with the last. */
  arrive({ code, key, rounds }: Edition, playerId: string): void {
    const [pairing] = this.pairings.ofPlayer(code, rounds.length, playerId);
    if (!pairing || pairing.points) return;
    const { id, arrived, gameIds } = pairing;
    const gameId = gameIds.at(-1);
    const round = this.competitionGames.round(code);
    if (!arrived.includes(playerId)) this.games.checkFree(playerId, round.terms);
    this.pairings.update(id, { arrived: [...new Set([...arrived, playerId])] });
    if (gameId) {
      this.games.welcome(this.games.get(gameId), playerId);
      return;
    }
    const awaited = pairing.playerIds.filter((other) => other !== playerId && !this.entries.find(code, other)?.house);
    const sitters = sittersOf(pairing, planOf(key));
    const idOf = (color: ServerColor) => sitters.find((sitter) => sitter.color === color)?.playerId ?? '';
    this.competitionGames.seat(round, idOf(ServerColor.White), idOf(ServerColor.Black), id, awaited);
  }

  /** The time to enter is over: who has not come loses, and a game that nobody came back to runs on to its end. */
  callAbsent({ code, key, rounds }: Edition): void {
    this.competitionGames.closeQueue(code);
    for (const pairing of this.pairings.of(code, rounds.length)) {
      if (pairing.house || pairing.points) continue;
      const last = this.lastTable(pairing.id);
      last?.wake();
      if (last && !last.awaitsPlayers) continue;
      // Whoever has given up game 1 while he waited alone is still owed game 2.
      if (last) this.competitionGames.startSecondGame(last.game);
      this.forfeit(pairing, planOf(key), this.lastTable(pairing.id));
    }
  }

  /** Ends the games of the house players. */
  close({ code }: Edition, round: number): void {
    const running = this.pairings.of(code, round).filter(({ house, points }) => house && !points);
    for (const id of running.flatMap(({ gameIds }) => gameIds)) playOut(this.games.get(id));
  }

  private tablesOf({ format }: Plan, code: string, field: readonly Entry[]): string[][] {
    if (format === 'speed') return field.map(({ playerId }) => [playerId]);
    if (format === 'swiss') return swissPairs(field, this.pairings.of(code));
    // People find their opponents in the queue; the house players give the ranking something to begin with.
    return swissPairs(
      field.filter(({ house }) => house),
      [],
    ).filter((pair) => pair.length > 1);
  }

  /** Game 2 does not follow such a game by itself. */
  private unattendedTerms({ code, id }: Pairing, plan: Plan, gn: number): Terms {
    const { terms } = this.competitionGames.round(code);
    const extra = { ...terms.extra, as: id, gameRule: undefined, gn: gamesInPairing(plan) > 1 ? gn : undefined };
    return { ...terms, rated: false, extra };
  }

  private seatHouse(pairing: Pairing, plan: Plan): void {
    const { code, startAt: createdAt, playerIds } = pairing;
    if (plan.format === 'speed') {
      const [playerId = ''] = playerIds;
      const level = this.speed.levelOf(code, playerId) ?? pick(plan.levels ?? []);
      if (level) this.speed.choose(code, playerId, level);
      this.speed.seat(this.speed.get(code), playerId, createdAt);
      return;
    }
    let table: Table | undefined;
    for (let gn = 1; gn <= gamesInPairing(plan); gn++) {
      if (table) playOut(table);
      const terms = this.unattendedTerms(pairing, plan, gn);
      table = this.games.begin(this.games.open(terms, sittersOf(pairing, plan, gn), { createdAt }));
      playOpening(table, plan);
    }
  }

  private lastTable(pairingId: number): Table | undefined {
    const gameId = this.pairings.get(pairingId)?.gameIds.at(-1);
    return gameId ? this.games.get(gameId) : undefined;
  }

  /** `begun` is the game in which one of them has been waiting. */
  private forfeit(pairing: Pairing, plan: Plan, begun?: Table): void {
    const { code, id, playerIds, arrived } = pairing;
    const present = playerIds.find(
      (playerId) => arrived.includes(playerId) || this.entries.find(code, playerId)?.house,
    );
    if (!present) {
      this.noteAbsence(pairing);
      return;
    }
    const first = begun?.game.terms.extra?.gn ?? 1;
    for (let gn = first; gn <= gamesInPairing(plan); gn++) {
      // Not by `begin`, which would take the absent player out of the room or queue that he is in.
      const terms = this.unattendedTerms(pairing, plan, gn);
      const table = (gn === first && begun) || this.games.open(terms, sittersOf(pairing, plan, gn));
      table.change(() => Object.assign(table.game, { terms, status: GameState.Playing }));
      if (table !== begun) this.addGame(id, table.game);
      table.finish({ winner: table.seatOf(present)?.color, cause: 'offline', reason: '对手缺席' });
    }
  }

  private noteAbsence({ id, playerIds }: Pairing): void {
    this.pairings.update(id, { unplayed: 'absent', points: playerIds.map(() => 0) });
  }

  private addGame(id: number, game: Game): void {
    this.pairings.update(id, { gameIds: [...(this.pairings.get(id)?.gameIds ?? []), game.id] });
  }

  private noteStart(game: Game): void {
    const edition = this.editions.find(game.terms.extra?.rc);
    const pairing = edition && this.pairingFor(edition, game);
    if (!pairing) return;
    this.addGame(pairing.id, game);
    if (!pairing.house) this.changed.fire(pairing.code);
  }

  /** A game from the queue gets a pairing now, and a house player in it a place in the field. */
  private pairingFor(
    { code, phase, rounds }: Edition,
    { terms: { extra }, seats, createdAt }: Game,
  ): Pairing | undefined {
    const playerIds = seats.map(({ playerId }) => playerId);
    if (extra?.as) return this.pairings.get(extra.as);
    if (extra?.rotation) return this.pairings.ofPlayer(code, extra.rotation, playerIds[0] ?? '')[0];
    if (phase !== 'playing') return undefined;
    for (const playerId of playerIds) if (!this.entries.find(code, playerId)) this.entries.addHouse(code, playerId);
    const round = rounds.length;
    const table = this.pairings.of(code, round).length + 1;
    return this.pairings.add({ code, round, group: 1, table, startAt: createdAt, playerIds, house: false });
  }

  private noteEnd(game: Game): void {
    const edition = this.editions.find(game.terms.extra?.rc);
    const pairing = edition && this.pairings.of(edition.code).find(({ gameIds }) => gameIds.includes(game.id));
    if (!edition || !pairing || pairing.gameIds.length < gamesInPairing(planOf(edition.key))) return;
    const games = pairing.gameIds.map((id) => this.ctx.service(GameStore).get(id));
    const points = pairing.playerIds.map((playerId) => games.reduce((sum, each) => sum + pointsIn(each, playerId), 0));
    const seconds = game.terms.setup.md ? Math.round(game.elapsed / 1000) : undefined;
    this.pairings.update(pairing.id, { points, seconds });
    if (!pairing.house) this.changed.fire(pairing.code);
  }
}
