/*
 * Opens the game, result and interval screens with sample data. The result and the interval get
 * theirs directly, while the game takes its own from the room entered beforehand.
 */
import { RESULT_WAYS } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { enterRoom } from '#play/model/room.ts';
import { RoomType } from '#protocol/kinds.ts';
import { CheckersAILevel, CK_COLOR } from '#rules/checkers/model.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  CheckersGame() {
    // Must come before the screen, which is opened without data. After one move by each side it is
    // White's turn, the player's own colour.
    enterRoom(RoomType.AI, {
      rule: { level: CheckersAILevel.Level_Middle, color: CK_COLOR.WHITE, pgn: '1. 32-28 17-21' },
    });
    uicenter.show('CheckersGame', UILayer.sceneTop, { group: uiCreateGroup.checkers });
  },
  CheckersResult: () =>
    uicenter.show('CheckersResult', UILayer.sceneTop, {
      data: { ...RESULT_WAYS, result: GameResult.DRAW, sc: 0, dgameEnd: { rr: '双方议和，平局' } },
    }),
  UICheckersHalf: () =>
    uicenter.show('UICheckersHalf', UILayer.sceneTop, {
      data: { title: '枰澜杯 第1轮', result: GameResult.WIN, showDesc: '白胜', cdt: 30, isInVain: () => true },
    }),
};
