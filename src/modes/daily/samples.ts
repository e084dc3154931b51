/*
 * Opens the daily screens with sample content. The hall's day and the sample try are fetched from
 * the server, while the award and the result are made up on the spot. A failed request simply
 * opens nothing.
 */
import { nothing } from '#play/dialogs/sample-answers.ts';
import type { GameResult } from '#play/model/result.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DailyDay, DailyKind } from '#protocol/replies/daily.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DDaily, DDailyChampion, DDailyChampionSolution } from './requests.ts';
import { showPlay, showResult } from './ways.ts';

export async function withDay(kind: DailyKind, use: (day: DailyDay) => unknown) {
  const reply = await DDaily.reqDailyDay(kind);
  if (reply.ok) use(reply.data);
}

/** The champion's solution brings its puzzle along, so the sample spends none of the day's three tries. */
export async function showSampleTry(kind: DailyKind) {
  const champion = await DDailyChampion.reqDailyChampion(kind);
  if (!champion.ok || !champion.data) return;
  const reply = await DDailyChampionSolution.reqDailyChampionSolution(champion.data.id, kind);
  // Without `isOb` the puzzle opens as a try, not as an answer to watch.
  if (reply.ok) showPlay(kind, reply.data);
}

export function showSampleResult(kind: DailyKind, result: GameResult) {
  // Stands in for the play screen beneath, so the dialog's buttons have something harmless to
  // call.
  showResult(kind, { dailyGame: { close: nothing, rePlay: nothing }, result });
}

export const samples: Samples = {
  DailyWinner: () =>
    uicenter.show('DailyWinner', UILayer.sceneTop, {
      data: { type: GameKind.cchess, pic: '', num: 1000, content: '3月8日每日一题' },
    }),
};
