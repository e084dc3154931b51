import type { Owner } from '#engine/owner.ts';
import { DNewYearActive } from '#net/activities/new-year.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { Interruptions } from './interruptions.ts';

/** Learns whether the new-year rankings are on, and hands over a red packet that waits. */
export async function checkNewYear(owner: Owner, interruptions: Interruptions): Promise<void> {
  const reply = await owner.own(DNewYearActive.reqInfo());
  DNewYearActive.showRankUI = reply.ok && reply.data.showRank;
  if (!reply.ok || !reply.data.hasPrize) return;
  interruptions.whenFree(() => uicenter.show('UINewYearRedPacketDlg', UILayer.dialog));
}
