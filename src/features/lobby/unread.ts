import { stageBus, UI_EVENT } from '#core/events.ts';
import { DCache } from '#core/storage/cache.ts';
import { FUtils } from '#core/util/utils.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { DPromotionStatus } from '#net/activities/promotion.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { HttpResult } from '#net/http/result.ts';
import { SEEN_PARTNER_STATUS } from '#net/session/accounts.ts';
import { follow } from '#net/socket/told-once.ts';
import { UIMessageType } from '#protocol/message-kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { PromotionStatus } from '#protocol/replies/lobby.ts';
import { uicenter } from '#ui/uicenter.ts';

const ALREADY_A_PARTNER = 990;

/** What waits for the player behind the more menu. A failed request leaves its count as it was. */
export class Unread {
  @observable messages = 0;
  @observable friends = 0;
  @observable activities = 0;
  @observable partnerChanged = false;
  partner: PromotionStatus | undefined;
  private askFriends = async () => {};

  constructor(private readonly owner: Owner) {}

  /** Activities have a count of their own and never add to this. */
  get total(): number {
    return this.messages + this.friends + Number(this.partnerChanged);
  }

  /** For each opening of the lobby. */
  reset(): void {
    this.messages = this.friends = this.activities = 0;
    this.partnerChanged = false;
    this.partner = undefined;
    this.askFriends = follow(
      this.owner,
      [GameOp.PRIVATE_MSG],
      () => LHttpAPI.getFriendsMsgCount(),
      (reply) => {
        if (reply.ok) this.friends = reply.data.count;
      },
    );
    this.owner.listen(stageBus, UI_EVENT.FRIEND_MSG_READ, this.askFriends);
  }

  refreshTotal(): void {
    void this.askMessages();
    void this.askFriends();
    void this.askPartner();
  }

  async askActivities(): Promise<void> {
    const reply = await this.owner.own(LHttpAPI.getActivityMsgCount());
    if (reply.ok) this.activities = reply.data;
  }

  acknowledgePartner({ status }: PromotionStatus): void {
    DCache.setNativeDataByString(SEEN_PARTNER_STATUS, String(status));
    this.partnerChanged = false;
  }

  private async askMessages(): Promise<void> {
    const reply = await this.owner.own(LHttpAPI.getUnReadMessage(String(UIMessageType.HALL), FUtils.getPhoneType()));
    if (reply.ok) this.messages = reply.data.number;
  }

  /** Whoever has never applied has no status. */
  async readPartner(): Promise<HttpResult> {
    const reply = await uicenter.lockWhile(this.owner, DPromotionStatus.getChessAuthRank());
    const partner = reply.ok ? reply.data : reply.code === ALREADY_A_PARTNER && { status: 1 };
    if (partner && partner.status !== undefined) this.partner = partner;
    return reply;
  }

  private async askPartner(): Promise<void> {
    await this.readPartner();
    const { partner } = this;
    if (!partner) return;
    DCache.getNativeDataByString((seen) => {
      if (seen) this.partnerChanged = Number(seen) !== partner.status;
    }, SEEN_PARTNER_STATUS);
  }
}
