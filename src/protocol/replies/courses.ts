import type { Id } from '../endpoints/endpoint.ts';
import type { GameKind } from '../kinds.ts';
import type { EPayment } from '../pay.ts';

/** What lists and the detail both say of a course. */
interface CourseFacts {
  /** What an order is made for. Every other request takes the `courseId`. */
  id: number;
  courseId: Id;
  courseName: string;
  cover: string;
  teacherName: string;
  schoolName?: string;
  /** Yuan. */
  price: number;
  isFree: number;
  isBuy: number;
}

export interface CourseRow extends CourseFacts {
  teacherAvatar: string;
  courseCount: number;
  /** The cursor of the new and the hot list. */
  score?: number;
}

export interface CourseLesson {
  name: string;
  videoId?: Id;
  /** 1 once watched. */
  watchStatus: number;
}

/** The `courseType` of a course with a `videoList`. Any other is one video: `videoId`, `title` and `url`. */
export const SERIES = 1;

export interface CourseDetail extends CourseFacts {
  /** The teacher's. */
  uid: string;
  type: GameKind;
  courseType: number;
  videoList?: CourseLesson[] | null;
  videoId?: Id;
  title?: string;
  url?: string;
  /** JSON: `{ text, imgs }`. */
  description?: string;
  buyCount: number;
  schoolDesc?: string;
  /** The player's unpaid order of it, and that order's channel. */
  orderNo?: string;
  payType?: EPayment | null;
}

export interface CourseTeacher {
  avatar: string;
  name: string;
  /** JSON: `{ text, imgs }`. */
  introduce?: string;
}

export interface CourseTag {
  id: number;
  name: string;
}

export enum SearchKind {
  teachers = 1,
  courses = 2,
}

export type CoursePage = CourseRow[] | { list?: CourseRow[] } | null;

export interface SearchPage {
  teachers?: { list?: CourseTeacher[] };
  courseInfos?: { list?: CourseRow[] };
}

declare module '#protocol/replies.ts' {
  interface Replies {
    courseDetail: CourseDetail | null;
    courseFreeBuy: CourseDetail | null;
    courseVideoUrl: { url: string } | null;
    courseTags: CourseTag[] | null;
    coursesNew: CoursePage;
    coursesHot: CoursePage;
    coursesAllOrFree: CoursePage;
    coursesOfTag: CoursePage;
    courseSearch: SearchPage | null;
    courseUserData: { uid: string } | null;
    courseTeacher: CourseTeacher | null;
  }
}
