/*
 * Opens four go screens with fixed data, so that each can be looked at without playing up to it.
 * Buttons that would answer an offer or a count get `nothing`.
 */
import { nothing, RESULT_WAYS } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { enterRoom } from '#play/model/room.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { GoColor } from '#rules/go/model.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  /** Against the phone's engine: open it on the phone page. */
  GoGame() {
    // The room comes first, because `GoGame` is shown without data and the rule is given to the
    // room alone.
    enterRoom(RoomType.AI, { rule: { boardsize: 9, komi: 7.5, color: GoColor.BLACK, handicap: 0, level: 3 } });
    uicenter.show('GoGame', UILayer.sceneTop, { group: uiCreateGroup.go });
  },
  GoResult: () =>
    uicenter.show('GoResult', UILayer.sceneTop, {
      data: { ...RESULT_WAYS, result: GameResult.WIN, showDesc: '黑胜3又3/4子' },
    }),
  GoCountingApply: () =>
    uicenter.show('GoCountingApply', UILayer.dialog, {
      data: { gameKind: GameKind.go, name: '听雨', answer: nothing },
    }),
  // The figures fit together: 188 and 173 make the 361 points of a 19-line board, and 188 less
  // 184.25 (half the board plus 3.75) leaves 3.75.
  GoConfirmCounting: () =>
    uicenter.show('GoConfirmCounting', UILayer.dialog, {
      data: {
        msg: { b: 188, w: 173, r: 'B+3.75' },
        names: { black: '青山', white: '听雨' },
        captureInfo: { black: 5, white: 3 },
        timed: true,
        answer: nothing,
      },
    }),
};
