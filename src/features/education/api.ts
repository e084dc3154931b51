/** The catalogue's requests. Each shows its own failure, but for those of a paged list, which does that. */
import { settlingEach, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { courseEndpoints } from '#protocol/endpoints/course.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { NewOrder } from '#protocol/replies/market.ts';

/**
 * The plain requests. The tables below decide which of them are wrapped to tell of a failure.
 */
const api = methodsOf(courseEndpoints, { teach: true });

/**
 * The request itself has no use for the fifth argument. It is taken so that `readAgain`, which
 * gets the same arguments, knows the course whose order it has to look for.
 */
function orderCourse(id: Id, payType: number, couponType?: number, couponIdList?: string, _courseId?: Id) {
  return api.courseAppOrder(id, payType, couponType, couponIdList);
}

export const DTeachCourse = {
  reqDetail: telling(api.courseDetail),
  reqFreeBuy: telling(api.courseFreeBuy),
  reqAppVideoCourseBuy: settlingEach(orderCourse, {
    /** The order is the one that waits for that course. */
    async readAgain(...[, , , , courseId]): Promise<{ ok: boolean } | { ok: true; answer: NewOrder }> {
      // Without a course there is nothing to look up, and the result is a plain `ok: true` with no
      // answer.
      const reply = courseId === undefined ? undefined : await api.courseDetail(courseId);
      const orderNo = reply?.ok && reply.data?.orderNo;
      // There are three outcomes: an order number becomes the answer, a good reply without one
      // gives `ok: true` alone, and a failed reply gives `ok: false`.
      return orderNo ? { ok: true, answer: { orderNo } } : { ok: reply?.ok ?? true };
    },
  }),
  reqAppBuy: telling(api.courseAppPay),
  reqPlayVideo: telling(api.courseWatched),
  reqBuy: telling(api.coursePcOrder),
  reqLike: telling(api.courseLike),
  reqEditLike: telling(api.courseEditLike),
  reqNoLike: telling(api.courseNoLike),
};

/**
 * The first five stay unwrapped because they feed the paged lists of the home and search screens;
 * wrapped, they would tell of one failure twice.
 */
export const DTeachCourseList = {
  reqNew: api.coursesNew,
  reqHot: api.coursesHot,
  reqAllOrFree: api.coursesAllOrFree,
  reqOtherCourseRecommend: api.coursesOfTag,
  reqSearch: api.courseSearch,
  reqList: telling(api.courseList),
  reqBrowse: telling(api.coursesBrowsed),
  reqMyBuy: telling(api.coursesBought),
  reqMyLike: telling(api.coursesLiked),
  reqUploadCourse: telling(api.coursesUploaded),
  reqMyCourse: telling(api.coursesOfTeacher),
};

/**
 * The detail screen asks `reqTeacher` with the `uid` of a course, whereas `reqData` takes no
 * argument there and its reply is kept in `DUser.teachInfo`.
 */
export const DTeachUserData = {
  reqData: telling(api.courseUserData),
  reqTeacher: telling(api.courseTeacher),
  reqAttention: telling(api.courseFollow),
  reqNoAttention: telling(api.courseUnfollow),
  reqAttentionSearch: telling(api.courseFollowed),
  reqMyFans: telling(api.courseFans),
};

export const DVideoTags = { reqAllTags: telling(api.courseTags) };

export const DVideo = { reqVideoUrl: telling(api.courseVideoUrl), reqShareSuccess: telling(api.courseShared) };
