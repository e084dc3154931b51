import {
  Handshake,
  IdCard,
  Info,
  type LucideIcon,
  Mail,
  MessageSquareText,
  PartyPopper,
  QrCode,
  ReceiptText,
  Settings,
  ShoppingBag,
  Store,
  Ticket,
  Users,
  Wallet,
} from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import type { TapEvent } from '#net/analytics/analytics-events.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import { DHallPlayerInfo } from '#net/session/real-name.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import type { PlainScreen } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { lobbyOffers } from './editions.ts';
import css from './lobby.module.css';
import type { Unread } from './unread.ts';

/** As `opens`, for an entry whose taps are counted. */
export function countsAndOpens(screen: PlainScreen, event: TapEvent): () => void {
  return () => {
    calculate.sendEvent(event);
    uicenter.show(screen, UILayer.sceneTop);
  };
}

function openCoupons(): void {
  calculate.sendEvent('home_more_card');
  uicenter.show('UIDiscount', UILayer.sceneTop, { data: { sceneId: 0 } });
}

function openRealName(): void {
  if (DUser.isRealAuth) {
    uicenter.show('AuthResult', UILayer.sceneTop);
    return;
  }
  void DHallPlayerInfo.reqHallPlayerInfo();
}

/** The application may have been reviewed while the menu is open. */
async function openPartner(unread: Unread): Promise<void> {
  const reply = await unread.readPartner();
  const { partner } = unread;
  if (!partner) {
    if (!reply.ok && isMissing(reply)) tellFailure(reply);
    else uicenter.show('UIPromotion', UILayer.sceneTop);
    return;
  }
  if (partner.status === 1) uicenter.show('UIPromotionHall', UILayer.sceneTop);
  else uicenter.show('UIPromotionResult', UILayer.sceneTop, { data: partner });
  unread.acknowledgePartner(partner);
}

export function MoreMenu({ unread, onClose }: { unread: Unread; onClose: () => void }) {
  const entry = (name: string, icon: LucideIcon, label: string, onTap: () => void, badge?: number | boolean) => (
    <IconButton name={name} icon={icon} label={label} captioned size={52} badge={badge} onTap={onTap} />
  );
  const reads = (count: 'messages' | 'friends' | 'activities', open: () => void) => () => {
    unread[count] = 0;
    open();
  };
  return (
    <Sheet title="更多" onClose={onClose}>
      <div class={css.menu} data-name="view_more">
        {entry(
          'btn_friends',
          Users,
          '好友',
          reads('friends', countsAndOpens('Friends', 'home_more_friend')),
          unread.friends,
        )}
        {entry(
          'btn_message',
          Mail,
          '消息',
          reads('messages', countsAndOpens('Message', 'home_more_info')),
          unread.messages,
        )}
        {entry(
          'btn_activity',
          PartyPopper,
          '活动',
          reads('activities', countsAndOpens('Activity', 'home_activity')),
          unread.activities,
        )}
        {entry('btn_invite', QrCode, '邀请', opens('MyQRCode'))}
        {entry('btn_mall', Store, '商城', countsAndOpens('Mall', 'home_mall'))}
        {entry('btn_exchange_mall', ShoppingBag, '兑换商城', countsAndOpens('Ambitus', 'home_market'))}
        {entry('btn_wallet', Wallet, '钱包', countsAndOpens('WalletHall', 'home_more_wallet'))}
        {lobbyOffers().bills && entry('btn_bill', ReceiptText, '账单', countsAndOpens('MallSign', 'home_more_bill'))}
        {entry('btn_discount', Ticket, '卡券', openCoupons)}
        {entry('btn_promotion', Handshake, '合伙人', () => openPartner(unread), unread.partnerChanged)}
        {entry('btn_real', IdCard, '实名认证', openRealName)}
        {entry('btn_setting', Settings, '设置', countsAndOpens('Setting', 'home_more_set'))}
        {entry('btn_feedback', MessageSquareText, '意见反馈', countsAndOpens('Complain', 'home_more_suggest'))}
        {entry('btn_about', Info, '关于', countsAndOpens('AboutPingLan', 'home_more_about'))}
      </div>
    </Sheet>
  );
}
