import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { MatchRefusal } from '#protocol/competitions.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface DifficultyChoice {
  /** JSON text of the levels. */
  list: string;
  /** Takes the chosen level's `count`. The screen stays until the caller closes it. */
  callback: (count: number) => unknown;
}

export const DMatchDiffculty = {
  getIsNeedDifficulty: (code: string) => telling(LHttpAPI.getIsNeedDifficulty(code)),
  selectDifficulty: (code: string, count: number) => telling(LHttpAPI.selectDifficulty(code, count)),
};

/** Enters a puzzle competition, after the choice of a level if the server's answer asks for one. */
export function enterWithDifficulty(
  code: string,
  need: ReplyOf<'getIsNeedDifficulty'>,
  enter: (afterChoice: boolean) => unknown,
  list = need?.difficultyRule ?? '',
): void {
  async function callback(count: number): Promise<void> {
    const reply = await DMatchDiffculty.selectDifficulty(code, count);
    if (reply.ok || reply.code === MatchRefusal.choiceClosed) uicenter.removeUI('CompetitionSelectDifficulty');
    if (reply.ok) enter(true);
  }
  if (need?.difficulty === 0 || need?.state === 0) enter(false);
  else if (need?.state === 1)
    uicenter.show('CompetitionSelectDifficulty', UILayer.sceneTop, { data: { list, callback } });
}
