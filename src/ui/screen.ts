import { signal } from '@preact/signals';
import { View } from '#engine/view.tsx';
import type { Settlement } from './dialogs/options.ts';
import { BgmType, type EAnimType, Hold, type ScreenMode } from './layers.ts';
import type { ScreenName } from './registry.ts';
import { uicenter } from './uicenter.ts';

/**
 * Something opened by name. The instance is pooled, so `onLoadCompleted` starts each showing afresh; whatever it
 * listens to, watches or awaits through this owner ends with that showing.
 */
export abstract class Screen<Data = undefined> extends View {
  /** Set by the screen manager. */
  name: ScreenName | '' = '';
  readonly screenMode: ScreenMode = 'vertical';
  /** An overlay (a banner, an effect) is never the top screen: it takes no back key and chooses no music. */
  readonly overlay: boolean = false;
  /** Each closes something that has come up over the rest of the scene, the last one at the end. */
  private readonly covers: (() => unknown)[] = [];
  private readonly showing = signal<{ data: Data; open: boolean } | undefined>(undefined);

  /** What the latest showing was given. */
  get data(): Data {
    const showing = this.showing.value;
    if (!showing) throw new Error(`${this.name} has not been shown yet`);
    return showing.data;
  }

  get isOpen(): boolean {
    return this.showing.peek()?.open ?? false;
  }

  /** How firmly the player is held here. */
  get hold(): Hold {
    return Hold.none;
  }

  /** What he has begun here is known only to this screen: it waits beneath whatever else he opens. */
  get hasWork(): boolean {
    return false;
  }

  /** What becomes of his puzzle or seat here, if he leaves it for a game. */
  readonly leavingNote: string = '';

  /** He has agreed to go elsewhere. */
  letGo(): void {
    if (this.hold === Hold.place) this.close();
  }

  /** For the screen manager: a screen that has just been placed knows nothing yet. */
  get shownHold(): Hold {
    return this.showing.value?.open ? this.hold : Hold.none;
  }

  /** Runs at every showing, also of a screen that is open already. */
  onLoadCompleted(_data: Data): void {}

  /** Runs when the screen closes. */
  onDisable(): void {}

  /** Starts loading what the screen is about to need. */
  preLoadMoreRes?(): void;

  bgmType(): BgmType {
    return BgmType.ignore;
  }

  onBackPress(): void {
    this.close();
  }

  /** The back key: what has come up last goes first. */
  pressBack(): void {
    const closeCover = this.covers.at(-1);
    if (closeCover) closeCover();
    else this.onBackPress();
  }

  /** For a menu or a panel over the rest of the scene. Returns the way to take it off again. */
  coverBy(close: () => unknown): () => void {
    this.covers.push(close);
    return () => this.covers.splice(this.covers.indexOf(close), 1);
  }

  close(): void {
    uicenter.removeObjectBySelf(this);
  }

  /** For a question that may be settled without its answer. */
  protected closeIfSettled({ isOver, overCall }: Settlement): void {
    this.watch(
      () => !!isOver?.(),
      (isSettled) => isSettled && this.closeAfter(overCall),
    );
  }

  /** Closes after the closing animation. */
  closeAnimated(anim?: EAnimType): void {
    uicenter.removeBefore(this, anim);
  }

  /** Awaits an answer like `own`, with the whole stage locked meanwhile. */
  busy<T>(promise: Promise<T>): Promise<T> {
    return uicenter.lockWhile(this, promise);
  }

  /** Reads again whenever a page over this one closes, as what is shown here may have changed there. */
  onReturn(read: () => unknown): void {
    this.listen(uicenter.events, 'uncovered', (screen) => screen === this && void read());
  }

  /** Runs a caller's callback, then closes, unless the callback has shown this very screen again. */
  closeAfter(callback: (() => unknown) | undefined): void {
    const showing = this.showing.peek();
    callback?.();
    if (this.showing.peek() === showing) this.close();
  }

  /** For the screen manager. */
  begin(data: Data): void {
    this.release();
    this.showing.value = { data, open: true };
    this.onLoadCompleted(data);
  }

  /** For the screen manager. */
  end(): void {
    const showing = this.showing.peek();
    if (showing) showing.open = false;
    this.release();
    this.onDisable();
  }
}
