/*
 * The heading and the row shared by the club's lists of people. Both use the css.people class and
 * give five cells in the same order, so a change to the cells of one needs the same change in the
 * other. The caller fills the last cell and names its column.
 */
import type { ComponentChildren } from 'preact';
import type { DClubExamine, DClubMember } from '#protocol/replies/clubs.ts';
import { cx } from '#ui/kit/classes.ts';
import { Avatar } from '#ui/kit/picture.tsx';
import css from './clubs.module.css';

export function PersonColumns({ last }: { last: string }) {
  return (
    <div class={cx(css.columns, css.people)}>
      <span />
      <span>头像</span>
      <span>用户昵称</span>
      <span>段位</span>
      <span>{last}</span>
    </div>
  );
}

export function PersonRow({
  person,
  index,
  children,
}: {
  person: DClubExamine | DClubMember;
  /**
   * Counts from 0; the row shows index + 1, so the first person is number 1.
   */
  index: number;
  children: ComponentChildren;
}) {
  return (
    <div class={cx(css.cells, css.people)} data-name="row_person">
      <span>{index + 1}</span>
      <Avatar src={person.avatar} nickName={person.nickName} size={80} />
      <b>{person.nickName}</b>
      <span>{person.rank}</span>
      <div class={css.lastCell}>{children}</div>
    </div>
  );
}
