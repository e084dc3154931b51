/*
 * Binds the request paths under api/check/point to the services for levels, life points, hints and
 * rankings. A handler reads and checks its parameters, then hands the player's id and those values
 * to a service, whose result becomes the reply. The rules of play stay in the services; what is
 * decided here is mostly which inputs are accepted and how a missing one is read.
 */
import { PassType } from '#protocol/kinds.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { ANSWER_LENGTH } from '../puzzles/answer.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Hints } from './hints.ts';
import { Ladders } from './ladders.ts';
import { Levels } from './levels.ts';
import { Lives } from './lives.ts';
import { Standings } from './standings.ts';

export default function levelRoutes(routes: Routes, ctx: Context): void {
  // Looked up anew on each call, so registering the routes does not itself ask for Levels.
  const levels = () => ctx.service(Levels);
  const placeOf = (params: Params, code: string) => ctx.service(Ladders).place(params.kind('type'), params.text(code));
  ctx.service(Players).deleted.add((playerId) => levels().forget(playerId));

  routes.get('api/check/point/list', ({ player, params }) =>
    levels().chapters(
      player.playerId,
      params.kind('type'),
      params.oneOf('passType', [PassType.NORMAL, PassType.QUICK]),
    ),
  );
  // Levels.page is given the cutting as a callback: with no page parameter the callback returns
  // the list whole.
  routes.get('api/check/point/samll/point', ({ player, params }) =>
    levels().page(player.playerId, placeOf(params, 'code'), (all) => (params.has('page') ? params.page(all) : all)),
  );
  routes.get('api/check/point/info', ({ player, params }) =>
    levels().handOut(player.playerId, params.kind('type'), params.text('code')),
  );
  routes.get(
    'api/check/point/getRushGaming',
    ({ player, params }) => levels().running(player.playerId, params.kind('type'))?.code ?? null,
  );
  routes.post('api/check/point/pass/point', ({ player: { playerId }, params }) => {
    const [kind, code] = [params.kind('type'), params.text('code')];
    const answer = params.optionalText('submitAnswer', ANSWER_LENGTH) ?? '';
    // Only an explicit 0 reports a failure. Any other value goes to pass along with the answer,
    // which is the empty string when none was sent.
    if (params.optionalInt('result') !== 0) return levels().pass(playerId, kind, code, answer);
    levels().fail(playerId, kind, code);
    return {};
  });

  routes.get('api/check/point/health', ({ player, params }) => ({
    currentHealth: ctx.service(Lives).count(player.playerId, params.kind('type')),
  }));
  routes.get('api/check/point/purchases', ({ player, params }) => {
    const kind = params.kind('type');
    // Only the first ladder of the kind is looked at. A kind with no ladder at all is refused just
    // like one without life points, such as sudoku.
    const [ladder] = ctx.service(Ladders).of(kind);
    if (!ladder?.hasLife) refuse('该闯关不需要生命值');
    // The lower bound matters: Lives.buy adds this count and also multiplies the price by it, so a
    // negative one would turn the purchase round.
    return ctx.service(Lives).buy(player.playerId, kind, params.int('count', { min: 1, max: 999 }));
  });

  routes.post('api/check/point/use/help', ({ player, params }) => {
    // Called just for its check; the value itself is not needed afterwards.
    params.oneOf('type', [DItemType.KIT]);
    ctx.service(Hints).add(player.playerId, -1);
    return null;
  });
  routes.get('api/check/point/add/tips', ({ player, params }) => {
    params.oneOf('type', [DItemType.KIT]);
    return ctx.service(Hints).rewardShare(player.playerId);
  });

  routes.get('api/check/point/big/rank', ({ player, params }) =>
    ctx.service(Standings).chapterRanking(placeOf(params, 'bigCode'), player.playerId),
  );
  routes.get('api/check/point/small/rank', ({ player, params }) =>
    ctx.service(Standings).levelRanking(placeOf(params, 'bigCode'), params.int('smallCode'), player.playerId),
  );
}
