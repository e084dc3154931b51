/*
 * Makes up schools and chess clubs by joining place names with endings, and searches them by name.
 * The list is rebuilt at each call, and `isListed` and the search agree on ids because both use
 * `listOf`.
 */
import { SELECT_TYPE } from '#protocol/exams.ts';
import type { DExamSchool } from '#protocol/replies/exams.ts';

/** Invented places, each after the first letter of its pinyin. */
const PLACES = `A岸芷 A安澜 B碧梧 B白蘋 C沧浪 C春涧 D丹枫 D渡云 E峨松 E洱月 F枫桥 F芳洲 G观澜 G桂溪 H荷风 H鹤汀
J锦屏 J霁川 K开霁 K空青 L兰渚 L柳浪 M梅坞 M鸣泉 N南浦 N凝翠 O藕花 O鸥波 P平湖 P蒲塘 Q栖霞 Q青溪
R若水 R瑞樟 S松涛 S漱玉 T听雨 T桃源 W望江 W梧桐 X星渚 X杏林 Y云栖 Y映月 Z竹里 Z枕流`.split(/\s/);

const ENDINGS = {
  [SELECT_TYPE.SCHOOL]: '小学 第二小学 实验小学 中心小学 中学 实验中学 外国语学校 双语学校 幼儿园 文化馆'.split(' '),
  [SELECT_TYPE.MECHANISM]: '棋院 少儿棋社 智力运动俱乐部'.split(' '),
};

/**
 * Ids are positions within one type: 安澜小学 is 11, after ten schools of 岸芷, while 安澜棋院 is 4. Adding
 * a place or an ending in the middle shifts the later ids.
 */
function listOf(type: SELECT_TYPE) {
  return PLACES.flatMap((place) =>
    ENDINGS[type].map((ending) => ({ letter: place.charAt(0), orgName: place.slice(1) + ending })),
  ).map((entry, index) => ({ ...entry, id: index + 1 }));
}

export const isListed = (type: SELECT_TYPE, id: number) => listOf(type).some((entry) => entry.id === id);

/** Those whose name holds the word, grouped by letter. */
export function organisations(type: SELECT_TYPE, word: string): DExamSchool[] {
  // An empty word matches every name.
  const found = listOf(type).filter(({ orgName }) => orgName.includes(word));
  return [...new Set(found.map(({ letter }) => letter))].map((orgIndex) => ({
    orgIndex,
    orgs: found
      .filter(({ letter }) => letter === orgIndex)
      .map(({ orgName, id }) => (type === SELECT_TYPE.SCHOOL ? { orgName, orgId: id } : { orgName, trainOrgId: id })),
  }));
}
