/*
 * Plays a film in a video element made by hand and draws the cover, controls and retry notice with
 * it. load() either reuses the element or has open() make a new one, whose loadedmetadata event
 * leads through onMetadata() to the seek and then to play() or pause(). From there state decides
 * what a tap does, while refresh() copies the position into progress for the slider. The owner
 * sets playCallBack before loading and calls release() at the end to stop the download.
 */
import { ChevronLeft, Maximize, Minimize, Pause, Play } from 'lucide-preact';
import { Logger } from '#core/log/log.ts';
import { formatSeconds } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { View } from '#engine/view.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Slider } from '#ui/kit/field.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Spinner } from '#ui/kit/status.tsx';
import css from './player.module.css';

/**
 * The order counts: the loaded getter tests state >= loaded, so playing, pause and end are loaded
 * too. The names reach the page as data-state, for example 3 as "playing".
 */
export enum VideoState {
  illegal = 0,
  loading = 1,
  loaded = 2,
  playing = 3,
  pause = 4,
  end = 5,
}

/**
 * It is also refresh() that finds the end of a film, so state may turn to end about a second late.
 */
const REFRESH_MS = 1000;
const CONTROLS_MS = 5000;

/** Plays one address. Full screen is only another layout of the same element, so the second and the pause stay. */
export class UIVideo extends View {
  /**
   * True is the full-screen layout, false the box within the page.
   */
  @observable isWindow = false;
  @observable state = VideoState.illegal;
  @observable url = '';
  @observable cover: string | undefined;
  /** Asked before every start. Without it nothing plays. */
  playCallBack?: () => boolean;
  windowClick?: (isWindow: boolean) => void;
  @observable private element: HTMLVideoElement | undefined;
  @observable private controlsShown = false;
  @observable private failed = false;
  @observable private progress: { position: number; duration: number } | undefined;
  /**
   * Whether onMetadata() starts the film. pause() clears it, so a pause made during loading holds.
   */
  private autoPlay = true;
  private startTime = 0;

  /**
   * Needs the element as well, because release() drops it without resetting state.
   */
  get loaded(): boolean {
    return this.element !== undefined && this.state >= VideoState.loaded;
  }

  /** In whole seconds. */
  get currentTime(): number {
    return Math.floor(this.element?.currentTime || 0);
  }

  get paused(): boolean {
    return this.element?.paused ?? true;
  }

  load(url: string, autoPlay = true, videoTime = 0): void {
    // The address is a key to a paid film, and the log can be sent off.
    Logger.debug(this, 'UIVideo ===== load ', url.replace(/.*\/|\?.*/g, ''), autoPlay, videoTime);
    // The same address keeps its element, and with it what is already downloaded; after a failure
    // it is opened anew.
    const held = url === this.url && !this.failed ? this.element : undefined;
    this.setControlVisible(false);
    this.autoPlay = autoPlay;
    this.startTime = videoTime;
    this.state = VideoState.loading;
    this.url = url;
    this.failed = false;
    // A kept element without metadata yet (readyState 0) needs nothing more: onMetadata() will use
    // the new startTime and autoPlay.
    if (!held) this.open(url);
    else if (held.readyState > 0) {
      this.state = VideoState.loaded;
      this.videoSeekTo(videoTime);
      this.play();
    }
  }

  /**
   * A refused start turns into pause(), which brings up the controls. The catch first checks that
   * the element is still the current one, so a late refusal from a replaced film can't pause the
   * new one.
   */
  play(): void {
    const { element } = this;
    if (!this.playCallBack?.() || !element || !this.loaded) return;
    this.state = VideoState.playing;
    if (element.ended) element.currentTime = 0;
    // A browser may refuse a start that no tap has asked for.
    element.play().catch(() => element === this.element && element.paused && this.pause());
    this.refresh();
    this.after(CONTROLS_MS, this.hideControls);
  }

  pause(): void {
    this.autoPlay = false;
    if (!this.loaded) return;
    this.state = VideoState.pause;
    this.element?.pause();
    this.setControlVisible(true);
  }

  setControlVisible(visible: boolean): void {
    this.controlsShown = visible;
  }

  /** A source that is still loading starts there. */
  videoSeekTo(seconds: number): void {
    if (this.element && this.loaded) this.element.currentTime = seconds;
    this.startTime = seconds;
  }

  /**
   * open() runs this too, so a new address begins without the old film's element and listeners.
   */
  override release(): void {
    super.release();
    const { element } = this;
    this.element = this.progress = undefined;
    this.failed = false;
    element?.pause();
    element?.remove();
    // Ends the download.
    element?.removeAttribute('src');
    element?.load();
  }

  private open(url: string): void {
    this.release();
    // An empty address leaves no element, so just the cover shows.
    if (!url) return;
    const element = Object.assign(document.createElement('video'), { playsInline: true, preload: 'auto' });
    const on = (event: string, act: () => void) => {
      element.addEventListener(event, act);
      this.onRelease(() => element.removeEventListener(event, act));
    };
    on('loadedmetadata', () => this.onMetadata());
    on('error', () => this.onError());
    for (const event of ['progress', 'durationchange']) {
      on(event, () => {
        Logger.debug(this, `UIVideo ===== ${event} ===`);
        this.refresh();
      });
    }
    this.every(REFRESH_MS, this.refresh);
    this.element = element;
    element.src = url;
  }

  private onMetadata(): void {
    // Comes first, since videoSeekTo() moves the element only once it counts as loaded.
    this.state = VideoState.loaded;
    this.videoSeekTo(this.startTime);
    this.refresh();
    if (this.autoPlay) this.play();
    else this.pause();
  }

  private onError(): void {
    // No longer counts as loaded, so play() and the slider leave the element alone until a tap
    // loads the address again.
    this.state = VideoState.loading;
    this.failed = true;
    this.setControlVisible(true);
  }

  private hideControls(): void {
    if (this.state === VideoState.playing) this.setControlVisible(false);
  }

  private refresh(): void {
    const element = this.loaded ? this.element : undefined;
    // A duration of NaN or Infinity, as before the metadata or for a live stream, becomes 0 for
    // the slider.
    const duration = element && Number.isFinite(element.duration) ? element.duration : 0;
    this.progress = { position: element?.currentTime ?? 0, duration };
    if (!element?.ended) return;
    this.state = VideoState.end;
    this.setControlVisible(false);
  }

  private onTap(): void {
    if (!this.element) return;
    // A film that broke off at 83.4 resumes at 83; one that failed before it began gets its
    // startTime, as currentTime is still 0.
    if (this.failed) this.load(this.url, true, this.currentTime || this.startTime);
    else if (this.state === VideoState.playing) this.pause();
    else if (this.state === VideoState.pause || this.state === VideoState.end) this.play();
  }

  private onChangeSlider(target: number): void {
    const { element } = this;
    if (!element || !this.loaded) return;
    Logger.debug(this, `UIVideo ===== onChangeSlider === ${element.currentTime},${target}`);
    // With the film at 40.2, a target of 41 is ignored and 42 seeks.
    if (Math.abs(target - element.currentTime) <= 1) return;
    element.currentTime = target;
    this.refresh();
  }

  private controls() {
    const { progress, isWindow } = this;
    const playing = this.state === VideoState.playing;
    const switchMode = () => this.windowClick?.(isWindow);
    return (
      <>
        {isWindow && (
          <IconButton name="btn_back" class={css.leave} icon={ChevronLeft} label="返回" onTap={switchMode} />
        )}
        <div class={css.controls} data-name="box_controls">
          <IconButton
            name="btn_play"
            icon={playing ? Pause : Play}
            label={playing ? '暂停' : '播放'}
            onTap={() => this.onTap()}
          />
          <span data-name="label_time_current">{progress ? formatSeconds(progress.position) : '-:-:-'}</span>
          <Slider
            name={isWindow ? 'progress_v' : 'progress_h'}
            label="播放进度"
            value={progress?.position ?? 0}
            max={progress?.duration ?? 0}
            step={0.1}
            onChange={(second) => this.onChangeSlider(second)}
          />
          <span data-name="label_time_total">{progress ? formatSeconds(progress.duration) : '-:-:-'}</span>
          <IconButton
            name="btn_window"
            icon={isWindow ? Minimize : Maximize}
            label={isWindow ? '退出全屏' : '全屏'}
            onTap={switchMode}
          />
        </div>
      </>
    );
  }

  render() {
    const { element, failed, state } = this;
    // The element lives outside JSX, so it is put into the box by hand, and only if it isn't there
    // yet: moving a playing video within the document would interrupt it.
    const hold = (box: HTMLElement | null) => {
      if (element && box && element.parentNode !== box) box.append(element);
    };
    return (
      <div class={cx(css.video, this.isWindow && css.window)} data-name="view_video" data-state={VideoState[state]}>
        {!this.loaded && <Picture class={css.layer} src={this.cover} fit="contain" />}
        <div ref={hold} class={css.layer} data-name="box_video" />
        <Tap name="img_bg" class={cx(css.layer, css.surface)} label="播放或暂停" onTap={() => this.onTap()}>
          {failed && <span class={css.notice}>视频加载失败，点击重试</span>}
          {!failed && element && state === VideoState.loading && <Spinner />}
        </Tap>
        {this.controlsShown && this.controls()}
      </div>
    );
  }
}
