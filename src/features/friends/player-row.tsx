/*
 * Draws one player as a row with picture, name and presence, and decides who can be challenged.
 * The calling screen supplies the buttons as children.
 */
import type { ComponentChildren } from 'preact';
import { DGame } from '#play/model/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { FriendEntry } from '#protocol/replies/friends.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import css from './friends.module.css';

/**
 * The player must be online and not in a game. Online 1 with onGaming left out passes; online 1
 * with onGaming 1 does not.
 */
export const canBeChallenged = ({ online, onGaming }: FriendEntry): boolean => online === 1 && onGaming !== 1;

interface PlayerRowProps {
  name: string;
  player: FriendEntry;
  /** Names the game that the player is in. */
  showsGame: boolean;
  card?: boolean;
  onAvatar?: () => unknown;
  /** The row's buttons. */
  children?: ComponentChildren;
}

/** A player's picture, name and whereabouts. */
export function PlayerRow({ player, showsGame, onAvatar, ...row }: PlayerRowProps) {
  // The default steps in only when gameType is undefined; a null would pass through.
  const { nickName, avatar, onGaming, gameType = GameKind.unknown } = player;
  const online = player.online === 1;
  const picture = <Avatar src={avatar} nickName={nickName} />;
  // Without onAvatar the picture is plain and takes no taps of its own.
  const leading = onAvatar ? (
    <Tap name="btn_head" label={`${nickName}的信息`} onTap={onAvatar}>
      {picture}
    </Tap>
  ) : (
    picture
  );
  // An offline player shows no game, even when onGaming is still 1.
  const detail = (
    <span class={css.presence} data-online={online}>
      {online ? '在线' : '离线'}
      {showsGame && online && onGaming === 1 && (
        <Tag name="label_game" tone="gold">
          {DGame.getGameKindDes(gameType)}
        </Tag>
      )}
    </span>
  );
  return <Row {...row} leading={leading} title={nickName} detail={detail} />;
}
