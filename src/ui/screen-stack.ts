import { untracked } from '@preact/signals';
import { Logger } from '#core/log/log.ts';
import { clock } from '#engine/clock.ts';
import { Emitter } from '#engine/emitter.ts';
import { observable } from '#engine/observable.ts';
import { throwLater } from '#engine/throw-later.ts';
import { uiloading } from './busy-lock.ts';
import { type BgmType, EAnimType, Hold, type ScreenMode, UILayer, type uiCreateGroup } from './layers.ts';
import { classOf, type ScreenName, type Screens } from './registry.ts';
import type { Screen } from './screen.ts';

const MOTION_MS = 300;

export interface ShowOptions {
  group?: uiCreateGroup;
  /** Screens to close first. */
  remove?: readonly ScreenName[];
  /** False opens it without its animation. */
  tween?: boolean;
  anim?: EAnimType;
}

type ShowArguments<Data> = undefined extends Data
  ? [options?: ShowOptions & { data?: Data }]
  : [options: ShowOptions & { data: Data }];

let openings = 0;

/** One screen on a layer, from its opening to its closing. */
export class OpenScreen {
  readonly key = ++openings;
  @observable motion: 'open' | 'close' | undefined;
  anim = EAnimType.default;
  group: uiCreateGroup | undefined;

  constructor(
    readonly name: ScreenName,
    readonly screen: Screen<unknown>,
    readonly layer: UILayer,
    /** A pooled screen is the one instance of its name; any other is a throwaway that is found only by itself. */
    readonly pooled: boolean,
  ) {}
}

interface StackEvents {
  shown: [name: ScreenName];
  music: [type: BgmType];
  orientation: [mode: Exclude<ScreenMode, 'none'>];
  /** A screen was opened or closed. */
  changed: [];
  /** The page over this one has closed. */
  uncovered: [screen: Screen<unknown>];
  clearGroup: [group: uiCreateGroup];
  givenUp: [open: OpenScreen];
}

/** Opens and closes screens by name, keeps closed ones in a pool, and lets the top one choose music and orientation. */
export class ScreenStack {
  readonly events = new Emitter<StackEvents>();
  /** In drawing order. */
  @observable open: readonly OpenScreen[] = [];
  /** The screen most recently opened anew. */
  curUIName = '';
  private screenMode: ScreenMode = 'vertical';
  private readonly pool = new Map<ScreenName, Screen<unknown>>();

  /** The firmest hold of all open screens. */
  get hold(): Hold {
    return Math.max(Hold.none, ...this.open.map(({ screen }) => screen.shownHold));
  }

  letGo(): void {
    for (const { screen } of this.open) screen.letGo();
  }

  /** Opens a screen, or brings an open one forward and hands it the new data. */
  show<Name extends ScreenName>(name: Name, layer: UILayer, ...[options]: ShowArguments<Screens[Name]>): void {
    untracked(() => {
      const open = this.find(name);
      if (open) {
        this.stopClosing(open);
        this.place(open);
        this.load(open, options?.data);
        return;
      }
      for (const other of options?.remove ?? []) this.removeUI(other);
      const screen = this.pool.get(name) ?? this.construct(name);
      if (!screen) return;
      this.pool.set(name, screen);
      this.curUIName = name;
      this.setScreenMode(screen.screenMode);
      screen.preLoadMoreRes?.();
      this.enter(new OpenScreen(name, screen, layer, true), options);
    });
  }

  /** Builds a throwaway instance of a screen, which ends by its own `close` or by `removeObjectBySelf`. */
  createNew<Name extends ScreenName>(
    name: Name,
    layer: UILayer,
    ...[options]: ShowArguments<Screens[Name]>
  ): Screen<unknown> | undefined {
    const screen = this.construct(name);
    if (screen) untracked(() => this.enter(new OpenScreen(name, screen, layer, false), options));
    return screen;
  }

  removeUI(name: ScreenName): void {
    const open = this.find(name);
    if (open) this.leave(open);
    else Logger.warn(this, `移除不存在的UI[${name}]`);
  }

  removeObjectBySelf(screen: Screen<unknown>): void {
    this.leave(this.list.find((open) => open.screen === screen));
  }

  /** Closes a screen after its closing animation. */
  removeBefore(screen: Screen<unknown>, anim = EAnimType.default): void {
    const open = this.list.find((each) => each.screen === screen);
    if (!open || open.motion === 'close') return;
    open.anim = anim;
    open.motion = 'close';
    clock.once(MOTION_MS, open, () => this.leave(open));
  }

  /** Closes a screen that has thrown while opening or drawing. */
  giveUp(open: OpenScreen): void {
    this.leave(open);
    this.events.event('givenUp', open);
  }

  removeShowUI(keep: readonly ScreenName[]): void {
    this.leaveAll((open) => !keep.includes(open.name));
  }

  /** Every screen is built anew at its next opening, without what it has kept so far. */
  emptyPool(): void {
    this.pool.clear();
  }

  popUI(): void {
    this.leave(this.list.filter((open) => open.pooled).at(-1));
  }

  /** A question of the system stays: it is not about the game that has ended, and more may hang on its answer. */
  popStack(layer: UILayer, andAbove = false): void {
    this.leaveAll(
      (open) => open.name !== 'UISystemMessage' && (open.layer === layer || (andAbove && open.layer > layer)),
    );
  }

  /** The back key. */
  popUIByStep(skipWaitBox = false): void {
    if (!uiloading.holdsBackKey) this.getTopView(skipWaitBox)?.pressBack();
  }

  /** Hands the back key to the screen under the given one. */
  passBackKey(from: Screen<unknown>): void {
    const screens = this.candidates();
    screens[screens.indexOf(from) - 1]?.pressBack();
  }

  getTopView(skipWaitBox = false): Screen<unknown> | undefined {
    return this.candidates()
      .filter((screen) => !skipWaitBox || screen.name !== 'UICommonWaitBox')
      .at(-1);
  }

  getLastUIName(): ScreenName | '' {
    return this.getTopView()?.name ?? '';
  }

  checkShowUI(name: ScreenName): boolean {
    return this.find(name) !== undefined;
  }

  /** Another page lies over it. */
  isCovered(screen: object): boolean {
    return this.topPage !== screen && this.list.some((open) => open.screen === screen);
  }

  /** The instance of an open screen. */
  getUI(name: ScreenName): Screen<unknown> | undefined {
    return this.find(name)?.screen;
  }

  addPanelInGroup(name: ScreenName, group: uiCreateGroup | undefined): void {
    const open = this.find(name);
    if (open && group) open.group = group;
  }

  removePanelInGroup(name: ScreenName): void {
    const open = this.find(name);
    if (open) open.group = undefined;
  }

  /** A group serves one game at a time. Another that runs in it meanwhile stays, and so does what waits, with its way back. */
  clearGroup(group: uiCreateGroup): void {
    this.events.event('clearGroup', group);
    const waiting = this.list.slice(0, this.list.findLastIndex(({ screen }) => screen.hasWork) + 1);
    this.leaveAll((open) => open.group === group && open.screen.shownHold < Hold.place && !waiting.includes(open));
  }

  /** Turns the stage; without a mode, as the top screen needs it. */
  setScreenMode(mode: ScreenMode = this.getTopScreenMode()): void {
    if (mode === 'none' || mode === this.screenMode) return;
    this.screenMode = mode;
    this.events.event('orientation', mode);
  }

  getTopScreenMode(): ScreenMode {
    return this.getTopView(true)?.screenMode ?? 'none';
  }

  logAllStack(): void {
    for (let layer = UILayer.min; layer <= UILayer.max; layer++) {
      Logger.debug(this, `layer:${layer}`);
      for (const open of this.list) if (open.pooled && open.layer === layer) Logger.debug(this, `scene:${open.name} `);
    }
  }

  /** Asking what is open must not make a watcher or a scene depend on every opening. */
  private get list(): readonly OpenScreen[] {
    return untracked(() => this.open);
  }

  private find(name: ScreenName): OpenScreen | undefined {
    return this.list.find((open) => open.pooled && open.name === name);
  }

  private candidates(): Screen<unknown>[] {
    return this.list.map((open) => open.screen).filter((screen) => !screen.overlay);
  }

  private get topPage(): Screen<unknown> | undefined {
    return this.list.findLast(({ layer, screen }) => layer < UILayer.dialog && !screen.overlay)?.screen;
  }

  private construct(name: ScreenName): Screen<unknown> | undefined {
    const ScreenClass = classOf(name);
    if (!ScreenClass) {
      Logger.debug(this, `ui:${name} 尚未配置，请加入到DUIConfig中`);
      return undefined;
    }
    const screen = new ScreenClass();
    screen.name = name;
    return screen;
  }

  private enter(open: OpenScreen, options: ShowOptions & { data?: unknown } = {}): void {
    Logger.debug(this, `uicenter push scene:${open.name}`);
    open.group = options.group;
    if (options.tween ?? true) {
      this.leaveAll((other) => other.motion === 'close');
      open.anim = options.anim ?? EAnimType.default;
      open.motion = 'open';
    }
    this.place(open);
    this.load(open, options.data);
    this.events.event('changed');
  }

  private place(open: OpenScreen): void {
    this.open = [...this.list.filter((other) => other !== open), open].sort((a, b) => a.layer - b.layer);
  }

  private load(open: OpenScreen, data: unknown): void {
    this.events.event('shown', open.name);
    try {
      open.screen.begin(data);
    } catch (error) {
      throwLater(error);
      this.giveUp(open);
    }
    if (!this.list.includes(open)) return;
    if (!open.screen.overlay) this.events.event('music', open.screen.bgmType());
    this.setScreenMode();
  }

  /** What the page in front shows may have changed without it. */
  readAgain(): void {
    const { topPage } = this;
    if (topPage) this.events.event('uncovered', topPage);
  }

  private stopClosing(open: OpenScreen): void {
    clock.clearAll(open);
    open.motion = undefined;
  }

  private leaveAll(matches: (open: OpenScreen) => boolean): void {
    for (const open of this.list) if (open.pooled && matches(open)) this.leave(open);
  }

  private leave(open: OpenScreen | undefined): void {
    if (!open || !this.list.includes(open)) return;
    untracked(() => {
      Logger.debug(this, `uicenter pop scene:${open.name}`);
      clock.clearAll(open);
      const wasTopPage = open.screen === this.topPage;
      this.open = this.list.filter((other) => other !== open);
      try {
        open.screen.end();
      } catch (error) {
        throwLater(error);
      }
      const top = this.getTopView();
      if (top) this.events.event('music', top.bgmType());
      this.setScreenMode();
      this.events.event('changed');
      if (wasTopPage) this.readAgain();
    });
  }
}
