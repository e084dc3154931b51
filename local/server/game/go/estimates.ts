import type { TerritoryEstimate } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { SituationAllowance } from '#protocol/replies/go.ts';
import { estimate } from '#rules/go/engine/score.ts';
import { GoColor } from '#rules/go/model.ts';
import { playOn, readGoRecord, startBoard } from '#rules/go/replay.ts';
import { otherColor } from '#rules/stones/model.ts';
import { dayOf } from '../../calendar.ts';
import type { Context } from '../../context.ts';
import { refuse } from '../../reply.ts';
import type { Routes } from '../../router.ts';
import { KIT } from '../../shop/catalogue.ts';
import { Inventory } from '../../shop/inventory.ts';
import { Hub } from '../../socket/hub.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { Games } from '../games.ts';
import { scoreBody } from './counting.ts';
import { EVEN_KOMI } from './setup.ts';

export const LONGEST_SGF = 20_000;
const FREE_A_DAY = 3;

function estimateOf(sgf: string, step?: number): TerritoryEstimate {
  const record = readGoRecord(sgf);
  const plays = record.plays.slice(0, step);
  const board = playOn(startBoard(record), plays);
  const toMove = otherColor(plays.at(-1)?.color ?? (record.handicap ? GoColor.BLACK : GoColor.WHITE));
  return scoreBody(board, estimate(board, toMove), record.komi ?? EVEN_KOMI);
}

/** Territory estimates: a few a day are free, and each further one costs a kit. */
export function serveEstimates(routes: Routes, ctx: Context): void {
  const uses = ctx.db.collection<{ day: number; count: number }>('go_estimates');
  const today = () => dayOf(ctx.clock.now());
  const usedToday = (playerId: string) => {
    const used = uses.get(playerId);
    return used?.day === today() ? used.count : 0;
  };

  const charge = (playerId: string) => {
    const inventory = ctx.service(Inventory);
    const count = usedToday(playerId);
    if (count < FREE_A_DAY) uses.put(playerId, { day: today(), count: count + 1 });
    else if (inventory.count(playerId, KIT.productId) > 0) inventory.add(playerId, KIT.productId, -1);
    else refuse('锦囊不足');
  };

  const territory = (request: SocketRequest) => {
    const { params, playerId } = request;
    const sgf = params.optionalText('bk', LONGEST_SGF);
    const step = sgf ? undefined : params.int('s', { min: 0 });
    const { b = '', t } = sgf ? { b: sgf, t: GameKind.go } : ctx.service(Games).tableOf(request).record();
    if (t !== GameKind.go) refuse('对局不存在');
    charge(playerId);
    request.reply(estimateOf(b, step));
  };
  ctx.service(Hub).handle(GameOp.TERRITORY, territory, [GameKind.go]);

  routes.get(
    'api/situation/find',
    ({ player }): SituationAllowance => ({ state: '0', number: FREE_A_DAY, count: usedToday(player.playerId) }),
  );
  routes.get('api/course/territory', ({ params }) =>
    estimateOf(Buffer.from(params.text('chessBook', LONGEST_SGF), 'base64').toString()),
  );
}
