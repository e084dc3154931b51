/*
 * Draws the head of a hall: a tappable avatar, the name with a rank line under it, and optionally
 * the balances. Name, picture and frame are read from the shared DUser at render time, while rank
 * and certification come from the caller.
 */
import { BadgeCheck } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import css from './hall.module.css';
import { type PurseControl, Purses } from './purses.tsx';

interface UserBarProps {
  rank: string;
  certified: boolean;
  onAvatar: () => void;
  /** Without it the currencies are left out. */
  onCurrency?: (control: PurseControl) => void;
}

/**
 * The caller decides by `onCurrency` alone whether balances appear, and the tapped control is
 * handed to it unchanged. The badge sits inside the avatar's tap area, so tapping it also calls
 * `onAvatar`.
 */
export function UserBar({ rank, certified, onAvatar, onCurrency }: UserBarProps) {
  return (
    <header class={css.user} data-name="view_user">
      <Tap name="view_header" class={css.avatar} label="个人信息" onTap={onAvatar}>
        <Avatar src={DUser.avatar} nickName={DUser.nickName} frame={DUser.headBox} size={96} />
        {certified && <BadgeCheck class={css.certified} size={40} data-name="img_v" aria-label="认证棋手" />}
      </Tap>
      <Column gap={0} grow>
        <Text name="label_username" size="l" bold clip>
          {DUser.nickName}
        </Text>
        <Text name="label_id" size="s" tone="soft" clip>
          {rank}
        </Text>
      </Column>
      {onCurrency && <Purses onTap={onCurrency} />}
    </header>
  );
}
