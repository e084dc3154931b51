/*
 * Handles the partner's messages by their `matchType`: the facts of a match are stored in `CVeKu`,
 * the other two kinds act on them. The facts have to come first, since `again` picks the group to
 * clear by the stored `typesCard`.
 */
import { Dispatcher, VEKU_EVENT } from '#core/events.ts';
import { asRecord, parseShellRecord } from '#core/native/shell-json.ts';
import { asText } from '#core/util/objects.ts';
import { CVeKu } from '#net/session/partner.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

enum MatchType {
  facts = 1,
  again = 2,
  exit = 3,
}

const LOSS = -1;

export function onVekuMessage(text: string): void {
  // Unreadable text gives an empty record, whose `matchType` becomes NaN and fits no case, so the
  // message is ignored.
  const info = asRecord(parseShellRecord(text)?.matchInfo) ?? {};
  switch (Number(info.matchType)) {
    case MatchType.facts:
      CVeKu.matchId = idOf(info.matchId);
      CVeKu.versionCode = idOf(info.versionCode);
      CVeKu.quickBattle = Number(info.quickBattle);
      CVeKu.typesCard = Number(info.typesCard);
      break;
    case MatchType.again:
      // Cleared before the event goes out, so that screens opened in answer to it are not swept
      // away.
      if (CVeKu.typesCard === GameKind.cchess) uicenter.clearGroup(uiCreateGroup.cnchess);
      if (CVeKu.typesCard === GameKind.checkers) uicenter.clearGroup(uiCreateGroup.checkers);
      Dispatcher.dispatch(VEKU_EVENT.GAME_AGAIN);
      break;
    case MatchType.exit:
      Dispatcher.dispatch(VEKU_EVENT.VEKU_EXIT);
      CVeKu.reportVeKuData(LOSS);
      break;
  }
}

/** Ids go back to the partner in the form they came in. */
function idOf(value: unknown): string | number {
  // Turning every id into a number would make 7 of the text `007`.
  return typeof value === 'number' ? value : asText(value);
}
