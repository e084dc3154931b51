/** The catalogue's requests. Each shows its own failure. */
import { telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import { courseEndpoints } from '#protocol/endpoints/course.ts';

const api = methodsOf(courseEndpoints, { teach: true });

export const DTeachCourse = {
  reqDetail: telling(api.courseDetail),
  reqFreeBuy: telling(api.courseFreeBuy),
  reqAppVideoCourseBuy: telling(api.courseAppOrder),
  reqAppBuy: telling(api.courseAppPay),
  reqPlayVideo: telling(api.courseWatched),
  reqBuy: telling(api.coursePcOrder),
  reqLike: telling(api.courseLike),
  reqEditLike: telling(api.courseEditLike),
  reqNoLike: telling(api.courseNoLike),
};

export const DTeachCourseList = {
  reqNew: telling(api.coursesNew),
  reqHot: telling(api.coursesHot),
  reqAllOrFree: telling(api.coursesAllOrFree),
  reqOtherCourseRecommend: telling(api.coursesOfTag),
  reqSearch: telling(api.courseSearch),
  reqList: telling(api.courseList),
  reqBrowse: telling(api.coursesBrowsed),
  reqMyBuy: telling(api.coursesBought),
  reqMyLike: telling(api.coursesLiked),
  reqUploadCourse: telling(api.coursesUploaded),
  reqMyCourse: telling(api.coursesOfTeacher),
};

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
