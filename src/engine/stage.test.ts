// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { stage } from './stage.ts';

const UPRIGHT = { width: 750, height: 1334 };
const WIDE = { width: 1334, height: 750 };

it.each([
  ['a long phone', 390, 844, UPRIGHT, [750, 1623]],
  ['a tablet', 768, 1024, UPRIGHT, [1001, 1334]],
  ['a desktop window', 1280, 800, UPRIGHT, [750, 1334]],
  ['a wide window with a landscape page', 1280, 800, WIDE, [1334, 834]],
  ['a long phone with a landscape page', 390, 844, WIDE, [1623, 750]],
])('grows along one axis on %s, but never beyond the shape of a phone', (_device, across, down, design, size) => {
  // On the long phone the scale is the smaller of 390 / 750 = 0.52 and 844 / 1334 = 0.63. The
  // width therefore stays 750 and the height grows to 844 / 0.52 = 1623.
  Object.assign(window, { innerWidth: across, innerHeight: down });
  stage.attach(document.body);
  stage.setLayout({ ...design, fill: true });
  // Rounded, because the grown side is seldom whole.
  expect([stage.width, stage.height].map(Math.round)).toEqual(size);
});
