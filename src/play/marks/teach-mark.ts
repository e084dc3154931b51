import { observable } from '#engine/observable.ts';
import { xyKey } from '../board/grid.ts';
import { EOptionType, MarkType, type TeachTag } from './model.ts';

/** For the screen that places marks to compare with. @public */
export const MAX_MARKS_OF_A_SHAPE = 20;
/** @public */
export const MAX_MARKS = 150;

const SHAPES = [EOptionType.CHECKMARK, EOptionType.FORK, EOptionType.TRIANGLE, EOptionType.SQUARE];

/** Hands out the values of a range in order, freed ones first. */
class Sequence {
  /** The values of loaded marks. */
  readonly used = new Set<number>();
  private highest: number;
  private freed: number[] = [];
  private before: { highest: number; freed: number[] } | undefined;

  constructor(
    private readonly first: number,
    private readonly last: number,
  ) {
    this.highest = first - 1;
  }

  next(): number | undefined {
    this.freed.sort((a, b) => a - b);
    this.before = { highest: this.highest, freed: [...this.freed] };
    return this.freed.shift() ?? (this.highest < this.last ? ++this.highest : undefined);
  }

  undo(): void {
    Object.assign(this, this.before);
    this.before = undefined;
  }

  free(value: number): void {
    this.freed.push(value);
  }

  /** Carries on after the loaded marks. */
  resume(): void {
    const { first, last, used } = this;
    this.highest = Math.max(first - 1, ...[...used].filter((value) => value <= last));
    this.freed = Array.from({ length: this.highest - first + 1 }, (_, i) => first + i).filter((v) => !used.has(v));
    this.before = undefined;
  }

  clear(): void {
    this.used.clear();
    this.resume();
  }
}

/** The tags of the board that is being annotated, and their lettering and numbering. */
class FTeachMark {
  /** By `xyKey`, oldest first. */
  @observable teachTagPool: ReadonlyMap<string, TeachTag> = new Map();
  readonly shapeCounts = new Map<EOptionType, number>();
  private readonly letters = new Sequence(65, 90);
  private readonly numbers = new Sequence(1, 100);

  getLetterArray = (): ReadonlySet<number> => this.letters.used;
  getNumArray = (): ReadonlySet<number> => this.numbers.used;
  /** Undo the last allocation. */
  resetLetter = () => this.letters.undo();
  resetNumber = () => this.numbers.undo();
  eraseLetter = (letter: string) => this.letters.free(letter.charCodeAt(0));
  eraseNumber = (text: string) => this.numbers.free(Number.parseInt(text, 10));
  canShowMark = (x: number, y: number, type: MarkType) => this.tagAt(x, y)?.type !== type;
  canErase = (x: number, y: number) => this.tagAt(x, y) !== undefined;

  /** A point holds one tag. */
  place(tag: TeachTag): void {
    this.teachTagPool = new Map(this.teachTagPool).set(xyKey(tag.x, tag.y), tag);
  }

  clearMarks(): void {
    this.teachTagPool = new Map();
    this.shapeCounts.clear();
    this.letters.clear();
    this.numbers.clear();
  }

  /** A point keeps its letter. Nothing after "Z". */
  getNextLetter(x: number, y: number): string | undefined {
    const own = this.nameAt(x, y, MarkType.LETTER);
    if (own) return own;
    const code = this.letters.next();
    return code === undefined ? undefined : String.fromCharCode(code);
  }

  getNextNumber(x: number, y: number): number | undefined {
    return Number(this.nameAt(x, y, MarkType.NUMBER)) || this.numbers.next();
  }

  /** Counts a loaded mark; call `setEraseList` after the last. */
  countMark({ type, markName }: { type: EOptionType; markName?: string | null }): void {
    if (SHAPES.includes(type)) this.shapeCounts.set(type, (this.shapeCounts.get(type) ?? 0) + 1);
    else if (markName && type === EOptionType.NUMBER) this.numbers.used.add(Number.parseInt(markName, 10));
    else if (markName && type === EOptionType.LETTER) this.letters.used.add(markName.charCodeAt(0));
  }

  setEraseList(): void {
    this.letters.resume();
    this.numbers.resume();
  }

  private tagAt(x: number, y: number): TeachTag | undefined {
    return this.teachTagPool.get(xyKey(x, y));
  }

  private nameAt(x: number, y: number, type: MarkType): string | null {
    const tag = this.tagAt(x, y);
    return tag?.type === type ? tag.markName : null;
  }
}

export const teachMark = new FTeachMark();
