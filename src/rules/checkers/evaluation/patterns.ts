/*
 * Adds up what the placing of one side's pieces is worth, reading the board through a view in
 * which that side moves up. Kings earn only a value by square; men also earn points for their
 * neighbours, for the reach of both sides' men and for a few fixed formations. Patterns with a
 * mirror image are written once in terms of a near and a far step, and run twice with the steps
 * swapped. The view's cells and its reach counts must both be set for this side beforehand.
 */
import { CROWN_POSITIONAL, POSITIONAL } from './tables.ts';
import { AHEAD2, FL, FR, type SideView, VIEW_CELLS } from './view.ts';

interface Formation {
  readonly own: Uint8Array;
  readonly enemy: Uint8Array;
  readonly empty: Uint8Array;
  readonly worth: number;
}

/**
 * Takes square numbers from 1 as this side sees them, so for black, whose board is turned, its
 * square 4 is looked up as 47.
 */
const cellOf = (square: number) => VIEW_CELLS[square - 1] ?? 0;
const cellsOf = (squares: number[]) => Uint8Array.from(squares, cellOf);

/**
 * Each formation is matched only as written, never mirrored, and squares it does not list may hold
 * anything.
 */
const FORMATIONS: readonly Formation[] = [
  { own: [47, 36], enemy: [41], empty: [46], worth: -800 },
  { own: [49, 44, 35], enemy: [40], empty: [50, 45], worth: -700 },
  { own: [41, 37, 31], enemy: [26], empty: [46, 36], worth: 1 },
  { own: [35], enemy: [34, 24], empty: [50, 49, 45, 44, 40, 39, 30], worth: -150 },
  { own: [37], enemy: [26, 31], empty: [36, 46, 47], worth: -56 },
].map(({ own, enemy, empty, worth }) => ({ own: cellsOf(own), enemy: cellsOf(enemy), empty: cellsOf(empty), worth }));

/** The two middle squares count twice. */
const CENTRE = cellsOf([23, 23, 28, 28, 29, 32, 33, 38]);
const RIGHT_COLUMN = cellsOf([45, 40, 34]);

/** What the places and shapes of one side's pieces are worth. */
export function positionalScore(view: SideView, piecesOnBoard: number): number {
  let score = formationScore(view);
  for (let i = 0; i < VIEW_CELLS.length; i++) {
    const cell = VIEW_CELLS[i] ?? 0;
    if (view.ownKing(cell)) score += CROWN_POSITIONAL[i] ?? 0;
    // Progress counts rows from the side's own back row: squares 46 to 50 give 0 and squares 1 to
    // 5 give 9.
    if (view.own(cell)) score += (POSITIONAL[i] ?? 0) + manScore(view, cell, 9 - Math.floor(i / 5), piecesOnBoard);
  }
  return score;
}

function manScore(view: SideView, s: number, progress: number, piecesOnBoard: number): number {
  let score = flankScore(view, s, FL, FR, progress) + flankScore(view, s, FR, FL, progress);
  if (view.threat(s) === 0) score += 40 + 2 * progress;
  else if (view.threat(s) === 1) score += 8 + 2 * progress;
  // Deliberately on the left only.
  if (view.own(s - FR)) {
    // Each flank has already paid for its own backing man. Two plain backings thus come to 70 + 70
    // - 78 = 62, a little less than one alone.
    if (view.own(s - FL)) score -= 78;
    if (!view.outside(s + FL) && view.own(s - 1)) score += 4;
  }
  if (view.enemy(s + FL) && view.enemy(s + FR)) score += 52;
  if (piecesOnBoard > 18 && isIsolated(view, s)) {
    if (piecesOnBoard > 28) score -= 200;
    else score -= piecesOnBoard > 23 ? 100 : 50;
  }
  return score;
}

/** The patterns that have a mirror image. `near` is the forward step on this flank and `far` on the other. */
function flankScore(view: SideView, s: number, near: number, far: number, progress: number): number {
  let score = 0;
  const behind = s - far;
  const backed = view.own(behind);
  const farOpen = view.empty(s + far);

  // A free run to the crown.
  if (view.empty(s + near) && view.threat(s + near) === 0) score += 10;
  // Open to an attack that no man can come to meet.
  if (farOpen && view.empty(behind) && view.support(behind) === 0 && view.empty(s + AHEAD2)) {
    // The penalty shrinks as the man advances: 23 one row from home, 19 on progress 3.
    if (view.threat(s + far) >= 2 && view.support(s + far) <= 1) score -= 25 - 2 * progress;
  }
  if (backed) {
    // The edge of the board serves as the third man. The smaller sum of 51 applies to the front
    // man; with a real third man, the middle one is backed as well and collects a bonus of its
    // own.
    const columnOfThree = view.own(behind - far) || view.outside(behind - far);
    score += columnOfThree ? 70 - 19 : 70;
    if (columnOfThree && farOpen && view.enemy(s + 2 * far)) score += 30;
    // An enemy man can step in between this man and the next.
    if (farOpen && view.enemy(s + AHEAD2) && view.own(s + 2 * far) && view.empty(s + 3 * far)) score -= 87;
    // Pinned: the man behind falls if this one moves.
    if (view.enemy(s + far) && view.empty(behind - far)) {
      score -= 7;
      if (view.own(s + near)) score -= 4;
      if (view.enemy(s + 2 * far)) score -= 12;
    }
  }
  if (view.enemy(s + near)) score += contactScore(view, s, near, far);
  return score;
}

function contactScore(view: SideView, s: number, near: number, far: number): number {
  let score = 0;
  const farOpen = view.empty(s + far);
  // The enemy man is held against the edge.
  if (view.outside(s + 2 * near)) {
    // The far end counts as an edge too, so an enemy man still on its own back row qualifies.
    score += 37;
    const roomAround = farOpen && view.empty(s - AHEAD2) && view.empty(s + far - near);
    if (roomAround && view.own(s - near) && view.enemy(s + AHEAD2)) score += 1;
  }
  if (farOpen && view.enemy(s + 2 * far) && view.empty(s - near)) {
    // One gap on each rearward diagonal is enough: within two squares on the far flank, and on the
    // second or third square of the near one, whose first is already known to be empty.
    const looseBehind = view.empty(s - far) || view.empty(s - 2 * far);
    if (looseBehind && (view.empty(s - 2 * near) || view.empty(s - 3 * near))) score += 23;
  }
  return score;
}

/**
 * Squares off the board are not empty, so these tests fail for a man on either side edge or on the
 * two rows nearest home.
 */
function isIsolated(view: SideView, s: number): boolean {
  return (
    view.support(s) < view.threat(s) &&
    view.empty(s - 1) &&
    view.empty(s + 1) &&
    view.empty(s + FL) &&
    view.empty(s + FR) &&
    view.empty(s - FL) &&
    view.empty(s - FR) &&
    view.empty(s - AHEAD2) &&
    (view.empty(s - 2 * FL) || view.empty(s - 2 * FR))
  );
}

function ownAmong(view: SideView, cells: Uint8Array): number {
  let men = 0;
  for (const cell of cells) if (view.own(cell)) men++;
  return men;
}

function stands(view: SideView, { own, enemy, empty }: Formation): boolean {
  for (const cell of enemy) if (!view.enemy(cell)) return false;
  for (const cell of empty) if (!view.empty(cell)) return false;
  return ownAmong(view, own) === own.length;
}

function formationScore(view: SideView): number {
  // Men on 23, 28 and 32 count 2 + 2 + 1 = 5 and earn the full 35.
  const centre = ownAmong(view, CENTRE);
  let score = 0;
  if (centre >= 5) score += 35;
  else if (centre === 4) score += 18;
  else if (centre === 3) score += 5;
  for (const formation of FORMATIONS) if (stands(view, formation)) score += formation.worth;
  const hasTarget = view.enemy(cellOf(29)) || view.enemy(cellOf(23));
  return hasTarget && ownAmong(view, RIGHT_COLUMN) === RIGHT_COLUMN.length ? score + 12 : score;
}
