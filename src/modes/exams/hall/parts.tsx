/*
 * These are the building blocks of an exam hall: a banner, a count of tries, level cards and a row
 * of shortcut buttons, plus short notices for levels that cannot be taken. The components keep no
 * state; they draw what they are given and report taps through the callbacks passed in.
 */
import { ChevronRight, type LucideIcon } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { LevelStatus } from '#protocol/exams.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './hall.module.css';

/**
 * A status with no entry here counts as open for `tellIfClosed`, so a new closed status needs its
 * own text.
 */
const CLOSED_LEVELS: Partial<Record<number, string>> = {
  [LevelStatus.locked]: '请先完成之前级别的考核后再进行此次考核，不能越级考核。',
  [LevelStatus.passed]: '你已通过考核无需再次考核。',
};

export function tell(content: string): void {
  uicenter.createSelectorBox2({ content, isSingle: true, agreeText: '返回' });
}

/** Says why a level that is locked or passed cannot be sat. */
export function tellIfClosed(status: number): void {
  // Nothing is returned, so a caller that must stop at a closed level has to check the status
  // itself.
  const reason = CLOSED_LEVELS[status];
  if (reason) tell(reason);
}

export function HallBanner({
  game,
  title,
  children,
}: {
  game: PlayableKind;
  title: string;
  children: ComponentChildren;
}) {
  return (
    <div class={css.banner}>
      <div>
        <h2>{title}</h2>
        {children}
      </div>
      <Emblem kind={game} size={150} />
    </div>
  );
}

export function TriesLeft({ count }: { count: number | undefined }) {
  // Only a missing count gives the dash; a count of 0 is shown as 0.
  return (
    <Text name="label_num" bold>
      剩余考核次数：{count ?? '-'}
    </Text>
  );
}

interface LevelCardProps {
  name: string;
  /** What the seal says. */
  seal: ComponentChildren;
  title: string;
  detail: ComponentChildren;
  /** A status. */
  badge?: ComponentChildren;
  isDim?: boolean;
  onTap(): unknown;
  certificate?: false | { name: string; onTap(): unknown };
}

/**
 * The certificate button stands beside the `Tap`, not inside it, so the card and the certificate
 * keep separate handlers. When there is a certificate, its button takes the place of the arrow.
 * `isDim` only sets an attribute for the styles: a dimmed card still calls `onTap`, which lets it
 * explain why it is closed.
 */
export function LevelCard({ name, seal, title, detail, badge, isDim, onTap, certificate }: LevelCardProps) {
  return (
    <div class={css.level} data-dim={isDim}>
      <Tap name={name} onTap={onTap}>
        <span class={css.seal}>{seal}</span>
        <span class={css.words}>
          <span>
            <b>{title}</b>
            {badge}
          </span>
          <Text size="s" tone="soft">
            {detail}
          </Text>
        </span>
        {!certificate && <ChevronRight size={36} aria-hidden />}
      </Tap>
      {certificate && (
        <Button variant="gold" small {...certificate}>
          查看证书
        </Button>
      )}
    </div>
  );
}

interface Errand {
  name: string;
  icon: LucideIcon;
  label: string;
  badge?: boolean;
  onTap(): unknown;
}

/**
 * `name` serves as the key, so it must be unique within one row. The whole errand is spread onto
 * the button, so a field added to `Errand` reaches `IconButton` as a prop.
 */
export function Errands({ of: errands, columns = 4 }: { of: readonly Errand[]; columns?: number }) {
  return (
    <nav class={css.errands} style={{ gridTemplateColumns: `repeat(${columns}, 1fr)` }}>
      {errands.map((errand) => (
        <IconButton key={errand.name} captioned {...errand} />
      ))}
    </nav>
  );
}
