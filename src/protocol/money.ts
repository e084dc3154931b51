/** Amounts travel as yuan with two decimals at most, and are reckoned in whole cents: 3 × 99.9 is not 299.7 in floats. */

export const toCents = (yuan: number): number => Math.round(yuan * 100);

export const toYuan = (cents: number): number => cents / 100;

export const yuanTimes = (yuan: number, count: number): number => toYuan(toCents(yuan) * count);

export const yuanMinus = (yuan: number, less: number): number => toYuan(toCents(yuan) - toCents(less));
