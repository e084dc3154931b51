/*
 * Maps gobang puzzle screens to functions that open them with sample data. The halls and the level
 * get theirs from helpers that hand the data to a callback, which then shows the screen. The
 * end-of-level screen takes the ready-made SAMPLE_PASS, and the daily game and its lost result are
 * left to the shared daily helpers.
 */
import { showSampleResult, showSampleTry, withDay } from '#modes/daily/samples.ts';
import { SAMPLE_PASS, withChapters, withFirstLevel } from '#modes/levels/samples.ts';
import { GameResult } from '#play/model/result.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.gobang;
const layer = UILayer.sceneTop;

export const samples: Samples = {
  GoBangEndgameHall: () => withChapters(kind, (data) => uicenter.show('GoBangEndgameHall', layer, { data })),
  GoBangEndGame: () => withFirstLevel(kind, (data) => uicenter.show('GoBangEndGame', layer, { data })),
  GoBangEndgameOver: () => uicenter.show('GoBangEndgameOver', layer, { data: SAMPLE_PASS }),
  GoBangDailyHall: () => withDay(kind, (data) => uicenter.show('GoBangDailyHall', layer, { data })),
  GoBangDailyGame: () => showSampleTry(kind),
  GoBangDailyOver: () => showSampleResult(kind, GameResult.LOSS),
};
