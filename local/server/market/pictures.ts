/** Stages a product's drawing as its cover, its banners and the pages that describe it. */
import { brushStyle } from '../pictures/lettering.ts';
import { words } from '../shop/games.ts';

export interface Look {
  productName: string;
  /** On a 120 by 120 square. */
  drawing: string;
  /**
   * Spaces break it into lines in the `motto` view, while the `points` view keeps it on one line.
   */
  motto: string;
  /**
   * The `points` view has room for three: bars start at 520, 616 and 712, and a fourth would run
   * from 808 to 884 on a page 840 high.
   */
  points: readonly string[];
  /** Any number; it picks the ground. */
  tint: number;
}

/**
 * These names and those in `PAGES` must each have a case in `drawPicture`, which gives undefined
 * for any other.
 */
export const BANNERS = ['banner', 'motto', 'close'];
export const PAGES = ['points', 'service'];

const GROUNDS = ['#e2eeea', '#f3e6cc', '#e5e9f2', '#f6e3dc', '#e9ecd8'];
const PROMISES = ['付款后两日内发出', '七日内可以退换', '破损包赔'];

export const pictureAddress = (productCode: string, view: string) => `/local/market/${productCode}/${view}.svg`;

function canvas(width: number, height: number, ground: string, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><rect width="${width}" height="${height}" fill="${ground}"/>${content}</svg>`;
}

/**
 * Draws rows of three nested half circles, one crest every 72 units. A width of 360 needs 360 / 72
 * + 1 = 6 crests, from 0 to 360, so that both edges are covered. Callers put `foot` 2 units below
 * the bottom edge.
 */
function waves(width: number, foot: number, colour: string): string {
  const crest = (x: number, y: number) => [34, 24, 14].map((r) => `M${x - r} ${y}a${r} ${r} 0 0 1 ${2 * r} 0`).join('');
  const crests = Array.from({ length: Math.ceil(width / 72) + 1 }, (_, index) => crest(index * 72, foot));
  return `<path d="${crests.join('')}" fill="none" stroke="${colour}" stroke-width="2" opacity=".35"/>`;
}

/**
 * Centres a 120 by 120 drawing on (x, y). For (180, 176) and size 250 it moves by (55, 51) and
 * scales by about 2.08.
 */
function placed(drawing: string, x: number, y: number, size: number): string {
  return `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 120})">${drawing}</g>`;
}

const halo = (x: number, y: number, r: number) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" opacity=".55"/>`;

/**
 * Spreads the lines evenly around `y`: two lines of size 50 at 200 land on 166.25 and 233.75. The
 * style gets the text of all lines at once, so it is written only once.
 */
function brush(lines: readonly string[], x: number, y: number, size: number, fill: string): string {
  const line = (text: string, index: number) =>
    `<text x="${x}" y="${y + (index - (lines.length - 1) / 2) * size * 1.35}" font-family="brush" font-size="${size}" fill="${fill}" text-anchor="middle" dominant-baseline="central">${text}</text>`;
  return brushStyle(lines.join('')) + lines.map(line).join('');
}

export function drawPicture({ drawing, motto, points, tint }: Look, view: string): string | undefined {
  // A tint of 7 gives 7 % 5 = 2, the third ground.
  const ground = GROUNDS[tint % GROUNDS.length] ?? '';
  switch (view) {
    case 'cover':
      return canvas(
        360,
        360,
        ground,
        halo(180, 176, 150) + waves(360, 362, '#17696b') + placed(drawing, 180, 176, 250),
      );
    case 'banner':
      return canvas(
        750,
        422,
        ground,
        halo(375, 205, 190) + waves(750, 424, '#17696b') + placed(drawing, 375, 205, 330),
      );
    case 'motto': {
      const lettering = brush(motto.split(' '), 205, 200, 50, '#f0d89f');
      const product = halo(560, 205, 160) + placed(drawing, 560, 205, 250);
      return canvas(750, 422, '#134a4d', waves(750, 424, '#d9b36a') + lettering + product);
    }
    case 'close':
      // At 720 the drawing is far taller than the canvas of 422, so the edges cut it off and it
      // reads as a close-up.
      return canvas(750, 422, ground, placed(drawing, 375, 230, 720));
    case 'points': {
      const point = (text: string, index: number) =>
        `<rect x="75" y="${520 + index * 96}" width="600" height="76" rx="38" fill="${ground}"/>${words(text, 375, 558 + index * 96, 30, '#22302f')}`;
      const top = brush([motto], 375, 84, 56, '#17585a') + placed(drawing, 375, 315, 330);
      return canvas(750, 840, '#fffdf8', top + points.map(point).join(''));
    }
    case 'service': {
      // Columns centred on 135, 375 and 615 sit evenly about the middle of the 750 width; a fourth
      // promise would need new spacing.
      const promises = PROMISES.map((text, index) => words(text, 135 + index * 240, 150, 25, '#fffdf8')).join('');
      return canvas(
        750,
        250,
        '#134a4d',
        brush(['枰澜集市'], 375, 70, 48, '#f0d89f') + promises + waves(750, 252, '#d9b36a'),
      );
    }
    default:
      return undefined;
  }
}
