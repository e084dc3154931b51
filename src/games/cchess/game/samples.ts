/*
 * Opens the game's screens with ready-made data, one function for each screen name, so that a
 * screen can be looked at without playing up to it. The result, the draw offer and the notice get
 * their data in the call. The game screen takes none, so its entry sets up a room beforehand.
 */
import { nothing, RESULT_WAYS } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { enterRoom } from '#play/model/room.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { CCColor, CChessLevel } from '#rules/cchess/model.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  CChessGame() {
    // Must come before the screen is shown. The record holds one move for each side, so the turn
    // is back with red, the colour given to the player here.
    enterRoom(RoomType.AI, { rule: { level: CChessLevel.Level_Super, color: CCColor.RED, pgn: '1. H2-E2 H9-G7' } });
    uicenter.show('CChessGame', UILayer.sceneTop, { group: uiCreateGroup.cnchess });
  },
  CChessResult: () =>
    uicenter.show('CChessResult', UILayer.sceneTop, {
      data: { ...RESULT_WAYS, result: GameResult.WIN, sc: 12, dgameEnd: { rr: '红胜' } },
    }),
  CChessSummationApply: () =>
    uicenter.show('CChessSummationApply', UILayer.dialog, {
      data: { gameKind: GameKind.cchess, name: '听雨', answer: nothing },
    }),
  CChessNotify: () =>
    uicenter.show('CChessNotify', UILayer.sceneTop, {
      data: { title: '您的申诉已提交', content: '裁判将于对局结束后进行仲裁', onlyOneBtn: true },
    }),
};
