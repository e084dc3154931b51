/*
 * Ties each request name to a path and, where the call has parameters, to a function that turns
 * the arguments into the fields to send. Some calls take positional arguments and name the fields
 * here; the message calls and most points calls take one finished object and pass it on unchanged.
 * For those, the parameter type alone settles the field names, and nothing is checked or filled in
 * at run time.
 */
import { byId, byType, get, getJson, type Id, post, postFormAsJson, postJson } from './endpoint.ts';

/** What the points requests send. Each fills the fields that it needs. */
export interface DPointsParamVo {
  page: number;
  size: number;
  roomId: Id;
  /**
   * Picked only by the student list, together with `roomId`. The class requests further down take
   * their own positional `classId`.
   */
  classId: Id;
  /**
   * One id or a list of them. The bonus request passes either form on as given, so a single id is
   * not wrapped in a list here.
   */
  students: Id | readonly Id[];
  issueNum: number;
  teacherUid: Id;
  /**
   * Typed as an id, so not only as a number. Only the name list picks it, along with `teacherUid`
   * and the page.
   */
  createTime: Id;
}

/**
 * Keeps just the named fields, and keeps them required: `PointsBody<'page' | 'size'>` is `{ page:
 * number; size: number }`, so a call without `size` does not compile. Renaming a field of the
 * interface also renames what travels, because the bodies are handed on as they are.
 */
type PointsBody<Key extends keyof DPointsParamVo> = Pick<DPointsParamVo, Key>;

/** The online school, its messages, points and classes. Sent to the teaching host. */
export const schoolEndpoints = {
  getNetworkHome: post('api/network/home', (type: number, sortNum: number, size: number = 12) => ({
    type,
    sortNum,
    size,
  })),
  getNetworkList: post(
    'api/network/network_list',
    (type: number, page: number, vague: string = '', size: number = 20) => ({
      type,
      page,
      vague,
      size,
    }),
  ),
  getFindNetwork: get('api/network/find_network', byId),
  getNetworkFrom: get('api/network/network_from', byId),
  getNetWorkStudy: post('api/network/study', (courseId: Id) => ({ courseId })),
  getKnowledge: get('api/homework/knowledge', byType),
  isTeacherStudent: get('api/school/role'),
  getPlatformIntro: getJson('api/school/platform/intro'),
  getOrganizationMsg: get('api/player/hallInfo'),
  getAdFind: get('api/ad/find'),
  applyToOrgan: postJson(
    'api/network/apply',
    (phone: string, schoolName: string, name: string, userRemark: string, type: number) => ({
      phone,
      schoolName,
      name,
      userRemark,
      type,
    }),
  ),
  getEducationMsgList: postJson('api/network/msg/msg_List', (body: { size: number; page: number }) => body),
  getEducationUnreadMsg: postJson(
    'api/network/msg/find_msg',
    (body: { size: number; page: number; schoolId: Id; receiveId: Id; sendId: Id }) => body,
  ),
  getEducationUnreadMsgCount: postJson('api/network/msg/msg_count', (body: { receiveId: Id }) => body),
  setEducationRead: postJson('api/network/msg/msg_read', (body: { schoolId: Id; receiveId: Id; sendId: Id }) => body),
  sendEducationMsg: postJson(
    'api/network/msg/msg',
    (body: { receiveId: Id; schoolId: Id; content: string; sendId: Id }) => body,
  ),

  // Points and classes
  getPointsSchoolPoint: postFormAsJson('api/points/school_point', () => ({ id: '' })),
  getPointsFindPoint: postJson('api/points/find_point', (body: PointsBody<'page' | 'size'>) => body),
  getPointsClassList: postJson('api/points/class_List', (body: PointsBody<'roomId'>) => body),
  getPointsStudentList: postJson('api/points/student_list', (body: PointsBody<'classId' | 'roomId'>) => body),
  getPointsFindStudentPoint: postJson('api/points/find_student_point', (body: PointsBody<'page' | 'size'>) => body),
  getPointsNameList: postJson(
    'api/points/name_list',
    (body: PointsBody<'teacherUid' | 'createTime' | 'page' | 'size'>) => body,
  ),
  getPointsBonusPoints: postJson(
    'api/points/bonus_points',
    (body: PointsBody<'roomId' | 'students' | 'issueNum'>) => body,
  ),
  getStudentClass: get('api/student/getStudentClass'),
  getClassStudents: get('api/student/getClassStudents', (classId: Id, page: number, size: number) => ({
    classId,
    page,
    size,
  })),
  getStudentGetClassDetail: get('api/student/get_class_detail', (classId: Id) => ({ classId })),
  getStudentClassGame: get('api/student/class_game', (classId: Id, studentId: Id, page: number, size: number) => ({
    classId,
    studentId,
    page,
    size,
  })),
};
