/*
 * Opens the sudoku hall screens directly, with data fetched on the spot instead of through the
 * hall's buttons. The screens that need rules get them from one helper, which asks the server on
 * each call.
 */
import { DCache } from '#core/storage/cache.ts';
import { rulesOf } from '#halls/frame/match.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { seenKey } from '../guide/guide.tsx';

const kind = GameKind.sudoku;
const { sceneTop } = UILayer;

/**
 * A failed request gives an empty list. Rules with an ad other than 0 are left out, so the age
 * group need not be asked.
 */
async function rules(gt: GameGt) {
  const reply = await LHttpAPI.reqJoinRule();
  return rulesOf(kind, reply.ok ? reply.data : []).filter((rule) => rule.gt === gt && !rule.ad);
}

export const samples: Samples = {
  SudokuHall() {
    // At a first visit the guide would cover it.
    DCache.setNativeDataByString(seenKey(), 'true');
    uicenter.show('SudokuHall', sceneTop);
  },
  SudokuFastFight: async () => uicenter.show('SudokuFastFight', sceneTop, { data: await rules(GameGt.FAST) }),
  SudokuGoldFight: async () => uicenter.show('SudokuGoldFight', sceneTop, { data: await rules(GameGt.GOLD) }),
  SudokuCreateRoom: async () =>
    uicenter.show('SudokuCreateRoom', sceneTop, { data: { resp: await rules(GameGt.FRIEND) } }),
  async SudokuSeatHall() {
    const [rule] = await rules(GameGt.GOLD);
    // Without a coin rule there is no hall to show, and the sample does nothing.
    if (rule) CTableMgr.showSeatHall(rule);
  },
  async SudokuWaitTable() {
    const [rule] = await rules(GameGt.FAST);
    if (!rule) return;
    // The desk info and both joins must name the same rule and desk, here desk 3, and come before
    // the wait screen opens.
    CTableMgr.gameDeskInfo = { ruleId: rule.id, deskId: 3 };
    CTableMgr.joinRoom(kind, rule.id);
    CTableMgr.joinTable(kind, rule.id, 3);
    uicenter.show('SudokuWaitTable', sceneTop, { group: GAME_GROUPS[kind] });
  },
};
