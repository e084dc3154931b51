/** Sky, far hills, near hills, sun. */
const PALETTES = [
  ['#f6e7c5', '#7fb0a4', '#17585a', '#b5301f'],
  ['#17585a', '#2f8582', '#0f3d40', '#f0d89f'],
  ['#f3d9c4', '#d08a6a', '#8c3524', '#fffdf8'],
  ['#2f3f66', '#5b70a3', '#1d2947', '#f6f0e3'],
  ['#dcebdd', '#7fae8c', '#35705a', '#d9a441'],
  ['#f0d89f', '#c39552', '#6b4420', '#b5301f'],
  ['#d7e8ee', '#6fa6b6', '#1d6478', '#e9a23b'],
] as const;

/**
 * Drawn for a box of 120 by 120. Each motif holds FAR and NEAR once, because `avatarPicture`
 * replaces only the first of each.
 */
const MOTIFS = [
  '<path d="M0 84 30 44l22 26 20-18 48 40v28H0z" fill="FAR"/><path d="M0 104l44-32 30 22 20-10 26 16v20H0z" fill="NEAR"/>',
  '<path d="M0 76q15-14 30 0t30 0 30 0 30 0v44H0z" fill="FAR"/><path d="M0 96q20-16 40 0t40 0 40 0v24H0z" fill="NEAR"/>',
  '<path d="M0 88q60-14 120 0v32H0z" fill="FAR"/><path d="M30 88h60l-10 12H42zM58 84V38q24 18 26 46zM54 84V54Q40 66 38 84z" fill="NEAR"/>',
  '<path d="M0 96q60-30 120 0v24H0z" fill="FAR"/><path d="M60 44q10 18 30 22H30q20-4 30-22zM40 66h5v24h30V66h5v30H40z" fill="NEAR"/>',
  '<path d="M0 92q40-22 120-4v32H0z" fill="FAR"/><path d="M44 30l16 26h-8l14 22H55l13 18H47v24h-6V96H20l13-18H22l14-22h-8z" fill="NEAR"/>',
] as const;

/**
 * The route for avatars takes digits alone before `.svg`, so the number must be whole and not
 * negative.
 */
export function avatarAddress(number: number): string {
  return `/local/avatars/${number}.svg`;
}

/** A small landscape; neighbours in number differ in both colours and motif. */
export function avatarPicture(number: number): string {
  // Seven palettes and five motifs share no factor, so a pair comes back only after 35 numbers.
  // Number 12 takes palette 5 and motif 2, counted from 0.
  const [sky, far, near, sun] = PALETTES[number % PALETTES.length] ?? PALETTES[0];
  const motif = (MOTIFS[number % MOTIFS.length] ?? MOTIFS[0]).replace('FAR', far).replace('NEAR', near);
  // The sun stands at 78, 83 or 88 by the remainder of three, so a whole picture repeats only
  // after 105 numbers.
  const backdrop = `<path d="M0 0h120v120H0z" fill="${sky}"/><circle cx="${78 + (number % 3) * 5}" cy="36" r="13" fill="${sun}"/>`;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120" viewBox="0 0 120 120">${backdrop}${motif}</svg>`;
}
