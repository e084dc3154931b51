import { native } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import { phoneOnly } from '#ui/phone-only.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { PlayerMgr } from './accounts.ts';

/** Renews the contact entries in `DUser`, and tells the player when there are none to be had. */
export async function loadContacts(screen: Owner): Promise<'loaded' | 'empty' | 'failed'> {
  const reply = await screen.own(LHttpAPI.getAboutPL());
  if (reply.ok && reply.data) {
    PlayerMgr.setAbout(reply.data);
    return 'loaded';
  }
  uicenter.createWaitBox('维护中');
  return reply.ok ? 'empty' : 'failed';
}

export function callService(): void {
  phoneOnly(() => native.callPhone(DUser.servicePhone));
}
