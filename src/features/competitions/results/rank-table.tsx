/*
 * Draws the rows of the ranking tables. An individual row has a place cell followed by one cell
 * for each title the server sent, with values found by field name; a team row has five fixed
 * columns. Header and rows share one cell width taken from the stage, which keeps their columns
 * aligned when the table is moved sideways.
 */
import { Ban } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { dateTimeText } from '#core/time/time.ts';
import { stage } from '#engine/stage.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import type { DMatchRankTitle, TeamRow } from '#protocol/replies/competitions.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Avatar } from '#ui/kit/picture.tsx';
import type { DMatchPlayer } from '../records.ts';
import css from './results.module.css';

/**
 * The least width, not the actual one: a stage of 750 fits 5 whole cells, so each becomes 150
 * wide. The stage must be at least this wide, or the count is 0 and the division has no finite
 * result.
 */
const LEAST_CELL_WIDTH = 140;

/** As many whole cells as fit the stage, so that none is cut by its edge. */
export const cellWidth = () => stage.width / Math.floor(stage.width / LEAST_CELL_WIDTH);

export const BanMark = () => <Ban class={css.ban} size={40} data-name="img_forbid" aria-label="已禁赛" />;

/** A row of equal cells, which its table moves sideways. */
export function UIDynamic_Comp({ cells }: { cells: readonly ComponentChildren[] }) {
  // Few cells stretch to fill the row through 1fr, while many force it wider than the stage: 8
  // cells of 150 give a minimum of 1200px.
  const width = cellWidth();
  return (
    <span
      class={css.cells}
      style={{ gridAutoColumns: `minmax(${width}px, 1fr)`, minWidth: `${cells.length * width}px` }}
    >
      {cells.map((cell, index) => (
        <span key={index}>{cell}</span>
      ))}
    </span>
  );
}

/**
 * Zero is a real score and counts as present; undefined, null, false and an empty string do not.
 */
const isPresent = (value: unknown) => !!value || value === 0;

function cellOf(row: DMatchPlayer, { n: field }: DMatchRankTitle): ComponentChildren {
  // The row's own field wins, and the JSON text in c is consulted only when that is absent. A
  // score of 0 on the row is therefore shown as 0, and a slash appears only when both places lack
  // a value.
  const own: unknown = Reflect.get(row, field);
  const value = isPresent(own) ? own : parseJsonObject(row.c)?.[field];
  if (!isPresent(value)) return '/';
  return field === 'ar' ? <Avatar src={String(value)} nickName={row.nickName} size={64} /> : String(value);
}

interface RankItemProps {
  row: DMatchPlayer;
  titles: readonly DMatchRankTitle[];
  own: boolean;
  onTap: () => unknown;
}

export function UICompetitionRankItem({ row, titles, own, onTap }: RankItemProps) {
  // A banned player gets the ban mark instead of a medal, but either is drawn only when the row
  // has a place: with 0 or none the first cell is a slash.
  const place = row.forbid ? <BanMark /> : <Medal place={row.pc ?? 0} />;
  return (
    <Tap
      name={own ? 'item_own' : 'item_rank'}
      class={cx(css.rankRow, own && css.own, row.forbid && css.banned)}
      onTap={onTap}
    >
      <UIDynamic_Comp cells={[row.pc ? place : '/', ...titles.map((title) => cellOf(row, title))]} />
    </Tap>
  );
}

export function UICompetitionRankTeamItem({ row }: { row: TeamRow }) {
  return (
    <div class={cx(css.rankRow, css.teams)} data-name="item_team">
      <span>
        <Medal place={row.place} />
      </span>
      <span>{row.teamName}</span>
      <span>{row.teamNum}</span>
      <span>{row.totalScore}</span>
      <small>{dateTimeText(row.endAt)}</small>
    </div>
  );
}
