/*
 * Opens the detail, fight and chat screens for the first friend in the player's list. When the
 * request fails or the list is empty, nothing opens.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const withFirstFriend = (screen: 'FriendsDetail' | 'FightView' | 'ChatMessage') => async () => {
  const reply = await LHttpAPI.getFriendList_API();
  const playerId = reply.ok && reply.data?.list?.[0]?.playerId;
  if (playerId) uicenter.show(screen, UILayer.sceneTop, { data: { playerId } });
};

export const samples: Samples = {
  FriendsDetail: withFirstFriend('FriendsDetail'),
  FightView: withFirstFriend('FightView'),
  ChatMessage: withFirstFriend('ChatMessage'),
};
