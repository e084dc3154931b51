import { LHttpAPI } from '#net/http/api.ts';
import { type ExamGame, OTHER_ORGANISATION } from '#protocol/exams.ts';

const EXAMINEE = {
  name: '林青山',
  mobile: '13800000000',
  idCard: '330102201403071234',
  province: '浙江省',
  city: '杭州市',
  area: '上城区',
  orgId: OTHER_ORGANISATION,
  trainOrgId: OTHER_ORGANISATION,
};

/** For the samples of the play screens, which the server opens only to an examinee with a try. */
export async function enrolForSample(type: ExamGame, code: string): Promise<void> {
  await Promise.all([LHttpAPI.reqSaveBindInfo({ ...EXAMINEE, type }), LHttpAPI.reqCheckersExchangeCode(code)]);
}
