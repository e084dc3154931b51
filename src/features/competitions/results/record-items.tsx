/*
 * Draws one row of a competition's records, as a card for a game between two players or as a table
 * line for a puzzle. A card's row goes through sidesOf, which settles who stands left and right,
 * and through resultText, which gives the words between the two Side boxes. A puzzle's row goes
 * through puzzleCells, whose texts must keep the order of the captions in PuzzleHeader. Nothing is
 * kept between renders, and a tap goes straight to the caller's onTap.
 */
import { GameUtils } from '#core/text/game-text.ts';
import { formatSeconds, serverNow } from '#core/time/time.ts';
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import type { DMatchAgainstPlayer } from '#protocol/replies/competitions.ts';
import { VOID_TAG } from '#protocol/replies/game-lists.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import type { DMatchAgainst } from '../records.ts';
import { BanMark } from './rank-table.tsx';
import css from './results.module.css';

const BYE_STATE = 1;
/**
 * Colour values decide the left side in these games; gobang goes by fmPlayerId instead.
 */
const BY_COLOUR = [GameKind.cchess, GameKind.chess, GameKind.checkers];
const NUMBERS_GAMES = [GameKind.gobang, GameKind.checkers];

export interface RecordItemProps {
  row: DMatchAgainst;
  /** The organiser has seated the players at numbered tables. */
  arranged: boolean;
  own: boolean;
  onTap: () => unknown;
}

/** Who moves first stands on the left. */
function sidesOf({ players, type, fmPlayerId }: DMatchAgainst): (DMatchAgainstPlayer | null | undefined)[] {
  const [first, second] = players ?? [];
  // A null players list already stops at the test of first, so reading players.length cannot fail
  // here. With a side missing or more than two players, the given order stays.
  if (!first || !second || players.length > 2) return [first, second];
  // A missing colour counts as 0. Colours 0 and 1 swap the pair, so the player with 1 stands left;
  // equal colours keep the given order.
  const byColour = BY_COLOUR.includes(type) && (second.color ?? 0) > (first.color ?? 0);
  return byColour || (type === GameKind.gobang && second.playerId === fmPlayerId) ? [second, first] : [first, second];
}

/**
 * The order of the tests matters: the void tag is looked at before the bye, so a void bye shows
 * its winner or result, not 轮空.
 */
function resultText({ state, tag, winner, result }: DMatchAgainst, hasRival: boolean): string {
  if (state !== BYE_STATE && !hasRival) return result || 'vs';
  if (tag === VOID_TAG) return winner || result;
  return state === BYE_STATE ? '轮空' : result || 'vs';
}

function Side({
  player,
  kind,
  name,
}: {
  player: DMatchAgainstPlayer | null | undefined;
  kind: GameKind;
  name: string;
}) {
  // The empty span holds the missing player's place, so the verdict stays the middle child of the
  // card.
  if (!player) return <span />;
  const { avatar, color, s, cp, score } = player;
  return (
    <span class={css.side} data-name={name}>
      <span class={css.face}>
        <Avatar src={avatar} nickName={player.name} size={72} />
        {isPlayableKind(kind) && color !== undefined && <HeadGameTag kind={kind} color={color} size={34} />}
      </span>
      <span class={css.who}>
        <Text bold clip>
          {player.name}
        </Text>
        <Text size="s" tone="soft" clip>
          {cp}
        </Text>
      </span>
      <small>
        {s ? `编号${s}　` : ''}本轮得分 {score}
      </small>
    </span>
  );
}

export function UICompetitionRecordItem({ row, arranged, own, onTap }: RecordItemProps) {
  const [left, right] = sidesOf(row);
  return (
    <Tap name={own ? 'item_own' : 'item_record'} class={cx(css.pairing, own && css.own)} onTap={onTap}>
      <Side name="box_left" player={left} kind={row.type} />
      <span class={css.verdict}>
        {arranged && <small data-name="label_title_num">第{row.tableNum}台</small>}
        <b data-name="label_result">{resultText(row, !!right)}</b>
        {!!row.gn && NUMBERS_GAMES.includes(row.type) && <small data-name="label_round">第{row.gn}局</small>}
      </span>
      <Side name="box_right" player={row.state === BYE_STATE ? undefined : right} kind={row.type} />
    </Tap>
  );
}

function puzzleCells({ players, startTime }: DMatchAgainst): string[] {
  const player = players?.[0];
  const names = player ? [player.nickName || '无', player.name || '无'] : ['未知', '未知'];
  // Tested before the missing player, so a round yet to start reads 未开始 even in a row without
  // players.
  if (startTime > serverNow()) return [...names, '未开始', '未开始'];
  if (!player) return [...names, '-', '-'];
  // A playTime left over from any result but complete is not shown, and neither is a zero one.
  const time = player.rt === 'complete' && player.playTime ? formatSeconds(player.playTime) : '-';
  return [...names, GameUtils.getSudokuResultName(player.rt), time];
}

export function PuzzleHeader() {
  return (
    <div class={cx(css.header, css.puzzles)}>
      {['序号', '昵称', '姓名', '结果', '用时'].map((caption) => (
        <span key={caption}>{caption}</span>
      ))}
    </div>
  );
}

export function UICompetitionSudokuRecordItem({ row, own, onTap }: RecordItemProps) {
  return (
    <Tap
      name={own ? 'item_own' : 'item_record'}
      class={cx(css.rankRow, css.puzzles, own && css.own, row.forbid && css.banned)}
      onTap={onTap}
    >
      <span data-name="label_index">{row.forbid ? <BanMark /> : row.tableNum}</span>
      {puzzleCells(row).map((text, index) => (
        <span key={index}>{text}</span>
      ))}
    </Tap>
  );
}
