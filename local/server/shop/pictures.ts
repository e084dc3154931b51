/** The shop's product pictures, drawn on a 120 by 120 square. */

export function svg(drawing: string): string {
  // Drawings use 120 units a side and are shown at 240 pixels, so one unit is two pixels.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 120 120">${drawing}</svg>`;
}

// One piece of each currency, about the origin.
export const INGOT =
  '<ellipse cy="-7" rx="11" ry="10" fill="#f0d89f"/><path d="M-24-9q24 14 48 0-3 22-24 22T-24-9z" fill="#d9a441" stroke="#a87a24"/>';
export const DIAMOND =
  '<path d="M-11-14h22l9 11L0 18-20-3z" fill="#6fc3d8" stroke="#1d6478"/><path d="M-20-3h40M-7-3 0 18 7-3 0-14z" fill="#c9eef6" stroke="#1d6478" stroke-width=".7"/>';
export const COIN =
  '<circle r="17" fill="#e9bd55" stroke="#a87a24"/><circle r="13" fill="none" stroke="#f6e2a8"/><path d="M-5-5h10v10H-5z" fill="#8a5f17"/>';

/**
 * Row n holds the centres of n + 1 pieces, written as `translate` takes them. Later pieces are
 * painted over earlier ones.
 */
const HEAPS = [
  ['60 60'],
  ['44 66', '76 58'],
  ['60 46', '40 70', '80 70'],
  ['60 36', '40 58', '80 58', '60 78'],
  ['44 46', '76 46', '28 74', '92 74', '60 76'],
  ['60 30', '43 53', '77 53', '26 78', '94 78', '60 80'],
];

/** A larger package shows a larger heap. */
export function heap(piece: string, size: number): string {
  // Few pieces are drawn larger to fill the square: a coin of radius 17 becomes 30.6 when alone
  // and 22.1 in a pair.
  const scale = size === 0 ? 1.8 : size === 1 ? 1.3 : 1;
  // Each piece is scaled about its own origin and then moved, so the centres hold at any scale. A
  // size without a row gives an empty drawing.
  return (HEAPS[size] ?? []).map((at) => `<g transform="translate(${at}) scale(${scale})">${piece}</g>`).join('');
}

/** A head frame as the app draws it, around a stand-in for the head. */
export function frame(ring: string, bead: string, count: number): string {
  // Each bead starts at the top of the ring and is turned about the centre; 8 beads stand 45
  // degrees apart.
  const beads = Array.from(
    { length: count },
    (_, index) => `<circle cx="60" cy="12" r="4.5" transform="rotate(${(360 * index) / count} 60 60)"/>`,
  );
  const head = '<circle cx="60" cy="50" r="17"/><path d="M28 95q6-23 32-23t32 23a48 48 0 0 1-64 0z"/>';
  return `<circle cx="60" cy="60" r="48" fill="#f6f0e3"/><g fill="#8fb5ad">${head}</g><g stroke="${ring}" fill="${bead}"><circle cx="60" cy="60" r="48" fill="none" stroke-width="7"/>${beads.join('')}</g>`;
}

export const POUCH =
  '<path d="M42 18q18 8 36 0l-8 22q30 20 26 46-3 18-36 18T24 86q-4-26 26-46z" fill="#b5301f"/><path d="M46 40h28M60 40l-8 18M60 40l8 18" stroke="#f0d89f" stroke-width="4" stroke-linecap="round"/><circle cx="60" cy="78" r="11" fill="none" stroke="#f0d89f" stroke-width="3"/>';
