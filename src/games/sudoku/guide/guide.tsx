/*
 * Shows new players an illustrated guide and remembers that they have closed it. createNewGuide
 * checks a device-side mark before opening, and skip writes that mark after closing. Both must use
 * the same key, which is why it comes from seenKey.
 */
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import { UIProductSlide } from '#ui/widgets/slides.ts';
import css from './guide.module.css';
import { guidePages } from './pages.tsx';

/**
 * A function, so that the player id is read at each call and players sharing a device keep
 * separate marks.
 */
export const seenKey = () => `SUDOKU_NEW_GUIDE${DUser.playerId}`;

/** For the hall: opens the guide unless this player has closed it before on this device. */
export function createNewGuide(): void {
  DCache.getNativeDataByString((seen) => seen || uicenter.show('NewGuide', UILayer.sceneTop), seenKey());
}

export class UINewGuide extends Screen {
  private readonly slide = new UIProductSlide(this);

  override onLoadCompleted() {
    void this.slide.setImages(guidePages());
  }

  /**
   * The key is taken once, before closing, so that the check and the write concern the same player
   * even if the answer comes later. The input settings follow only on the first closing; a guide
   * reopened afterwards just closes.
   */
  private skip() {
    const key = seenKey();
    this.close();
    DCache.getNativeDataByString((seen) => {
      if (seen) return;
      DCache.setNativeDataByString(key, 'true');
      uicenter.show('SudoGuideOptSet', UILayer.sceneTop);
    }, key);
  }

  render() {
    const { pages, current } = this.slide;
    // Pages count from 0, so of four pages number 3 is the last. This changes the button's text
    // and look, while its tap does the same on every page.
    const isLast = current === pages.length - 1;
    return (
      <Page tone="teal" bare bodyClass={css.guide}>
        <Carousel of={this.slide} class={css.slide} name="box_slider" label="新手引导" />
        <div class={css.dots}>
          {pages.map(({ index }) => (
            <Tap
              key={index}
              name={`dot_${index}`}
              label={`第${index + 1}页`}
              selected={index === current}
              onTap={() => this.slide.move(index, true)}
            />
          ))}
        </div>
        <Button name="btn_skip" class={css.skip} variant={isLast ? 'primary' : 'light'} onTap={() => this.skip()}>
          {isLast ? '我知道了' : '跳过'}
        </Button>
      </Page>
    );
  }
}
