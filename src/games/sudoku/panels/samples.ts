/*
 * Sample openers that put three sudoku panels on the top scene layer, with data fit to show them
 * on their own.
 */
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { ADULT } from '#protocol/replies/sudoku-hall.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;

export const samples: Samples = {
  async SudokuWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, GameKind.sudoku, 10, 1);
    // A failed request still opens the panel, with an empty list in place of the games.
    uicenter.show('SudokuWatchFight', sceneTop, { data: reply.ok ? reply.data : [] });
  },
  UISudokuRank: () => uicenter.show('UISudokuRank', sceneTop, { data: { type: GameKind.sudoku, state: ADULT } }),
  SudokuPersonalMessage: () => uicenter.show('SudokuPersonalMessage', sceneTop, { data: { id: DUser.playerId } }),
};
