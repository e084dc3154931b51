import { audio, type SoundSource } from '#core/sound/audio.ts';
import { AnimationLayer } from '../anim/animation.tsx';
import type { Skeleton } from '../anim/clip.ts';
import { AnimationBox, SkeletonMgr } from '../anim/skeleton-manager.ts';
import { Scrim } from '../kit/dialog.tsx';
import { Screen } from '../screen.ts';
import { Marquee, MarqueeScript } from '../widgets/marquee.tsx';
import css from './popups.module.css';

export interface MarqueeData {
  /** Each may hold markup. */
  content: readonly string[];
  scrollCnt: number;
}

/** The strip of game notices. It stays open, unseen, after the last round. */
export class UIMarquee extends Screen<MarqueeData> {
  override readonly overlay = true;
  override readonly screenMode = 'none';
  private readonly script = new MarqueeScript(this);

  override onLoadCompleted({ content, scrollCnt }: MarqueeData): void {
    this.script.startLoopByNum(content, scrollCnt);
  }

  render() {
    return <Marquee of={this.script} class={css.notices} />;
  }
}

export interface Effect {
  curAnim: Skeleton;
  ani: readonly string[];
  /** From the middle. */
  pos?: { x: number; y: number };
  /** On unless given as false; a looping effect never closes by itself. */
  loop?: boolean;
  /** The words under the effect, such as "回答正确". Only the first entry's are shown. */
  fontImg?: string;
  sound?: SoundSource;
  stopCallBack?: () => unknown;
}

/** Plays effects over the screen. The first that ends closes it. */
export class UIComAct extends Screen<readonly Effect[]> {
  override readonly screenMode = 'none';
  private readonly box = new AnimationBox(this);

  override onLoadCompleted(effects: readonly Effect[]): void {
    for (const { curAnim, ani, pos = { x: 0, y: 0 }, loop = true, sound, stopCallBack } of effects) {
      const onEnd = () => {
        this.close();
        stopCallBack?.();
      };
      SkeletonMgr.play(curAnim, this.box, pos, { animations: ani, loop, onEnd });
      if (sound) audio.playTip(sound);
    }
  }

  /** Ends the effect early, but still reports it: an exam waits for that. */
  override onBackPress(): void {
    const [first] = this.box.armatures;
    if (first) first.stop();
    else this.close();
  }

  render() {
    const words = this.data[0]?.fontImg;
    return (
      <Scrim clear>
        <div class={css.middle}>
          <AnimationLayer box={this.box} name="box_ani" />
          {words && (
            <p class={css.words} role="status" data-name="img_font">
              {words}
            </p>
          )}
        </div>
      </Scrim>
    );
  }
}
