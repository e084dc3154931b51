import { DUser } from '#core/user.ts';
import { IDENTITY_REFUSED } from '#protocol/replies/certification.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import type { HttpFailure } from '../http/result.ts';
import { CSystemMessageMgr } from '../messages/system-tips.ts';

/** Says why a form with an identity number failed. A number that the registry refuses can be appealed. */
export function showIdentityRefusal({ msg, code }: HttpFailure): void {
  uicenter.createWaitBox(msg);
  if (code === IDENTITY_REFUSED)
    CSystemMessageMgr.showAuthFeedBackTip(() => uicenter.show('AuthFeedBack', UILayer.sceneTop));
}

export const DHallPlayerInfo = {
  /**
   * Opens the real-name form or its result, whichever the player's state calls for.
   * A competition asks before the form, and its `callBack` runs when the player comes back.
   */
  async reqHallPlayerInfo(competition?: { question: string; callBack: () => unknown }): Promise<void> {
    const reply = await uicenter.lockUntil(LHttpAPI.getHallPlayerInfo());
    if (!reply.ok) return reply.abandoned ? undefined : uicenter.createWaitBox('获取信息失败');
    const status = reply.data?.authStatus;
    // Passed since the record was read: the caller's button would otherwise go on doing nothing.
    if (status === AuthStatus.SUCCESS) DUser.isRealAuth = true;
    const urgent = { isUrgent: true, callBack: competition?.callBack };
    const openForm = () => uicenter.show('Auth', UILayer.sceneTop, { data: competition ? urgent : { source: 'hall' } });
    if (status === AuthStatus.VERIFY || status === AuthStatus.REJUCT)
      uicenter.show('AuthResult', UILayer.sceneTop, { data: urgent });
    else if (status !== AuthStatus.NONE) return;
    else if (competition) uicenter.createSelectorBox(competition.question, undefined, openForm);
    else openForm();
  },
};
