/*
 * Builds the courses on sale from a compact table of entries while the module loads. An entry
 * names its films by number; these are looked up in FILMS, and the first of them decides the kind
 * of game and, with the entry's tag, the tag id. The two ids of a course come from the entry's
 * place in the table. After that nothing changes: courseBy finds a course under either id, and
 * tagsOf lists the tags of a kind.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { CourseTag } from '#protocol/replies/courses.ts';
import { refuse } from '../reply.ts';
import { FILMS, type Film } from './films/films.ts';
import { TEACHERS, type Teacher } from './staff.ts';

const TAG_NAMES: Record<PlayableKind, readonly [string, string]> = {
  [GameKind.go]: ['入门基础', '吃子手筋'],
  [GameKind.cchess]: ['炮的杀法', '杀法进阶'],
  [GameKind.chess]: ['得子战术', '杀王练习'],
  [GameKind.checkers]: ['走法规则', '战术组合'],
  [GameKind.gobang]: ['基本棋形', '取胜要诀'],
  [GameKind.sudoku]: ['规则入门', '解题技巧'],
};

/**
 * A tag's id is the kind times ten plus the name's place, 0 or 1. COURSES works out tagId by the
 * same sum, so the two must change together.
 */
export const tagsOf = (kind: PlayableKind): CourseTag[] =>
  TAG_NAMES[kind].map((name, index) => ({ id: kind * 10 + index, name }));

export interface Course {
  id: number;
  courseId: number;
  kind: PlayableKind;
  /** The words on its cover, which also begin its name. */
  heading: string;
  /**
   * Everything before the first full-width colon becomes the heading: 征子：一路追到棋盘边 gives 征子.
   */
  name: string;
  tagId: number;
  teacher: Teacher;
  /** Yuan; 0 is free. */
  price: number;
  films: readonly [Film, ...Film[]];
  /** Before anyone here bought it. */
  buyers: number;
}

type Entry = [name: string, tag: 0 | 1, teacher: Teacher, price: number, films: [number, ...number[]]];

const { shen, gu, pei, lin, he, su } = TEACHERS;

/** Newest first. A film that is sold by itself is in no free course. */
const ENTRIES: readonly Entry[] = [
  ['围棋第一课：从数气到逃子', 0, gu, 0, [11, 12]],
  ['吃子四法：双打、征子、枷吃与倒扑', 1, shen, 39.9, [13, 14, 15, 16]],
  ['征子：一路追到棋盘边', 1, shen, 12, [14]],
  ['气与提子：第一次吃子', 0, gu, 0, [11]],
  ['劫与死活：读懂两条要紧的规则', 0, shen, 19.9, [17, 18]],
  ['倒扑：舍一子得三子', 1, shen, 12.5, [16]],
  ['双打吃：一手棋两处得利', 1, gu, 9.9, [13]],
  ['围棋全程班：零基础八讲', 0, gu, 68, [11, 12, 13, 14, 15, 16, 17, 18]],
  ['枷吃：不打吃也能吃子', 1, shen, 12, [15]],
  ['打吃与逃子：救回自己的棋', 0, gu, 0, [12]],
  ['打劫：先找劫材再提回', 0, shen, 9.9, [17]],
  ['两眼做活：抢占直三的要点', 0, shen, 15, [18]],
  ['重炮杀：空头炮的厉害', 0, pei, 0, [21]],
  ['基本杀法：重炮、马后炮、双车错', 1, pei, 29.9, [21, 22, 23]],
  ['马后炮：马控将门炮发威', 0, pei, 12, [22]],
  ['双车错：两车交替成杀', 1, pei, 12, [23]],
  ['马的捉双：一步攻两子', 0, lin, 0, [31]],
  ['战术三讲：捉双、底线杀与牵制', 1, lin, 36, [31, 32, 33]],
  ['底线杀：别忘了给王留出口', 1, lin, 15, [32]],
  ['象的牵制：让后动弹不得', 0, lin, 15, [33]],
  ['连跳吃子：有吃必吃', 0, he, 0, [41]],
  ['跳棋入门：连跳、弃子与升王', 1, he, 25, [41, 42, 43]],
  ['弃一吃二：最简单的组合', 1, he, 9.9, [42]],
  ['升王与飞吃：王的长斜线', 0, he, 9.9, [43]],
  ['活三与活四：见三就要挡', 0, gu, 0, [51]],
  ['连珠三讲：活三、四三与禁手', 1, he, 22, [51, 52, 53]],
  ['四三取胜：黑棋的制胜一手', 1, he, 12, [52]],
  ['三三禁手：黑棋不能下的点', 0, gu, 6, [53]],
  ['认识数独：行、列与宫', 0, su, 0, [1]],
  ['数独进阶：行列排除与区块排除', 1, su, 12, [4, 5]],
  ['排除法：盯住一个数字', 0, su, 0, [2]],
  ['区块排除法：两格也能占一行', 1, su, 8, [5]],
];

/**
 * Runs while COURSES is being built, so an entry with an unknown film number fails at load, not
 * when a player opens the course.
 */
const filmOf = (id: number): Film => FILMS.find((film) => film.id === id) ?? refuse('视频不存在');

/**
 * Library stores holdings under courseId, which follows from the index, so an entry has to keep
 * its place to remain the course its owners hold. The third entry has index 2: id 503, courseId
 * 9003 and, as it has a price, 60 + 274 % 420 = 334 buyers.
 */
export const COURSES: readonly Course[] = ENTRIES.map(([name, tag, teacher, price, [first, ...rest]], index) => {
  const { kind } = filmOf(first);
  return {
    id: 501 + index,
    courseId: 9001 + index,
    kind,
    heading: name.replace(/：.*/, ''),
    name,
    tagId: kind * 10 + tag,
    teacher,
    price,
    films: [filmOf(first), ...rest.map(filmOf)],
    buyers: (price ? 60 : 900) + ((index * 137) % 420),
  };
});

/**
 * The key matters because the two ids have separate ranges: 503 finds a course as id and is
 * refused as courseId.
 */
export const courseBy = (key: 'id' | 'courseId', value: number): Course =>
  COURSES.find((course) => course[key] === value) ?? refuse('课程不存在');
