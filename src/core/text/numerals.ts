const DIGITS = '零一二三四五六七八九';

/** The Chinese numeral of 0 to 99. Other numbers stay digits. */
export function getNumFromCnnum(value: number): string {
  if (!Number.isInteger(value) || value < 0 || value > 99) return String(value);
  if (value < 10) return DIGITS.charAt(value);
  const tens = Math.floor(value / 10);
  const units = value % 10;
  return `${tens > 1 ? DIGITS.charAt(tens) : ''}十${units > 0 ? DIGITS.charAt(units) : ''}`;
}
