/** The market's goods that are no boards or pieces, each on a 120 by 120 square. */
import { type Sides, stone, words } from '../shop/games.ts';

/**
 * A faint black ellipse, about 13% opaque. It goes first in a drawing, because SVG paints later
 * shapes over earlier ones.
 */
const shadow = (y: number, rx: number) => `<ellipse cx="60" cy="${y}" rx="${rx}" ry="4" fill="#0002"/>`;

/**
 * The label grows with the title: five characters make it 5 * 11.5 + 9 = 66.5 high, from 16 down
 * to 82.5. Seven still fit on the cover, which ends at 108; eight would not.
 */
export function book(cover: string, title: string): string {
  // The title runs downwards, one character to a step of 11.5.
  const label = [...title].map((character, index) => words(character, 77, 26 + index * 11.5, 10, '#22302f')).join('');
  // Each stitch runs from the cover's left edge at 24 to the seam at 33.
  const stitches = [24, 48, 72, 96].map((y) => `M24 ${y}h9`).join('');
  return `${shadow(112, 42)}<rect x="27" y="11" width="72" height="100" rx="2" fill="#f3ead4" stroke="#0002"/><rect x="24" y="8" width="72" height="100" rx="2" fill="${cover}"/><path d="M33 8v100${stitches}" stroke="#f6f0e3" stroke-width=".9"/><rect x="68" y="16" width="18" height="${title.length * 11.5 + 9}" fill="#fffdf8" stroke="#d9b36a"/>${label}<path d="M40 100a10 10 0 0 1 20 0m-16 0a6 6 0 0 1 12 0m4 0a10 10 0 0 1 20 0m-16 0a6 6 0 0 1 12 0" fill="none" stroke="#f0d89f" stroke-width=".8"/>`;
}

export function bowls(wood: string, { dark, light }: Sides): string {
  // Offsets from the middle of a bowl. The three at the back come first, so that the two in front
  // overlap them.
  const heap = ['-11 -13', '0 -15', '11 -13', '-6 -9', '6 -9'];
  const bowl = (at: string, fill: string) =>
    `<g transform="translate(${at})"><path d="M-21-12C-36 4-26 26-12 27h24C26 26 36 4 21-12z" fill="${wood}"/><path d="M-27 5q27 12 54 0M-24 15q24 11 48 0" fill="none" stroke="#0002"/><ellipse cy="-12" rx="21" ry="7" fill="#3a2614" stroke="${wood}" stroke-width="2"/>${heap.map((place) => `<ellipse transform="translate(${place})" rx="6.5" ry="4" fill="${fill}" stroke="#8888" stroke-width=".5"/>`).join('')}</g>`;
  // The dark bowl follows the light one because it stands lower and in front. One loose stone of
  // each colour lies before them.
  return (
    shadow(101, 52) + bowl('84 52', light) + bowl('38 72', dark) + stone(84, 96, 6, dark) + stone(99, 91, 6, light)
  );
}

export function clock(body: string, digital: boolean): string {
  // A digital face uses `time` and ignores `hands`; one with a dial does the reverse. `hands` is a
  // run of relative path steps that starts at the middle of the dial. The hour marks are dashes:
  // .9 + 7.48 = 8.38 goes twelve times into the circumference of a circle of radius 16, about
  // 100.5.
  const face = (x: number, time: string, hands: string) =>
    digital
      ? `<rect x="${x - 21}" y="52" width="42" height="26" rx="3" fill="#d7e6d2"/>${words(time, x, 65, 13, '#22302f')}`
      : `<circle cx="${x}" cy="66" r="20" fill="#fffdf8" stroke="#d9b36a" stroke-width="2"/><circle cx="${x}" cy="66" r="16" fill="none" stroke="#22302f" stroke-width="2.5" stroke-dasharray=".9 7.48"/><path d="M${x} 66${hands}" fill="none" stroke="#22302f" stroke-width="1.6" stroke-linecap="round"/>`;
  return `${shadow(96, 54)}<rect x="22" y="28" width="26" height="14" rx="4" fill="#d9b36a"/><rect x="72" y="34" width="26" height="10" rx="4" fill="#d9b36a"/><rect x="7" y="39" width="106" height="55" rx="9" fill="${body}"/>${face(35, '09:52', 'v-13m0 13 8 4')}${face(85, '08:47', 'l-10-8m10 8v-9')}`;
}

export function fan(paper: string, character: string): string {
  // Nine ribs, 15 degrees apart, turn about the pivot at 60, 92. The strong stroke ends at 66,
  // where the paper begins, and the faint one is the fold in the paper up to 26.
  const ribs = [-60, -45, -30, -15, 0, 15, 30, 45, 60].map(
    (angle) =>
      `<g transform="rotate(${angle} 60 92)"><path d="M60 98V66" stroke="#7a5024" stroke-width="2"/><path d="M60 66V26" stroke="#0001"/></g>`,
  );
  // The paper lies between arcs of radius 66 and 26 about the same pivot, so a change to either
  // radius must be matched in the ribs.
  return `<path d="M2.8 59a66 66 0 0 1 114.4 0L82.5 79a26 26 0 0 0-45 0z" fill="${paper}" stroke="#a87a44"/>${ribs.join('')}${words(character, 60, 46, 24, '#22302f')}<rect x="82" y="48" width="6" height="6" fill="#b5301f"/><path d="M60 94v10m0 0-3 11m3-11v12m0-12 3 11" stroke="#b5301f" stroke-width="1.5"/>`;
}

export function bag(cloth: string): string {
  // The waves are 22 wide and 22 apart, so they touch: 27 to 49, 49 to 71, 71 to 93.
  const crests = [38, 60, 82].map((x) => `M${x - 11} 100a11 11 0 0 1 22 0m-17 0a6 6 0 0 1 12 0`).join('');
  return `${shadow(112, 42)}<path d="M43 44C40 0 80 0 77 44" fill="none" stroke="#c9a862" stroke-width="4"/><path d="M24 40h72l4 70H20z" fill="${cloth}"/><path d="${crests}" fill="none" stroke="#d9b36a"/>${words('枰澜', 60, 66, 18, '#f0d89f')}`;
}

export function cup(glaze: string): string {
  // The handle is painted before the body, which hides its ends. Both stones sit on crossings of
  // the small grid, at 57, 76 and 69, 64.
  return `${shadow(105, 44)}<path d="M48 26q-6-7 0-13t0-10M66 26q-6-7 0-13" fill="none" stroke="#8fb5ad" stroke-width="2" stroke-linecap="round"/><path d="M88 50c26-4 24 34-4 32" fill="none" stroke="${glaze}" stroke-width="7"/><path d="M22 40h70c0 40-6 62-24 63H46C28 102 22 80 22 40z" fill="${glaze}" stroke="#5f9279"/><ellipse cx="57" cy="40" rx="35" ry="8" fill="#b98a3e" stroke="#5f9279" stroke-width="2"/><path d="M38 64h38M38 76h38M38 88h38M45 58v36M57 58v36M69 58v36" stroke="#5f9279" stroke-width=".7"/>${stone(57, 76, 5, '#1c2122')}${stone(69, 64, 5, '#fbfaf5')}`;
}

export function bookmarks(metal: string): string {
  // The three are turned by -20, 0 and 20 degrees about a point below the square, which spreads
  // them like a hand of cards.
  const mark = (character: string, index: number) =>
    `<g transform="rotate(${(index - 1) * 20} 60 124)"><path d="M60 22V6" stroke="#b5301f" stroke-width="2"/><rect x="48" y="18" width="24" height="84" rx="5" fill="${metal}" stroke="#8a6420"/><circle cx="60" cy="38" r="9" fill="#fffdf8"/>${words(character, 60, 38, 11, '#b5301f')}<path d="M60 54v38" stroke="#8a6420" stroke-dasharray="3 3"/></g>`;
  return [...'車帥馬'].map(mark).join('');
}

export function badges(): string {
  // One colour for each character below, matched by place; a further character would need its own
  // colour and a third row.
  const colours = ['#35705a', '#a8402c', '#3f517d', '#86562c', '#a87a24', '#1d6478'];
  const badge = (character: string, index: number) => {
    // Three to a row: the fifth badge, index 4, lands at 22 + 38 = 60, 80.
    const [x, y] = [22 + (index % 3) * 38, index < 3 ? 40 : 80];
    return `<circle cx="${x}" cy="${y}" r="16" fill="${colours[index]}" stroke="#d9b36a" stroke-width="3"/>${words(character, x, y, 15, '#fffdf8')}`;
  };
  return [...'围象国跳五数'].map(badge).join('');
}

export function trophy(): string {
  // The handles come before the cup so that it covers their ends. The foot ends at 88, just where
  // the plinth starts.
  return `${shadow(112, 34)}<path d="M36 24H18c0 22 10 28 24 30M84 24h18c0 22-10 28-24 30" fill="none" stroke="#c9993f" stroke-width="5"/><path d="M34 14h52c0 34-8 48-21 52v14l10 8H45l10-8V66C42 62 34 48 34 14z" fill="#e5bb5c" stroke="#a87a24"/><rect x="34" y="88" width="52" height="22" rx="3" fill="#6b4420"/><rect x="46" y="94" width="28" height="9" fill="#f0d89f"/>${words('棋', 60, 37, 20, '#7a5518')}`;
}
