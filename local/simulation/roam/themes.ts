import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { Editions } from '#server/competitions/editions.ts';
import { planOf } from '#server/competitions/plans.ts';
import { register } from '#server/exams/testing/keys.ts';
import { Wallets } from '#server/wallet/wallets.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { World } from '../world.ts';

/** What a round is about: where he goes from the lobby, and what he prefers to tap there. */
export interface Theme {
  kind: PlayableKind;
  /** Controls in the order in which they appear: their names, or "name:text" for the one that says so. */
  way: string;
  /** What he has done on other days. */
  prepare?(world: World): unknown;
}

const CLUB = 200_003;

export const competitionCode = ({ server }: World, key = 'gobang-double'): string =>
  server.service(Editions).current(planOf(key)).code;

const inCompetition = (key: string): Theme => ({
  kind: GameKind.gobang,
  way: `box_competition item_competition:${planOf(key).title} btn_bottom`,
  prepare: (world) => world.me.post('api/match/new_sign', { competitionCode: competitionCode(world, key) }),
});

const BOARD_GAMES = [
  ['btn_cchess', GameKind.cchess],
  ['btn_chess', GameKind.chess],
  ['btn_go', GameKind.go],
  ['btn_gobang', GameKind.gobang],
  ['btn_checkers', GameKind.checkers],
] as const;

export const THEMES: readonly Theme[] = [
  ...BOARD_GAMES.flatMap(([hall, kind]): Theme[] => [
    { kind, way: `${hall} btn_fast_fight btn_ten_minutes btn_fight_again` },
    { kind, way: `${hall} btn_friends_fight btn_create_room btn_five btn_sure` },
    { kind, way: `${hall} btn_rank_fight btn_fight_again` },
  ]),
  { kind: GameKind.sudoku, way: 'btn_sudoku btn_skip btn_save btn_fast_fight btn_random btn_fight_again' },
  { kind: GameKind.sudoku, way: 'btn_sudoku btn_skip btn_save btn_gold_fight btn_primary btn_ready btn_fight_again' },
  {
    kind: GameKind.cchess,
    way: `btn_cchess btn_association btn_my club_${CLUB} btn_left btn_agree btn_start btn_fight_again`,
    prepare: ({ me }) => me.post('api/chessroom/join', { type: GameKind.cchess, roomId: CLUB }),
  },
  ...['gobang-double', 'chess-arena'].map(inCompetition),
  { kind: GameKind.sudoku, way: 'btn_sudoku btn_skip btn_save btn_simulation btn_rank31 btn_type1 btn_agree' },
  {
    kind: GameKind.gobang,
    way: 'btn_gobang btn_exam box_simulation box_level7 btn_right btn_option btn_theory',
    prepare: ({ me, server }) => register(server, me.playerId, GameKind.gobang),
  },
  { kind: GameKind.cchess, way: 'btn_cchess btn_endgame_fight btn_pass0 btn_level1' },
  { kind: GameKind.go, way: 'btn_go btn_eat btn_chapter1 btn_level1 btn_next btn_more btn_back' },
  { kind: GameKind.chess, way: 'btn_chess btn_everyday btn_replay btn_sure' },
  {
    kind: GameKind.go,
    way: 'btn_withdraw btn_confirm btn_record',
    prepare({ me, server }) {
      const wallets = server.service(Wallets);
      wallets.bind(me.playerId, { alipayUserid: '2088' });
      wallets.credit(me.playerId, 40);
      uicenter.show('WalletHall', UILayer.sceneTop);
    },
  },
  { kind: GameKind.go, way: 'btn_mall tab_diamond box_money btn_buy btn_confirm' },
  { kind: GameKind.go, way: 'btn_market item_product btn_buy btn_confirm btn_submit' },
];
