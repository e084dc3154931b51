/** Each digit as pen strokes from the top left corner of a box of 5 by 9, and on to that of the next, 7 further. */
const DIGITS = [
  'm0 4.5c0 6 5 6 5 0s-5-6-5 0m7-4.5',
  'm1 1.6l2-1.6v9m4-9',
  'm.2 2c.3-2.8 4.7-2.7 4.6.4c0 2-2.6 4-4.7 6.6h4.9m2-9',
  'm.3 1.3c1.2-2.1 4.3-1.5 4.3.8c0 1.5-1.2 2.1-2.4 2.1c3.6 0 3.7 4.8.2 4.8c-1.1 0-1.9-.5-2.4-1.4m7-7.6',
  'm3.9 9v-9l-4 6.5h5.4m1.7-6.5',
  'm4.5 0h-3.7l-.5 4.1c5.3-2.1 6 4.9 2 4.9c-1 0-1.8-.5-2.2-1.2m6.9-7.8',
  'm4.2.4c-2.6-1.3-4.2 1.2-4.2 5c0 5 5 4.5 5 .8c0-3.4-4.3-3.4-5-.4m7-5.8',
  'm0 0h5l-3.3 9m5.3-9',
  'm2.5 4.1c-3-.2-2.9-4.1 0-4.1s3 3.9 0 4.1c-3.4.2-3.4 4.9 0 4.9s3.4-4.7 0-4.9m4.5-4.1',
  'm.8 8.6c2.6 1.3 4.2-1.2 4.2-5c0-5-5-4.5-5-.8c0 3.4 4.3 3.4 5 .4m2-3.2',
];
const ADVANCE = 7;
const WIDTH = 5;
export const NUMERAL_HEIGHT = 9;

/**
 * Path data of a whole number, centred on (x, y). Hundreds of numbers in one path cost the browser far less than as
 * many texts, each of which it would style, shape and lay out.
 */
export function numeralPath(number: number, x: number, y: number): string {
  const digits = String(number);
  let path = `M${x - (ADVANCE * (digits.length - 1) + WIDTH) / 2} ${y - NUMERAL_HEIGHT / 2}`;
  for (const digit of digits) path += DIGITS[Number(digit)];
  return path;
}
