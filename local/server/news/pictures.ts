/*
 * Draws news banners and posters as SVG text from a `Cover`. `drawBanner` and `drawPoster` place
 * the headline, the line and the motif, and `sheet` puts the shared ground, shading and wave strip
 * beneath them. Motifs are markup centred on (0, 0), so each picture can move and scale them with
 * one transform.
 */
import { brushStyle } from '../pictures/lettering.ts';
import { svg } from '../pictures/svg.ts';

/** The look of a banner or a poster. */
export interface Cover {
  headline: string;
  line: string;
  ground: string;
  /** Drawn around (0, 0), within a radius of 100. */
  motif: string;
}

/**
 * Board lines are 40 apart and a stone is 38 wide, which leaves a gap of 2 between neighbours.
 */
const stone = (x: number, y: number, fill: string) => `<circle cx="${x}" cy="${y}" r="19" fill="${fill}"/>`;

/**
 * Lines run at -60, -20, 20 and 60, so stones must use these coordinates to sit on crossings.
 */
export const GO_CORNER = `<rect x="-90" y="-90" width="180" height="180" rx="14" fill="#e6c185"/>
<path d="M-60-60H60V60H-60zM-20-60V60M20-60V60M-60-20H60M-60 20H60" fill="none" stroke="#6b4420" stroke-width="2"/>
${stone(-20, -20, '#22302f')}${stone(20, 20, '#22302f')}${stone(-60, 20, '#22302f')}${stone(20, -20, '#fffdf8')}${stone(-20, 20, '#fffdf8')}`;

const piece = (x: number, y: number, face: string, ink: string) =>
  `<g transform="translate(${x} ${y})"><circle r="58" fill="#f6e3b8" stroke="#a87a24" stroke-width="3"/>
<circle r="47" fill="none" stroke="${ink}" stroke-width="2.5"/>
<text y="21" font-size="60" font-weight="700" font-family="serif" text-anchor="middle" fill="${ink}">${face}</text></g>`;

/**
 * The two pieces overlap, and the later one lies on top.
 */
export const CANNON_AND_HORSE = piece(-36, -32, '馬', '#22302f') + piece(36, 32, '炮', '#b5301f');

/**
 * Three ellipses of equal height and shrinking width make the ribs. The caps come last, to cover
 * the ends where the ribs meet.
 */
export const LANTERN = `<path d="M0-100v30M0 66v34M-10 72v22M10 72v22" stroke="#f0d89f" stroke-width="4" stroke-linecap="round"/>
<g fill="#d8432b" stroke="#f0d89f" stroke-width="3"><ellipse rx="82" ry="62"/><ellipse rx="54" ry="62"/><ellipse rx="20" ry="62"/></g>
<path d="M-30-72h60v16h-60zM-30 56h60v16h-60z" fill="#d9b36a"/>`;

function sheet(width: number, height: number, { headline, ground }: Cover, content: string): string {
  // The centres lie on the lower edge of a tile 40 high, so only the upper halves show, as waves.
  const ripples = [14, 24, 34].map((radius) => `<circle cx="36" cy="40" r="${radius}"/>`).join('');
  // The pattern starts at `height`, which lines its tiles up with the bottom edge, and the strip
  // of 80 holds exactly two rows. Only the headline goes to `brushStyle`, as no other text uses
  // the brush font.
  return svg(
    width,
    height,
    `${brushStyle(headline)}<pattern id="w" width="72" height="40" y="${height}" patternUnits="userSpaceOnUse"><g fill="none" stroke="#f0d89f" stroke-width="1.5">${ripples}</g></pattern>
<linearGradient id="s" x2="0" y2="1"><stop stop-opacity=".3"/><stop offset="1" stop-opacity="0"/></linearGradient>
<rect width="100%" height="100%" fill="${ground}"/><rect width="100%" height="100%" fill="url(#s)"/>
<rect y="${height - 80}" width="100%" height="80" fill="url(#w)" opacity=".25"/>${content}`,
  );
}

/**
 * At scale .95 the motif reaches 95 units around (550, 120), which stays within the height of 280.
 */
export function drawBanner(cover: Cover): string {
  const content = `<text x="40" y="126" font-size="66" font-family="brush,serif" fill="#f0d89f">${cover.headline}</text>
<text x="42" y="182" font-size="28" fill="#fffdf8">${cover.line}</text><g transform="translate(550 120) scale(.95)">${cover.motif}</g>`;
  return sheet(686, 280, cover, content);
}

/**
 * Everything is centred on 315, half the width. At scale 1.4 the motif reaches 140 units, inside
 * the pale disc of 180. The button is only drawn and carries no link.
 */
export function drawPoster(cover: Cover): string {
  const content = `<circle cx="315" cy="440" r="180" fill="#f0d89f" opacity=".12"/><g transform="translate(315 440) scale(1.4)">${cover.motif}</g>
<rect x="165" y="660" width="300" height="84" rx="42" fill="#f0d89f"/><g text-anchor="middle">
<text x="315" y="150" font-size="100" font-family="brush,serif" fill="#f0d89f">${cover.headline}</text>
<text x="315" y="216" font-size="30" fill="#fffdf8">${cover.line}</text>
<text x="315" y="713" font-size="32" font-weight="700" fill="#6d1d10">查看详情</text></g>`;
  return sheet(630, 840, cover, content);
}
