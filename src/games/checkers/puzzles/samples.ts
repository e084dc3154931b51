/*
 * Opens each checkers puzzle screen with sample data, one function per screen name. The hall and
 * level entries pass a callback to a helper, which hands over the data to show. The endgame result
 * uses a fixed sample, and the last two daily entries leave the showing itself to helpers.
 */
import { showSampleResult, showSampleTry, withDay } from '#modes/daily/samples.ts';
import { SAMPLE_PASS, withChapters, withFirstLevel } from '#modes/levels/samples.ts';
import { GameResult } from '#play/model/result.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.checkers;
const layer = UILayer.sceneTop;

export const samples: Samples = {
  CheckersEndgameHall: () => withChapters(kind, (data) => uicenter.show('CheckersEndgameHall', layer, { data })),
  CheckersEndGame: () => withFirstLevel(kind, (data) => uicenter.show('CheckersEndGame', layer, { data })),
  CheckersEndgameOver: () => uicenter.show('CheckersEndgameOver', layer, { data: SAMPLE_PASS }),
  CheckersDailyHall: () => withDay(kind, (data) => uicenter.show('CheckersDailyHall', layer, { data })),
  CheckersDailyGame: () => showSampleTry(kind),
  CheckersDailyOver: () => showSampleResult(kind, GameResult.LOSS),
};
