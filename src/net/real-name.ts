import { AuthStatus } from '#protocol/replies/profile.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from './http/api.ts';

export const DHallPlayerInfo = {
  /** Opens the real-name form or its result, whichever the player's state calls for. Lifts the caller's busy lock. */
  async reqHallPlayerInfo(): Promise<void> {
    const reply = await LHttpAPI.getHallPlayerInfo();
    uicenter.lock(false);
    if (!reply.ok) return reply.abandoned ? undefined : uicenter.createWaitBox('获取信息失败');
    const status = reply.data?.authStatus;
    if (status === AuthStatus.NONE) uicenter.show('Auth', UILayer.sceneTop, { data: { source: 'hall' } });
    else if (status === AuthStatus.VERIFY || status === AuthStatus.REJUCT)
      uicenter.show('AuthResult', UILayer.sceneTop, { data: { isUrgent: true } });
  },
};
