import { Logger } from '../log/log.ts';
import { numToTimeStr } from '../time/time.ts';
import { clamp } from '../util/clamp.ts';

interface CountUnit {
  size: number;
  name: string;
  /** How many significant digits are shown. */
  digits: number;
}

const MONEY_UNITS: readonly CountUnit[] = [
  { size: 1e8, name: '亿', digits: 4 },
  { size: 1e4, name: '万', digits: 4 },
];
const COUNT_UNITS: readonly CountUnit[] = [...MONEY_UNITS, { size: 1e3, name: '千', digits: 3 }];

/** Truncates and never rounds: a player must not seem to own more than he does. */
function abbreviate(value: number, units: readonly CountUnit[]): string {
  const unit = units.find(({ size }) => value >= size);
  if (!unit || !/^\d+$/.test(String(value))) return String(value);
  const wholeDigits = String(Math.floor(value / unit.size)).length;
  const scale = 10 ** clamp(unit.digits - wholeDigits, 0, 2);
  return `${Math.floor(value / (unit.size / scale)) / scale}${unit.name}`;
}

function moneyTransStr(value: number): string;
function moneyTransStr(value: number | undefined): string | undefined;
function moneyTransStr(value: number | undefined): string | undefined {
  return value === undefined || value === null ? undefined : abbreviate(value, MONEY_UNITS);
}

/** Every 16-bit unit above 0xFF counts 2. */
export function textWidth(text: string): number {
  return text.length + (text.match(/[\u0100-\uffff]/g)?.length ?? 0);
}

const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{10fff}\u{1e800}-\u{1efff}]/u;

/** A name as it stands in a sentence: it can neither turn the words around it nor begin a line of its own. */
export function nameInText(name: string | undefined): string {
  const plain = (name ?? '').replace(/\s+/g, ' ').replace(/[\p{Cc}\p{Cf}]/gu, '');
  return RIGHT_TO_LEFT.test(plain) ? `\u2068${plain}\u2069` : plain;
}

/** For pages that may not use the clipboard interface, as in a phone shell. */
function copyBySelection(text: string): void {
  const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true });
  Object.assign(field.style, { position: 'fixed', opacity: '0' });
  document.body.append(field);
  field.select();
  if (!document.execCommand('copy')) Logger.warn('FString', 'copying was refused');
  field.remove();
}

export const FString = {
  moneyTransStr,
  numToTimeStr,

  numToStringQian: (value: number): string => abbreviate(value, COUNT_UNITS),

  stringJoin: (separator: string, ...parts: (string | number)[]): string => parts.join(separator),

  changeAssignPosStr(text: string, position: number, piece: string): string {
    return text.slice(0, position) + piece + text.slice(position + piece.length);
  },

  isNumber(text: string): boolean {
    return /^-?\d+(\.\d+)?$/.test(text) && !/^-[0.]+$/.test(text);
  },

  /** Only U+0391 to U+FFE5 count 2, unlike in `textWidth`. */
  getStrLength(text: string): number {
    return text.length + (text.match(/[\u0391-\uffe5]/g)?.length ?? 0);
  },

  /** A text wider than `maxWidth` is cut after the character that passes `cutWidth`. */
  omitLongStr(text: string | undefined, maxWidth: number, cutWidth = maxWidth): string {
    if (!text || textWidth(text) <= maxWidth) return text ?? '';
    let kept = '';
    for (const character of text) {
      kept += character;
      if (textWidth(kept) > cutWidth) break;
    }
    return `${kept}...`;
  },

  copyToStr(text: string): void {
    if (navigator.clipboard) navigator.clipboard.writeText(text).catch(() => copyBySelection(text));
    else copyBySelection(text);
  },
};

const zh = new Map([['UI_ReSendTip', '重新发送']]);

export const i18n = {
  t: (key: string): string | null => zh.get(key) ?? null,
};
