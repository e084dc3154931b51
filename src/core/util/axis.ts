const LIMIT = 10;
const power = (exponent: number) => Number(`1e${exponent}`);
const powers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index);

/** From 10^-10 up to 10^10. */
const STEPS = [
  ...powers(-LIMIT, -5).map(power),
  ...powers(-4, LIMIT - 1).flatMap((exponent) => [power(exponent), Number(`5e${exponent}`)]),
  2,
  power(LIMIT),
].sort((a, b) => a - b);

/** The powers of ten on either side of a value. */
function decadeOf(value: number): { down: number; up: number } {
  if (value === 0) return { down: 0, up: 0 };
  if (value > power(LIMIT) || value < power(-LIMIT)) throw new Error(`${value} out of range`);
  const below = (exponent: number) => (value >= 1 ? power(exponent) <= value : power(exponent) < value);
  const exponent = powers(-LIMIT, LIMIT).findLast(below) ?? -LIMIT;
  return { down: power(exponent), up: power(exponent + 1) };
}

/** `count` evenly spaced values for a chart's axis that cover `lower` to `upper`. */
export function getUnitArr(lower: number, upper: number, count: number): number[] | undefined {
  const low = decadeOf(lower).down;
  const span = decadeOf(upper).up - low;
  const step = STEPS.find((candidate) => (count - 1) * candidate >= span);
  return step === undefined ? undefined : Array.from({ length: count }, (_, index) => low + index * step);
}
