import { batch } from '@preact/signals';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { stage } from '#engine/stage.ts';
import { wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import type { DEndgameComData } from './model.ts';

export const PAGE_SIZE = 10;
/** How far the highest page comes down, to clear the controls. */
export const HEADROOM = 200;
/** A release this near the middle page's end turns the pages. */
const TURN_MARGIN = 500;

export const pageOfLevel = (level: number) => Math.floor((Math.max(1, level) - 1) / PAGE_SIZE) + 1;

type Geometry = Pick<DEndgameComData, 'bigPointBgH' | 'levelPosArr' | 'totalCount'>;

/** Nothing for a request that fails. */
type PageLoader = (page: number) => Promise<DEndgameLevel | undefined>;

/** The three pages of the endless map that are drawn, and how they follow a drag. Pages count from 1. */
export class EndlessPages extends Owner {
  @observable nowNum = 0;
  @observable middlePageNum = 1;
  /** The top of the middle page, down from the top of the stage. */
  @observable y = 0;
  /** By page number: the middle page and those of its two neighbours that have come. */
  @observable drawn: ReadonlyMap<number, DEndgameLevel> = new Map();
  private readonly levelMap = new Map<number, DEndgameLevel>();

  constructor(
    private readonly scene: Geometry,
    private readonly load: PageLoader,
  ) {
    super();
  }

  open(first: DEndgameLevel): Promise<void> {
    const { page = 1 } = first;
    this.levelMap.set(page, first);
    return this.draw(page);
  }

  /** Asks for everything anew, around that level unless the player already stands higher. */
  refresh(level = 0): Promise<void> {
    this.release();
    this.levelMap.clear();
    this.drawn = new Map();
    this.nowNum = Math.max(this.nowNum, level);
    return this.draw(pageOfLevel(this.nowNum));
  }

  /** Refuses a move that would bare the stage. */
  drag(by: number): boolean {
    const y = this.y + by;
    if (y > this.lowestY || y < this.highestY) return false;
    this.y = y;
    return true;
  }

  /** Goes as far as it can. */
  roll(by: number): Promise<void> {
    this.y = clamp(this.y + by, this.highestY, this.lowestY);
    return this.letGo(by);
  }

  /** `disY` is the last movement; a positive one has pulled higher levels into view. */
  letGo(disY: number): Promise<void> {
    return this.oneAtATime(async () => {
      if (this.drawn.size === 0) await this.draw(this.middlePageNum);
      else if (disY > 0 && this.y > -TURN_MARGIN) await this.extend(1);
      else if (disY < 0 && this.y < this.restingY + TURN_MARGIN) await this.extend(-1);
    });
  }

  /** With the middle page's foot at the foot of the stage. */
  private get restingY(): number {
    return stage.height - this.scene.bigPointBgH;
  }

  private get lowestY(): number {
    return HEADROOM + (this.drawn.has(this.middlePageNum + 1) ? this.scene.bigPointBgH : 0);
  }

  private get highestY(): number {
    return this.restingY - (this.drawn.has(this.middlePageNum - 1) ? this.scene.bigPointBgH : 0);
  }

  private async draw(page: number): Promise<void> {
    this.middlePageNum = page;
    const middle = await this.getPage(page);
    if (!middle) return;
    batch(() => {
      this.nowNum = wholeLevel(middle.currentPoint);
      this.drawn = new Map([[page, middle]]);
      this.y = this.placeOfCurrentLevel();
    });
    await Promise.all([page + 1, page - 1].map(async (next) => this.put(next, await this.getPage(next))));
  }

  private placeOfCurrentLevel(): number {
    const { levelPosArr, bigPointBgH, totalCount = 0 } = this.scene;
    const index = (this.nowNum - 1) % PAGE_SIZE;
    const place = levelPosArr[index];
    if (!place) return this.restingY;
    // At its foot or at the top of the stage, but lower if the level would be above the stage or under the controls.
    const clearY = 2 * HEADROOM - (bigPointBgH - place.bottom);
    if (index < PAGE_SIZE / 2) return Math.max(this.restingY, clearY);
    if (this.nowNum <= totalCount - PAGE_SIZE / 2) return this.restingY + place.bottom - bigPointBgH / 4;
    return clamp(clearY, 0, HEADROOM);
  }

  /** Fills the empty slot on that side, or else brings in the page beyond it and makes the neighbour the middle. */
  private async extend(way: 1 | -1): Promise<void> {
    const next = this.middlePageNum + way;
    if (!this.drawn.has(next)) return this.put(next, await this.getPage(next));
    const beyond = await this.getPage(next + way);
    if (!beyond) return;
    batch(() => {
      this.middlePageNum = next;
      this.y -= way * this.scene.bigPointBgH;
      this.put(next + way, beyond);
    });
  }

  private put(page: number, levels: DEndgameLevel | undefined): void {
    if (!levels) return;
    const pages = [...new Map(this.drawn).set(page, levels)];
    this.drawn = new Map(pages.filter(([number]) => Math.abs(number - this.middlePageNum) <= 1));
  }

  /** Nothing outside the chapter. */
  private async getPage(page: number): Promise<DEndgameLevel | undefined> {
    if (page < 1) return undefined;
    const levels = this.levelMap.get(page) ?? (await this.own(this.load(page)));
    if (!levels?.smallPoints?.length) return undefined;
    this.levelMap.set(page, levels);
    return levels;
  }
}
