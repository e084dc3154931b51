/*
 * Takes players' appeals over socket and HTTP and stores them. Each entry point checks that the
 * player sits in the game and that the moment is right, then files the appeal under a key that
 * allows no repeat. Only a call for the referee also touches the running game, by putting its
 * clock into a wait.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { GameOp } from '#protocol/operations.ts';
import { type Context, Service } from '../context.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { seatOf } from './game.ts';
import { Games } from './games.ts';
import { APPEAL_WINDOW } from './records.ts';
import { GameStore } from './store.ts';

const REFEREE_WAIT = 120_000;
/**
 * Ten steps are still too few; the eleventh is the first that allows the request.
 */
const STEPS_BEFORE_SMART_JUDGE = 10;
const LONGEST_APPEAL = 100;

export interface Appeal {
  gameId: string;
  playerId: string;
  /** A call for the referee, a suspicion of software, or a complaint after the game. */
  type: 'referee' | 'smart' | 'written';
  /**
   * Filled for written complaints only.
   */
  content?: string;
  at: number;
}

/** Files what players put before the referees: one of each type for each player and game. */
class Appeals extends Service {
  private readonly appeals = this.db.collection<Appeal>('game_appeals');

  of(gameId: string): Appeal[] {
    return this.appeals.where('gameId', gameId);
  }

  /**
   * Open only while the game runs, in games whose terms have `nr` 1, and to the seat whose turn it
   * is.
   */
  callReferee(request: SocketRequest): void {
    const { table, seat } = this.ctx.service(Games).seated(request);
    if (!table.isPlaying || table.game.terms.extra?.nr !== 1) refuse('本局不能申请裁判');
    if (table.rules.turn() !== seat.color) refuse('待对方落子后发起');
    // Filing goes first, because a second call is refused there and must not lapse offers or start
    // another wait.
    this.file({ gameId: table.id, playerId: seat.playerId, type: 'referee' }, '本局已申请过裁判');
    table.offers.lapse();
    table.change(() => table.clock.awaitReferee(REFEREE_WAIT));
    table.tellOfReferee();
  }

  callSmartJudge(request: SocketRequest): void {
    const { table, seat } = this.ctx.service(Games).seated(request);
    if (table.game.terms.extra?.aj !== 1) refuse('本局不能申请智能裁判');
    if (table.game.step <= STEPS_BEFORE_SMART_JUDGE) refuse('请在第十步之后申请智能裁判');
    this.file({ gameId: table.id, playerId: seat.playerId, type: 'smart' }, '您的申诉已提交');
    request.reply();
  }

  write(playerId: string, gameId: string, content: string): void {
    const game = this.ctx.service(GameStore).get(gameId);
    if (!seatOf(game, playerId)) refuse('只能申诉自己的对局');
    if (!game.result) refuse('请在对局结束后申诉');
    // The window counts from the moment of the result, and its last millisecond is still accepted.
    if (this.clock.now() > game.result.at + APPEAL_WINDOW) refuse('已超过申诉时间');
    this.file({ gameId, playerId, type: 'written', content }, '您已申诉过本局');
  }

  private file(appeal: Omit<Appeal, 'at'>, repeated: string): void {
    // Player p7 in game g1 gets 'g1:p7:smart' for a suspicion of software, so a call for the
    // referee in the same game has its own key and is not blocked.
    const key = `${appeal.gameId}:${appeal.playerId}:${appeal.type}`;
    if (this.appeals.get(key)) refuse(repeated, GameRespCode.ALREADY_APPEALED);
    this.appeals.put(key, { ...appeal, at: this.clock.now() });
  }
}

export function serveJudge(routes: Routes, ctx: Context): void {
  const hub = ctx.service(Hub);
  // Looked up on each request, not while the routes are being set up.
  const appeals = () => ctx.service(Appeals);
  hub.handle(GameOp.JUDGE, (request) => appeals().callReferee(request));
  hub.handle(GameOp.SMART_JUDGE, (request) => appeals().callSmartJudge(request));
  routes.post('api/appeal/create', ({ player, params }) =>
    appeals().write(player.playerId, params.text('gameId'), params.text('content', LONGEST_APPEAL)),
  );
}
