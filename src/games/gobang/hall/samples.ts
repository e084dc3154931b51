import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { GobangRule } from '#rules/gobang/model.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { gobangAdapter } from '../online/adapter.ts';

const gameKind = GameKind.gobang;
const terms = gobangAdapter.roomRules({ tm: 300, tms: 3, byo: 60, gr: GobangRule.competition });
const invitation = { gameId: 'sample', gameKind, rules: ['听雨(三级)邀请你对战', ...terms], isInvite: false };

export const samples: Samples = {
  GoBangConfimJoin: () => uicenter.show('GoBangConfimJoin', UILayer.dialog, { data: invitation }),
  GoBangPersonalMessage: () =>
    uicenter.show('GoBangPersonalMessage', UILayer.sceneTop, { data: { id: DUser.playerId } }),
  async GoBangFastFight() {
    const reply = await LHttpAPI.reqJoinRule();
    if (reply.ok) uicenter.show('GoBangFastFight', UILayer.sceneTop, { data: reply.data });
  },
  async GoBangWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, gameKind, 10, 1);
    if (reply.ok) uicenter.show('GoBangWatchFight', UILayer.sceneTop, { data: reply.data });
  },
};
