import { LogUI } from '#ui/log-viewer/log-viewer.tsx';

const QUICK_MS = 200;
const QUICK_GAPS = 5;

let lastClickTime = 0;
let currentClickNumber = 0;

function onStageClick(): void {
  const gap = Date.now() - lastClickTime;
  lastClickTime = Date.now();
  currentClickNumber = gap > 0 && gap < QUICK_MS ? currentClickNumber + 1 : 0;
  if (currentClickNumber < QUICK_GAPS) return;
  currentClickNumber = 0;
  LogUI.show();
}

/** From now on six quick taps anywhere open the log viewer. Start-up does not arm this for players. */
export function addLogUIEvent(): void {
  document.addEventListener('click', onStageClick, true);
}
