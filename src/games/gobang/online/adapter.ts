/*
 * Describes online gobang to the shared online-play code as one data object: screen names, move
 * sound, rule lines and a set of behaviour flags. CGoBang hands it to its base class, and the
 * competition opening takes its dialog's screen group from here. `roomRules` is the only code that
 * runs later, building its lines anew from the game record it is given.
 */
import { Sounds } from '#core/sound/sounds.ts';
import { getTimeDes } from '#play/model/game.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { getSecondsDes } from '#play/stones/online.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GobangRule, gobangRuleOf } from '#rules/gobang/model.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { gobangNotation } from '../line.ts';

export const RULE_NAMES: Record<GobangRule, string> = {
  [GobangRule.public]: '大众规则(无禁手)',
  [GobangRule.competition]: '中国五子棋竞赛规程',
};

export const gobangAdapter: GameAdapter = {
  kind: GameKind.gobang,
  notation: gobangNotation,
  screens: {
    group: uiCreateGroup.gobang,
    game: 'GoBangGame',
    result: 'GoBangResult',
    roomCreated: 'GoCreateRoomSuccess',
    confirmJoin: 'GoBangConfimJoin',
    drawOffer: 'ChessSummationApply',
    interval: 'UIGoBangHalf',
  },
  moveSound: Sounds.piece.go_move,
  // The second line appears only when `tms` is set. With zero or no `tms` the list has two
  // entries, the main time and the rule name.
  roomRules: (game) => [
    `局时：${getTimeDes(game.tm)}`,
    ...(game.tms ? [`读秒：${getSecondsDes(game)}`] : []),
    RULE_NAMES[gobangRuleOf(game.gr)],
  ],
  afterRefusedRematch: 'reviewAsWatcher',
  secondGameDisplaces: false,
  relays: 'records',
  refetchesOutOfStep: false,
  closesGoneRoom: false,
  leavesRefusedMatch: false,
  unnamedColor: ServerColor.White,
  showsMoveMessage: false,
  masksRefereeWait: true,
  rewardsAgreedDraw: true,
  countsLateWatchers: true,
  keepsCreatedRooms: false,
  creatorAnswers: true,
  followsPartner: false,
};
