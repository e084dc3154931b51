/*
 * Holds the things a simulated player can go and do, each with a game kind, the chain of controls
 * that leads there from the lobby and, where needed, what must have happened beforehand. The
 * entries in which he meets a rival form a list of their own, which is spread into the full list,
 * so a change there shows in both. Entries for competitions and clubs are built by helpers, since
 * their way and their preparation have to name the same competition or room. Preparation comes
 * before the first control is pressed, because it creates what the way then leads to.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { Editions } from '#server/competitions/editions.ts';
import { FIRST_ROUND_AFTER } from '#server/competitions/plan.ts';
import { planOf } from '#server/competitions/plans.ts';
import { Tournaments } from '#server/competitions/tournaments.ts';
import { Lottery } from '#server/events/lottery.ts';
import { Codes } from '#server/exams/codes.ts';
import { register } from '#server/exams/testing/keys.ts';
import { Friends } from '#server/friends/friends.ts';
import { Wallets } from '#server/wallet/wallets.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { orderInGold } from '../orders.ts';
import type { Rival } from '../rival.ts';
import type { World } from '../world.ts';

/** What a round is about. */
export interface Theme {
  /**
   * Required even where no particular game is meant: the shop, the chat and the wallet below
   * simply carry go.
   */
  kind: PlayableKind;
  /**
   * Controls that lead there from the lobby, each of which has to appear: their names, or "name:text" for the one that
   * says so. Later he prefers them too.
   */
  way: string;
  /** How many others there are; one unless it says more. */
  people?: number;
  /** What he and the others have done on other days. */
  prepare?(world: World, rivals: readonly Rival[]): unknown;
}

const { cchess, chess, go, gobang, checkers, sudoku } = GameKind;
/**
 * It ends without a space, so whatever is appended has to bring its own.
 */
const SUDOKU = 'btn_sudoku btn_skip btn_save';

/**
 * The code is that of the edition which is current at the moment of the call, so it is looked up
 * again each time instead of being kept.
 */
export const codeOf = ({ server }: World, key: string): string => server.service(Editions).current(planOf(key)).code;

/** Several people have entered, and each has to find the way to his rounds. */
const inCompetition = (key: string): Theme => ({
  kind: planOf(key).kind,
  way: `box_competition btn_comp item_competition:${planOf(key).title}`,
  people: 3,
  // Signs up one after another, he first and then the rivals, and pays at once where the status
  // shows an order. Without an order number the payment is skipped, so the same steps serve every
  // competition in the list.
  async prepare(world, rivals) {
    const competitionCode = codeOf(world, key);
    for (const api of [world.me, ...rivals.map((rival) => rival.api)]) {
      await api.post('api/match/new_sign', { competitionCode });
      const { orderNo } = world.service(Tournaments).status(competitionCode, api.playerId);
      if (orderNo) await api.post('api/match/pay/gold', { orderNumber: orderNo });
    }
    // The wait is in milliseconds and stops ten seconds short of the first round, which leaves
    // time to walk the way to it.
    await world.pass(FIRST_ROUND_AFTER - 10_000);
  },
});

/** He and the others are members of a club of the house. */
const inClub = (hall: string, type: PlayableKind, roomId: number): Theme => ({
  kind: type,
  way: `${hall} btn_association btn_my club_${roomId} btn_left btn_agree btn_start`,
  // The room joined here has to be the one in club_ of the way, and both come from the same
  // roomId.
  async prepare({ me }, rivals) {
    for (const api of [me, ...rivals.map((rival) => rival.api)]) await api.post('api/chessroom/join', { type, roomId });
  },
});

/** In these he meets a rival. */
export const GAMES: readonly Theme[] = [
  { kind: cchess, way: 'btn_cchess btn_fast_fight' },
  { kind: cchess, way: 'btn_cchess btn_friends_fight btn_create_room btn_middle' },
  { kind: cchess, way: 'btn_cchess btn_rank_fight' },
  { kind: chess, way: 'btn_chess btn_fast_fight' },
  { kind: chess, way: 'btn_chess btn_friends_fight btn_create_room btn_middle' },
  { kind: chess, way: 'btn_chess btn_rank_fight' },
  { kind: go, way: 'btn_go btn_fast_fight btn_confirm btn_ten_minutes' },
  { kind: go, way: 'btn_go btn_friends_fight btn_create_room btn_create_room' },
  { kind: gobang, way: 'btn_gobang btn_fast_fight' },
  { kind: gobang, way: 'btn_gobang btn_friends_fight btn_create_room btn_create_room' },
  { kind: gobang, way: 'btn_gobang btn_rank_fight' },
  { kind: checkers, way: 'btn_checkers btn_fast_fight' },
  { kind: checkers, way: 'btn_checkers btn_create_fight btn_create_room btn_middle' },
  { kind: sudoku, way: `${SUDOKU} btn_fast_fight btn_random` },
  { kind: sudoku, way: `${SUDOKU} btn_friends_fight btn_create_room btn_create` },
  { kind: sudoku, way: `${SUDOKU} btn_gold_fight btn_primary box_seat0 btn_ready` },
  inClub('btn_cchess', cchess, 200_003),
  inClub('btn_chess', chess, 300_003),
  ...['gobang-double', 'checkers-small', 'chess-gold', 'chess-arena', 'sudoku-arena'].map(inCompetition),
];

/**
 * The calls test picks an entry by a part of its way and takes the first match, so order counts: a
 * new entry placed early can capture a lookup meant for a later one.
 */
export const THEMES: readonly Theme[] = [
  ...GAMES,
  { kind: go, way: 'btn_go btn_dieChallenge btn_go_solve' },
  { kind: sudoku, way: `${SUDOKU} btn_daily img_topic1` },
  { kind: sudoku, way: `${SUDOKU} btn_pass btn_pass0 btn_level1` },
  { kind: sudoku, way: `${SUDOKU} btn_simulation btn_rank31 btn_type1 btn_agree` },
  { kind: sudoku, way: `${SUDOKU} btn_forum btn_post_message` },
  {
    kind: gobang,
    way: 'btn_gobang btn_exam box_simulation box_level7 btn_right',
    prepare({ me, server }) {
      // The kind registered is the kind of this entry; the two have to change together.
      register(server, me.playerId, gobang);
      server.service(Codes).invite(me.playerId, 'MONI2026');
    },
  },
  { kind: cchess, way: 'btn_cchess btn_endgame_fight btn_pass0 btn_level1' },
  { kind: gobang, way: 'btn_gobang btn_endgame_fight btn_pass0 btn_level1' },
  { kind: checkers, way: 'btn_checkers btn_pass btn_pass0 btn_level1' },
  { kind: go, way: 'btn_go btn_endgame btn_pass0 btn_level1' },
  { kind: go, way: 'btn_go btn_eat btn_chapter1 btn_level1' },
  { kind: chess, way: 'btn_chess btn_everyday' },
  { kind: checkers, way: 'btn_checkers btn_everyday_fight item_question' },
  { kind: chess, way: 'btn_chess btn_ai_fight' },
  { kind: cchess, way: 'btn_cchess btn_watch_fight live_item' },
  {
    kind: go,
    way: 'btn_more btn_friends btn_chat',
    // He becomes a friend of each rival, but the rivals do not become friends of one another.
    prepare: ({ me, server }, rivals) => rivals.map(({ id }) => server.service(Friends).befriend(me.playerId, id)),
  },
  { kind: go, way: 'btn_teaching' },
  {
    kind: go,
    way: 'box_roulette btn_start',
    prepare({ me, server }) {
      // The entry is noted before the spin is granted, and both calls carry the same 'A'.
      server.service(Lottery).noteEntry(me.playerId, 'A');
      server.service(Lottery).grantSpin(me.playerId, SpinWay.competition, 'A');
    },
  },
  { kind: go, way: 'btn_sign' },
  {
    kind: go,
    way: 'btn_withdraw',
    prepare({ me, server }) {
      const wallets = server.service(Wallets);
      wallets.bind(me.playerId, { alipayUserid: '2088' });
      wallets.credit(me.playerId, 40);
      // The way names only the button itself and nothing that leads to its screen, so the screen
      // is opened here, once the account is bound and the money is there.
      uicenter.show('WalletHall', UILayer.sceneTop);
    },
  },
  { kind: go, way: 'btn_mall tab_diamond box_buy' },
  { kind: go, way: 'btn_market item_product btn_buy' },
  { kind: go, way: 'btn_market btn_history btn_pay', prepare: orderInGold },
];
