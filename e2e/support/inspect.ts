// These run in the page, so they can use nothing from outside themselves.

export interface Sight {
  /** The open screens, lowest first. */
  screens: string[];
  /** The stage is locked, or something spins. */
  waiting: boolean;
  /** A toast, a tip or a failed look. */
  told: boolean;
}

export function look(): Sight {
  const shows = (selector: string) =>
    [...document.querySelectorAll(selector)].some((each) => each.checkVisibility({ visibilityProperty: true }));
  return {
    screens: [...document.querySelectorAll<HTMLElement>('[data-screen]')].map(({ dataset }) => dataset.screen ?? ''),
    waiting: shows('[data-name="busy"], [data-name="state_loading"], [aria-busy="true"]'),
    told: shows('[data-screen="UICommonWaitBox"], [data-screen="UISystemMessage"], [data-name="state_failed"]'),
  };
}

/** What hostile text has done to the page: run, become elements, or squeezed a number, or pushed something out of reach. */
export function damage(): string[] {
  const found = new Set<string>();
  const nameOf = (element: Element) => {
    const screen = element.closest<HTMLElement>('[data-screen]')?.dataset.screen;
    return `${screen} ${element.closest<HTMLElement>('[data-name]')?.dataset.name ?? element.className}`;
  };
  if (globalThis.hostileRan) found.add('script ran');
  const planted = '[data-hostile], [onload], #stage script, [href^="javascript:"], iframe[src^="javascript:"]';
  for (const element of document.querySelectorAll(planted)) found.add(`${nameOf(element)}: planted`);

  const stage = document.getElementById('stage');
  if (!stage) return ['no stage'];
  const edge = stage.getBoundingClientRect();
  const holdsLongText = (element: Element) =>
    [...element.childNodes].some((node) => node instanceof Text && node.data.includes('W长W长'));
  const isSqueezed = (element: Element) =>
    element instanceof HTMLElement &&
    /^\d{3,}$/.test(element.textContent) &&
    element.childElementCount === 0 &&
    element.offsetHeight > 3 * element.offsetWidth;
  for (const element of stage.querySelectorAll('*')) {
    if (isSqueezed(element)) found.add(`${nameOf(element)}: squeezed`);
    const isControl = element.matches('button, input, textarea');
    if (!(isControl || holdsLongText(element)) || !element.checkVisibility({ visibilityProperty: true })) continue;
    let { left, right, top, bottom } = element.getBoundingClientRect();
    if (!isControl && getComputedStyle(element).overflow === 'visible') {
      const range = document.createRange();
      range.selectNodeContents(element);
      ({ left, right, top, bottom } = range.getBoundingClientRect());
    }
    // A carousel keeps its other slides beside the stage.
    let sideways = (left < edge.left - 2 || right > edge.right + 2) && !element.closest('[style*="translate"]');
    // The endless map is dragged, not scrolled.
    let upright = (top < edge.top - 2 || bottom > edge.bottom + 2) && !element.closest('[data-dragged]');
    for (let box = element.parentElement; box && box !== stage; box = box.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(box);
      const own = box.getBoundingClientRect();
      // Text may be cut off, but a control must be reached by scrolling. Only a low strip scrolls sideways.
      const holds = (overflow: string) => (isControl ? /auto|scroll/.test(overflow) : overflow !== 'visible');
      if (own.height < edge.height / 2 && own.width <= edge.width + 2 && overflowX !== 'visible') sideways = false;
      if (holds(overflowY) && own.top >= edge.top - 2 && own.bottom <= edge.bottom + 2) upright = false;
    }
    if (sideways || upright) found.add(`${nameOf(element)}: off the stage`);
  }
  return [...found];
}
