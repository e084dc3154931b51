/*
 * Holds the catalogue of competitions as plain data, with one lookup by key. PLANS is the single
 * list that the lobby, the pages and the results read; they filter it by `tab`, `kind`, `host` or
 * `recommended`, or go through `planOf`. The youth series is described apart from it, while its
 * groups are plans like the others, three of them built by `ageGroup`. The constants before the
 * list are pieces that several plans share or that are too long to stand inside one.
 */
import { EntrantSex, FeeType } from '#protocol/competitions.ts';
import { checkersRule, TWO_GAME_MATCH } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { refuse } from '../reply.ts';
import { FIELDS } from './forms.ts';
import type { Plan } from './plan.ts';

const { go, cchess, chess, checkers, gobang, sudoku } = GameKind;

/**
 * Each line is one game and becomes a list of moves. A move such as `f6xd4xb6` takes twice and
 * must stay one word, since the line is split at spaces.
 */
const SMALL_DRAUGHTS = [
  'g3-h4 b6-c5 h2-g3 c5-d4 e3xc5 d6xb4 a3xc5 h6-g5 c3-b4 g5-f4 g3xe5 f6xd4xb6 b4-a5',
  'c3-b4 d6-c5 b4xd6 e7xc5 e3-d4 c5xe3 d2xf4 f6-g5 f4-e5 g5-f4 e5-d6 c7xe5 a3-b4 h6-g5 b4-a5 g5-h4',
  'g3-h4 f6-e5 c3-b4 e5-f4 e3xg5 h6xf4 f2-e3 b6-a5 e3xg5 a5xc3 b2xd4 g7-h6 g5-f6 e7xg5 h4xf6 d6-e5 f6-e7 e5xc3 d2xb4',
].map((line) => line.split(' '));

/**
 * The colour comes from the position in the line: `e5 c4 g4` becomes `play black e5`, `play white
 * c4`, `play black g4`. Dropping or adding a single point would swap the colours of all that
 * follow.
 */
const SMALL_GO = [
  'e5 c4 g4 d7 f7 e3 f3 c6 e8 d8 e2 d2',
  'f6 d4 c6 g4 e3 d3 f4 g5 g6 f3 e4',
  'e5 g5 e7 f3 d3 g7 c5 e2 d2 f8 e8',
].map((line) => line.split(' ').map((point, index) => `play ${index % 2 ? 'white' : 'black'} ${point}`));

/**
 * Plans that need another `le` spread this and set their own after it; the later key wins.
 */
const ONE_PUZZLE = { md: MatchMode.Speed, tm: 900, le: '1,2' };
/**
 * `gongs` and `scores` are lists of the same length, separated by commas. `difficultyRuleOf` makes
 * one question of each score, so '5,5,10' gives three questions with wins of 5, 5 and 10.
 */
const several = (gongs: string, scores: string, le: string) => ({ md: MatchMode.MoreSpeed, gongs, scores, le });

const UNDERTAKING = `本人自愿报名参赛，并郑重承诺：

一、由本人独立完成全部对局，不请他人代下，不接受任何形式的场外指导。

二、对局期间不查阅棋谱，不使用任何对弈或分析软件。

三、按时进入对局，尊重对手，不故意拖延，不消极比赛。

四、服从裁判的判罚；如有异议，在对局结束后通过申诉提出。

如有违反，本人愿意接受取消成绩的处理。`;

/** A floating advert knows a series by the length of its code: 21 characters, which no competition's code has. */
export const YOUTH_SERIES = {
  key: 'sudoku-youth-series-1',
  title: '智力运动青苗系列赛',
  motto: '数独分龄三组 · 五子棋女子组',
  kind: sudoku,
  notice: '数独各组按出生年份分组，报名时请填写参赛者本人的身份证号，系统会为您匹配组别。',
} as const;

/**
 * Both ends of `ages` are shown in the motto, so [5, 10] reads 5至10岁. The three calls below use 5
 * to 10, 11 to 18 and 19 to 99, which leave no gap and no overlap; whoever moves one bound must
 * move its neighbour too.
 */
function ageGroup(key: string, name: string, ages: readonly [number, number], le: string): Plan {
  return {
    key,
    title: `青苗系列赛 ${name}`,
    motto: `${ages[0]}至${ages[1]}岁 · 同题竞速`,
    kind: sudoku,
    format: 'speed',
    tab: 'series',
    setup: { ...ONE_PUZZLE, le },
    form: [FIELDS.name, FIELDS.idCard, FIELDS.mobile, FIELDS.photo],
    group: { name, ages },
  };
}

/**
 * The order here is the order in the lobby, because the filters keep it: the recommended list
 * starts with `cchess-open` and `sudoku-arena`, then comes the series, then `go-nine`. Keys must
 * be unique, since `planOf` takes the first match. An edition carries the key of its plan, so
 * renaming one makes `planOf` refuse editions that still hold the old key. `cchess-partner` is
 * also named in pages.ts, and the partner's ranking takes the first plan whose `host` is
 * `partner`, so a second one would go unnoticed there.
 */
export const PLANS: readonly Plan[] = [
  {
    key: 'cchess-open',
    title: '冬季象棋公开赛',
    motto: '以棋会友 · 不限等级',
    kind: cchess,
    format: 'swiss',
    tab: 'official',
    recommended: true,
    undertaking: UNDERTAKING,
    notice: '本赛事报名一分钟后即开赛，共三轮。\n\n每轮开始后请在十分钟内进入对局，逾时按缺席判负。',
    broadcast: ['欢迎各地棋友同场切磋', '完赛即可领取电子证书'],
  },
  {
    key: 'sudoku-arena',
    title: '数独竞技场',
    motto: '三档难度 · 同题竞速',
    kind: sudoku,
    format: 'speed',
    tab: 'official',
    recommended: true,
    setup: ONE_PUZZLE,
    levels: [
      { title: '入门', count: 1, setup: several('4,4,6', '5,5,10', '1') },
      { title: '进阶', count: 2, setup: several('6,9', '15,25', '3') },
      { title: '大师', count: 3, setup: several('4,6,6,9', '5,15,15,35', '5') },
    ],
  },
  {
    key: 'go-nine',
    title: '九路围棋快棋赛',
    motto: '实名参赛 · 随到随下',
    kind: go,
    format: 'queue',
    tab: 'official',
    recommended: true,
    setup: { bs: 9, tm: 300 },
    samples: SMALL_GO,
    needs: 'realName',
  },
  {
    key: 'chess-arena',
    title: '国际象棋擂台赛',
    motto: '自由匹配 · 三局定名次',
    kind: chess,
    format: 'queue',
    tab: 'official',
    recommended: true,
    broadcast: ['二十分钟内可连下三局'],
  },
  {
    key: 'gobang-double',
    title: '五子棋双局对抗赛',
    motto: '一先一后 · 两局见分晓',
    kind: gobang,
    format: 'swiss',
    tab: 'official',
    recommended: true,
    extra: { gameRule: TWO_GAME_MATCH },
  },
  {
    key: 'checkers-small',
    title: '六十四格跳棋赛',
    motto: '小棋盘 · 每轮两局',
    kind: checkers,
    format: 'swiss',
    tab: 'official',
    recommended: true,
    extra: { gameRule: TWO_GAME_MATCH, r: checkersRule.checkers64 },
    samples: SMALL_DRAUGHTS,
  },
  {
    key: 'chess-gold',
    title: '金马杯国际象棋赛',
    motto: '金币报名 · 三轮积分',
    kind: chess,
    format: 'swiss',
    tab: 'official',
    fee: { type: FeeType.gold, amount: 200 },
  },
  {
    key: 'sudoku-athlete',
    title: '数独运动员积分赛',
    motto: '注册运动员专场',
    kind: sudoku,
    format: 'speed',
    tab: 'official',
    setup: { ...ONE_PUZZLE, le: '3,4' },
    needs: 'athlete',
  },
  {
    key: 'go-masters',
    title: '烂柯围棋名手赛',
    motto: '名手云集 · 席位已满',
    kind: go,
    format: 'swiss',
    tab: 'official',
    full: true,
  },
  {
    key: 'cchess-autumn',
    title: '金秋象棋团体赛',
    motto: '六社会战 · 圆满落幕',
    kind: cchess,
    format: 'swiss',
    tab: 'official',
    recommended: true,
    daysAgo: 30,
  },
  {
    key: 'sudoku-autumn',
    title: '金秋数独锦标赛',
    motto: '三十位高手同题竞速',
    kind: sudoku,
    format: 'speed',
    tab: 'official',
    setup: ONE_PUZZLE,
    daysAgo: 16,
  },
  {
    key: 'gobang-city',
    title: '五子棋城市联赛',
    motto: '为你的城市而战',
    kind: gobang,
    format: 'swiss',
    tab: 'cooperation',
    form: Object.values(FIELDS),
  },
  {
    key: 'go-pine',
    title: '松风杯围棋邀请赛',
    motto: '松风棋院协办',
    kind: go,
    format: 'swiss',
    tab: 'cooperation',
    fee: { type: FeeType.money, amount: 30 },
  },
  {
    key: 'checkers-egret',
    title: '霁鹭杯百格跳棋赛',
    motto: '霁鹭赛事平台承办',
    kind: checkers,
    format: 'swiss',
    tab: 'cooperation',
    host: 'eventPlatform',
    fee: { type: FeeType.money, amount: 20 },
  },
  {
    key: 'cchess-partner',
    title: '街坊象棋联谊赛',
    motto: '合作平台联合举办',
    kind: cchess,
    format: 'swiss',
    tab: 'cooperation',
    host: 'partner',
  },
  {
    key: 'chess-campus',
    title: '校园国际象棋赛',
    motto: '先报名 · 后补资料',
    kind: chess,
    format: 'swiss',
    tab: 'cooperation',
    form: [FIELDS.name, FIELDS.mobile],
    formComesLater: true,
  },
  ageGroup('youth-u10', '数独儿童组', [5, 10], '1'),
  ageGroup('youth-u18', '数独少年组', [11, 18], '2'),
  ageGroup('youth-open', '数独成人组', [19, 99], '3'),
  {
    key: 'youth-gobang',
    title: '青苗系列赛 五子棋女子组',
    motto: '女子专场 · 不限年龄',
    kind: gobang,
    format: 'swiss',
    tab: 'series',
    form: [FIELDS.name, FIELDS.idCard],
    sex: EntrantSex.women,
    group: { name: '五子棋女子组' },
  },
];

/**
 * Callers use the result without a check, as an unknown key ends in a refusal. The key of
 * YOUTH_SERIES is unknown here too, so code that may meet it has to compare first.
 */
export function planOf(key: string): Plan {
  return PLANS.find((plan) => plan.key === key) ?? refuse('赛事不存在');
}
