/*
 * Maps the names of chess puzzle screens to functions that open them with sample data. The hall
 * and endgame entries pass a callback to a helper, which supplies the data to show.
 */
import { showSampleResult, showSampleTry, withDay } from '#modes/daily/samples.ts';
import { SAMPLE_PASS, withChapters, withFirstLevel } from '#modes/levels/samples.ts';
import { GameResult } from '#play/model/result.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.chess;
const layer = UILayer.sceneTop;

export const samples: Samples = {
  ChessEndgameHall: () => withChapters(kind, (data) => uicenter.show('ChessEndgameHall', layer, { data })),
  UIChessEndgameGame: () => withFirstLevel(kind, (data) => uicenter.show('UIChessEndgameGame', layer, { data })),
  // The two fields after the spread win over those of `SAMPLE_PASS`, so a passed level is shown as
  // a lost one.
  UIChessEndgameOver: () =>
    uicenter.show('UIChessEndgameOver', layer, { data: { ...SAMPLE_PASS, isWin: false, nextLevel: 0 } }),
  ChessDailyHall: () => withDay(kind, (data) => uicenter.show('ChessDailyHall', layer, { data })),
  ChessDailyGame: () => showSampleTry(kind),
  ChessDailyOver: () => showSampleResult(kind, GameResult.LOSS),
};
