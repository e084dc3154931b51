import { PUZZLE_MODE } from '#protocol/competitions.ts';
import { type EnterEntry, otherColor, ServerColor, TWO_GAME_MATCH } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { type Context, Hook, Service } from '../context.ts';
import type { Params } from '../params.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Presence } from '../socket/presence.ts';
import type { Game, Terms } from './game.ts';
import { Games } from './games.ts';
import { usualTerms } from './join-rules.ts';
import { pluginOf } from './plugins.ts';
import { Queues } from './queues.ts';
import type { Table } from './table.ts';

/** How the games of a competition are played at present. */
export interface Round {
  code: string;
  terms: Terms;
  /** Paired by the organiser, not by a queue. */
  arranged: boolean;
  /** Shown to the players above the board. */
  notice?: string;
  /** A speed round's levels, as the app is told them. */
  difficultyRule?: string;
}

const queueOf = (code: string) => `competition:${code}`;

/** The games of competitions. Entries, pairings and standings are not its business. */
export class CompetitionGames extends Service {
  /** A player asks for his game of a competition; a listener may seat it now, or refuse him. */
  readonly arriving = new Hook<[playerId: string, code: string]>();
  /** Before a player joins a round's queue; a listener may refuse him. */
  readonly queueing = new Hook<[playerId: string, round: Round]>();

  private readonly games = this.ctx.service(Games);
  private readonly rounds = this.db.collection<Round>('competition_rounds');

  constructor(ctx: Context) {
    super(ctx);
    for (const { game } of this.games.all()) this.awaitSecondGame(game);
    this.games.ended.add(({ game }) => this.awaitSecondGame(game));
    this.games.arriving.add((playerId, { terms }) => this.arriving.fire(playerId, terms.extra?.rc ?? ''));
  }

  /** With `gameRule` 2 among the terms' `extra`, each pairing plays two games. */
  openRound(round: Round): Round {
    const { code, terms } = round;
    const extra = { ...terms.extra, rc: code, gn: terms.extra?.gameRule === TWO_GAME_MATCH ? 1 : undefined };
    return this.rounds.put(code, { ...round, terms: { ...terms, gt: GameGt.MATCH, extra } });
  }

  round(code: string): Round {
    return this.rounds.get(code) ?? refuse('比赛尚未开始或已结束');
  }

  roundOf(game: Game | undefined): Round | undefined {
    return this.rounds.get(game?.terms.extra?.rc ?? '');
  }

  /** An arranged game. Its time begins when one of them enters and nobody is awaited any more. */
  seat({ terms }: Round, whiteId: string, blackId: string, pairing?: number, awaited: readonly string[] = []): Table {
    const color = ServerColor.White;
    const sitterOf = (playerId: string, side: ServerColor) => {
      return { playerId, color: side, awaited: awaited.includes(playerId) };
    };
    const sitters = [sitterOf(whiteId, color), sitterOf(blackId, otherColor(color))];
    return this.games.begin(this.games.open({ ...terms, extra: { ...terms.extra, as: pairing } }, sitters));
  }

  join(request: SocketRequest): void {
    const { playerId, groupId: code } = request;
    this.arriving.fire(playerId, code);
    const table = this.games.playing(playerId);
    if (table?.game.terms.extra?.rc === code) {
      this.games.enter(table, playerId);
      request.reply(table.record(playerId), { groupId: table.id });
      this.reportEntry(table);
      return;
    }
    const round = this.round(code);
    if (round.arranged) refuse('本轮没有您的对局');
    this.queueing.fire(playerId, round);
    this.ctx.service(Queues).join(request, queueOf(code), round.terms);
  }

  closeQueue(code: string): void {
    this.ctx.service(Queues).close(queueOf(code));
  }

  /** Tells everybody at an arranged game who has entered it. */
  reportEntry({ id, isPlaying, game }: Table): void {
    const round = this.roundOf(game);
    if (!round?.arranged || !isPlaying) return;
    const [hub, presence] = [this.ctx.service(Hub), this.ctx.service(Presence)];
    const body: EnterEntry[] = game.seats.map(({ playerId, awaited }) => ({
      playerId,
      lastCode: awaited ? 1 : 0,
      isonline: presence.isAwake(playerId) ? 0 : 1,
    }));
    hub.pushGroup(id, { op: GameOp.MATCH_USER_ENTER_STATUS, kind: game.terms.kind, groupId: round.code, body });
  }

  private awaitSecondGame(game: Game): void {
    if (!game.nextGameAt) return;
    this.clock.at(game.nextGameAt, () => this.startSecondGame(game));
  }

  /** Does nothing unless the match is between its two games. */
  startSecondGame(game: Game): void {
    if (!game.nextGameAt) return;
    const op = this.roundOf(game)?.arranged ? GameOp.JOIN_MATCH_ARRANGE : GameOp.JOIN_MATCH;
    this.games.get(game.id).change(() => {
      game.nextGameAt = undefined;
      this.games.startNext(game, op, { ...game.terms, extra: { ...game.terms.extra, gn: 2 } });
    });
  }
}

function scriptedRound(params: Params): Round {
  const terms = usualTerms(pluginOf(params.kind('kind')), GameGt.MATCH);
  const [setup, extra, awards] = ['setup', 'extra', 'awards'].map((name) =>
    JSON.parse(JSON.stringify(params.raw(name) ?? {})),
  );
  return {
    code: params.optionalText('code') ?? 'TEST-CUP',
    terms: {
      ...terms,
      title: params.optionalText('title') ?? '枰澜杯 第1轮',
      setup: { ...terms.setup, ...setup },
      extra: { nr: 1, aj: 1, ...extra },
      awards,
      competitionType: params.optionalInt('competitionType'),
    },
    arranged: params.has('white'),
    notice: params.optionalText('notice'),
  };
}

export function serveCompetitionGames(routes: Routes, ctx: Context): void {
  const hub = ctx.service(Hub);
  const competitions = ctx.service(CompetitionGames);

  hub.handle(GameOp.JOIN_MATCH, (request) => competitions.join(request));
  hub.handle(GameOp.JOIN_MATCH_ARRANGE, (request) => competitions.join(request));

  routes.get('api/match/watch', ({ player }) => {
    const game = ctx.service(Games).playing(player.playerId)?.game;
    const round = competitions.roundOf(game);
    if (!game || !round) return undefined;
    const { title, kind, setup } = game.terms;
    const { code: roomCode, arranged, difficultyRule } = round;
    const puzzles = setup.md ? { mode: PUZZLE_MODE, difficulty: Number(!!difficultyRule), difficultyRule } : {};
    return { title, roomCode, type: kind, showLayout: Number(arranged), ...puzzles };
  });

  routes.control('game/competition', (params) => {
    const round = competitions.openRound(scriptedRound(params));
    const table = round.arranged ? competitions.seat(round, params.text('white'), params.text('black')) : undefined;
    return { code: round.code, gameId: table?.id };
  });
}
