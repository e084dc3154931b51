/*
 * Serves a red packet of gold for three quick wins and a ranking by wins in quick games. Neither
 * keeps a count of its own: the packet asks the game store for tallies and the ranking goes
 * through the finished games at each request. Only the state of a packet is stored, once it has
 * been opened or granted.
 */
import { GameState } from '#protocol/game.ts';
import { GameGt, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { DNewYearRankItem } from '#protocol/replies/new-year.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Service } from '../context.ts';
import { outcomeOf, seatOf } from '../game/game.ts';
import { Games } from '../game/games.ts';
import { pluginOf } from '../game/plugins.ts';
import { GameStore } from '../game/store.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';

const WINS_FOR_A_PACKET = 3;
const BONUS = 888;

/** One red packet for each player, earned by winning quick games. */
class RedPackets extends Service {
  /**
   * No record means that the wins decide; `opened: false` is a packet granted by hand, and
   * `opened: true` one that is used up.
   */
  private readonly packets = this.db.collection<{ opened: boolean }>('red_packets');

  /**
   * Replaces any earlier record, so a player who has already opened a packet gets another,
   * whatever the wins.
   */
  grant(playerId: string): void {
    this.packets.put(playerId, { opened: false });
  }

  waitsFor(playerId: string): boolean {
    const packet = this.packets.get(playerId);
    if (packet) return !packet.opened;
    const store = this.ctx.service(GameStore);
    // Wins add up over all kinds: two in one and one in another are enough.
    const wins = PLAYABLE_KINDS.reduce((sum, kind) => sum + store.tally(playerId, kind, GameGt.FAST).win, 0);
    return wins >= WINS_FOR_A_PACKET;
  }

  /**
   * Nothing is awaited between the check and the write, so of two requests at once the second
   * finds the packet opened and is refused.
   */
  open(playerId: string): number {
    if (!this.waitsFor(playerId)) refuse('没有可领取的红包');
    this.db.transaction(() => {
      this.packets.put(playerId, { opened: true });
      this.ctx.service(Players).credit(playerId, 'goldCoin', BONUS, { type: DMallSignType.WORK_SIGN_IN });
    });
    return BONUS;
  }
}

/** A house player comes with an invented past, so that no ranking is empty. */
function pastOf({ house, ratings }: Player, kind: PlayableKind, since: number, index: number) {
  if (!house) return { wins: 0, games: 0 };
  // Built from the rating, the pool and the player's place in the list, so it stays the same while
  // these do. Ability 1500, `since` 2 and index 3 give 1 + 1542 % 40 = 23 wins, and 23 + 2 + 15 =
  // 40 games. Games exceed wins by at least 2, which keeps the rate below 1.
  const wins = 1 + ((Math.round(Math.abs(ratings[kind].ability)) + 7 * since * index) % 40);
  return { wins, games: wins + 2 + ((index * 5) % 17) };
}

/** By wins in the quick games of one pool; `since` counts the pools from the shortest. */
function ranking(ctx: Context, kind: PlayableKind, since: number): DNewYearRankItem[] {
  const pools = pluginOf(kind).joinRules.filter(({ gt }) => ![GameGt.RANK, GameGt.SOLVE, GameGt.GOLD].includes(gt));
  // Several rules may share a time, so times are made distinct before counting: 600, 300 and 600
  // become 300 and 600, and `since` 2 picks 600.
  const gameTime = [...new Set(pools.map((rule) => rule.gameTime))].sort((a, b) => a - b)[since - 1];
  const finished = ctx.service(GameStore).list({ kind, status: GameState.Ended });
  const played = finished.filter(({ terms }) => terms.gt === GameGt.FAST && terms.setup.tm === gameTime);

  const rowOf = (player: Player, index: number) => {
    const { playerId, avatar, nickName } = player;
    // Games without this player and void games count neither as wins nor as games.
    const outcomes = played.flatMap((game) => {
      const seat = seatOf(game, playerId);
      return seat && game.result && game.result.cause !== 'void' ? [outcomeOf(game.result, seat)] : [];
    });
    const past = pastOf(player, kind, since, index);
    const winCount = past.wins + outcomes.filter((outcome) => outcome === 'win').length;
    // A player without games gets 0 / 0, which is NaN; the filter on `winCount` drops that row
    // before the sort could compare it.
    return { playerId, avatar, nickName, winCount, winRate: winCount / (past.games + outcomes.length) };
  };
  // Ranks are given after the filter and the sort, so equal rows still get consecutive numbers.
  return ctx
    .service(Players)
    .all()
    .map(rowOf)
    .filter(({ winCount }) => winCount > 0)
    .sort((a, b) => b.winCount - a.winCount || b.winRate - a.winRate)
    .map((row, index) => ({ ...row, rank: index + 1 }));
}

export default function newYearRoutes(routes: Routes, ctx: Context): void {
  const packets = () => ctx.service(RedPackets);

  routes.get('api/player/red/envelope', ({ player }) => ({
    showRank: true,
    // The packet would cover the way back into a game whose clock is running.
    hasPrize: packets().waitsFor(player.playerId) && !ctx.service(Games).playing(player.playerId),
  }));
  // This GET changes state: it pays the bonus, and a repeat is refused.
  routes.get('api/player/red/envelope/bonus', ({ player }) => ({
    bonus: packets().open(player.playerId),
  }));
  routes.get('api/player/activity/game/rank', ({ player, params }) => {
    const rows = ranking(ctx, params.kind('type'), params.oneOf('since', [1, 2, 3]));
    // The first page opens with the player's own row under its true rank. It comes on top of the
    // page, so it can appear twice and the list can exceed the size by one.
    const own = params.int('page') === 1 ? rows.filter(({ playerId }) => playerId === player.playerId) : [];
    return { list: [...own, ...params.page(rows)] };
  });

  routes.control('red-packet', (params) => packets().grant(params.text('playerId')));
}
