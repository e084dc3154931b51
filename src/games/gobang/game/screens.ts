import type { IntervalData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIGoBangGame } from './game.tsx';
import { type HitCountData, UIGoBangHitCount } from './hit-count.tsx';
import { UIGoBangHalf, UIGoBangResult } from './result.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    GoBangGame: undefined;
    GoBangResult: ResultData;
    GoBangHitCount: HitCountData;
    UIGoBangHalf: IntervalData;
  }
}

registerScreens({
  GoBangGame: UIGoBangGame,
  GoBangResult: UIGoBangResult,
  GoBangHitCount: UIGoBangHitCount,
  UIGoBangHalf,
});
