/*
 * Draws a club table as a card with its number, lock, watchers and two seats. ClubInsideHallItem
 * and ClubFindeItem differ only in how they word the heading, and both hand the rest to TableRow.
 * Taps go to seating.ts: a seat to takeSeat, the table in the middle to watchTable. The owner is
 * passed along because the requests made there run on its behalf.
 */
import { Armchair, LockKeyhole } from 'lucide-preact';
import { gameName } from '#core/games.ts';
import { FString } from '#core/text/text.ts';
import type { Owner } from '#engine/owner.ts';
import type { ClubKind, ClubSeat, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { TableArt } from './art.tsx';
import css from './clubs.module.css';
import { takeSeat, watchTable } from './seating.ts';
import { isFull, isLocked, seatAt } from './seats.ts';

interface TableItemProps {
  owner: Owner;
  kind: ClubKind;
  table: DClubTableInfo;
}

/**
 * A table without a description is headed by the name of its game.
 */
const typeOf = ({ table, kind }: TableItemProps) => FString.omitLongStr(table.description, 16, 17) || gameName(kind);
const watchersOf = ({ table }: TableItemProps) => `${table.watchs ?? 0}人观战`;

/**
 * The avatar decides between a player and a free chair, by the same rule as isTaken. The tap is
 * passed on for a taken seat too: takeSeat lets a player back into his own and tells others that
 * it is occupied.
 */
function Seat({ owner, kind, table, side }: TableItemProps & { side: ClubSeat }) {
  const { avatar, nickName } = seatAt(table, side);
  return (
    <Tap
      name={`btn_${side.toLowerCase()}`}
      class={css.seat}
      label={avatar ? nickName : '入座'}
      onTap={() => takeSeat(owner, { info: table, type: kind, direction: side })}
    >
      {avatar ? (
        <Avatar src={avatar} nickName={nickName} size={100} />
      ) : (
        <span class={css.freeSeat}>
          <Armchair size={52} strokeWidth={1.6} aria-hidden />
        </span>
      )}
      <span class={css.seatName}>{avatar && nickName}</span>
    </Tap>
  );
}

/**
 * Item keeps the three common props together so that both seats can receive them unchanged.
 * Tapping the table in the middle has no effect until both seats are taken, as watchTable returns
 * at once otherwise.
 */
function TableRow({ typeLine, watchers, ...item }: TableItemProps & { typeLine: string; watchers?: string }) {
  const { owner, kind, table } = item;
  return (
    <Card name={`table_${table.tableSerial}`} class={css.table}>
      <Line gap={12}>
        <b class={css.serial}>{table.tableSerial}</b>
        <Text name="label_type" bold clip>
          {typeLine}
        </Text>
        {isLocked(table) && <LockKeyhole class={css.lock} size={30} data-name="img_lock" aria-label="需要密码" />}
        <Text class={css.watchers} size="s" tone="soft">
          {watchers}
        </Text>
      </Line>
      <div class={css.places}>
        <Seat {...item} side="LEFT" />
        <Tap name="btn_table" label="观战" onTap={() => watchTable(owner, kind, table)}>
          <TableArt kind={kind} inUse={isFull(table)} width={220} />
        </Tap>
        <Seat {...item} side="RIGHT" />
      </div>
      {table.provider && (
        <p class={css.provider}>
          棋台由用户{table.provider}提供<small>（剩余{table.leftDuration}天）</small>
        </p>
      )}
    </Card>
  );
}

export function ClubInsideHallItem(item: TableItemProps) {
  return <TableRow {...item} typeLine={typeOf(item)} watchers={watchersOf(item)} />;
}

export function ClubFindeItem(item: TableItemProps) {
  // With a description the row looks as it does in the club. Without one the heading joins the
  // game's name and the number of watchers, and the separate watchers text stays empty.
  if (item.table.description) return <ClubInsideHallItem {...item} />;
  return <TableRow {...item} typeLine={`${typeOf(item)}(${watchersOf(item)}）`} />;
}
