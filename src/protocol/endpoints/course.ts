/*
 * Request rows for the course catalogue: details, purchase, video access, likes, lists and
 * teachers. The two ranked lists take a game kind from the caller and look up the matching tag
 * themselves, so callers never handle those tag numbers. Lists page in two ways, by page number or
 * by the createTime and size that since builds. Liking is edited at one path in two formats:
 * courseEditLike sends ids as a form, and courseNoLike sends text that the caller has already
 * serialised.
 */
import { GameKind, type PlayableKind } from '../kinds.ts';
import type { SearchKind } from '../replies/courses.ts';
import { byId, byOrder, byType, get, type Id, ifSet, paged, post, postFormAsJson } from './endpoint.ts';

/** The service's own tags for a game's two ranked lists. */
interface Tags {
  /**
   * Sent by coursesHot under the key tag.
   */
  hot: number;
  /**
   * Sent by coursesNew under the key tagId, not tag.
   */
  new: number;
}

/**
 * The type demands a row for each playable kind and leaves other kinds optional, so a new playable
 * kind fails to compile until its tags are added. A kind without a row makes the lookup undefined,
 * and the request goes out with its type but no tag. For GameKind.go, coursesHot sends -5 and
 * coursesNew sends -4.
 */
const RANKING_TAGS: Record<PlayableKind, Tags> & Partial<Record<GameKind, Tags>> = {
  [GameKind.go]: { hot: -5, new: -4 },
  [GameKind.cchess]: { hot: -7, new: -6 },
  [GameKind.chess]: { hot: -9, new: -8 },
  [GameKind.checkers]: { hot: -11, new: -10 },
  [GameKind.gobang]: { hot: -13, new: -12 },
  [GameKind.sudoku]: { hot: -15, new: -14 },
};

/**
 * Used by the share and like rows, which name the course courseId; courseDetail and the buying
 * rows use id instead.
 */
const byCourse = (courseId: Id) => ({ courseId });
/**
 * An undefined videoId is left out, but 0 is sent because ifSet is not applied.
 */
const byVideo = (courseId: Id, videoId: Id | undefined) => ({ courseId, videoId });
const byTeacher = (teacherUid: Id) => ({ teacherUid });
/**
 * A createTime of 0 counts as absent: since(0, 20) sends only size 20.
 */
const since = (createTime: Id | undefined, size: number) => ({ createTime: ifSet(createTime), size });

/** The catalogue of recorded courses. Sent to the teaching host. */
export const courseEndpoints = {
  courseDetail: get('api/course/detial', byId),
  courseFreeBuy: get('api/course/buy/free', byId),
  courseAppOrder: post(
    'api/course/app/create/order',
    (id: Id, payType: number, couponType?: number, couponIdList?: string) => ({
      couponType: ifSet(couponType),
      couponIdList: ifSet(couponIdList),
      id,
      payType,
    }),
  ),
  courseAppPay: post('api/course/app/pay', byOrder),
  coursePcOrder: post('api/course/pc/create/order', byId),
  courseWatched: get('api/course/watch/callBack', byVideo),
  courseVideoUrl: get('api/course/video/url', byVideo),
  courseShared: get('api/course/share', byCourse),
  courseLike: post('api/course/like', byCourse),
  courseEditLike: post('api/course/edit/like', (ids: Id) => ({ ids })),
  courseNoLike: postFormAsJson('api/course/edit/like', (json: string) => json),

  courseTags: get('api/course/tags', byType),
  coursesNew: get('api/course/new/course/recommend', (score: number | undefined, size: number, type: GameKind) => ({
    score: ifSet(score),
    size,
    type,
    tagId: RANKING_TAGS[type]?.new,
  })),
  coursesHot: get('api/course/hot/course', (score: number | undefined, size: number, type: GameKind) => ({
    score: ifSet(score),
    size,
    type,
    tag: RANKING_TAGS[type]?.hot,
  })),
  coursesAllOrFree: get('api/course/allOrFree', (free: 0 | 1, page: number, size: number, type: GameKind) => ({
    free,
    page,
    size,
    type,
  })),
  coursesOfTag: get(
    'api/course/other/course/recommend',
    (page: number, size: number, tagId: number, type: GameKind) => ({ page, size, tagId, type }),
  ),
  courseSearch: get('api/course/search', (keyWord: string, type: SearchKind, page: number, size: number) => ({
    type,
    keyWord,
    page,
    size,
  })),
  courseList: get('api/course/list', (tag: Id, page: number, size: number) => ({ tag, page, size })),
  coursesBrowsed: get('api/course/my/browse', since),
  coursesBought: get('api/course/my/buy/course', since),
  coursesLiked: get('api/course/like/list', since),
  coursesUploaded: get('api/course/upload/course', paged),
  coursesOfTeacher: get('api/course/teacher/detial', (teacherUid: Id, page: number, size: number) => ({
    page,
    size,
    teacherUid,
  })),

  courseUserData: get('api/course/user/data'),
  courseTeacher: get('api/course/teacherInfo', byTeacher),
  courseFollow: post('api/course/attention', byTeacher),
  courseUnfollow: post('api/course/cancel/attention', byTeacher),
  courseFollowed: get('api/course/attention/search', (keyWord: string, page: number, size: number) => ({
    keyWord,
    page,
    size,
  })),
  courseFans: get('api/course/my/fans', since),
};
