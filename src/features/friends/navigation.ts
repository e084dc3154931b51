import { EBannedType, isBanned } from '#ui/ban.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export interface FriendData {
  playerId: string;
  /** The chat calls it when the player goes back, the detail screen after a deletion. */
  backFun?: () => unknown;
}

/** For the screens on which the player may gain a friend. */
export type AddingData = { onAdded: () => unknown } | undefined;

/** False when a ban keeps the player out. */
export function openChat(data: FriendData): boolean {
  if (isBanned(EBannedType.comment)) return false;
  uicenter.show('ChatMessage', UILayer.sceneTop, { data });
  return true;
}
