import { RESULT_WAYS } from '#play/dialogs/sample-answers.ts';
import { GameResult } from '#play/model/result.ts';
import { GobangColor } from '#rules/gobang/model.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { computerGame } from '../hall/choices.ts';
import { LEVELS } from './local.ts';

const pgn = '(;SZ[15];B[hh];W[ih];B[gf];W[ff];B[ii];W[jj];B[jh];W[hj];B[gj];W[gi])';

export const samples: Samples = {
  GoBangGame: () => computerGame.play({ level: LEVELS.middle, color: GobangColor.BLACK, pgn }),
  GoBangResult: () =>
    uicenter.show('GoBangResult', UILayer.sceneTop, {
      data: { ...RESULT_WAYS, result: GameResult.DRAW, sc: 0, dgameEnd: { rr: '双方议和，平局' } },
    }),
  GoBangHitCount: () => uicenter.show('GoBangHitCount', UILayer.dialog, { data: {} }),
  UIGoBangHalf: () =>
    uicenter.show('UIGoBangHalf', UILayer.sceneTop, {
      data: { title: '枰澜杯 第1轮', result: GameResult.WIN, showDesc: '黑胜', cdt: 30, isInVain: () => true },
    }),
};
