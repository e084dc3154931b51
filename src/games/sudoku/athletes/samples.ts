/*
 * Opens three of the athlete screens with one invented athlete. He holds rank 2 and has been
 * refused rank 4, so the result screen shows its rank change row and the check screen its reason
 * and retry button.
 */
import { GameKind } from '#protocol/kinds.ts';
import { AuditStatus } from '#protocol/sudoku-exams.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;
const athlete = { name: '林青山', level: 2, number: 'PL100128', type: GameKind.sudoku };
/**
 * The level comes after the spread and so replaces rank 2 with the rank applied for.
 */
const sportsmanApply = { ...athlete, level: 4, state: AuditStatus.refused, content: '证书照片不清晰' };

export const samples: Samples = {
  AthleteAuthResult: () =>
    uicenter.show('AthleteAuthResult', sceneTop, { data: { ...athlete, attestation: 1, sportsmanApply } }),
  AthleteAuthCheck: () => uicenter.show('AthleteAuthCheck', sceneTop, { data: sportsmanApply }),
  AthleteAuthEdit: () => uicenter.show('AthleteAuthEdit', sceneTop, { data: athlete }),
};
