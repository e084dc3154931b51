/*
 * Writes a game as PGN text and a position as a plain text diagram.
 */
import { FCColor, type PrettyMove } from './constants.ts';
import { letterRows } from './fen.ts';
import type { Position } from './position.ts';

export interface PgnLayout {
  readonly newline_char?: string;
  /** 0 keeps the moves on one line. */
  readonly max_width?: number;
}

export function writePgn(
  header: Readonly<Record<string, string>>,
  moves: readonly PrettyMove[],
  { newline_char = '\n', max_width = 0 }: PgnLayout,
): string {
  const tags = Object.entries(header)
    .map(([name, value]) => `[${name} "${value}"]${newline_char}`)
    .join('');
  const elements: string[] = [];
  for (const { color, san } of moves) {
    // Black's move is joined to White's element, so the count of elements gives the next move
    // number; a list that opens with Black starts with "1. ...".
    const opening = color === FCColor.WHITE ? `${elements.length + 1}.` : (elements.pop() ?? '1. ...');
    elements.push(`${opening} ${san}`);
  }
  if (header.Result !== undefined) elements.push(header.Result);

  const lines: string[] = [];
  for (const element of elements) {
    const line = lines.at(-1);
    // A move pair is not split, so one longer than the width still gets a line of its own.
    if (line === undefined || (max_width > 0 && line.length + element.length > max_width)) lines.push(element);
    else lines[lines.length - 1] = `${line} ${element}`;
  }
  // The tags already end in a line break, so one more leaves the blank line before the moves.
  return tags + (tags && moves.length > 0 ? newline_char : '') + lines.join(newline_char);
}

export function drawBoard(pos: Position): string {
  const border = '   +------------------------+';
  const ranks = letterRows(pos).map((row, y) => ` ${8 - y} |${row.replaceAll(' ', '.').replace(/./g, ' $& ')}|`);
  return [border, ...ranks, border, '     a  b  c  d  e  f  g  h', ''].join('\n');
}
