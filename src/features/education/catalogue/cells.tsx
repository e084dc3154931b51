/*
 * Draws the cards and rows of the course lists. Cell lays out a card from plain values, and
 * CourseCell fills it from a course record, choosing the mark, the cost and the owned state. The
 * exported course items add their own price and tap target. The live card fills Cell directly
 * because its record uses other field names, and the teacher row stands apart and has no tap.
 */
import { Video } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { FString } from '#core/text/text.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import { ELiveViderOrderStatus } from '#protocol/replies/course-orders.ts';
import type { CourseRow, CourseTeacher } from '#protocol/replies/courses.ts';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Avatar, Picture } from '#ui/kit/picture.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PriceRow } from '../dynamic-label.tsx';
import { NIGHT } from '../parts.tsx';
import css from './catalogue.module.css';
import { readIllustrated } from './illustrated.tsx';

/**
 * Callers may hand over a whole record, but `courseId` is the one field that the detail screen is
 * promised.
 */
const showDetail = (data: { courseId: Id }) => uicenter.show('VideoDetail', UILayer.sceneTop, { data });

interface CellProps extends Pick<CourseRow, 'cover' | 'courseName' | 'teacherName' | 'teacherAvatar' | 'schoolName'> {
  name: string;
  /** Lies on the cover. */
  mark: ComponentChildren;
  /**
   * The left end of the last line: a price, or the free tag.
   */
  cost: ComponentChildren;
  /**
   * Changes the label and style of the action. Where a tap leads is up to `onTap`.
   */
  owned: boolean;
  /**
   * Without it the card is disabled.
   */
  onTap?: () => unknown;
}

function Cell({
  name,
  cover,
  courseName,
  teacherName,
  teacherAvatar,
  schoolName,
  mark,
  cost,
  owned,
  onTap,
}: CellProps) {
  return (
    <Tap name={name} class={cx(NIGHT, css.cell)} disabled={!onTap} onTap={onTap}>
      <Picture class={css.cover} src={cover} />
      <span class={css.mark}>{mark}</span>
      <Text name="label_title" bold clip>
        {courseName}
      </Text>
      <Line gap={10}>
        <Avatar src={teacherAvatar} nickName={teacherName} size={36} />
        <Text size="s" tone="soft" clip>{`${teacherName} ${schoolName ?? ''}`}</Text>
      </Line>
      <Line justify="space-between">
        {cost}
        <span class={cx(css.action, owned && css.owned)}>{owned ? '去学习' : '看详情'}</span>
      </Line>
    </Tap>
  );
}

function CourseCell({
  course,
  price,
  ...cell
}: {
  course: CourseRow;
  /**
   * Dropped in favour of the free tag when `isFree` is 1.
   */
  price: ComponentChildren;
  name: string;
  onTap(): void;
}) {
  const cost = course.isFree === 1 ? <FreeTag /> : price;
  // The order of the spreads matters: `name` and `onTap` of the item win over fields of the same
  // name in the record, and the three values after them win over both.
  return <Cell {...course} {...cell} mark={`共${course.courseCount}节`} cost={cost} owned={course.isBuy === 1} />;
}

export function FreeTag() {
  return (
    <span class={css.free} data-name="label_free">
      免费
    </span>
  );
}

/**
 * A tap leads to the detail screen even when the course is bought; the detail screen then offers
 * to play it.
 */
export function VideoCourseItem({ course }: { course: CourseRow }) {
  const price = <PriceRow yuan={course.price} />;
  return <CourseCell name="VideoCourseItem" course={course} price={price} onTap={() => showDetail(course)} />;
}

export function SearchCourseItem({ course }: { course: CourseRow }) {
  const { courseId, isBuy, price } = course;
  // A bought course skips the detail screen and opens VideoInfo, which is given just the id.
  const open = () =>
    isBuy ? uicenter.show('VideoInfo', UILayer.sceneTop, { data: { courseId } }) : showDetail(course);
  return <CourseCell name="SearchCourseItem" course={course} price={<b class={css.yuan}>¥{price}</b>} onTap={open} />;
}

/**
 * The introduction is JSON with a text and pictures. The row shows the text and leaves the
 * pictures out; an introduction without `imgs` gives an empty line.
 */
export function SearchTeacherItem({ teacher: { avatar, name, introduce } }: { teacher: CourseTeacher }) {
  return (
    <Line name="SearchTeacherItem" class={cx(NIGHT, css.teacher)} gap={24}>
      <Avatar src={avatar} nickName={name} size={100} />
      <Column grow gap={6}>
        <Text size="l" bold clip>
          {name}
        </Text>
        <Text name="label_desc" size="s" tone="soft" clip>
          {readIllustrated(introduce).text}
        </Text>
      </Column>
    </Line>
  );
}

/**
 * Two names mislead: `courseUrl` is used as the address of the cover and `teacherUrl` as that of
 * the avatar.
 */
interface LiveClass {
  courseId: Id;
  couseName: string;
  /** In the legacy escapes. */
  courseUrl?: string;
  teacherUrl: string;
  teacherName: string;
  schoolName?: string;
  price: number;
  status: ELiveViderOrderStatus;
}

/** No list holds live classes; the gallery shows this card. */
export function EducationHomeLiveItem({ record }: { record: LiveClass }) {
  const { couseName, courseUrl = '', teacherUrl, teacherName, schoolName, price, status } = record;
  // REGISTRATION makes the card look owned. It and UNKNOW are the two statuses that can be tapped;
  // with another one `onTap` is undefined, and Cell disables the card.
  const enrolled = status === ELiveViderOrderStatus.REGISTRATION;
  return (
    <Cell
      name="EducationHomeLiveItem"
      cover={legacyUnescape(courseUrl)}
      courseName={FString.omitLongStr(couseName, 36, 37)}
      teacherName={teacherName}
      teacherAvatar={teacherUrl}
      schoolName={schoolName}
      mark={<Video size={28} aria-label="视频" />}
      cost={<PriceRow yuan={price} />}
      owned={enrolled}
      onTap={enrolled || status === ELiveViderOrderStatus.UNKNOW ? () => showDetail(record) : undefined}
    />
  );
}
