/*
 * Turns the time rule of a room or competition into the Chinese text shown for it, and offers
 * small lookups for names and pictures beside it. `getMatchDesc` picks the wording by game, while
 * `getRuleDesc` serves callers without a game and borrows the wording for chess. Both build their
 * lines from helpers that give a falsy value when a line does not apply, and `joinLines` drops
 * those. Nothing here keeps state.
 */
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { gameName, gameOf } from '../games.ts';
import { HOUR_SEC, MIN_SEC } from '../time/time.ts';

/** The time rule of a room or a competition. Times are seconds, `gameMinute` too; 0 means none. */
export interface MatchTimeRule {
  gameMinute?: number;
  stepSecond?: number;
  /** The step time of the opening moves. */
  preStepTime?: number;
  addSeconds?: number;
  ruleType?: number;
  /** Byo-yomi: the length of a period and their number. */
  gameSecond?: number;
  secondCount?: number;
  matchingGameType?: number;
  questionNumber?: number;
  gainsGold?: number;
  tricketGold?: number;
}

const BYO_YOMI_RULE = 2;
const UNKNOWN = '未知';

const GAME_TYPES: Partial<Record<number, string>> = {
  [GameGt.FAST]: '普通赛',
  [GameGt.RANK]: '棋力测评',
  [GameGt.MATCH]: '比赛场',
  [GameGt.FRIEND]: '好友对局',
};

const SUDOKU_RESULTS = new Map([
  ['abandon', '放弃'],
  ['complete', '完成'],
  ['fail', '解题失败'],
  ['timeout', '回答超时'],
  ['absent', '缺席'],
]);

const MEDALS = ['common/champion.png', 'common/second.png', 'common/third.png'];

/**
 * Zero and undefined mean no limit. Parts that are 0 are left out: 3601 gives '1小时1秒' and 90 gives
 * '1分30秒'. A negative total has no part above 0 and ends as '0秒'.
 */
function getTimeDes(total: number | undefined): string {
  if (!total) return '不限时';
  const hours = Math.floor(total / HOUR_SEC);
  const minutes = Math.floor((total % HOUR_SEC) / MIN_SEC);
  const seconds = total % MIN_SEC;
  const parts = [
    hours > 0 && `${hours}小时`,
    minutes > 0 && `${minutes}${seconds ? '分' : '分钟'}`,
    seconds > 0 && `${seconds}秒`,
  ];
  return parts.filter(Boolean).join('') || '0秒';
}

/**
 * Rounds to the nearest minute: 1800 gives 30 and 20 gives 0, which `getRuleDesc` takes as
 * untimed.
 */
const gameMinutes = (rule: MatchTimeRule) => Math.round((rule.gameMinute ?? 0) / MIN_SEC);
const hasStepTime = (rule: MatchTimeRule) => Boolean(rule.stepSecond || rule.preStepTime);
const addedLine = (rule: MatchTimeRule) => rule.addSeconds && `加秒：${rule.addSeconds}秒`;

/** Leaves out the lines that do not apply. */
function joinLines(...lines: (string | 0 | false | undefined)[]): string {
  return lines.filter(Boolean).join('\n');
}

/**
 * An opening time alone still earns a line, with '无' as the step time. Callers build `openingNote`
 * even when `preStepTime` is missing; the note is then meaningless and is left out here.
 */
function stepLine(rule: MatchTimeRule, openingNote: string): string | false {
  const step = rule.stepSecond ? getTimeDes(rule.stepSecond) : '无';
  return hasStepTime(rule) && `步时：${step}${rule.preStepTime ? openingNote : ''}`;
}

/**
 * The order of the tests decides the wording. Go has one form for every room, and a `MATCH` room
 * comes before the gobang rounds, so gobang there names the first round; in a `RANK` room it names
 * the first four.
 */
function openingNote(rule: MatchTimeRule, kind: GameKind, room: RoomType | undefined): string {
  if (kind === GameKind.go) return `${rule.stepSecond ? '' : ' '}(第一手${rule.preStepTime}秒)`;
  if (room === RoomType.MATCH) return `（${kind === GameKind.gobang ? '第一回合' : '第一步'}${rule.preStepTime}秒）`;
  if (kind !== GameKind.gobang) return `（前三步${rule.preStepTime}秒）`;
  return `（${room === RoomType.RANK ? '前四回合' : '前三回合'}${rule.preStepTime}秒）`;
}

function solvingDesc({ questionNumber, stepSecond, gainsGold, tricketGold }: MatchTimeRule): string {
  const text = joinLines(
    questionNumber && `题目：共${questionNumber}题`,
    stepSecond && `题目时间：${stepSecond}秒`,
    gainsGold && `输赢：${gainsGold}金币`,
    tricketGold && `门票：${tricketGold}金币`,
  );
  // The closing line break is added only when there is text, so a rule with none of these values
  // gives ''.
  return text && `${text}\n`;
}

function getMatchDesc(rule: MatchTimeRule, kind: GameKind, room?: RoomType): string {
  if (rule.matchingGameType === GameGt.SOLVE) return solvingDesc(rule);
  const gameLine = `局时：${gameMinutes(rule)}分钟`;
  // Games that `gameOf` does not find, and sudoku, show the game time alone.
  if (!gameOf(kind) || kind === GameKind.sudoku) return gameLine;
  const step = stepLine(rule, openingNote(rule, kind, room));
  // The closing line names what loses on time, so the step time appears there only if it has a
  // line above.
  const stepLimit = step ? '步时、' : '';
  if (kind !== GameKind.go) return joinLines(gameLine, step, addedLine(rule), `${stepLimit}局时超时判负`);
  // For go, byo-yomi takes the place of the game time in the closing line: with `ruleType` 2, 30
  // seconds and 3 periods it adds '读秒：30秒3次'.
  const byoYomi = rule.ruleType === BYO_YOMI_RULE && `读秒：${rule.gameSecond}秒${rule.secondCount}次`;
  return joinLines(gameLine, step, byoYomi, `黑贴7.5目，${stepLimit}${byoYomi ? '读秒' : '局时'}超时判负`);
}

function getRuleDesc(rule: MatchTimeRule, room?: RoomType): string {
  if (gameMinutes(rule) === 0) return '局时:不限时';
  const step = stepLine(rule, openingNote(rule, GameKind.chess, room));
  return joinLines(`局时：${gameMinutes(rule)}分钟`, step, addedLine(rule), '步时、局时超时判负');
}

export const GameUtils = {
  getMatchDesc,
  getRuleDesc,
  getTimeDes,
  getBeforeStepCountByGameKind: (kind: GameKind): number => gameOf(kind)?.openingMoves ?? 0,
  getChGameNameByKind: (kind: GameKind): string => gameName(kind, UNKNOWN),
  getChGameTypeByGt: (gt: GameGt): string => GAME_TYPES[gt] ?? UNKNOWN,
  // A missing or unlisted result reads as still answering.
  getSudokuResultName: (result: string | undefined): string => SUDOKU_RESULTS.get(result ?? '') ?? '答题中',
  // Places count from 1; those outside the medals give ''.
  getRankingSkin: (place: number): string => MEDALS[place - 1] ?? '',
  getForbidSkin: (): string => 'common/img_forbid.png',
  // `&nbsp;` is deleted, not turned into a space, and other entities stay as written.
  changeHtmlToString: (markup: string): string => markup.replace(/<[^>]*>|&nbsp;/gi, ''),

  // Drops every part equal to one in `removed` and appends `added` at the end: 'a,b,c' without 'b'
  // and with 'd' gives 'a,c,d'.
  replaceArr(text: string, removed: readonly string[], added: readonly string[], separator: string): string {
    return [...text.split(separator).filter((part) => !removed.includes(part)), ...added].join(separator);
  },
};
