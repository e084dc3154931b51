import { clock } from '#engine/clock.ts';

/** A corner label with the frame rate and the size of the page, for `?stat=true`. */
export function showFrameStats(): void {
  const label = document.body.appendChild(document.createElement('output'));
  label.style.cssText =
    'position: fixed; top: 0; left: 0; padding: 4px; background: #000a; color: #fff; font: 12px monospace; pointer-events: none';
  let frames = 0;
  clock.frameLoop(label, () => frames++);
  clock.loop(1000, label, () => {
    label.value = `${frames} fps · ${document.querySelectorAll('*').length} nodes`;
    frames = 0;
  });
}
