/** @public */
export enum ChessPgnTokenType {
  STRING,
  /**
   * A symbol made of digits alone; "12" is one, "1-0" is not.
   */
  INTEGER,
  PERIOD,
  ASTERISK,
  LEFT_BRACKET,
  RIGHT_BRACKET,
  LEFT_PAREN,
  RIGHT_PAREN,
  /**
   * Its text is the digits after the `$`, which may be empty.
   */
  NAG,
  SYMBOL,
  COMMENT,
  /**
   * Given at the end of the text and also where no pattern fits.
   */
  EOF,
}

export interface ChessPgnToken {
  readonly type: ChessPgnTokenType;
  /**
   * Null for punctuation and the end. An empty comment or string has an empty text instead.
   */
  readonly token: string | null;
}

const {
  STRING,
  INTEGER,
  PERIOD,
  ASTERISK,
  LEFT_BRACKET,
  RIGHT_BRACKET,
  LEFT_PAREN,
  RIGHT_PAREN,
  NAG,
  SYMBOL,
  COMMENT,
  EOF,
} = ChessPgnTokenType;

/** Tried in order; the group, if there is one, is the token's text. An unclosed comment or string fits none. */
const PATTERNS: readonly (readonly [ChessPgnTokenType, RegExp])[] = [
  [PERIOD, /^\./],
  [ASTERISK, /^\*/],
  [LEFT_BRACKET, /^\[/],
  [RIGHT_BRACKET, /^\]/],
  [LEFT_PAREN, /^\(/],
  [RIGHT_PAREN, /^\)/],
  [COMMENT, /^\{([^}]*)\}/],
  [COMMENT, /^;([^\r\n]*)[\r\n]/],
  [STRING, /^"((?:[^"\\]|\\.)*)"/s],
  [NAG, /^\$(\d*)/],
  [SYMBOL, /^([^ \n\t.*[\](){;"$]+)/],
];

/** Unlike the reader that the games share, this keeps comments and never fails. */
export class ChessPgnScanner {
  private rest: string;
  /**
   * A stack: the token put back last is read first.
   */
  private readonly returned: ChessPgnToken[] = [];

  constructor(text: string) {
    // Lines that begin with `%` are emptied. The added line break lets a `;` comment on the last
    // line find its end.
    this.rest = `${text.replace(/^%.*/gm, '')}\n`;
  }

  putBack(token: ChessPgnToken): void {
    this.returned.push(token);
  }

  nextToken(): ChessPgnToken {
    return this.returned.pop() ?? this.scan();
  }

  nextTokenDropComments(): ChessPgnToken {
    let token = this.nextToken();
    // The skipped comments are consumed and cannot be read again.
    while (token.type === COMMENT) token = this.nextToken();
    return token;
  }

  private scan(): ChessPgnToken {
    this.rest = this.rest.replace(/^[ \n\t]+/, '');
    for (const [type, pattern] of PATTERNS) {
      const [whole, token = null] = pattern.exec(this.rest) ?? [];
      // A failed match yields an empty list, so `whole` is undefined. An empty token is no
      // failure, which is why `whole` is tested.
      if (whole === undefined) continue;
      this.rest = this.rest.slice(whole.length);
      // Drops the backslash and keeps the character after it, so `\"` becomes a plain quote;
      // `spell` puts the backslash back.
      if (type === STRING && token) return { type, token: token.replace(/\\(.)/gs, '$1') };
      return { type: type === SYMBOL && /^\d+$/.test(whole) ? INTEGER : type, token };
    }
    // Throwing away the remainder keeps the scanner at its end: each later scan gives EOF again
    // instead of trying the same text.
    this.rest = '';
    return { type: EOF, token: null };
  }
}

const LINE_LIMIT = 80;

/** Writes one game from its tokens. */
export class ChessPgnText {
  /**
   * The tag lines, held apart so that `getPgnString` leaves their line breaks alone.
   */
  private header = '';
  private gathered = '';
  private previous: ChessPgnTokenType | undefined;

  /** Gives the text gathered so far. Which node a token belongs to makes no difference to plain text. */
  processToken(_node: unknown, type: ChessPgnTokenType, text: string | null): string {
    // The first token after a closing bracket that opens no further tag ends the header. What
    // follows is gathered afresh as move text.
    if (this.previous === RIGHT_BRACKET && type !== LEFT_BRACKET) {
      this.header = this.gathered;
      this.gathered = '';
    }
    this.gathered += this.spell(type, text ?? '');
    // Set after `spell`, which needs the token before this one to decide on the blank.
    this.previous = type;
    return this.gathered;
  }

  getPgnString(): string {
    const lines: string[] = [];
    for (const piece of this.gathered
      .split(' ')
      .map((each) => each.trim())
      .filter(Boolean)) {
      // The last line is taken off and goes back either unchanged, with the piece on a new line,
      // or lengthened by it. A piece longer than the limit gets a line to itself.
      const line = lines.pop();
      if (line === undefined) lines.push(piece);
      else if (line.length + 1 + piece.length >= LINE_LIMIT) lines.push(line, piece);
      else lines.push(`${line} ${piece}`);
    }
    return `${this.header}\n${lines.join('\n')}\n\n`;
  }

  private spell(type: ChessPgnTokenType, text: string): string {
    // An opener takes no blank after it, and a closing bracket has already written a line break.
    // The very first token may get a blank, which the trimming in `getPgnString` removes.
    const blankUnlessAfter = (opener: ChessPgnTokenType) =>
      this.previous === opener || this.previous === RIGHT_BRACKET ? '' : ' ';
    return {
      [STRING]: ` "${text.replace(/[\\"]/g, '\\$&')}"`,
      [INTEGER]: blankUnlessAfter(LEFT_PAREN) + text,
      [PERIOD]: '.',
      [ASTERISK]: ' *',
      [LEFT_BRACKET]: '[',
      [RIGHT_BRACKET]: ']\n',
      [LEFT_PAREN]: '(',
      [RIGHT_PAREN]: ' )',
      [NAG]: ` $${text}`,
      [SYMBOL]: blankUnlessAfter(LEFT_BRACKET) + text,
      [COMMENT]: `${blankUnlessAfter(LEFT_PAREN)}{${text}}`,
      [EOF]: '',
    }[type];
  }
}
