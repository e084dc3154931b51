/*
 * Turns go's result texts and settings into Chinese wording, and a result into the outcome for one
 * player. The result methods share one parser, which finds the favoured colour and the detail
 * after the sign. A draw does not fit the parser's pattern, so the methods that report draws test
 * for it before parsing. Margins in stones are then written as fractions or doubled into points.
 */
import { DGameResultType, VOID_GAME } from '#protocol/game.ts';
import { GoColor, GoResult } from '#rules/go/model.ts';

export interface HadicapData {
  readonly showName: string;
  readonly hadicap: number;
  readonly komi: number;
}

/**
 * Rows are found by komi and handicap together, because two of them have handicap 0. From two
 * stones up, the komi equals the number of stones.
 */
export const HANDICAPS: readonly HadicapData[] = [
  { showName: '分先/黑贴7.5目', hadicap: 0, komi: 7.5 },
  { showName: '让先/黑贴0目', hadicap: 0, komi: 0 },
  ...[2, 3, 4, 5, 6, 7, 8, 9].map((count) => ({ showName: `${count}子/黑贴${count}目`, hadicap: count, komi: count })),
];

const DRAW = '0';

/** "W+" and "B-" both favour white. The detail is "R" for a resignation, or the margin in stones. */
function readResult(text: string) {
  // The pattern is not anchored, so 'RE: B+3.75' is read from the 'B' on. The detail may be empty,
  // as in 'B+', and holds at most one decimal point.
  const [, sign, detail = ''] = /([WB][+-])(\w*\.?\w*)/.exec(text) ?? [];
  if (!sign) return undefined;
  const white = sign === 'W+' || sign === 'B-';
  return {
    color: white ? GoColor.WHITE : GoColor.BLACK,
    winner: white ? '白' : '黑',
    loser: white ? '黑' : '白',
    detail,
  };
}

/** The wording of go's results, leads and settings. */
export const GoDataMgr = {
  getAINickName: () => '枰澜围棋棋童',

  getDiffcultShowContent(level: number): string {
    if (level <= 3) return '简单';
    return level <= 6 ? '普通' : '困难';
  },

  getAITitle: (level: number): string => `人机对弈 ${GoDataMgr.getDiffcultShowContent(level)}`,

  getKomiOrHandicapShowContent(komi: number | string, handicap: number | string): string {
    // Both arguments become numbers first, so '7.5' and 7.5 find the same row. A pair that is not
    // in the table gives an empty text.
    return HANDICAPS.find((row) => row.komi === Number(komi) && row.hadicap === Number(handicap))?.showName ?? '';
  },

  getResultDesc(type: DGameResultType, text: string): string {
    if (text === DRAW) return '和棋';
    const result = readResult(text);
    if (!result) return '';
    const { winner, loser, detail } = result;
    // For a flight or a timeout the type alone decides the wording, and the detail is ignored:
    // 'W+T' needs no reading of its 'T'.
    if (type === DGameResultType.Escape || type === DGameResultType.OutOnLine) return `${loser}逃跑，${winner}胜`;
    if (type === DGameResultType.OverTime) return `${loser}超时，${winner}胜`;
    if (type !== DGameResultType.Normal) return '';
    return detail === 'R' || detail === 'Resign' ? `${winner}中盘胜` : `${winner}胜${GoDataMgr.getFraction(detail)}`;
  },

  getGiveUpResultDesc: (loser: GoColor) => (loser === GoColor.BLACK ? '白中盘胜' : '黑中盘胜'),

  getResult(text: string, color: GoColor, reason = ''): GoResult {
    // A void game outranks its text: even 'B+R' is then neither won nor lost.
    if (reason === VOID_GAME) return GoResult.Invalid;
    if (text === DRAW) return GoResult.peace;
    return readResult(text)?.color === color ? GoResult.win : GoResult.lose;
  },

  getResultLeading(text: string): string {
    const result = readResult(text);
    return result ? `${result.winner}领先${GoDataMgr.getFraction(result.detail)}` : '';
  },

  /** A lead in stones is twice as many points. */
  getTerrDesc(text: string, unit = '目'): string {
    const result = readResult(text);
    if (!result) return '';
    // Details such as 'R' or an empty one give NaN, and then only the leading side is named.
    const stones = Number.parseFloat(result.detail);
    return `${result.winner}领先${Number.isNaN(stones) ? '' : `${stones * 2}${unit}`}`;
  },

  // '3.75' splits into 3 and 75/100; the common divisor 25 shortens that to 3/4, giving '3又3/4子'.
  // For '0.5' the whole part is dropped, leaving '1/2子', and '2.0' has no fraction, leaving '2子'.
  getFraction(detail: string): string {
    const [whole = '', digits] = detail.split('.');
    // Without a decimal point the detail comes back unchanged and without a unit.
    if (digits === undefined) return detail;
    const numerator = Number(digits);
    if (!numerator) return `${Number(whole)}子`;
    const denominator = 10 ** digits.length;
    const divisor = GoDataMgr.getCommonDivisor(denominator, numerator);
    return `${Number(whole) ? `${Number(whole)}又` : ''}${numerator / divisor}/${denominator / divisor}子`;
  },

  // Euclid's method: (100, 75) goes to (75, 25), then to (25, 0), and the answer is 25.
  getCommonDivisor: (a: number, b: number): number => (b === 0 ? a : GoDataMgr.getCommonDivisor(b, a % b)),
};
