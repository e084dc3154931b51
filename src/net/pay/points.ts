/** Points, which schools issue and the market takes. Each request shows its own failure. */
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import type { Owner } from '#engine/owner.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { LHttpAPI } from '../http/api.ts';
import { isMissing, untilAnswered } from '../http/failure.ts';
import { DPayOrderState, reported } from './orders.ts';

const PAGE_SIZE = 20;

/** The only writer of `DUser.integral`. */
async function keepPoints(request: Promise<{ ok: true; data: ReplyOf<'getUserIntegral'> } | { ok: false }>) {
  const reply = await request;
  if (!reply.ok || !reply.data) return;
  DUser.integral = reply.data.integral;
  Dispatcher.event(TEACH_LIVE_EVENT.INTERGRAL_CHANGED);
}

export const DPointsShopProduct = {
  getUserIntegral: () => keepPoints(reported(LHttpAPI.getUserIntegral)()),
  /** The same without a word, until they have come. */
  renewIntegral: (owner: Owner) => keepPoints(untilAnswered(owner, LHttpAPI.getUserIntegral)),
  getEducationProductList: reported(LHttpAPI.getEducationProductList),
  getEducationProductDetail: reported(LHttpAPI.getEducationProductDeatail),
};

/** @public */
export const DPointsShopAddress = {
  getEducationAddressList: reported(LHttpAPI.getEducationAddressList),
  saveAddress: reported(LHttpAPI.saveAddress),
  deleteAddress: reported(LHttpAPI.deleteAddress),
};

/** @public */
export const DpointsShopConfirmOrder = { confirmPointsOrder: reported(LHttpAPI.confirmPointsOrder) };

export const DPointsShopOrder = {
  /** The order takes points, also if its answer is lost, so the balance is asked for again. */
  async createPointsOrder(addressId: Id, count: number, skuCode: Id) {
    const reply = await reported(LHttpAPI.createPointsOrder)(addressId, count, skuCode);
    if ((reply.ok && reply.data) || isMissing(reply)) void DPointsShopProduct.getUserIntegral();
    return reply;
  },
  pointsProductPayAli: reported(LHttpAPI.pointsProductPayAli),
  pointsProductPayWx: reported(LHttpAPI.pointsProductPayWx),
};

export const DPointsOrderState = { queryPointsOrder: DPayOrderState.queryPointsOrder };

// Records that no request fills.

/** @public */
export type DmarketProductSpecs = Record<string, never>;

/** @public */
export type marketOrder = Record<string, never>;

/** @public */
export class DPointsStudentInfo {
  btnState = 0;
}

/** @public */
export type DPointsStudent = Record<string, never>;

/** @public */
export type DPointsStudentSend = Record<string, never>;

/** @public */
export type DPointIssusRecordVo = Record<string, never>;

/** @public */
export type DPointIssueRecordVo = Record<string, never>;

// The points of a school.

/** @public */
export const DPointsSystemInfo = { getPointsSchoolPoint: reported(LHttpAPI.getPointsSchoolPoint) };

/** @public */
export const DPointsSystemFindPoint = {
  /** A reply without a result is an empty page. */
  async getPointsFindPoint(page: number, size = PAGE_SIZE) {
    const reply = await reported(LHttpAPI.getPointsFindPoint)({ page, size });
    return reply.ok ? { ...reply, data: reply.data ?? { pointsIssueRecordVOList: [] } } : reply;
  },
};

/** @public */
export const DPointsSystemClassList = {
  getPointsClassList: reported((roomId: Id) => LHttpAPI.getPointsClassList({ roomId })),
};

/** @public */
export const DPointsSystemStudentList = {
  getPointsStudentList: reported((roomId: Id, classId: Id) => LHttpAPI.getPointsStudentList({ classId, roomId })),
};

/** @public */
export const DPointsSystemBonusPoints = {
  getPointsBonusPoints: reported((issueNum: number, roomId: Id, students: Id | readonly Id[]) =>
    LHttpAPI.getPointsBonusPoints({ roomId, students, issueNum }),
  ),
};

export const DPointsSystemStudentPointsList = {
  getPointsFindStudentPoint: (page: number, size = PAGE_SIZE) => LHttpAPI.getPointsFindStudentPoint({ page, size }),
};

/** @public */
export const DPointsSystemNameList = {
  getPointsNameList: reported((teacherUid: Id, createTime: Id, page: number, size: number = PAGE_SIZE) =>
    LHttpAPI.getPointsNameList({ teacherUid, createTime, page, size }),
  ),
};
