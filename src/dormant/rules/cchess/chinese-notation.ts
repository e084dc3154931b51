/*
 * Turns Chinese chess records in traditional notation into coordinate moves by playing them on a
 * board. `cnPgnStrToPgn` splits tags from moves, sets up the board and hands the moves to
 * `convertEntries`. For a half-move, `convertMove` finds the piece, works out its destination and
 * updates the board, on which the next half-move depends. The side to move, in `red`, decides how
 * files and directions are read, so moves have to be converted in order. One unreadable move
 * refuses the whole record.
 */
import type { ColumnFirstPoint } from '#rules/cchess/model.ts';
import { cchessPoint2PgnPoint, START_BOARD } from '#rules/cchess/notation.ts';

/**
 * Three scripts of nine digits in a row, so the index modulo 9 gives the value whatever the
 * script.
 */
const NUMBERS = '123456789一二三四五六七八九１２３４５６７８９';
/**
 * Matches `PIECE_LETTERS` position by position; a change to one needs the same change in the
 * other.
 */
const PIECE_NAMES = '車车㐷马相象士仕将帅炮包兵卒';
const PIECE_LETTERS = 'rrnnbbaakkccpp';
const ORDINALS = '一二三四五';
const DEBUG_LETTERS = 'rnbakcpRNBAKCP';
const DEBUG_NAMES = '車㐷象仕将包卒车马相士帅炮兵';
const MOVE_NUMBER = /\d\. /;

/** 1 to 9, or 0 for a character that is no number. */
const numberOf = (char: string) => (NUMBERS.indexOf(char) % 9) + 1;
const letterOf = (name: string) => PIECE_LETTERS.charAt(PIECE_NAMES.indexOf(name));

/**
 * The empty letter is tested first because `indexOf('')` is 0 and would show a blank cell as 車.
 */
export const transChinese = (letter: string) => (letter && DEBUG_NAMES[DEBUG_LETTERS.indexOf(letter)]) || '一';

/** Converts records in traditional notation (炮二平五) to coordinate moves, on a board of its own. */
export class ChineseMoveReader {
  /** The last record converted. */
  cnPgn = '';
  /**
   * Keeps the lines of the last success, also after a later failure.
   */
  private cnEuMove = '';
  /** FEN letters, by row from black's back rank. */
  private board: string[][] = [];
  /**
   * Whether red makes the next half-move; flips after each one converted.
   */
  private red = true;

  /** Empty when the record cannot be converted. */
  cnPgnStrToPgn(text: string): string {
    let movesAt = text.search(MOVE_NUMBER);
    if (movesAt < 0) return '';
    // The pattern matches a single digit, so for '12. ' it starts at the 2, and this walks back to
    // the 1.
    while (/\d/.test(text.charAt(movesAt - 1))) movesAt--;
    let tags = (text.slice(0, movesAt).split('{')[0] ?? '').replace(/\] */, ']').replaceAll('\r\n', '');
    if (!/\[FEN.*\]/.test(tags)) tags += `[FEN "${START_BOARD}"]`;
    const fenTag = /\[FEN.*\]/.exec(tags)?.[0] ?? '';
    // Ten rows of at least one character and nine slashes make 19, the shortest placement there
    // can be.
    const fen = /[A-Za-z\d/]{19,}/.exec(fenTag)?.[0];
    if (!fen) return '';
    this.setUp(fen, !fenTag.includes(' b '));
    const lines = this.convertEntries(text.slice(movesAt).replace(/\{.*\}/g, ''));
    // Results are stored only once all moves have converted, so a refusal leaves the earlier ones;
    // the board and the side to move have changed by then.
    if (lines === undefined) return '';
    this.cnEuMove = lines;
    this.cnPgn = `${tags}\n${lines}`;
    return this.cnPgn;
  }

  /** The move lines of the last record converted. */
  getCnEuMove(): string {
    return this.cnEuMove;
  }

  printCNBoard(log: (line: string) => void): void {
    for (const [row, cells] of this.board.entries()) log(`${row}:${cells.map(transChinese).join('')}`);
  }

  private setUp(fen: string, redFirst: boolean): void {
    // Digits become that many blanks, so 'R8' fills nine columns and a column number can index the
    // row. Blanks are then trimmed to empty cells, and missing rows are filled with them.
    const rows = fen.replace(/\d/g, (run) => ' '.repeat(Number(run))).split('/');
    this.board = Array.from({ length: 10 }, (_, y) =>
      Array.from({ length: 9 }, (_, x) => rows[y]?.charAt(x).trim() ?? ''),
    );
    this.red = redFirst;
  }

  private convertEntries(text: string): string | undefined {
    let result = '';
    // A line with red's move alone waits for black's, which may come under the next number.
    let held = false;
    // When black begins, the dots in red's place, as in '1. .... 炮８平５', are no move to wait for.
    let skipFirstGap = !this.red;
    for (const [index, entry] of (text.match(/\d+\. *.{4}(?: *.{4}| *)/g) ?? []).entries()) {
      const body = /.-./.test(entry) ? '' : entry.replace(/\d*. /, '');
      const [first = '', ...rest] = body.split(' ');
      let line = `${index + 1}.`;
      for (const half of [first, rest.join('')]) {
        if (/[\u4e00-\u9fa5]/.test(half)) {
          const move = this.convertMove(half);
          // Later moves depend on this one's place on the board, so conversion stops here.
          if (!move) return undefined;
          line += ` ${move}`;
          this.red = !this.red;
        } else if (held) {
          // The dots of '1. .... 马８进７' end the wait: the new number is dropped, and black's move
          // joins the line that red's move left open.
          held = false;
          line = '';
        } else if (!this.red) {
          held = !skipFirstGap;
          skipFirstGap = false;
        }
      }
      result += held ? line : `${line}\n`;
    }
    return result;
  }

  private convertMove(text: string): string | undefined {
    // The amount falls back to '?', which counts as 0, while `numberOf('')` would be 1.
    const [first = '', second = '', direction = '', amount = '?'] = text;
    if (!'进退平'.includes(direction) || numberOf(amount) === 0) return undefined;
    const from = this.findPiece(first, second, direction);
    const fromRow = from && this.board[from.y];
    const letter = from && fromRow?.[from.x];
    if (!from || !fromRow || !letter) return undefined;
    // Red's 炮二平五 starts on file 2, column 7, and goes to file 5, column 4: H2-E2.
    const to = this.destination(letter.toLowerCase(), from, direction, numberOf(amount));
    const toRow = to && this.board[to.y];
    // A row beyond the board's edge refuses the move, as with 车一退一 from the back rank.
    if (!to || !toRow) return undefined;
    // Clearing before setting keeps the piece even if both points are the same. A captured piece
    // is simply overwritten.
    fromRow[from.x] = '';
    toRow[to.x] = letter;
    return `${cchessPoint2PgnPoint(from)}-${cchessPoint2PgnPoint(to)}`;
  }

  /**
   * Reads three forms: piece and file (炮二), front or rear and piece (后车), and whatever is left as
   * a stacked pawn (三兵, 后七).
   */
  private findPiece(first: string, second: string, direction: string): ColumnFirstPoint | undefined {
    const letter = letterOf(first);
    if (letter) {
      const onFile = this.pointsOf(letter).filter(({ x }) => x === this.columnOf(numberOf(second)));
      // Of two bishops or advisors on one file, only one can go each way.
      const lower = 'ba'.includes(letter) && (direction === '进') === this.red;
      return lower ? onFile.at(-1) : onFile[0];
    }
    const frontOrRear = first === '前' || first === '后';
    if (frontOrRear && letterOf(second) !== 'p' && numberOf(second) === 0) {
      // Points run from the top, red's front, so front is index 0 for red and 1 for black. Without
      // a second piece the result is undefined and the move is refused.
      return this.pointsOf(letterOf(second))[(first === '前') === this.red ? 0 : 1];
    }
    return this.findPawn(first, numberOf(second));
  }

  /** Each side counts its stacked pawns from its own right and from the front; a file number picks the stack. */
  private findPawn(word: string, file: number): ColumnFirstPoint | undefined {
    const pawns = this.pointsOf('p');
    // Turned round, black's pawns run from the bottom up, which is front to rear for black.
    if (!this.red) pawns.reverse();
    // File 0 means that no file was named, so all nine are searched. A file with a single pawn is
    // no stack and does not count.
    const stacks = (file ? [file] : [1, 2, 3, 4, 5, 6, 7, 8, 9])
      .map((each) => pawns.filter(({ x }) => x === this.columnOf(each)))
      .filter((stack) => stack.length >= 2);
    if (word === '后') return stacks[0]?.at(-1);
    // 前 and 一 give index 0, 中 and 二 give 1. For an unknown word both searches give -1, which finds
    // no pawn.
    return stacks.flat()[Math.max('前中'.indexOf(word), ORDINALS.indexOf(word))];
  }

  private destination(
    letter: string,
    { x, y }: ColumnFirstPoint,
    direction: string,
    amount: number,
  ): ColumnFirstPoint | undefined {
    // For knights, bishops and advisors the amount is the target file; for the others it is so
    // only with 平, and otherwise a number of rows.
    const column = this.columnOf(amount);
    const straight = !'nba'.includes(letter);
    if (direction === '平') return straight ? { x: column, y } : undefined;
    // Row 0 is black's back rank, so red advances towards smaller rows and black towards larger
    // ones.
    const step = (direction === '进') === this.red ? -1 : 1;
    if (straight) return { x, y: y + step * amount };
    // A knight that shifts one column goes two rows, and one that shifts two goes one: 马８进７ moves
    // from column 7 to 6, so H9-G7.
    const twoRows = letter === 'b' || (letter === 'n' && Math.abs(column - x) === 1);
    return { x: column, y: y + step * (twoRows ? 2 : 1) };
  }

  /**
   * Each side counts files from its own right: file 1 is column 8 for red and column 0 for black.
   */
  private columnOf(file: number): number {
    return this.red ? 9 - file : file - 1;
  }

  /** The mover's pieces of one kind, from the top of the board. */
  private pointsOf(letter: string): ColumnFirstPoint[] {
    const own = this.red ? letter.toUpperCase() : letter;
    // Blank cells are ruled out first, since an unknown piece name gives an empty letter that
    // would equal them.
    return this.board.flatMap((cells, y) => cells.flatMap((cell, x) => (cell && cell === own ? [{ x, y }] : [])));
  }
}
