/*
 * Replaces the running banner with the new announcement, or just takes it down when there is
 * nothing to show.
 */
import { asRecord } from '#core/native/shell-json.ts';
import { asText } from '#core/util/objects.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import type { GameNotice } from '#net/socket/events.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const LASTING_NOTICE = 1;

/** A competition's announcement, as a banner over the game. Coming maintenance takes its place. */
export function showGameNotice({ show, data }: GameNotice): void {
  // Removed before the early return, so that a notice with show unset clears the old banner.
  uicenter.removeUI('UIMarquee');
  if (!show || CNoticMgr.getIsComingStopServer()) return;
  const { content, noticeType } = asRecord(data) ?? {};
  uicenter.show('UIMarquee', UILayer.dialog, {
    data: { content: [asText(content)], scrollCnt: noticeType === LASTING_NOTICE ? 999 : 3 },
    tween: false,
  });
}
