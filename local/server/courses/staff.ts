/*
 * Holds the teachers of the courses and the schools they belong to. `teacher` builds each entry,
 * taking the school's description from `SCHOOLS` and the avatar from the `uid`.
 */
import type { CourseTeacher } from '#protocol/replies/courses.ts';
import { avatarAddress } from '../players/avatars.ts';

/**
 * The keys also serve as the type of `schoolName`, so a teacher at a school without a description
 * does not compile.
 */
const SCHOOLS = {
  枰澜棋院: '枰澜棋院开在西子湖畔，六种棋都有常设班。这里的老师相信：一次只讲一个道理，讲完就上棋盘试。',
  青苗少儿棋校: '青苗少儿棋校专教四到十二岁的孩子。课短、图多、口诀顺，家长陪着看也能学会。',
  松风弈社: '松风弈社由几位退役棋手创办，看重计算和复盘，课程多从实战里的一个片段讲起。',
};

export interface Teacher extends CourseTeacher {
  uid: number;
  schoolName: string;
  schoolDesc: string;
}

function teacher(uid: number, name: string, schoolName: keyof typeof SCHOOLS, text: string): Teacher {
  // `introduce` is JSON text, not an object: it holds the text and a list of pictures, which is
  // empty here.
  const introduce = JSON.stringify({ text, imgs: [] });
  // The remainder keeps the avatar number between 0 and 29: 7001 gives 11 and 7006 gives 16.
  return { uid, name, schoolName, schoolDesc: SCHOOLS[schoolName], avatar: avatarAddress(uid % 30), introduce };
}

/**
 * Each `uid` must be unique, because the teacher route takes the first match.
 */
export const TEACHERS = {
  shen: teacher(
    7001,
    '沈听松',
    '枰澜棋院',
    '围棋业余6段，执教十五年。擅长把吃子手筋拆成几步小问题，让学生自己算出答案。',
  ),
  gu: teacher(
    7002,
    '顾小满',
    '青苗少儿棋校',
    '少儿围棋和五子棋教练，带过三百多个零基础的孩子。她的课从数气开始，一步也不跳。',
  ),
  pei: teacher(7003, '裴远山', '松风弈社', '象棋棋协大师，喜欢研究古谱杀法。常说先把杀形记熟，中局才知道往哪里走。'),
  lin: teacher(
    7004,
    '林若溪',
    '枰澜棋院',
    '国际象棋教练，连续六年带队参加省青少年赛。每堂课只练一种战术，直到一眼能看出来。',
  ),
  he: teacher(7005, '贺云舟', '松风弈社', '国际跳棋和五子棋两项教练，以弃子组合见长。他的学生都背得出那句“有吃必吃”。'),
  su: teacher(
    7006,
    '苏九宫',
    '青苗少儿棋校',
    '数独出题人，做过八年小学数学老师。主张不猜不试，每填一个数都说得出理由。',
  ),
};
