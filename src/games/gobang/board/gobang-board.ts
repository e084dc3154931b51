/*
 * Keeps the gobang position and the candidates for the fifth move, and decides what a confirmed
 * point means. The position is rebuilt from two lists, the set-up stones and the plays, whenever
 * either changes. A confirmed point goes through `play`, which follows `mode`: an ordinary move, a
 * candidate to place or take back, or a candidate to pick. Callers choose the mode and assign the
 * callbacks. Once the wanted number of candidates is placed, the board returns to 'move' by itself
 * and reports them as text.
 */
import { batch } from '@preact/signals';
import { observable } from '#engine/observable.ts';
import { samePoint } from '#play/board/grid.ts';
import type { GameLine } from '#play/model/line.ts';
import { positionOf, type Stone } from '#play/stones/position.ts';
import { StoneTable } from '#play/stones/stone-table.ts';
import { FGoBangBoard } from '#rules/gobang/board.ts';
import { decodeCandidates, encodeCandidates } from '#rules/gobang/gtp.ts';
import { GOBANG_SIZE, type GobangMove, type GobangPoint, type GobangStone } from '#rules/gobang/model.ts';
import { candidateRefusal } from '#rules/gobang/opening.ts';
import { OCCUPIED } from '#rules/gobang/play.ts';
import { playsUpTo } from '#rules/sgf/plays.ts';
import { movesFrom } from '#rules/stones/line.ts';
import { uicenter } from '#ui/uicenter.ts';
import { playsOfLine, setUpOfLine } from '../line.ts';

interface Candidate {
  readonly pt: GobangPoint;
  /** How many there were once it was placed. */
  readonly index: number;
}

/** The gobang board. In the competition opening, confirming places a fifth-move candidate or picks one. */
export class UIGobangBoard extends StoneTable {
  /**
   * 'hit' collects candidates and 'pick' chooses among them. `hidePoints` goes back to 'move'.
   */
  @observable mode: 'move' | 'hit' | 'pick' = 'move';
  /** The opening frame covers the points this near the centre. */
  @observable frame: number | undefined = undefined;
  /** All candidates are placed. */
  hitPointCall: ((text: string) => void) | undefined;
  selectPointCall: ((x: number, y: number) => void) | undefined;
  /**
   * Replaced and never changed in place, so that the observable notices. The array is in order of
   * placing, which can differ from the order of the letters.
   */
  @observable private placed: readonly Candidate[] = [];
  /**
   * How many candidates complete a set in 'hit' mode.
   */
  private hitCount = 0;
  /**
   * Kept apart from `plays`, because set-up stones take no move number.
   */
  private setUp: readonly GobangStone[] = [];
  private plays: readonly GobangStone[] = [];

  constructor() {
    super(GOBANG_SIZE);
  }

  /** In the order of their letters. */
  get candidates(): GobangPoint[] {
    // Sorts a copy, as `sort` would reorder the observable's own array. Equal indexes can occur
    // after a removal, and the stable sort then leaves the earlier one first.
    return [...this.placed].sort((a, b) => a.index - b.index).map(({ pt }) => pt);
  }

  reset(): void {
    this.showStones([], []);
    this.hidePoints();
    this.hideMatchKuang();
  }

  showLine(line: GameLine): void {
    this.showStones(setUpOfLine(line), playsOfLine(line));
  }

  /** The position after `move`, over its record's set-up stones. */
  drawFromMove(move: GobangMove | undefined): void {
    this.showStones(movesFrom(move?.init), playsUpTo(move));
  }

  move(stone: GobangStone): void {
    // Adds to the plays on show, so the stone is numbered after them.
    this.showStones(this.setUp, [...this.plays, stone]);
  }

  /** Whether a stone stands under the cursor; if so, the player is told. */
  checkPieceExist(): boolean {
    const exists = !!this.selectPos && !!this.stoneAt(this.selectPos);
    if (exists) uicenter.createWaitBox(OCCUPIED);
    return exists;
  }

  showMatchKuang(reach: number): void {
    this.frame = reach;
  }

  hideMatchKuang(): void {
    this.frame = undefined;
  }

  setHitPoints(count: number): void {
    this.hitCount = count;
    this.mode = 'hit';
  }

  setSelectHit(): void {
    this.mode = 'pick';
  }

  showHitPoint(text: string): void {
    // Points already on the board are skipped, so showing the same text twice changes nothing.
    // These points pass neither `candidateRefusal` nor the count, and `hitPointCall` stays silent.
    for (const point of decodeCandidates(text)) if (!this.isCandidate(point)) this.addCandidate(point);
  }

  getHitPointStr(): string {
    return encodeCandidates(this.candidates);
  }

  /**
   * Clears the candidates but leaves `mode` and `hitCount` alone. `hidePoints` also ends the
   * collecting or picking.
   */
  resetPoints(): void {
    this.placed = [];
  }

  hidePoints(): void {
    this.mode = 'move';
    this.resetPoints();
  }

  /**
   * Only an ordinary move reaches `super.play`. Candidates are handled here and reported through
   * the callbacks.
   */
  protected override async play(stone: Stone): Promise<void> {
    if (this.mode === 'hit') this.hitPoint({ x: stone.x, y: stone.y });
    else if (this.mode === 'pick') this.selectPoint(stone);
    else if (!this.checkPieceExist()) await super.play(stone);
  }

  private showStones(setUp: readonly GobangStone[], plays: readonly GobangStone[]): void {
    this.setUp = setUp;
    this.plays = plays;
    // Replays every stone from an empty board, set-up stones first. `positionOf` then gets the
    // plays alone to number.
    const board = [...setUp, ...plays].reduce(
      (before, { pt, color }) => before.move(pt.x, pt.y, color),
      FGoBangBoard.fromDimensions(GOBANG_SIZE),
    );
    this.show(positionOf(board, plays));
  }

  private isCandidate(point: GobangPoint): boolean {
    return this.placed.some(({ pt }) => samePoint(pt, point));
  }

  private addCandidate(pt: GobangPoint): void {
    // The index is one more than the present count, not a running number. After a removal a new
    // candidate may share the index of an older one.
    this.placed = [...this.placed, { pt, index: this.placed.length + 1 }];
  }

  private hitPoint(point: GobangPoint): void {
    // Looked up before the rules are asked, since a candidate already placed must stay removable.
    // The refusal is worked out against all stones and the other candidates.
    const isRemoval = this.isCandidate(point);
    const refusal = !isRemoval && candidateRefusal([...this.setUp, ...this.plays], this.candidates, point);
    if (refusal) {
      uicenter.createWaitBox(refusal);
      return;
    }
    // Both changes reach the screen together, with no moment in which the cursor lies over the new
    // candidate.
    batch(() => {
      if (isRemoval) this.placed = this.placed.filter(({ pt }) => !samePoint(pt, point));
      else this.addCandidate(point);
      this.hideChoice();
    });
    // A removal comes through here too, and the set counts as full just when the numbers are
    // equal. Without a listener the board stays in 'hit'.
    if (this.placed.length !== this.hitCount || !this.hitPointCall) return;
    // Done before the callback, so a mode that the callback sets is not overwritten.
    this.mode = 'move';
    this.awaitPlay();
    this.hitPointCall(this.getHitPointStr());
  }

  /**
   * `mode` stays 'pick' after a choice. A point that is no candidate gets a hint, and the cursor
   * is left standing.
   */
  private selectPoint(point: GobangPoint): void {
    if (this.isCandidate(point)) {
      this.hideChoice();
      this.selectPointCall?.(point.x, point.y);
    } else {
      uicenter.createWaitBox('请选中黑方打点的子');
    }
  }
}
