/*
 * Makes the education screens known under their names; importing the module is enough to run the
 * registration. The type part and the runtime part must use the same names.
 */
import type { DPayInfo } from '#net/pay/orders.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIVideoDetail } from './catalogue/detail.tsx';
import { type EducationHallData, UIEducationHall } from './catalogue/hall.tsx';
import { UISearch } from './catalogue/search.tsx';
import { EducationOrderDeatail, type OrderDetailData } from './orders/detail.tsx';
import { UIEducationOrder } from './orders/list.tsx';
import { UITeachPay } from './pay/qr-pay.tsx';
import { UITeachSelectPay } from './pay/select-pay.tsx';
import { UIVideoInfo, type VideoInfoData } from './player/video-info.tsx';

/**
 * Merged into the registry's Screens at compile time: a name's type is the data its screen takes,
 * undefined for none.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    EducationHall: EducationHallData;
    Search: undefined;
    VideoDetail: { courseId: Id };
    VideoInfo: VideoInfoData;
    UIEducationOrder: undefined;
    EducationOrderDeatail: OrderDetailData;
    TeachSelectPay: DPayInfo | undefined;
    TeachPay: DPayInfo;
  }
}

registerScreens({
  EducationHall: UIEducationHall,
  Search: UISearch,
  VideoDetail: UIVideoDetail,
  VideoInfo: UIVideoInfo,
  UIEducationOrder,
  EducationOrderDeatail,
  TeachSelectPay: UITeachSelectPay,
  TeachPay: UITeachPay,
});
