/*
 * Opens checkers hall screens for a look at them. The fast match, the choice of times and the live
 * games ask the server first and open nothing if the request fails. The room dialogs use fixed
 * values, and the player card uses the current user's id.
 */
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const layer = UILayer.sceneTop;
const group = uiCreateGroup.checkers;
/** `&friend=<player id>` in the address makes the choice of times a challenge. */
const friendId = new URLSearchParams(location.search).get('friend') ?? undefined;
/**
 * Common to both room dialogs, which add a room code or the rules to it.
 */
const room = { gameId: 'sample', gameKind: GameKind.checkers };
const rules = ['听雨（9级棋士）邀请你对战', '局时：10分钟', '步时:1分钟(前三步30秒)', '步时、局时超时判负'];

export const samples: Samples = {
  async CheckersFastFight() {
    const reply = await LHttpAPI.reqJoinRule();
    if (reply.ok) uicenter.show('CheckersFastFight', layer, { data: reply.data });
  },
  async CheckersCreateRoom() {
    const reply = await LHttpAPI.reqJoinRule();
    // With `&friend=42` the data holds the string "42"; without it `friendId` is undefined.
    if (reply.ok) uicenter.show('CheckersCreateRoom', layer, { data: { resp: reply.data, friendId } });
  },
  async CheckersWatchFight() {
    const reply = await LHttpAPI.reqGameList(GameListType.all, GameKind.checkers, 10, 1);
    if (reply.ok) uicenter.show('CheckersWatchFight', layer, { data: reply.data });
  },
  CheckersCreateRoomSuccess: () =>
    uicenter.show('CheckersCreateRoomSuccess', UILayer.dialog, { data: { ...room, roomCode: '208816' }, group }),
  UICheckersConfirmJoin: () =>
    uicenter.show('UICheckersConfirmJoin', UILayer.dialog, { data: { ...room, rules, isInvite: false }, group }),
  // The id is read when the sample runs, so it belongs to whoever is the user by then.
  CheckersPersonalMessage: () => uicenter.show('CheckersPersonalMessage', layer, { data: { id: DUser.playerId } }),
};
