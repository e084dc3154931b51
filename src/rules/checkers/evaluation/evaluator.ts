/*
 * Scores a position as material plus placing, both from the point of view of the colour asked for.
 * Material is worked out on each call, and when it lies far enough outside the search window it is
 * returned alone. Otherwise the placing score comes from a cache, which calls back for the
 * computation only when it does not hold the exact position. That computation measures the two
 * sides in turn through one shared view, so its steps must keep their order.
 */
import { BOARD100 } from '../geometry.ts';
import { CK_COLOR, CK_PIECE, CK_PIECE_TYPE, ck_color_of_piece } from '../model.ts';
import type { Position } from '../position.ts';
import { ScoreCache } from './cache.ts';
import { FieldControl } from './field.ts';
import { Mobility } from './mobility.ts';
import { positionalScore } from './patterns.ts';
import { CROWN_ONLY, FILE_BALANCE, MAN_ONLY, MOBILITY, PARITY } from './tables.ts';
import { SideView } from './view.ts';

const { PAWN, KING } = CK_PIECE_TYPE;
const { cells, width } = BOARD100;
/** Material this far outside the window settles the matter alone. */
const LAZY_MARGIN = 1500;

/** Scores the large board for the side to move. One evaluator serves a whole search. */
export class FCKEval {
  private readonly view = new SideView();
  private readonly mobility = new Mobility(this.view);
  private readonly field: FieldControl;
  private readonly cache: ScoreCache;
  private safeSteps = 0;

  constructor(private readonly position: Position) {
    // The field and the cache keep this very array, so the position has to change its board in
    // place for them to see the moves.
    this.field = new FieldControl(position.board);
    this.cache = new ScoreCache(position.board, (color) => this.placingScore(color));
  }

  evalboard(color: CK_COLOR, alpha: number, beta: number): number {
    const { position } = this;
    const other = color ^ 1;
    const material = xmaterial(
      position.count(PAWN | color),
      position.count(KING | color),
      position.count(PAWN | other),
      position.count(KING | other),
    );
    // With beta at 100, a material score of 2000 returns at once, while 1000 still gets its
    // placing score.
    if (material < alpha - LAZY_MARGIN || material > beta + LAZY_MARGIN) return material;
    return material + this.cache.score(color);
  }

  /** All but the material. */
  private placingScore(color: CK_COLOR): number {
    const { position, view } = this;
    const men = position.count(PAWN | color);
    const kings = position.count(KING | color);
    const enemyMen = position.count(PAWN | (color ^ 1));
    const enemyKings = position.count(KING | (color ^ 1));
    const pieces = men + kings + enemyMen + enemyKings;
    const noKings = kings + enemyKings === 0;
    let placing = this.fileBalance(color) + (noKings && pieces < 28 ? this.field.score(color) : 0);
    this.safeSteps = 0;
    view.show(position.board, color);
    view.countReach();
    placing += this.sideScore(pieces);
    view.show(position.board, color ^ 1);
    // The reach counted for the first side is exchanged and turned instead of being counted again.
    // This has to wait until that side has been scored, because it overwrites the counts its
    // patterns read.
    view.turnReach();
    placing -= this.sideScore(pieces);

    if (kings > 0 && enemyKings > 0) {
      const larger = Math.max(men + kings, enemyMen + enemyKings);
      if (larger <= 3) placing /= 32;
      else placing /= larger <= 5 ? 4 : 2;
    }
    return placing + (noKings && men === enemyMen && men <= 5 ? this.parity(men) : 0);
  }

  private sideScore(pieces: number): number {
    const { mobility } = this;
    mobility.measure();
    // The count runs on into the second side's: part of this opponent's style.
    this.safeSteps += mobility.safe;
    // If the first side has 10 safe steps and the second 8, the first reads entry 10, worth 10,
    // and the second entry 18, worth 26. Sums past the table stay at its last entry, 32.
    const freedom = MOBILITY[Math.min(this.safeSteps, MOBILITY.length - 1)] ?? 0;
    return positionalScore(this.view, pieces) + 6 * freedom + 25 * mobility.active - 5 * mobility.blocked;
  }

  private fileBalance(color: CK_COLOR): number {
    let sum = 0;
    for (let pair = 0; pair < width; pair++) {
      let white = 0;
      let black = 0;
      for (let i = pair; i < cells.length; i += width) {
        const piece = this.position.board[cells[i] ?? 0] ?? CK_PIECE.EMPTY;
        if (piece === CK_PIECE.EMPTY) continue;
        if (ck_color_of_piece(piece) === CK_COLOR.WHITE) white++;
        else black++;
      }
      // The table is written from white's side, hence the change of sign at the end. Three white
      // pieces against one black read 5 * 3 + 1 = 16, worth 14, or 17.5 in an outer pair.
      const balance = FILE_BALANCE[5 * Math.min(white, 4) + Math.min(black, 4)] ?? 0;
      sum += pair === 0 || pair === width - 1 ? (balance * 5) / 4 : balance;
    }
    return color === CK_COLOR.WHITE ? sum : -sum;
  }

  /** The opposition: the side to move has it when an odd number of men stand on every second row. */
  private parity(men: number): number {
    let odd = false;
    for (let i = 0; i < cells.length; i++) {
      if (i % (2 * width) < width && this.position.board[cells[i] ?? 0] !== CK_PIECE.EMPTY) odd = !odd;
    }
    return (PARITY[men] ?? 0) * (odd ? 1 : -1);
  }
}

function xmaterial(men: number, kings: number, enemyMen: number, enemyKings: number): number {
  const larger = Math.max(men + kings, enemyMen + enemyKings);
  // The limit of five a side keeps the index inside the 6 by 6 table. Three kings against one read
  // 6 * 3 + 1 = 19, worth only 15, where the plain count below would give 6600 before scaling.
  if (larger <= 5 && men + enemyMen === 0) return CROWN_ONLY[6 * kings + enemyKings] ?? 0;
  if (larger <= 5 && kings + enemyKings === 0) return MAN_ONLY[6 * men + enemyMen] ?? 0;
  const lead = 1000 * (men - enemyMen) + 3300 * (kings - enemyKings);
  // Four against one keeps its full lead even with kings on both sides: three kings and a man
  // against a king score 7600, not a quarter of that.
  const fourAgainstOne = larger === 4 && men + kings + enemyMen + enemyKings === 5;
  if (fourAgainstOne || kings === 0 || enemyKings === 0) return lead;
  // With kings on both sides, the fewer the pieces the likelier a draw.
  if (larger <= 3) return lead / 128;
  if (larger === 4) return lead / 4;
  return lead / (larger === 5 ? 3 : 2);
}
