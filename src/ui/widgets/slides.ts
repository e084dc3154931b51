import type { VNode } from 'preact';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { Ease, type Tween } from '#engine/tween.ts';

/** A picture's address, or a page that the screen draws itself. */
export type Slide = string | VNode;

export interface SlideOptions {
  /** An endless strip: the first page follows the last. */
  infinite: boolean;
  /** Slides all the way back after the last page. */
  loop: boolean;
  autoPlay: boolean;
  delay: number;
  speed: number;
  showPager: boolean;
  /** A release nearer than this to the press is a tap. */
  tapDistance: number;
  fit: 'cover' | 'contain';
  /** Gets the index in the list given to `setImages`. */
  clickHandler?: (index: number) => unknown;
  pageChangeListener?: (page: number) => unknown;
}

const TURN_WAIT = 300;
const SWIPE_WAIT = 200;

function canShow(slide: Slide): Promise<boolean> {
  return new Promise((resolve) => {
    if (typeof slide !== 'string' || !slide) return resolve(slide !== '');
    Object.assign(new Image(), { onload: () => resolve(true), onerror: () => resolve(false), src: slide });
  });
}

/** The state of a carousel; `Carousel` draws it. It ends with its owner's showing. */
export class Slides extends Owner {
  @observable pages: readonly { slide: Slide; index: number }[] = [];
  /** The page shown or being slid to, from 0. */
  @observable current = 0;
  /** Where the strip stands, in pages; -1 and `pages.length` are the endless strip's copies. */
  @observable offset = 0;
  private target = 0;
  private isAnimate = false;
  private slide: Tween | undefined;

  constructor(
    private readonly owner: Owner,
    readonly options: SlideOptions,
  ) {
    super();
  }

  /** Pictures that do not load are left out. */
  async setImages(slides: readonly Slide[] = []): Promise<void> {
    this.reset();
    this.onRelease(this.owner.onRelease(() => this.reset()));
    const shown = await this.own(Promise.all(slides.map(canShow)));
    this.pages = slides.map((slide, index) => ({ slide, index })).filter(({ index }) => shown[index]);
    this.resume();
  }

  reset(): void {
    this.release();
    this.pages = [];
    this.isAnimate = false;
    this.current = 0;
    this.offset = 0;
  }

  start(): void {
    this.every(this.options.delay, this.next);
  }

  stop(): void {
    this.clearTimer(this.next);
  }

  next(byUser = false): void {
    this.step(1, byUser);
  }

  prev(byUser = false): void {
    this.step(-1, byUser);
  }

  move(page: number, byUser = false): void {
    const count = this.pages.length;
    if (count < 2) return;
    const copies = this.options.infinite ? 1 : 0;
    this.slide?.cancel();
    this.stop();
    this.isAnimate = true;
    this.target = clamp(page, -copies, count - 1 + copies);
    this.current = (this.target + count) % count;
    this.after(byUser ? SWIPE_WAIT : TURN_WAIT, this.runSlide);
    this.options.pageChangeListener?.(this.current);
  }

  /** Completes the running slide at once. */
  stopAnimate(): void {
    if (!this.isAnimate) return;
    this.clearTimer(this.runSlide);
    this.slide?.cancel();
    this.isAnimate = false;
    this.offset = this.current;
    this.resume();
  }

  /** False when the strip cannot be dragged now. */
  press(): boolean {
    if (this.isAnimate || this.pages.length < 2) return false;
    this.stop();
    return true;
  }

  drag(pages: number): void {
    if (!this.isAnimate) this.offset = this.current - clamp(pages, -1, 1);
  }

  letGo(distance: number): void {
    if (this.isAnimate) return;
    if (Math.abs(distance) >= this.options.tapDistance) {
      this.step(distance < 0 ? 1 : -1, true);
    } else {
      this.offset = this.current;
      this.resume();
    }
  }

  tap(): void {
    const page = this.pages[this.current];
    if (page && !this.isAnimate) this.options.clickHandler?.(page.index);
  }

  private step(by: number, byUser: boolean): void {
    const { infinite, loop } = this.options;
    const count = this.pages.length;
    this.move(loop && !infinite ? (this.current + by + count) % count : this.current + by, byUser);
  }

  private runSlide(): void {
    this.slide = this.tween({
      from: this.offset,
      to: this.target,
      duration: this.options.speed,
      ease: Ease.quadOut,
      onUpdate: (offset) => (this.offset = offset),
      onComplete: () => this.stopAnimate(),
    });
  }

  private resume(): void {
    if (this.options.autoPlay && this.pages.length > 1) this.start();
  }
}

const COMMON = { loop: false, delay: 3000, speed: 200, showPager: true };

/** Advertisements: endless, and turning by itself. */
export class UIBanner extends Slides {
  constructor(owner: Owner, options: Partial<SlideOptions> = {}) {
    super(owner, { ...COMMON, infinite: true, autoPlay: true, tapDistance: 20, fit: 'cover', ...options });
  }
}

/** Pictures of goods and guide pages: shown whole, and turned by the player. */
export class UIProductSlide extends Slides {
  constructor(owner: Owner, options: Partial<SlideOptions> = {}) {
    super(owner, { ...COMMON, infinite: false, autoPlay: false, tapDistance: 10, fit: 'contain', ...options });
  }
}
