/*
 * Draws one running game as a row: a player on each side, with the versus text and the number of
 * watchers between them. WatchFightItem looks up the kind's substitute colour once and gives it to
 * both sides, and Side settles which colour to mark. Missing players, ranks and counts are
 * tolerated, since a row may arrive without them.
 */
import { Eye } from 'lucide-preact';
import { DGamePlayer } from '#play/model/player.ts';
import { type PlayerRecord, ServerColor } from '#protocol/game.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { Tag } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import css from './live.module.css';

const { Black, White } = ServerColor;

/** What a hall takes a player for whose colour is neither of the two. */
const OTHER_COLORS: Record<PlayableKind, ServerColor | undefined> = {
  [GameKind.go]: undefined,
  [GameKind.cchess]: White,
  [GameKind.chess]: Black,
  [GameKind.checkers]: Black,
  [GameKind.gobang]: undefined,
  [GameKind.sudoku]: Black,
};

interface SideProps {
  kind: PlayableKind;
  record: PlayerRecord | undefined;
  /** Stands in for a colour that is neither of the two. */
  otherColor: ServerColor | undefined;
  /**
   * Compared with the colour after substitution, not with the raw one in the record.
   */
  winner?: ServerColor;
}

export function Side({ kind, record, otherColor, winner }: SideProps) {
  // An empty span still takes the side's place, so the middle and the other player keep their
  // positions.
  if (!record) return <span />;
  const player = new DGamePlayer(record);
  const rank = player.getRank(kind);
  // Black and White pass through and any other value takes the substitute. A player with colour 2
  // becomes White in cchess and Black in chess, while in go the result is undefined and no tag is
  // drawn. The test is by equality, not truth, so a colour of 0 is not lost.
  const color = player.c === Black || player.c === White ? player.c : otherColor;
  return (
    <span class={css.side}>
      <span class={css.head}>
        <Avatar src={player.a} nickName={player.nn} frame={player.ab} size={100} />
        {color !== undefined && <HeadGameTag kind={kind} color={color} />}
        {winner !== undefined && color === winner && (
          <span class={css.won} data-name="img_tag_win">
            胜
          </span>
        )}
      </span>
      <Text class={css.name} bold clip>
        {player.nn}
      </Text>
      {rank && <Tag>{rank}</Tag>}
    </span>
  );
}

/** A relay may not tell who plays. */
export function Versus({ of: players }: { of: readonly PlayerRecord[] | undefined }) {
  // An absent list and an empty one both count as unannounced.
  return (
    <span class={css.versus}>
      对弈
      {!players?.length && <small>棋手未公布</small>}
    </span>
  );
}

export function Watchers({ count }: { count: number | undefined }) {
  // The `||` turns undefined, and NaN as well, into a shown 0.
  return (
    <span class={css.watchers} data-name="label_person">
      <Eye size={28} aria-label="观战人数" />
      {count || 0}
    </span>
  );
}

/**
 * The first two entries of `pp` fill the left and right sides; further ones are not drawn. No
 * winner is passed, so a row here has no win mark.
 */
export function WatchFightItem({ kind, game, onTap }: { kind: PlayableKind; game: GameRow; onTap: () => unknown }) {
  const otherColor = OTHER_COLORS[kind];
  return (
    <Tap name="live_item" class={css.item} onTap={onTap}>
      <Side kind={kind} record={game.pp?.[0]} otherColor={otherColor} />
      <span class={css.middle}>
        <Versus of={game.pp} />
        <Watchers count={game.rn} />
      </span>
      <Side kind={kind} record={game.pp?.[1]} otherColor={otherColor} />
    </Tap>
  );
}
