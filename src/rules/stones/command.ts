/*
 * Translates between a move and its line of text for both games. The base class handles the
 * command word, the colour and passes, while subclasses supply only the spelling of a point.
 * Decoding stores what it reads in the object itself, and encoding writes from those same fields.
 */
import { NO_POINT, StoneColor, type StonePoint } from './model.ts';

export interface DecodeReport {
  readonly succeed: boolean;
  /** The text as it was read: in lower case, without its first line feed. */
  readonly str: string;
}

/** One wire command such as "play black d4". The games differ in how they write a point. */
export abstract class MoveCommand {
  color = StoneColor.EMPTY;
  pt = NO_POINT;
  private word = 'play';

  protected abstract writePoint(pt: StonePoint): string;
  protected abstract readPoint(word: string): StonePoint;

  get cmd(): string {
    return this.word;
  }

  set cmd(word: string) {
    this.word = word.toLowerCase();
  }

  encode(): string {
    return this.cmd === 'play' ? `play ${this.encodeColor()} ${this.encodePoint()}` : '';
  }

  encodeColor(): string {
    // A numeric enum also maps values back to names: 2 gives "BLACK".
    return StoneColor[this.color].toLowerCase();
  }

  encodePoint(): string {
    return this.pt.x === -1 && this.pt.y === -1 ? 'pass' : this.writePoint(this.pt);
  }

  decode(text: string | undefined): DecodeReport | undefined {
    if (!text) return undefined;
    const str = text.toLowerCase().replace('\n', '');
    return { succeed: this.read(str), str };
  }

  decodeColor(word: string): boolean {
    if (word !== 'black' && word !== 'white') return false;
    this.color = word === 'black' ? StoneColor.BLACK : StoneColor.WHITE;
    return true;
  }

  decodePoint(word: string): boolean {
    const lowered = word.toLowerCase();
    if (lowered.length < 2) return false;
    const pt = lowered === 'pass' ? NO_POINT : this.readPoint(lowered);
    // `readPoint` signals an unreadable point by a NaN `y`; the former `pt` then stays.
    if (Number.isNaN(pt.y)) return false;
    this.pt = pt;
    return true;
  }

  protected read(text: string): boolean {
    const [, color, point] = text.split(' ');
    // A text with fewer than three words counts as success and changes nothing.
    if (this.cmd !== 'play' || color === undefined || point === undefined) return true;
    // Read before the `&&` below, so that a bad colour doesn't keep the point from being read.
    const colorRead = this.decodeColor(color);
    return this.decodePoint(point) && colorRead;
  }
}
