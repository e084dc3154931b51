/*
 * Builds the pictures of the competitions as SVG text: the covers, the steps of the instructions
 * and the certificates. The boards are put together once, when the module loads, from small
 * fragments that share one square of 200 by 200. drawCover then picks the board of its kind and
 * moves, turns and scales it as a whole, so a new fragment has to keep to that square and not to
 * the size of the cover.
 */
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { brushStyle } from '../pictures/lettering.ts';
import { escapeXml, svg } from '../pictures/svg.ts';

export const COMPETITION_FILES = '/local/competitions';

export const coverOf = (key: string) => `${COMPETITION_FILES}/cover/${key}.svg`;

/**
 * Each of the four values gives one vertical and one horizontal line, from 12 to 188. The lines
 * cross at 25, 75, 125 and 175, so stones have to be centred on these numbers to sit on a
 * crossing.
 */
const LINES = `<rect width="200" height="200" rx="14" fill="#e9c78b"/><path d="${[25, 75, 125, 175].map((at) => `M${at} 12v176M12 ${at}h176`).join('')}" stroke="#6b4420" stroke-width="2"/>`;
/**
 * The even-odd rule makes the chequers: a point is filled if an odd number of shapes cover it. The
 * top left cell lies in the outer square alone and is dark, its neighbour lies in a band too and
 * stays light. Cells are 46 wide, with centres at 31, 77, 123 and 169.
 */
const SQUARES = `<rect width="200" height="200" rx="14" fill="#f3e2bd"/><path d="M8 8h184v184H8zM54 8h46v184H54zM146 8h46v184h-46zM8 54h184v46H8zM8 146h184v46H8z" fill-rule="evenodd" fill="#b98a52"/>`;
/**
 * With a radius of 22 a stone is 44 wide, so two on neighbouring crossings, 50 apart, do not
 * touch.
 */
const stone = (x: number, y: number, light: boolean, r = 22) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${light ? '#fffdf8' : '#22302f'}" stroke="#0003"/>`;
const disc = (x: number, y: number, light: boolean) =>
  `${stone(x, y, light, 20)}<circle cx="${x}" cy="${y}" r="12" fill="none" stroke="#8a8a80" stroke-width="2"/>`;
const token = (x: number, y: number, face: string, ink: string) =>
  `<circle cx="${x}" cy="${y}" r="42" fill="#fbeccb" stroke="#a9783a" stroke-width="3"/><circle cx="${x}" cy="${y}" r="34" fill="none" stroke="${ink}" stroke-width="2"/><text x="${x}" y="${y + 16}" font-size="44" font-weight="700" font-family="serif" text-anchor="middle" fill="${ink}">${face}</text>`;
/**
 * The spaces hold the empty cells, so they must stay in the string. The 7 has index 4, which puts
 * it in the middle column and row, at x 100 and y 115.
 */
const DIGITS = [...'5 3 7 1 9']
  .map((digit, cell) => `<text x="${39 + 61 * (cell % 3)}" y="${54 + 61 * Math.floor(cell / 3)}">${digit}</text>`)
  .join('');

/** The two colours of the ground, and a board of 200 by 200. */
const LOOKS: Record<PlayableKind, readonly [string, string, string]> = {
  [GameKind.go]: [
    '#3f8068',
    '#1c4636',
    LINES + stone(75, 75, false) + stone(125, 75, true) + stone(125, 125, false) + stone(75, 175, true),
  ],
  [GameKind.cchess]: ['#b84a33', '#6d1d10', LINES + token(70, 70, '將', '#22302f') + token(130, 132, '帥', '#b5301f')],
  [GameKind.chess]: [
    '#4d6296',
    '#232f4f',
    `${SQUARES}<path d="M58 170h84v-16l-14-10-6-60 14-12V36h-16v14h-12V36H92v14H80V36H64v36l14 12-6 60-14 10z" fill="#22302f" stroke="#fffdf8" stroke-width="3" stroke-linejoin="round"/>`,
  ],
  [GameKind.checkers]: [
    '#9a6636',
    '#4f2f14',
    SQUARES +
      disc(31, 31, false) +
      disc(123, 31, false) +
      disc(77, 77, false) +
      disc(123, 123, true) +
      disc(77, 169, true) +
      disc(169, 169, true),
  ],
  [GameKind.gobang]: [
    '#a87a24',
    '#5c3f0e',
    LINES +
      [25, 75, 125, 175].map((at) => stone(at, 200 - at, false)).join('') +
      stone(75, 75, true) +
      stone(125, 125, true),
  ],
  [GameKind.sudoku]: [
    '#25798f',
    '#103c49',
    `<rect width="200" height="200" rx="14" fill="#fffdf8"/><path d="M69 8v184M131 8v184M8 69h184M8 131h184" stroke="#9fc3cc" stroke-width="3"/><g font-size="42" font-weight="700" text-anchor="middle" fill="#1d6478">${DIGITS}</g>`,
  ],
};

export function drawCover({ title, motto, kind }: { title: string; motto: string; kind: PlayableKind }): string {
  const [from, to, board] = LOOKS[kind];
  // The cover shows only the last word of the title, or all of it if there is no space. Its size
  // is 416 divided by the length, at most 64: six characters keep 64, eight get 52.
  const name = title.split(' ').at(-1) ?? title;
  // The centre lies on the lower edge of a tile of 80 by 44, so only the upper halves show, like
  // waves. Two rows of tiles fill the strip of 88 exactly.
  const arcs = [16, 28, 40].map((r) => `<circle cx="40" cy="44" r="${r}"/>`).join('');
  return svg(
    710,
    332,
    `${brushStyle(name)}<linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
<pattern id="w" y="244" width="80" height="44" patternUnits="userSpaceOnUse"><g fill="none" stroke="#f0d89f" opacity=".16">${arcs}</g></pattern>
<rect width="710" height="332" fill="url(#g)"/><rect y="244" width="710" height="88" fill="url(#w)"/>
<g transform="translate(496 58) rotate(8) scale(.95)">${board}</g>
<text x="38" y="132" font-size="${Math.min(64, Math.floor(416 / name.length))}" font-family="brush,serif" fill="#f7e2b0">${name}</text>
<text x="40" y="184" font-size="26" fill="#fffdf8">${motto}</text>`,
  );
}

/** Of the instructions. */
export function drawSteps(): string {
  const steps = ['报名', '等待开赛', '完成对局', '领取证书'].map((step, index) => {
    // The centres fall on 80, 233, 386 and 539, and the line beneath runs from 80 to 540. It is
    // drawn before the circles, so that they cover it.
    const x = 80 + index * 153;
    return `<circle cx="${x}" cy="62" r="32" fill="#17696b"/><text x="${x}" y="73" font-size="30" fill="#f0d89f">${index + 1}</text><text x="${x}" y="134" font-size="26" fill="#22302f">${step}</text>`;
  });
  return svg(
    620,
    164,
    `<rect width="620" height="164" rx="18" fill="#e2eeea"/><path d="M80 62h460" stroke="#d9b36a" stroke-width="4"/><g text-anchor="middle">${steps.join('')}</g>`,
  );
}

/**
 * The heading is the only text in the brush font, and brushStyle is handed the same four
 * characters. The name is escaped, as a < or & in it would break the markup.
 */
export function drawCertificate(name: string, competition: string, honour: string, date: string): string {
  return svg(
    600,
    800,
    `${brushStyle('荣誉证书')}<rect width="600" height="800" fill="#fffaf0"/>
<path d="M22 22h556v756H22z" fill="none" stroke="#b5301f" stroke-width="8"/><path d="M38 38h524v724H38z" fill="none" stroke="#d9b36a" stroke-width="3"/>
<g text-anchor="middle" fill="#22302f"><text x="300" y="190" font-size="96" font-family="brush,serif" fill="#b5301f">荣誉证书</text>
<text x="300" y="310" font-size="40" font-weight="700">${escapeXml(name)}</text><path d="M150 332h300" stroke="#d9b36a" stroke-width="2"/>
<text x="300" y="394" font-size="26">在${competition}中荣获</text><text x="300" y="486" font-size="54" font-weight="700" fill="#7a5518">${honour}</text>
<circle cx="300" cy="612" r="54" fill="#b5301f"/><circle cx="300" cy="612" r="46" fill="none" stroke="#f0d89f" stroke-width="2"/><text x="300" y="624" font-size="32" fill="#f0d89f">枰澜</text>
<text x="300" y="720" font-size="24">枰澜赛事组委会 · ${date}</text></g>`,
  );
}
