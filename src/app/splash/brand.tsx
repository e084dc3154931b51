import type { ComponentChildren } from 'preact';
import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { loader } from '#engine/loader.ts';
import { Page } from '#ui/kit/page.tsx';
import css from './splash.module.css';

const GAME_NAMES = '围棋 · 象棋 · 国际象棋 · 国际跳棋 · 五子棋 · 数独';

/** The ground of the splash and the loading scene. A build under store review shows no lettering. */
export function Brand({ versionKnown = true, children }: { versionKnown?: boolean; children?: ComponentChildren }) {
  const lettering = versionKnown && !(FNative.isMobile && DVersion.checkAndoridReview());
  return (
    <Page tone="teal" bare>
      <div class={css.mark}>
        <h1 data-name="img_splash">枰澜</h1>
        {lettering && (
          <p data-name="img_font" class={css.lettering}>
            <strong>一枰之上 · 自有波澜</strong>
            {GAME_NAMES}
          </p>
        )}
      </div>
      <div class={css.foot}>{children}</div>
    </Page>
  );
}

/** The brush lettering of the first screens. */
export function loadBrandFonts(): Promise<unknown> {
  return Promise.allSettled([loader.font('Brush', '枰澜一之上自有波')]);
}
