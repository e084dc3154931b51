import { encode } from 'uqr';

/** A square path for a drawing, with its top left corner at x, y. */
export function qrCode(text: string, x: number, y: number, side: number): string {
  const { data, size } = encode(text, { border: 2, ecc: 'Q' });
  const dots = data.flatMap((cells, row) => cells.map((dark, column) => (dark ? `M${column} ${row}h1v1h-1z` : '')));
  return `<path transform="translate(${x} ${y}) scale(${side / size})" d="${dots.join('')}"/>`;
}
