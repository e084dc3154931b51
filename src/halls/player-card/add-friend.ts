/*
 * Sends a friend request after checking that the other player accepts them and that this player
 * confirms.
 */
import { nameInText } from '#core/text/text.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Asks first, and tells the player how it went. */
export async function addFriend(playerId: string): Promise<void> {
  if (!playerId) return;
  const reply = await LHttpAPI.getPlayerInfo(playerId);
  if (!reply.ok) {
    // An abandoned request stays silent; other failures are told.
    if (!reply.abandoned) uicenter.createWaitBox('获取用户信息失败');
  } else if (reply.data.allowFriend === 1) {
    // The request is sent from the confirm callback, so `addFriend` resolves before the player has
    // answered.
    uicenter.createSelectorBox(`是否申请添加${nameInText(reply.data.nickName)}为好友?`, undefined, () =>
      sendRequest(playerId),
    );
  } else {
    uicenter.createWaitBox('由于对方设置原因，不允许他人加好友。');
  }
}

async function sendRequest(playerId: string): Promise<void> {
  const reply = await LHttpAPI.addFriendWithID(playerId);
  // The server's own message is preferred, and the `||` falls back to the general one when it is
  // missing or empty.
  if (reply.ok) uicenter.createWaitBox('申请发送成功！');
  else if (!reply.abandoned) uicenter.createWaitBox(reply.reply?.msg || '好友申请失败！');
}
