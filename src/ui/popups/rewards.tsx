/*
 * Draws the popups that hand the player something: an item or a card, lit by turning beams, with a
 * button to accept it. `Prize` is the shared frame, and each screen fills it with its own picture,
 * caption and button. In both screens the back key takes the same path as the button, so whatever
 * waits on the popup's callback goes on either way.
 */
import type { ComponentChildren } from 'preact';
import { Animation } from '../anim/animation.tsx';
import type { Skeleton } from '../anim/clip.ts';
import { Rays } from '../anim/shapes.tsx';
import { rewardArt } from '../art/rewards.tsx';
import { Button } from '../kit/button.tsx';
import { Scrim } from '../kit/dialog.tsx';
import { Picture } from '../kit/picture.tsx';
import { UILayer } from '../layers.ts';
import { Screen } from '../screen.ts';
import { uicenter } from '../uicenter.ts';
import css from './popups.module.css';

/** The beams repeat every 30 degrees, which is one `t` of `Rays`. */
function halo(turnMs: number): Skeleton {
  // At a `t` of 1 the beams have turned 12 × 30 = 360 degrees, so the end of the loop meets its
  // start without a jump. A factor that is not whole would make the beams skip at each repeat.
  return {
    width: 700,
    height: 700,
    clips: { play: { duration: turnMs, draw: (t) => <Rays t={t * 12} radius={350} /> } },
  };
}

/**
 * A full turn in 24 seconds is 15 degrees a second; the card's 3 seconds make 120. Both are built
 * once here, so every render passes the same object to `Animation`.
 */
const ITEM_HALO = halo(24_000);
const CARD_HALO = halo(3000);

function Parcel() {
  return (
    <svg
      class={css.item}
      viewBox="0 0 100 100"
      aria-hidden="true"
      stroke="#7a1c10"
      stroke-width="1.5"
      stroke-linejoin="round"
    >
      <path d="M50 28C30 2 12 24 34 28zM50 28C70 2 88 24 66 28z" fill="#f0d89f" stroke="#a87a24" />
      <rect x="16" y="42" width="68" height="48" rx="4" fill="#b5301f" />
      <rect x="10" y="28" width="80" height="18" rx="4" fill="#d2452f" />
      <path d="M43 28h14v62H43z" fill="#f0d89f" stroke="#a87a24" />
    </svg>
  );
}

/**
 * Tries three things in order: the image, if `skin` is an address that loads; then the art known
 * under that key; then the parcel. The art also covers an address whose image fails.
 */
export function PrizePicture({ skin }: { skin: string }) {
  return <Picture class={css.item} src={skin} fit="contain" fallback={rewardArt(skin) ?? <Parcel />} />;
}

interface PrizeProps {
  label: string;
  title?: ComponentChildren;
  halo?: Skeleton;
  prize: ComponentChildren;
  children: ComponentChildren;
}

/** Something won, lit up over a dark ground. The children are its caption and buttons. */
export function Prize({ label, title = label, halo = ITEM_HALO, prize, children }: PrizeProps) {
  return (
    <Scrim class={css.dark}>
      <div class={css.prize} role="dialog" aria-label={label}>
        <h2>{title}</h2>
        <div class={css.lit}>
          <Animation of={halo} loop />
          {prize}
        </div>
        {children}
      </div>
    </Scrim>
  );
}

export interface DGetItem {
  text: string;
  /** A picture's address, or art. */
  skin?: ComponentChildren;
  callFun?: () => unknown;
}

export class UIGetItem extends Screen<DGetItem> {
  static showGetItem(data: DGetItem): void {
    uicenter.show('GetItem', UILayer.dialog, { data });
  }

  override onBackPress(): void {
    this.collect();
  }

  /**
   * Closes before calling back, so that a callback which shows another `GetItem` does not have it
   * closed again at once. The callback is taken from the data first, while the screen is still
   * open.
   */
  private collect(): void {
    const { callFun } = this.data;
    this.close();
    callFun?.();
  }

  render() {
    const { text, skin = '' } = this.data;
    // Text goes through the picture lookup with its fallbacks; ready-made art is drawn as it is.
    const prize = typeof skin === 'string' ? <PrizePicture skin={skin} /> : skin;
    return (
      <Prize label="恭喜获得" prize={prize}>
        <p data-name="label_text">{text}</p>
        <Button name="btn_get" onTap={() => this.collect()}>
          领取
        </Button>
      </Prize>
    );
  }
}

export interface CardReciveData {
  cardType?: number | string;
  periods?: number | string;
  titleUrl?: string;
  cardUrl?: string;
  /** Goes on to the game's result. */
  callBack?: () => unknown;
}

export class UICardRecive extends Screen<CardReciveData> {
  /** The result waits behind this popup, so the back key confirms too. */
  override onBackPress(): void {
    this.closeAfter(this.data.callBack);
  }

  render() {
    const { titleUrl, cardUrl } = this.data;
    const title = (
      <Picture name="img_title" class={css.cardTitle} src={titleUrl} fit="contain" alt="获得卡片" fallback="获得卡片" />
    );
    // Shown in place of the card when there is no `cardUrl` or its image cannot be loaded.
    const back = <span class={css.cardBack}>枰澜</span>;
    const card = <Picture name="img_card" class={css.card} src={cardUrl} fit="contain" fallback={back} />;
    return (
      <Prize label="获得卡片" title={title} halo={CARD_HALO} prize={card}>
        <Button name="btn_confirm" onTap={() => this.closeAfter(this.data.callBack)}>
          确定
        </Button>
      </Prize>
    );
  }
}
