/*
 * Each entry opens one of the book screens with fixed sample data, under the name by which the
 * screen is registered. The editors have no entry here.
 */
import { nothing } from '#play/dialogs/sample-answers.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  UIChessBoardRecord: () => uicenter.show('UIChessBoardRecord', UILayer.sceneTop, { data: GameKind.cchess }),
  // A null id makes this a new book. As no callbacks are given, a successful save goes on to the
  // editor.
  UIChessBoardSave: () =>
    uicenter.show('UIChessBoardSave', UILayer.sceneTop, {
      data: { type: GameKind.cchess, id: null, title: '单车巧胜', chessBook: '[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]' },
    }),
  UIChessIssue: () => uicenter.show('UIChessIssue', UILayer.sceneTop, { data: { type: GameKind.chess } }),
  UIChessIssuePot: () => uicenter.show('UIChessIssuePot', UILayer.dialog, { data: { okCall: nothing } }),
  UIChessIssueRecord: () => uicenter.show('UIChessIssueRecord', UILayer.sceneTop, { data: GameKind.chess }),
  // No ids, so the picker opens with nothing marked.
  UIChessMyBoard: () =>
    uicenter.show('UIChessMyBoard', UILayer.sceneTop, { data: { type: GameKind.chess, selectIdAll: [] } }),
};
