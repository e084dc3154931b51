import { Ticket } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { dateFormat, serverNow } from '#core/time/time.ts';
import { type Coupon, CouponType, DiscountType } from '#protocol/replies/coupons.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Text } from '#ui/kit/layout.tsx';
import css from './coupons.module.css';

interface ExchangeItemProps {
  type: CouponType;
  coupon: Coupon;
  /** Disables it. */
  reason: string | undefined;
  /** Its button or tick box, while it is enabled. */
  children: ComponentChildren;
}

const day = (time: number) => dateFormat(time, 'yyyy.MM.dd');

function threshold({ discountType, thresholdPrice }: Coupon): string {
  if (discountType === DiscountType.fromThreshold) return `满${thresholdPrice}元可用`;
  return discountType === DiscountType.always ? '无门槛' : '';
}

export function ExchangeItem({ type, coupon, reason, children }: ExchangeItemProps) {
  const enabled = reason === undefined;
  return (
    <div class={cx(css.ticket, !enabled && css.disabled)} data-name="item_coupon">
      {type === CouponType.discount ? (
        <div class={cx(css.stub, css.discount)} data-name="box_exchange">
          <strong>{coupon.discountPrice}元</strong>
          {threshold(coupon)}
        </div>
      ) : (
        <div class={css.stub}>
          <Ticket size={64} strokeWidth={1.4} aria-hidden />
          兑换券
        </div>
      )}
      <Column class={css.terms} gap={4}>
        <Text name="label_exchange_name" bold clip>
          {coupon.couponName}
        </Text>
        <Text size="s">{coupon.content}</Text>
        <Text name="label_time" size="s" tone="soft">{`${day(coupon.startTime)}-${day(coupon.endTime)}`}</Text>
        {reason && (
          <Text name="label_reason" size="s" tone="cinnabar">
            {reason}
          </Text>
        )}
      </Column>
      <div class={css.end}>
        {coupon.expireStatus === 1 && (
          <Tag name="img_tag" tone="muted">
            {coupon.endTime > serverNow() ? '即将过期' : '已过期'}
          </Tag>
        )}
        {enabled && children}
      </div>
    </div>
  );
}
