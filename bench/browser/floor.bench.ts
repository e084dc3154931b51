import { test } from '@playwright/test';
import { range } from '#rules/range.ts';
import { Device } from '../../e2e/support/stage.ts';
import { median, print } from '../frame.ts';
import { Finger } from './support/finger.ts';

const TOUCHES = 9;
const ANSWER = 'output.textContent++';
const PAGE = `
  <style>* { touch-action: none; -webkit-tap-highlight-color: transparent }</style>
  <p data-name="landing" onpointerdown="${ANSWER}">landing</p>
  <p data-name="lift" onpointerup="${ANSWER}">lift</p>
  <p data-name="drag" onpointermove="${ANSWER}">drag</p>
  <button data-name="button" onclick="${ANSWER}">button</button>
  <p id="output">0</p>`;

// No page can be quicker on this machine: the browser's own share of every other time.
test('a page that only counts touches', async ({ page }) => {
  await page.setContent(PAGE);
  const finger = await Finger.on(new Device(page));
  for (const name of ['landing', 'lift', 'button', 'drag']) {
    finger.answers = { [name]: '#output' };
    const shares = range(TOUCHES + 1).map((index) => (index + 0.5) / (TOUCHES + 1));
    if (name === 'drag') await finger.drag(finger.control(name), shares);
    else for (let touch = 0; touch < TOUCHES; touch++) await finger.tap(name);
    print({ what: `empty page: median ${name}`, value: median(finger.times(name)), unit: 'ms' });
  }
});
