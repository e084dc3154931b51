/*
 * Opens go's screens with sample data, each under the name of the screen it shows. Two samples ask
 * the server for their lists and show nothing if the request fails. The others open at once, with
 * data made here or taken from the current user.
 */
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { roomRules } from '../online/room-rules.ts';

/**
 * The invitation comes first, followed by the lines that `roomRules` makes of the settings.
 */
const rules = ['听雨(3K)邀请你对战', ...roomRules({ bs: 19, tm: 600, tms: 3, byo: 30, c: 0, ha: 2, km: 2 })];

export const samples: Samples = {
  async GoFastFight() {
    const reply = await LHttpAPI.reqJoinRule();
    if (reply.ok) uicenter.show('GoFastFight', UILayer.sceneTop, { data: reply.data });
  },
  async GOWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, GameKind.go, 10, 1);
    if (reply.ok) uicenter.show('GOWatchFight', UILayer.sceneTop, { data: reply.data });
  },
  UIConfimJoin: () =>
    uicenter.show('UIConfimJoin', UILayer.dialog, {
      data: { gameId: 'sample', gameKind: GameKind.go, rules, isInvite: false },
    }),
  PersonalMessage: () => uicenter.show('PersonalMessage', UILayer.sceneTop, { data: { id: DUser.playerId } }),
  // The picked dan goes into a message box here, since no form is waiting for it.
  GOSelectLevel: () => uicenter.show('GOSelectLevel', UILayer.sceneTop, { data: (dan) => uicenter.createWaitBox(dan) }),
};
