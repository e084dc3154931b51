import { GameRespCode } from '#protocol/codes.ts';
import { DMatchState } from '#protocol/competitions.ts';
import type { GameSetup } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { type Context, Hook, Service } from '../../context.ts';
import { refuse } from '../../reply.ts';
import { Hub } from '../../socket/hub.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { CompetitionGames } from '../competition-games.ts';
import type { Terms } from '../game.ts';
import { Games } from '../games.ts';
import { GameStore } from '../store.ts';
import type { Table } from '../table.ts';
import { Entrants } from './entrants.ts';
import { BLUE } from './state.ts';

export interface SpeedRound {
  code: string;
  /** The first round is 1. */
  rotation: number;
  startsAt: number;
  /** Their `setup` names the mode `md`, and the puzzles of a match of several. */
  terms: Terms;
}

/** A difficulty that a player has chosen. */
export interface Level {
  count: number;
  /** Joins the setup of the round's terms. */
  setup: GameSetup;
}

/** The present round of each speed competition, in which every entrant has a game of his own. */
export class SpeedRounds extends Service {
  /** Before a player gets his game; a listener may refuse him. */
  readonly entering = new Hook<[playerId: string, round: SpeedRound]>();

  private readonly hub = this.ctx.service(Hub);
  private readonly games = this.ctx.service(Games);
  private readonly entrants = this.ctx.service(Entrants);
  private readonly rounds = this.db.collection<SpeedRound>('sudoku_rounds');
  private readonly levels = this.db.collection<Level>('sudoku_levels');

  constructor(ctx: Context) {
    super(ctx);
    for (const round of this.rounds.all()) this.awaitStart(round);
  }

  /** Takes the place of the competition's round before. */
  open({ code, rotation, startsAt, terms: given }: SpeedRound, difficultyRule?: string): void {
    const wanted = { ...given, rated: false, extra: { ...given.extra, rotation } };
    const { terms } = this.ctx
      .service(CompetitionGames)
      .openRound({ code, terms: wanted, arranged: true, difficultyRule });
    this.awaitStart(this.rounds.put(code, { code, rotation, startsAt, terms }));
  }

  get(code: string): SpeedRound {
    return this.rounds.get(code) ?? refuse('比赛尚未开始或已结束');
  }

  /** For all rounds of the competition. */
  choose(code: string, playerId: string, level: Level): void {
    this.levels.put(`${code}:${playerId}`, level);
  }

  levelOf(code: string, playerId: string): Level | undefined {
    return this.levels.get(`${code}:${playerId}`);
  }

  /** Whoever asks before the start is told when it comes. */
  status(code: string, playerId: string): ReplyOf<'reqMatchStatus'> {
    const { rotation, startsAt } = this.get(code);
    const st = Math.ceil((startsAt - this.clock.now()) / 1000);
    if (st <= 0) return { s: DMatchState.START, t: '开始对局', rotation };
    this.hub.groups.join(code, playerId);
    return { s: DMatchState.UNSTART, t: '等待开赛', st, rotation };
  }

  join(request: SocketRequest): void {
    const { playerId, groupId: code, reply } = request;
    const round = this.get(code);
    const groupId = this.entrants.find(round.terms, playerId)?.gameId ?? this.enter(round, playerId);
    const table = this.games.get(groupId);
    this.games.enter(table, playerId);
    if (table.isPlaying) reply(table.record(playerId), { groupId });
    else reply(undefined, { groupId, code: GameRespCode.REPLAY_ONLY });
  }

  /** Everybody of one level gets the same puzzles. */
  seat({ code, terms }: SpeedRound, playerId: string, createdAt?: number): Table {
    const level = this.levelOf(code, playerId);
    const first = this.entrants.of(terms).find((other) => this.levelOf(code, other.playerId)?.count === level?.count);
    const previous = this.ctx.service(GameStore).find(first?.gameId ?? '');
    const own = { ...terms, setup: { ...terms.setup, ...level?.setup } };
    const table = this.games.begin(this.games.open(own, [{ playerId, color: BLUE }], { previous, createdAt }));
    this.entrants.add(terms, playerId, table.id);
    return table;
  }

  private enter(round: SpeedRound, playerId: string): string {
    if (this.clock.now() < round.startsAt) refuse('本轮尚未开始');
    this.games.checkFree(playerId, round.terms);
    this.entering.fire(playerId, round);
    return this.seat(round, playerId).id;
  }

  private awaitStart({ code, startsAt }: SpeedRound): void {
    if (startsAt <= this.clock.now()) return;
    this.clock.at(startsAt, () => {
      if (this.get(code).startsAt !== startsAt) return;
      const body = { state: DMatchState.START, competitionCode: code };
      this.hub.pushGroup(code, { op: GameOp.MATCH_STATUS, kind: GameKind.sudoku, groupId: code, body });
      this.hub.groups.disband(code);
    });
  }
}
