/*
 * Writes Go moves as wire text, reads them back, and turns result texts into Chinese sentences.
 * `cmd` decides which way `read` goes, so it must be "re" before a result is decoded.
 */
import { MoveCommand } from '../stones/command.ts';
import type { GoColor, GoPoint } from './model.ts';

const COLUMNS = 'abcdefghjklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';
const QUARTERS = ['', '1/4', '1/2', '3/4'];

/** Go's wire texts: the move "play black d4" and, with `cmd` "re", the result "b+r". */
export class FGTP extends MoveCommand {
  rule = 'chinese';
  /** The sentence that a decoded result reads as. */
  result = '';

  constructor(public boardsize = 19) {
    super();
  }

  protected writePoint({ x, y }: GoPoint): string {
    // The small letters skip "i" and rows count from the bottom: on 19 lines, x 3 and y 15 give
    // "d4".
    return `${COLUMNS.charAt(x)}${this.boardsize - y}`;
  }

  protected readPoint(word: string): GoPoint {
    // An unknown letter gives x -1 and a missing number gives y NaN, so callers must check the
    // range.
    return { x: COLUMNS.indexOf(word.charAt(0)), y: this.boardsize - Number.parseInt(word.slice(1), 10) };
  }

  protected override read(text: string): boolean {
    if (this.cmd !== 're') return super.read(text);
    const bare = text.replace('=', '').replace(' ', '');
    const sentence = resultSentence(bare, this.rule);
    this.result = sentence ?? bare;
    return sentence !== undefined;
  }
}

function resultSentence(text: string, rule: string): string | undefined {
  if (text === '0') return '平局';
  const [, side, margin = ''] = /^([wb])\+([^+]*)$/.exec(text) ?? [];
  if (!side) return undefined;
  const winner = side === 'w' ? '白' : '黑';
  if (margin === 'r') return `${winner}中盘胜`;
  const score = Number.parseFloat(margin);
  return `${winner}胜利${Number.isNaN(score) ? '' : scoreToString(score, rule)}`;
}

export function scoreToString(score: number, rule: string): string {
  if (rule.toLowerCase() !== 'chinese') return `${score}目`;
  const whole = Math.floor(score);
  // Only exact quarters have an entry: 3.75 gives index 3 and "3又3/4子". For 3.3 there is none, and
  // a whole score finds the empty text, so both print as plain numbers.
  const fraction = QUARTERS[(score - whole) * 4];
  if (!fraction) return `${score}子`;
  return whole === 0 ? `${fraction}子` : `${whole}又${fraction}子`;
}

export function encodeGoMove(color: GoColor, pt: GoPoint, boardsize: number): string {
  return Object.assign(new FGTP(boardsize), { color, pt }).encode();
}

/** A result in words; a text of another shape stands for itself. */
export function goResultText(text: string): string {
  const command = new FGTP();
  command.cmd = 're';
  command.decode(text);
  return command.result;
}
