/*
 * Registers with the hub what players may send during and after a game. The common operations
 * first have Games find the table and seat of the sender, then leave the work to the table, its
 * rules or its offers. Draws and rematches take two messages: the first opens an offer, and the
 * rival's answer, or the offer's timer, settles it. Operations of a single game go to that game's
 * rules.
 */
import { GameRespCode } from '#protocol/codes.ts';
import { GameState, otherColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { priceOf } from './game.ts';
import { Games } from './games.ts';
import { PLUGINS } from './plugins.ts';

const LONGEST_MOVE = 200;
/** Each offer stops the clock. */
const MOST_DRAW_OFFERS = 3;

/** What a player does at his table: moves, resignation, draws, rematches, and his game's own operations. */
export function servePlay(ctx: Context): void {
  const hub = ctx.service(Hub);
  const games = ctx.service(Games);

  hub.handle(GameOp.MOVE, (request) => {
    const { table, seat } = games.seated(request);
    const { params } = request;
    const step = params.optionalInt('s');
    const cmd = params.text('cmd', LONGEST_MOVE);
    // Without turns there is no next step to compare with, so this comes before the step check.
    if (table.rules.freeMove) return table.change(() => table.rules.freeMove?.(cmd, seat));
    // A client at step 3 must send 4. A repeated or late move is thus refused and not played on a
    // newer position.
    if (step !== undefined && step !== table.game.step + 1) refuse('手数不符，请重试', GameRespCode.OUT_OF_STEP);
    table.play(seat, cmd);
  });

  hub.handle(GameOp.RESIGN, (request) => {
    const { table, seat } = games.seated(request);
    table.finish({ winner: otherColor(seat.color), cause: 'resign' }, GameOp.RESIGN, seat);
  });

  hub.handle(GameOp.DRAW, (request) => {
    const { table, seat } = games.seated(request);
    if (!table.isPlaying) refuse('对局不在进行中');
    if (seat.drawOffers >= MOST_DRAW_OFFERS) refuse('本局提和次数已用完');
    table.change(() => {
      table.offers.make(seat, {
        ask: GameOp.DRAW,
        answer: GameOp.CNF_DRAW,
        houseAgrees: (house) => table.rules.acceptsDraw?.(house) ?? false,
        accepted: (by) => table.finish({ cause: 'agreed' }, GameOp.CNF_DRAW, by),
      });
      // Counted only after make has gone through, so an offer that is refused uses up none of the
      // three.
      seat.drawOffers++;
    });
  });

  hub.handle(GameOp.AGAIN, (request) => {
    const { table, seat } = games.seated(request);
    const { game } = table;
    if (game.status !== GameState.Ended) refuse('对局尚未结束');
    if (game.terms.gt === GameGt.MATCH) refuse('比赛对局不能再来一局');
    if (game.terms.gt === GameGt.CLUB) refuse('请回到棋桌准备');
    games.checkFree(seat.playerId, game.terms);
    const rival = table.rivalOf(seat);
    // House players have no connection and would never be found in the group.
    if (!rival.house && !hub.groups.has(table.id, rival.playerId)) refuse('对方已离开');
    table.offers.make(seat, {
      ask: GameOp.AGAIN,
      answer: GameOp.CNF_AGAIN,
      // The house looks at the asker's coins, since he has to pay for the next game as well.
      houseAgrees: () => ctx.service(Players).get(seat.playerId).goldCoin >= priceOf(game.terms),
      accepted: (by) => {
        // Seconds may have passed since the offer, and either player may have spent his coins or
        // found another game.
        for (const { playerId, house } of game.seats) if (!house) games.checkFree(playerId, game.terms);
        // Closes the offer and its timer before the next game starts. The drop that follows in
        // Offers.answer then finds nothing to do.
        table.offers.drop();
        table.tellPlayers(GameOp.CNF_AGAIN, { id: seat.playerId, a: true }, by);
        games.startNext(game, GameOp.START);
      },
    });
  });

  const answerOffer = (request: SocketRequest) => {
    const { table, seat } = games.seated(request);
    // The operation itself tells which offer is meant. If that one is no longer open, a refusal is
    // ignored and a consent is refused.
    table.offers.answer(seat, request.op, request.params.flag('a'));
  };
  hub.handle(GameOp.CNF_DRAW, answerOffer);
  hub.handle(GameOp.CNF_AGAIN, answerOffer);

  const handOver = (request: SocketRequest) => {
    // The request names its kind and its table separately, so one game's operation could otherwise
    // reach the rules of another.
    if (games.get(request.groupId).game.terms.kind !== request.kind) refuse('对局不存在', GameRespCode.GAME_GONE);
    const table = games.tableOf(request);
    table.change(() => table.rules.handle?.(request, table.seatOf(request.playerId)));
  };
  for (const { kind, operations = [] } of PLUGINS) for (const op of operations) hub.handle(op, handOver, [kind]);
}
