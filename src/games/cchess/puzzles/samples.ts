/*
 * Opens the puzzle screens with sample data. Some get fixed values, while the level and the daily
 * hall go through helpers that pass their data to a callback, which then opens the screen. The
 * layer is the same for the screens opened directly here.
 */
import { showSampleResult, showSampleTry, withDay } from '#modes/daily/samples.ts';
import { SAMPLE_CHAPTER, SAMPLE_PASS, withFirstLevel } from '#modes/levels/samples.ts';
import { GameResult } from '#play/model/result.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { group, kind, showMap } from './challenge.ts';

const layer = UILayer.sceneTop;
/**
 * One move for red: the rook on D6 goes up an open file to D9, so the picture shows the position
 * after it.
 */
const pgn = '[FEN "4k4/4a4/5a3/3R5/8p/p8/4n4/4C3B/4r4/3K5 w"] 1. D6-D9';
const names = { smallPointTitle: '长驱直入', levelNum: 1, levelName: '长驱直入', bigName: '初出茅庐' };

export const samples: Samples = {
  EndgameLevel: () => showMap(SAMPLE_CHAPTER),
  EndgameGame: () => withFirstLevel(kind, (data) => uicenter.show('EndgameGame', layer, { data, group })),
  UICChessEndgameOver: () => uicenter.show('UICChessEndgameOver', layer, { data: SAMPLE_PASS }),
  // The shared pass data lacks the names and record that this result needs. They are spread last,
  // so they win over fields of the same name.
  EndgameOver: () => uicenter.show('EndgameOver', layer, { data: { ...SAMPLE_PASS, ...names, pgn } }),
  EndgameBigRank: () => uicenter.show('EndgameBigRank', layer, { data: SAMPLE_CHAPTER }),
  // The level code is text, as in the level's own data.
  EndgameSmallRank: () =>
    uicenter.show('EndgameSmallRank', layer, { data: { bigPointCode: SAMPLE_CHAPTER, smallCode: '1' } }),
  CChessDailyHall: () => withDay(kind, (data) => uicenter.show('CChessDailyHall', layer, { data })),
  CChessDailyGame: () => showSampleTry(kind),
  CChessDailyOver: () => showSampleResult(kind, GameResult.WIN),
};
