/*
 * Wraps the common page in an activity's own ground and draws the label for its coins.
 */
import { Page, type PageProps } from '#ui/kit/page.tsx';
import css from './activity.module.css';
import type { Dress } from './dresses.ts';

/**
 * The page props are spread last, so a caller's tone, backName or class wins.
 */
export function ActivityPage({ dress, ...page }: PageProps & { dress: Dress }) {
  return (
    <div class={css.dressed} style={{ '--dress': dress.ground }}>
      <Page tone="teal" backName="btn_close" class={css.page} {...page} />
    </div>
  );
}

export function CoinLabel({ dress: { icon: Icon }, children }: { dress: Dress; children: string }) {
  return (
    <span class={css.coins} data-name="label_gold">
      <Icon size={40} aria-hidden />
      {children}
    </span>
  );
}
