/*
 * Opens the competition screens: a series by its code, or one competition by its rule. For the
 * latter, askRule fetches the rule on behalf of an owner, and the data of a good answer is what
 * openCompetition takes.
 */
import type { Owner } from '#engine/owner.ts';
import { telling } from '#net/http/failure.ts';
import { DMatchRule } from '#play/model/rules.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

// Where the banners and the floating adverts lead.

export function openSeries(code: string, { title, templateUrl }: { title?: string; templateUrl?: string }): void {
  // The screen reads the template's address under the short key `tu`.
  uicenter.show('CompetitionFamily', UILayer.sceneTop, { data: { title, code, tu: templateUrl } });
}

export function askRule(code: string, owner: Owner) {
  return owner.own(telling(DMatchRule.req(code)));
}

export function openCompetition(rule: ReplyOf<'getCompetitionRule'>): void {
  uicenter.show('CompetitionDetail', UILayer.sceneTop, { data: rule });
}
