/*
 * Shows the prompts for friend and card invitations by looking up the sender's name first, and
 * acts on the server only after the player agrees. Club invitations are passed straight on to
 * their own module.
 */
import { nameInText } from '#core/text/text.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure, telling } from '#net/http/failure.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { uicenter } from '#ui/uicenter.ts';
import { showClubInvite } from './club-invite.ts';

/** The prompts behind friend, card-activity and club links. */
class FFriends {
  readonly showClubInvite = showClubInvite;

  async showAddFriend(playerId: string): Promise<void> {
    // An empty id sends no request. That case and a failed lookup both end without a word, whereas
    // showCardInvite reports its failed lookup.
    const player = playerId ? await LHttpAPI.getPlayerDetail_API(playerId) : undefined;
    if (!player?.ok) return;
    uicenter.showSystemTip({
      tip: `${nameInText(player.data.nickName)}\n请求添加您为好友，是否同意？`,
      okTxt: '添加',
      cancelTxt: '取消',
      okCall: async () => {
        if ((await telling(LHttpAPI.addFriendWithID(playerId))).ok) uicenter.createWaitBox('申请发送成功!');
      },
    });
  }

  async showCardInvite(playerId: string, activityId: string): Promise<void> {
    const inviter = await LHttpAPI.getPlayerDetail_API(playerId);
    if (!inviter.ok) return tellFailure(inviter);
    uicenter.showSystemTip({
      tip: `您的好友${nameInText(inviter.data.nickName)}\n邀请您参加比赛`,
      okTxt: '去参赛',
      cancelTxt: '取消',
      okCall: async () => {
        // A refused invitation stops here, so the player is led to the competitions only after it
        // has been registered.
        if (!(await telling(LHttpAPI.addInvite(activityId, playerId))).ok) return;
        uicenter.createWaitBox('受邀成功');
        uicenter.enterHall(EHallBtnType.COMPETITION);
      },
    });
  }
}

export const friends = new FFriends();
