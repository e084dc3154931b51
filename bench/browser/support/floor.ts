/*
 * Finds the least time in which a touch can be answered, using the same finger that times the app,
 * so that budgets can be given as this floor plus some frames. The test page's handlers only raise
 * a number, and the change of that number is the answer waited for.
 */
import type { Browser } from '@playwright/test';
import { range } from '#rules/range.ts';
import { Device } from '../../../e2e/support/stage.ts';
import { median } from '../../frame.ts';
import { Finger } from './finger.ts';

export const TOUCH_KINDS = ['landing', 'lift', 'button', 'drag'] as const;
export type TouchKind = (typeof TOUCH_KINDS)[number];

/**
 * Milliseconds in a frame at 60 Hz, 1000 / 60 = 16.7, rounded up.
 */
const FRAME = 17;
const TOUCHES = 9;
const ANSWER = 'output.textContent++';
const PAGE = `
  <style>* { touch-action: none; -webkit-tap-highlight-color: transparent }</style>
  <p data-name="landing" onpointerdown="${ANSWER}">landing</p>
  <p data-name="lift" onpointerup="${ANSWER}">lift</p>
  <p data-name="drag" onpointermove="${ANSWER}">drag</p>
  <button data-name="button" onclick="${ANSWER}">button</button>
  <p id="output">0</p>`;

const floors = new Map<TouchKind, number>();

async function measure(browser: Browser, kind: TouchKind): Promise<number> {
  const page = await browser.newPage();
  await page.setContent(PAGE);
  const finger = await Finger.on(new Device(page));
  finger.answers = { [kind]: '#output' };
  // Ten shares, 0.05 to 0.95: a drag lands on the first and times the other nine, as many laps as
  // the taps give.
  const shares = range(TOUCHES + 1).map((index) => (index + 0.5) / (TOUCHES + 1));
  if (kind === 'drag') await finger.drag(finger.control(kind), shares);
  else for (let touch = 0; touch < TOUCHES; touch++) await finger.tap(kind);
  await page.close();
  return median(finger.times(kind));
}

/** The median time of a page that only counts touches, measured once a run. No page can be quicker on this machine. */
export async function floorOf(browser: Browser, kind: TouchKind): Promise<number> {
  const floor = floors.get(kind) ?? (await measure(browser, kind));
  floors.set(kind, floor);
  return floor;
}

/** Ask before the app is opened, which would slow the empty page. */
export async function floorPlus(browser: Browser, kind: TouchKind, frames: number): Promise<number> {
  // A floor of 21.4 ms and one frame give 38.4, rounded to 38.
  return Math.round((await floorOf(browser, kind)) + frames * FRAME);
}
