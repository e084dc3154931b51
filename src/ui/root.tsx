import '@fontsource/ma-shan-zheng/400.css';
import '@fontsource/noto-sans-sc/chinese-simplified-400.css';
import './tokens.css';
import './dialogs/screens.ts';
import { render } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { memo } from '#engine/memo.ts';
import { stage } from '#engine/stage.ts';
import { taps } from '#engine/taps.ts';
import { Scene } from '#engine/view.tsx';
import { uiloading } from './busy-lock.ts';
import { DUISetting } from './device.ts';
import { answerFaults } from './faults.ts';
import { followScreens } from './follow-screens.ts';
import { Spinner } from './kit/status.tsx';
import { EAnimType } from './layers.ts';
import css from './root.module.css';
import { ScreenContext } from './screen-context.ts';
import { useScreenFocus } from './screen-focus.ts';
import type { OpenScreen } from './screen-stack.ts';
import { Toast } from './toast.ts';
import { uicenter } from './uicenter.ts';

const Frame = memo(({ open }: { open: OpenScreen }) => {
  const frame = useRef<HTMLElement>(null);
  useScreenFocus(frame);
  return (
    <section
      ref={frame}
      tabIndex={-1}
      class={css.screen}
      data-screen={open.name}
      data-motion={open.motion}
      data-slide={open.anim === EAnimType.bottom || undefined}
    >
      <ScreenContext.Provider value={open.screen}>
        <Scene of={open.screen} onFault={() => uicenter.giveUp(open)} />
      </ScreenContext.Provider>
    </section>
  );
});

/** The busy cover stops taps, but a key still reaches the focused control and would send its form again. */
function holdKeysWhileBusy(event: KeyboardEvent): void {
  if (!uiloading.locked || (event.key !== 'Enter' && event.key !== ' ')) return;
  event.preventDefault();
  event.stopPropagation();
}

function Layers() {
  const { top, bottom } = DUISetting.IpxOff;
  return (
    <main class={css.layers} style={{ '--inset-top': `${top}px`, '--inset-bottom': `${bottom}px` }}>
      <h1 class={css.name} aria-label="枰澜" />
      {uicenter.open.map((open) => (
        <Frame key={open.key} open={open} />
      ))}
    </main>
  );
}

/** Whatever comes up over a screen, or goes from it, must have been seen before a tap counts. A toast stops no tap. */
function Settling() {
  const isOnTop = ({ screen, motion }: OpenScreen) =>
    !screen.overlay && screen.name !== 'UICommonWaitBox' && motion !== 'close';
  const top = uicenter.open.findLast(isOnTop);
  // A dialog that is open may be shown again with another question.
  useLayoutEffect(() => taps.settle(), [top?.key, top?.screen.isOpen && top.screen.data]);
  return null;
}

function BusyCover() {
  if (!uiloading.locked) return null;
  // A countdown has a spinner of its own, in the same place.
  const isCounting = uicenter.open.some(({ name, screen }) => name === 'UICommonWaitBox' && screen.shownHold);
  return (
    <div class={css.cover} data-name="busy">
      {uiloading.spinning && !isCounting && (
        <div class={css.spinner}>
          <Spinner size={72} />
        </div>
      )}
    </div>
  );
}

function Flashes() {
  return Toast.flashes.map(({ id, text, fontSize }) => (
    <div key={id} class={css.flash} style={{ fontSize }} role="status">
      {text}
    </div>
  ));
}

/** Puts the stage into the page and draws the open screens on it. */
export function mountStage(element: HTMLElement): void {
  element.classList.add(css.stage ?? '');
  element.addEventListener('keydown', holdKeysWhileBusy, true);
  stage.attach(element);
  taps.guard(element);
  DUISetting.setScreen();
  followScreens();
  answerFaults();
  render(
    <>
      <Layers />
      <Settling />
      <BusyCover />
      <Flashes />
    </>,
    element,
  );
}
