/** The online school's vocabulary and requests. No screen uses them. */
import { Logger } from '#core/log/log.ts';
import { DUser, ETeachRole } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { reported } from '#net/pay/orders.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';

/** @public */
export const GAMETYPE: readonly string[] = ['围棋', '象棋', '国际象棋'];

/** The tools of a teaching board. @public */
export enum ETeachSelectType {
  UNKNOW = 0,
  BLACK_WHITE = 1,
  WHITE_BLACK = 2,
  BLACK = 3,
  WHITE = 4,
  TRIANGLE = 5,
  SQUARE = 6,
  NUM = 7,
  PAN = 8,
  A_Z = 9,
  RIGHT = 10,
  ERROR = 11,
  DELETE = 12,
  ARROW = 13,
  CHESS_MOVE = 14,
}

/** Each shows and logs its own failure. */
export const DNetWorkMsg = {
  getEducationUnreadMsg: reported((size: number, page: number, schoolId: Id, receiveId: Id, sendId: Id) =>
    LHttpAPI.getEducationUnreadMsg({ size, page, schoolId, receiveId, sendId }),
  ),
  sendEducationMsg: reported((schoolId: Id, content: string, receiveId: Id, sendId: Id) =>
    LHttpAPI.sendEducationMsg({ receiveId, schoolId, content, sendId }),
  ),
  getEducationMsgList: reported((size: number, page: number) => LHttpAPI.getEducationMsgList({ size, page })),
  setEducationRead: reported((schoolId: Id, receiveId: Id, sendId: Id) =>
    LHttpAPI.setEducationRead({ schoolId, receiveId, sendId }),
  ),

  // A failure or a reply without data leaves the old count standing; data without a number sets it
  // to 0.
  async getEducationUnreadMsgCount(receiveId: Id): Promise<void> {
    const reply = await reported(LHttpAPI.getEducationUnreadMsgCount)({ receiveId });
    if (reply.ok && reply.data) DUser.eduNetWorkMsgNum = reply.data.number ?? 0;
  },
};

/** @public */
export const DTeachSelectPoint = {
  /** A failure is the caller's to show. */
  async reqGetKnowledge(type: number) {
    // This request is not wrapped in `reported`, unlike those of `DNetWorkMsg`.
    const reply = await LHttpAPI.getKnowledge(type);
    // A successful reply is copied with an empty list in place of missing data, so callers can
    // loop over it at once. A failed one passes through unchanged, with its code and message.
    return reply.ok ? { ...reply, data: reply.data ?? [] } : reply;
  },
};

/** @public */
export type DTeachSelectPointShow = Record<string, never>;

/** @public */
export type DTeachSelectClassesShow = Record<string, never>;

export const DTeacherStudent = {
  // Copies the player's role at the school into `DUser` and returns the reply in either case. On a
  // failure, or a success without data, the fields in `DUser` keep their earlier values.
  async reqIsTeacherStudent() {
    const reply = await LHttpAPI.isTeacherStudent();
    if (!reply.ok) Logger.error('DTeacherStudent', 'role request failed', reply.code, reply.msg);
    else if (reply.data) {
      // The defaults stand in for missing fields, not for null ones. A reply without a role makes
      // the player a visitor.
      const { role = ETeachRole.VISITOR, trialRole, systemIntroUrl = '', openFlag = 0 } = reply.data;
      DUser.onlineClassState = role;
      DUser.systemIntroUrl = systemIntroUrl;
      // Any trial role other than 0 counts: 2 gives true, a missing one gives false.
      DUser.isTeacherTest = Boolean(trialRole);
      DUser.openFlag = openFlag;
    }
    return reply;
  },
};
