/*
 * Keeps one stored holding for each player and course, and uses it to decide what that player may
 * see. A holding is made by give and removed by forget; its presence alone means ownership, and it
 * also lists the films watched. Film addresses and watch marks both pass through admit, which
 * refuses players without the course. The row and detail methods combine the fixed catalogue data
 * with the player's holding into replies.
 */
import { type CourseDetail, type CourseRow, SERIES } from '#protocol/replies/courses.ts';
import { Service } from '../context.ts';
import { Reels } from '../lessons/reels.ts';
import { refuse } from '../reply.ts';
import type { Course } from './catalogue.ts';
import { coverOf, stillsOf } from './pictures.ts';

/**
 * The courseType of a course with one film; longer ones use SERIES.
 */
const SINGLE = 2;

interface Holding {
  playerId: string;
  courseId: number;
  watched: number[];
}

/**
 * Built from courseId, not id, so the same course must be passed for storing and looking up.
 */
const keyOf = (playerId: string, { courseId }: Course) => `${playerId}:${courseId}`;

/** Who owns which course and has watched what, and a course as that player sees it. */
export class Library extends Service {
  private readonly holdings = this.db.collection<Holding>('course_holdings');

  owns(playerId: string, course: Course): boolean {
    return this.holdings.get(keyOf(playerId, course)) !== undefined;
  }

  give(playerId: string, course: Course): void {
    // Storing again would replace the holding with an empty watched list, so a second call changes
    // nothing.
    if (this.owns(playerId, course)) return;
    this.holdings.put(keyOf(playerId, course), { playerId, courseId: course.courseId, watched: [] });
  }

  forget(playerId: string): void {
    this.holdings.removeWhere('playerId', playerId);
  }

  buyCount({ courseId, buyers }: Course): number {
    // The catalogue's starting figure plus the holdings stored here, free courses included.
    return buyers + this.holdings.where('courseId', courseId).length;
  }

  filmAddress(playerId: string, course: Course, videoId: number): string {
    // Must come before the address is made, because it throws for a player who may not see the
    // film.
    this.admit(playerId, course, videoId);
    return this.ctx.service(Reels).address(videoId);
  }

  markWatched(playerId: string, course: Course, videoId: number): void {
    const holding = this.admit(playerId, course, videoId);
    // The Set keeps a film that is watched twice from being listed twice.
    this.holdings.put(keyOf(playerId, course), { ...holding, watched: [...new Set([...holding.watched, videoId])] });
  }

  row(playerId: string, course: Course): CourseRow {
    const { id, courseId, name, teacher, price, films } = course;
    return {
      id,
      courseId,
      courseName: name,
      cover: coverOf(course),
      teacherName: teacher.name,
      teacherAvatar: teacher.avatar,
      schoolName: teacher.schoolName,
      courseCount: films.length,
      price,
      isFree: Number(!price),
      isBuy: Number(this.owns(playerId, course)),
    };
  }

  detail(playerId: string, course: Course): CourseDetail {
    const { kind, teacher, films } = course;
    const [first] = films;
    const holding = this.holdings.get(keyOf(playerId, course));
    const text = films.map(({ title, detail }) => `${title}：${detail}`).join('\n');
    const videoList = films.map(({ id, title }) => ({
      name: title,
      videoId: id,
      watchStatus: Number(holding?.watched.includes(id) ?? false),
    }));
    // Stays undefined for a player without the course, where filmAddress would refuse and make the
    // whole detail fail.
    const url = holding && this.filmAddress(playerId, course, first.id);
    return {
      ...this.row(playerId, course),
      ...(films.length > 1
        ? { courseType: SERIES, videoList }
        : { courseType: SINGLE, videoId: first.id, title: first.title, url }),
      uid: String(teacher.uid),
      type: kind,
      description: JSON.stringify({ text, imgs: stillsOf(course) }),
      buyCount: this.buyCount(course),
      schoolDesc: teacher.schoolDesc,
    };
  }

  private admit(playerId: string, course: Course, videoId: number): Holding {
    // Ownership is checked first, so someone without the course is told to buy it even if the film
    // is not in it. An owner of course 9001, with films 11 and 12, is refused film 14 by the next
    // check.
    const holding = this.holdings.get(keyOf(playerId, course)) ?? refuse('请先购买此课程');
    return course.films.some(({ id }) => id === videoId) ? holding : refuse('视频不存在');
  }
}
