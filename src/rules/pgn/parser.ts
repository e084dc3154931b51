/** @public */
export enum TOKEN_TYPE {
  ERROR = -1,
  /**
   * The named types from here on start above 255, so a punctuation mark can use its own character
   * code in the same field: "[" is 91.
   */
  EOF = 256,
  SYMBOL = 257,
  STRING = 258,
  INTEGER = 259,
  NAG = 260,
  RESULT = 261,
  MOVE = 262,
}

/**
 * `type` is writable because `readPgn` turns main-line symbols into moves in place.
 */
export interface PgnToken {
  /** A TOKEN_TYPE, or the character code of a punctuation mark. */
  type: number;
  readonly str: string;
}

export type PgnTag = readonly [name: string, value: string];

const MAX_LENGTH = 255;
const MAX_NAG_DIGITS = 3;
const RESULTS = ['1-0', '0-1', '1/2-1/2'];
/**
 * The order is the numbering: a glyph's number is its index plus one, so "!" is 1 and "?!" is 6.
 */
const GLYPHS = ['!', '?', '!!', '??', '!?', '?!'];

const isMark = (token: PgnToken, mark: string) => token.type === mark.charCodeAt(0);

/** Splits the record of any game into tags and moves. What a move means is for the caller. Throws on malformed text. */
export class FPgnParser {
  /**
   * `setPgn` replaces this array instead of emptying it, so a list taken earlier keeps its tokens.
   */
  allTokens: PgnToken[] = [];
  private source = '';
  /** The source up to its first NUL. */
  private text = '';
  private at = 0;
  private kind: number = TOKEN_TYPE.ERROR;
  /**
   * The last token from `recordNext`, undefined at the end of the text. It hands the first token
   * after the tags from the tag reader to `readPgn`.
   */
  private current: PgnToken | undefined;

  get pgn(): string {
    return this.source;
  }

  set pgn(text: string) {
    this.setPgn(text);
  }

  setPgn(text: string): this {
    this.source = text;
    this.text = text.split('\0', 1)[0] ?? '';
    this.at = 0;
    this.kind = TOKEN_TYPE.ERROR;
    this.allTokens = [];
    return this;
  }

  /** Starts the token list afresh, so take `allMoves` first. */
  readOnlyPgnTags(): PgnTag[] {
    this.setPgn(this.source);
    const tags: PgnTag[] = [];
    for (;;) {
      const open = this.recordNext();
      if (!open || !isMark(open, '[')) return tags;
      const name = this.tagPart(TOKEN_TYPE.SYMBOL);
      const value = name && this.tagPart(TOKEN_TYPE.STRING);
      // Text that ends inside a tag gives the tags completed so far, while a wrong token throws in
      // `tagPart`. The tokens are tested, not their strings, so an empty value still makes a tag.
      if (!name || !value || !this.tagPart(']'.charCodeAt(0))) return tags;
      tags.push([name.str, value.str]);
    }
  }

  /**
   * Marks the symbols outside parentheses as moves and stops at the first result, at whatever
   * depth. In "e4 (c5) e5" the depth is 0, 1 and 0 again, so "c5" stays a symbol.
   */
  readPgn(): this {
    this.readOnlyPgnTags();
    const recorded = this.current;
    let depth = 0;
    // Starts with the token that ended the tags, since it has already been consumed; calling
    // `next` first would lose it, and with it the first move of a record without move numbers.
    for (let token = recorded; token && token.type !== TOKEN_TYPE.RESULT; token = this.next()) {
      if (token.type === TOKEN_TYPE.ERROR) throw new Error('Unknown token');
      // The comment is skipped as raw text, so parentheses in it leave the depth alone. An
      // unclosed one runs to the end.
      if (isMark(token, '{')) this.take(/[^}]*\}?/y);
      else if (isMark(token, '(')) depth++;
      else if (isMark(token, ')')) depth--;
      else if (token.type === TOKEN_TYPE.SYMBOL && depth === 0) token.type = TOKEN_TYPE.MOVE;
      // `recordNext` has already listed the first token, and a second push would double it.
      if (token !== recorded) this.allTokens.push(token);
    }
    return this;
  }

  allMoves(): PgnToken[] {
    return this.allTokens.filter((token) => token.type === TOKEN_TYPE.MOVE);
  }

  private tagPart(type: number): PgnToken | undefined {
    const token = this.recordNext();
    if (token && token.type !== type) throw new Error('Invalid pgn header');
    return token;
  }

  private recordNext(): PgnToken | undefined {
    this.current = this.next();
    if (this.current) this.allTokens.push(this.current);
    return this.current;
  }

  private next(): PgnToken | undefined {
    this.skipBlanks();
    if (this.at >= this.text.length) return undefined;
    const token = this.scan(this.text.charAt(this.at++));
    this.kind = token.type;
    return token;
  }

  private skipBlanks(): void {
    for (;;) {
      this.take(/[ \t\r\n]*/y);
      const char = this.text[this.at];
      if (char !== ';' && !(char === '%' && this.text[this.at - 1] === '\n')) return;
      const lineEnd = this.text.indexOf('\n', this.at);
      if (lineEnd < 0) throw new Error(char === ';' ? 'Unterminated comment' : '');
      // Stops on the line feed itself; the next round takes it as a blank and can then find
      // another comment line.
      this.at = lineEnd;
    }
  }

  private scan(first: string): PgnToken {
    if ('.[]()<>{}'.includes(first)) return { type: first.charCodeAt(0), str: first };
    if (first === '*') return { type: TOKEN_TYPE.RESULT, str: first };
    if (first === '"') return { type: TOKEN_TYPE.STRING, str: this.scanString() };
    if (first === '!' || first === '?') {
      // All four pairs of these marks are in `GLYPHS`, so the lookup always succeeds. "!!!" gives
      // 3 and then 1.
      return { type: TOKEN_TYPE.NAG, str: String(GLYPHS.indexOf(first + this.take(/[!?]/y)) + 1) };
    }
    if (first === '$') {
      const digits = this.take(/\d+/y);
      if (!digits) throw new Error('NAG Invalid:');
      return { type: TOKEN_TYPE.NAG, str: bounded('NAG', digits, MAX_NAG_DIGITS) };
    }
    if (!/[A-Za-z\d]/.test(first)) return { type: this.kind, str: '' };
    // Hyphens and slashes belong to a word, which keeps "1/2-1/2" and "C3-C4" whole. A full stop
    // does not, so "1.e4" gives three tokens.
    const word = bounded('Symbol', first + this.take(/[\w+#=:/-]*/y), MAX_LENGTH);
    if (RESULTS.includes(word)) return { type: TOKEN_TYPE.RESULT, str: word };
    return { type: /^\d+$/.test(word) ? TOKEN_TYPE.INTEGER : TOKEN_TYPE.SYMBOL, str: word };
  }

  /** There is no escape character: only a quote right before "]" ends a value. */
  private scanString(): string {
    const end = this.text.indexOf('"]', this.at);
    const value = bounded('String', this.text.slice(this.at, end < 0 ? undefined : end), MAX_LENGTH);
    if (end < 0) throw new Error(`Unterminated string: ${value}`);
    // Passes the closing quote but leaves the "]", which `readOnlyPgnTags` still expects as a
    // token.
    this.at = end + 1;
    return value;
  }

  /**
   * The pattern needs the `y` flag, so that it matches exactly at `at` and not further on. Without
   * a match the result is empty and `at` stays put.
   */
  private take(sticky: RegExp): string {
    sticky.lastIndex = this.at;
    const taken = sticky.exec(this.text)?.[0] ?? '';
    this.at += taken.length;
    return taken;
  }
}

function bounded(what: string, text: string, limit: number): string {
  if (text.length > limit) throw new Error(`${what} ${text.slice(0, limit)} too long`);
  return text;
}

export interface PgnRecord {
  readonly tags: readonly PgnTag[];
  /** The first tag whose name begins with "FEN", without control characters. */
  readonly fen: string | undefined;
  /** The main line. */
  readonly moves: readonly string[];
}

/**
 * Control characters are dropped, not turned into spaces: "4k4/9\r\n w" becomes "4k4/9 w".
 */
const startOf = (tags: readonly PgnTag[]) =>
  tags.find(([name]) => name.startsWith('FEN'))?.[1].replace(/[^ -\uffff]/g, '');

/** A record's start position, whatever follows its tags. */
export const readPgnStart = (text: string): string | undefined =>
  startOf(new FPgnParser().setPgn(text).readOnlyPgnTags());

/** Reads a whole record in one call. Throws on malformed text. */
export function readPgnRecord(text: string): PgnRecord {
  const parser = new FPgnParser().setPgn(text);
  const moves = parser
    .readPgn()
    .allMoves()
    .map((token) => token.str);
  // This second pass rewinds the parser and replaces its token list, so the moves have to be taken
  // before it.
  const tags = parser.readOnlyPgnTags();
  return { tags, fen: startOf(tags), moves };
}
