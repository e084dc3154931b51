/**
 * Cuts the text of a record into tokens, from left to right and without losing a character other
 * than whitespace. At each position the rules are tried in turn, and a character that fits none
 * becomes a one-character invalid token, so odd input never stops the scan. Values keep their
 * brackets and escapes; the two helpers at the end recognise such a value and strip its brackets.
 */
export type TokenType = 'parenthesis' | 'semicolon' | 'prop_ident' | 'c_value_type' | 'invalid';

export interface Token {
  readonly type: TokenType;
  /** As it stands in the text, with brackets and backslashes. */
  readonly value: string;
  readonly row: number;
  readonly col: number;
  readonly pos: number;
  readonly progress: number;
}

type Rule = readonly [type: TokenType | 'whitespace', pattern: RegExp];

/**
 * Sticky patterns match only at `lastIndex`, never further on. In a value a backslash takes the
 * next character with it, even a line feed, so `[a\]b]` is one value.
 */
export const rules: readonly Rule[] = [
  ['whitespace', /\s+/y],
  ['parenthesis', /[()]/y],
  ['semicolon', /;/y],
  ['prop_ident', /[A-Za-z]+/y],
  ['c_value_type', /\[[^\\\]]*(?:\\.[^\\\]]*)*\]/sy],
];

function matchAt(text: string, pos: number, tried: readonly Rule[]): [type: Rule[0], value: string] {
  for (const [type, pattern] of tried) {
    // The patterns are shared and remember their position, so it must be set before each try.
    pattern.lastIndex = pos;
    const match = pattern.exec(text);
    if (match) return [type, match[0]];
  }
  return ['invalid', text.charAt(pos)];
}

export function* tokenizeIter(text: string): Generator<Token> {
  let tried = rules;
  let row = 0;
  let lineStart = 0;
  for (let pos = 0; pos < text.length; ) {
    const [type, value] = matchAt(text, pos, tried);
    if (type !== 'whitespace') yield { type, value, row, col: pos - lineStart, pos, progress: pos / (text.length - 1) };
    // After one unclosed "[" no later one can close, and trying each would take quadratic time.
    if (value === '[') tried = rules.filter(([kind]) => kind !== 'c_value_type');
    // A value or a run of whitespace can span lines. After a line feed at position 4, `lineStart`
    // is 5 and a token there has column 0.
    for (let at = value.indexOf('\n'); at >= 0; at = value.indexOf('\n', at + 1)) {
      row++;
      lineStart = pos + at + 1;
    }
    pos += value.length;
  }
}

export function getTokens(text: string): Token[] {
  return [...tokenizeIter(text)];
}

export function isNodeValue(text: string): boolean {
  return text.startsWith('[') && text.endsWith(']');
}

/** What stands between a value's brackets. */
export function nodeValue(text: string | undefined): string | undefined {
  return text !== undefined && isNodeValue(text) ? text.slice(1, -1) : undefined;
}
