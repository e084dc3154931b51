/*
 * Opens the hall's room screens with sample data. The screens that offer times wait for joinRules
 * first, because the list is part of their data, while the two dialogs use fixed values.
 */
import { joinRules } from '#halls/rooms/samples.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/** `&friend=<player id>` in the address makes the choice of times a challenge. */
const friendId = new URLSearchParams(location.search).get('friend') ?? undefined;
/**
 * Spread into both room dialogs, so that they agree on the game's id and kind.
 */
const room = { gameId: 'sample', gameKind: GameKind.cchess };
const group = uiCreateGroup.cnchess;
/**
 * The lines of an invitation in order: who invites, the time for the game, the time for a step and
 * what loses on time.
 */
const rules = ['听雨(业3-1)邀请你对战', '局时:10分钟', '步时:1分钟(前三步30秒)', '步时、局时超时判负'];

export const samples: Samples = {
  CChessType: async () => uicenter.show('CChessType', UILayer.sceneTop, { data: await joinRules() }),
  CChessCreateRoom: async () => uicenter.show('CChessCreateRoom', UILayer.sceneTop, { data: await joinRules() }),
  CChessCreateRoomParamter: async () =>
    uicenter.show('CChessCreateRoomParamter', UILayer.sceneTop, { data: { resp: await joinRules(), friendId } }),
  CChessCreateRoomSuccess: () =>
    uicenter.show('CChessCreateRoomSuccess', UILayer.dialog, { data: { ...room, roomCode: '208816' }, group }),
  UICCConfimJoin: () =>
    uicenter.show('UICCConfimJoin', UILayer.dialog, { data: { ...room, rules, isInvite: false }, group }),
};
