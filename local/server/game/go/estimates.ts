/*
 * Answers how the board would be divided if a go game stopped at a given position. `positionOf`
 * replays a record up to a step, and `estimateOf` scores the board that results. The socket
 * operation charges the player in between, by a daily count stored for him, while the course route
 * charges nothing.
 */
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

/**
 * Without `step` the slice keeps all the moves. The side to move is the opposite of whoever moved
 * last, a pass included; with no moves yet, white begins a handicap game and black an even one.
 */
function positionOf(sgf: string, step?: number) {
  const record = readGoRecord(sgf);
  const plays = record.plays.slice(0, step);
  const board = playOn(startBoard(record), plays);
  const toMove = otherColor(plays.at(-1)?.color ?? (record.handicap ? GoColor.BLACK : GoColor.WHITE));
  return { board, toMove, komi: record.komi ?? EVEN_KOMI };
}

type Position = ReturnType<typeof positionOf>;

const estimateOf = ({ board, toMove, komi }: Position) => scoreBody(board, estimate(board, toMove), komi);

/**
 * Built from the stones, not the moves, so two orders of play that reach the same board share a
 * key.
 */
const keyOf = ({ board, toMove, komi }: Position) => [toMove, komi, board.signMap.flat().join('')].join(' ');

/**
 * Territory estimates: a few a day are free, and each further one costs a kit, but not for the same position again, since
 * an answer can be lost.
 */
export function serveEstimates(routes: Routes, ctx: Context): void {
  const uses = ctx.db.collection<{ day: number; count: number; position?: string }>('go_estimates');
  const today = () => dayOf(ctx.clock.now());
  const usedToday = (playerId: string) => {
    const used = uses.get(playerId);
    // A count from another day reads as 0, so nothing has to be reset at midnight.
    return used?.day === today() ? used.count : 0;
  };

  const charge = (playerId: string, position: string) => {
    const inventory = ctx.service(Inventory);
    const count = usedToday(playerId);
    if (count < FREE_A_DAY) {
      uses.put(playerId, { day: today(), count: count + 1 });
      return;
    }
    // Reached only when today's free uses are gone. The position was stored when a kit last paid,
    // so only a repeat of that latest one passes.
    if (uses.get(playerId)?.position === position) return;
    if (inventory.count(playerId, KIT.productId) === 0) refuse('锦囊不足');
    inventory.add(playerId, KIT.productId, -1);
    uses.put(playerId, { day: today(), count, position });
  };

  const territory = (request: SocketRequest) => {
    const { params, playerId } = request;
    const sgf = params.optionalText('bk', LONGEST_SGF);
    const step = sgf ? undefined : params.int('s', { min: 0 });
    // A record sent along is used whole and needs no table. Otherwise the record comes from the
    // game that the request names, cut at the step `s`.
    const { b = '', t } = sgf ? { b: sgf, t: GameKind.go } : ctx.service(Games).tableOf(request).record();
    if (t !== GameKind.go) refuse('对局不存在');
    const position = positionOf(b, step);
    // Comes after the position is read, so a record that fails there costs nothing.
    charge(playerId, keyOf(position));
    request.reply(estimateOf(position));
  };
  ctx.service(Hub).handle(GameOp.TERRITORY, territory, [GameKind.go]);

  routes.get(
    'api/situation/find',
    ({ player }): SituationAllowance => ({ state: '0', number: FREE_A_DAY, count: usedToday(player.playerId) }),
  );
  routes.get('api/course/territory', ({ params }) =>
    estimateOf(positionOf(Buffer.from(params.text('chessBook', LONGEST_SGF), 'base64').toString())),
  );
}
