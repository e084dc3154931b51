/*
 * Lists functions that bring up the education screens with ready sample data, one for each screen
 * name. The ones that need an order go through openOrder() first, so the order is there before its
 * screen opens.
 */
import { EPayment } from '#protocol/pay.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DTeachCourse } from './api.ts';

const { sceneTop } = UILayer;
const FREE = { courseId: 9001 };
const PAID = { orderType: EOrderType.VEDIO_CLASS, classId: 502, courseId: 9002, pirce: 39.9 };

/** A course has one open order at most. */
async function openOrder(): Promise<string> {
  const course = await DTeachCourse.reqDetail(PAID.courseId);
  if (course.ok && course.data?.orderNo) return course.data.orderNo;
  // Reached when the detail has no orderNo or could not be read. If the purchase fails too, '0' is
  // returned and the screen still opens.
  const made = await DTeachCourse.reqAppVideoCourseBuy(PAID.classId, EPayment.ALIPAY);
  return (made.ok && made.data?.orderNo) || '0';
}

export const samples: Samples = {
  VideoDetail: () => uicenter.show('VideoDetail', sceneTop, { data: PAID }),
  // The free purchase comes first because UIVideoInfo reads isBuy from the detail it loads on
  // opening.
  VideoInfo: () =>
    DTeachCourse.reqFreeBuy(FREE.courseId).then(() => uicenter.show('VideoInfo', sceneTop, { data: FREE })),
  UIEducationOrder: () => openOrder().then(() => uicenter.show('UIEducationOrder', sceneTop)),
  EducationOrderDeatail: async () =>
    uicenter.show('EducationOrderDeatail', sceneTop, { data: { orderNo: await openOrder() } }),
  TeachSelectPay: () =>
    uicenter.show('TeachSelectPay', sceneTop, { data: { ...PAID, sceneId: CouponScene.videoCourse } }),
  TeachPay: async () => {
    const data = { ...PAID, orderId: await openOrder(), payment: EPayment.WX, endTime: 900_000 };
    uicenter.show('TeachPay', sceneTop, { data });
  },
};
