/*
 * Pins text, time, naming and layout helpers to fixed inputs and results. Several cases run a list
 * through `map` or `filter` and compare the whole outcome, so one wrong entry fails the case.
 * Functions such as `ComSystemFun.getNumFromCnnum` go to `map` unbound, so they have to work
 * without `this` and with an index as second argument.
 */
import { describe, expect, it } from 'vitest';
import { ESudoExamRank, ESudoLevelExamRank } from '#protocol/sudoku-kinds.ts';
import { ComSystemFun } from '../text/names.ts';
import { FString } from '../text/text.ts';
import { CheckIdNumber, FRegex } from '../text/validate.ts';
import { dateFormat, formatSeconds, formatTime1, formatToStamp, plDate } from '../time/time.ts';
import { FUtils } from './utils.ts';

// Amounts are cut, not rounded: 123456 is 12.3456万 and shows as 12.34万, and 99,999,999 stays at
// 9999万.
describe('texts', () => {
  it.each([
    [-5, '-5'],
    [9999, '9999'],
    [10_000, '1万'],
    [11_300, '1.13万'],
    [123_456, '12.34万'],
    [99_999_999, '9999万'],
    [12_345_678_901, '123.4亿'],
  ])('shows %i as %s', (value, text) => expect(FString.moneyTransStr(value)).toBe(text));

  // With a limit of 5, six Latin letters or three Chinese characters stay, so the kept text may
  // pass the limit by a little. The emoji takes two code units and must survive whole.
  it('shortens by width, without splitting a character', () => {
    expect(['abc', 'abcdefgh', '枰澜棋社', 'abcde😀x'].map((text) => FString.omitLongStr(text, 5))).toEqual([
      'abc',
      'abcdef...',
      '枰澜棋...',
      'abcde😀...',
    ]);
    expect(FUtils.abbrString('枰澜围棋俱乐部', 8)).toBe('枰澜围...');
    expect(FString.numToStringQian(9999)).toBe('9.99千');
  });

  // In the identity rows an empty answer means valid. The first bad number differs from the good
  // one in its check digit, the second has 30 February as its birthday.
  it.each([
    [FString.isNumber, ['0', '007', '-0.5'], ['-0', '-0.0', '.5', '1e5']],
    [FRegex.verifyPhoneRegex, ['13800138000'], ['23800138000', '138001380001']],
    [FRegex.verifyAccountRegex, ['pinglan1'], ['pinglan', '12345678', 'pinglanqi', 'ping_lan1']],
    [FRegex.verifyNickNameRegex, ['小枰', 'a_b-1'], ['枰', '一二三四五六七', 'a b']],
    [
      (id: string) => CheckIdNumber(id) === '',
      ['11010519491231002x'],
      ['110105194912310021', '110105194902300020', ''],
    ],
  ])('check %# accepts and refuses', (check, good, bad) => {
    // `filter` keeps the order, so this equals `good` just when the good texts pass and the bad
    // ones fail.
    expect([...good, ...bad].filter((text) => check(text))).toEqual(good);
  });

  it('decodes Base64 from a data URL and refuses an impossible length', () => {
    const bytes = new Uint8Array([0, 255, 16, 7]);
    const text = FUtils.transformArrayBufferToBase64(bytes.buffer);
    expect(new Uint8Array(FUtils.base64ToBuffer(`data:image/png;base64,${text}`))).toEqual(bytes);
    expect(() => FUtils.pl_atob('abcde')).toThrow('not correctly encoded');
  });
});

describe('time', () => {
  // Months count from 0, so 2 is March.
  const date = new Date(2021, 2, 5, 0, 7, 3);

  it.each([
    ['yyyy-MM-dd HH:mm:ss', '2021-03-05 00:07:03'],
    ['MM月d日 h tt', '03月5日 12 am'],
    ['yyyyMMdd', 'yyyyMMdd'],
  ])('formats %s', (pattern, text) => expect(dateFormat(date, pattern)).toBe(text));

  it('writes clock texts', () => {
    // Fractions of a second are dropped (65.9 gives 01:05), and hours appear once there is a full
    // one.
    expect([65.9, 3600, undefined, -3].map((n) => formatSeconds(n))).toEqual(['01:05', '01:00:00', '00:00', '00:00']);
    expect(formatTime1('2021-03-05 09:07:03')).toBe('03/05 09:07');
  });

  it('reads server dates as local time', () => {
    expect(formatToStamp('2021-03-05 00:07:03')).toBe(date.getTime());
    expect(new plDate('2021-3-5').getTime()).toBe(new Date(2021, 2, 5).getTime());
    // A written offset wins over the local zone: 01:00 at +0100 is midnight UTC.
    expect(formatToStamp('2021-03-05T01:00:00.000+0100')).toBe(Date.UTC(2021, 2, 5));
    expect(['soon', '2021-13-01'].map(formatToStamp)).toEqual([Number.NaN, Number.NaN]);
  });
});

it('names numbers and sudoku ranks', () => {
  expect([0, 10, 11, 40, 23].map(ComSystemFun.getNumFromCnnum)).toEqual(['零', '十', '十一', '四十', '二十三']);
  expect(ComSystemFun.transitionESudoExamRankToStr(ComSystemFun.getUpRankStr(ESudoExamRank.YELLOW_1), 2)).toBe(
    '粉三段第2套',
  );
  expect(ComSystemFun.transitionESudoLevelExamRankToStr(11, undefined, '带')).toBe('黄带一段');
  expect([23, 31].map(ComSystemFun.transitionESudoLevelExamRankToStrbyIndoor)).toEqual(['业余九段', '专业一段']);
  const { PINK_1, RED_1, BLUE_3, COLOR_1, UNKNOW } = ESudoLevelExamRank;
  expect([PINK_1, RED_1, COLOR_1].map(ComSystemFun.getUpRankStr2)).toEqual([UNKNOW, BLUE_3, UNKNOW]);
});

it('lays out an arrow and an axis', () => {
  // A length of 100 would scale the head to 0.2, but the scale stops at 0.5: edge 50, half angle
  // 12.5°, so the barbs lie near x 51 and y ±11.
  expect(ComSystemFun.canvasArrows(0, 0, 100, 0).map(Math.round)).toEqual([
    51, 5, 51, 11, 100, 0, 51, -11, 51, -5, 0, 0,
  ]);
  // 70 lies below 100, so the span is 100, and two steps of 50 are the first to cover it.
  expect(FUtils.getUnitArr(0, 70, 3)).toEqual([0, 50, 100]);
  expect(() => FUtils.getUnitArr(-1, 5, 3)).toThrow('-1 out of range');
});
