/**
 * Draws the opening picture as SVG text, with a sea of overlapping rings along its foot. Eight
 * rows lie 45 apart, and odd rows shift left by 70, half the ring spacing of 140. Rows must run
 * from top to bottom, since each later one is painted over the one before.
 */
function waves(): string {
  const rings = (x: number, y: number) => [70, 50, 30].map((r) => `<circle cx="${x}" cy="${y}" r="${r}"/>`).join('');
  const row = (line: number) => Array.from({ length: 7 }, (_, i) => rings(i * 140 - (line % 2) * 70, 1180 + line * 45));
  return Array.from({ length: 8 }, (_, line) => row(line).join('')).join('');
}

/**
 * Built once at import, so each request gets the same string.
 */
export const OPENING_COVER = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 1480">
<rect width="750" height="1480" fill="#f6f0e3"/>
<circle cx="540" cy="800" r="110" fill="#b5301f"/>
<path d="M0 1000Q150 720 320 920T750 860V1480H0z" fill="#a9c4b8"/>
<path d="M0 1060Q220 900 420 1040T750 1000V1480H0z" fill="#35705a"/>
<g fill="#0f3d40" stroke="#d9b36a" stroke-width="2">${waves()}</g>
<g text-anchor="middle" font-family="'Songti SC','Noto Serif CJK SC',serif" fill="#0f3d40">
<text x="375" y="400" font-size="108" font-weight="700" letter-spacing="10">以棋会友</text>
<text x="375" y="490" font-size="36" letter-spacing="4">六艺同枰 · 随时来一局</text>
</g>
</svg>`;
