import type { Random } from '../../opponent.ts';
import { type Field, NOWHERE, read, type Side } from './field.ts';

/** Small sacrifices kill eyes; larger ones would only break up a seki. */
const LARGEST_SACRIFICE = 3;
/** Ends a game that goes round in kos. */
const MOVES_PER_POINT = 3;

/** Takes the stone just played if it is in atari, or runs from the atari that it gives. */
function answerTo(field: Field, last: number, side: Side): number {
  if (last === NOWHERE) return NOWHERE;
  const capture = field.lastLiberty(last);
  if (capture && field.isLegal(capture, side)) return capture;
  for (const step of field.sides) {
    const exit = field.colorAt(last + step) === side ? field.lastLiberty(last + step) : NOWHERE;
    if (exit && field.isLegal(exit, side) && !field.selfAtari(exit, side)) return exit;
  }
  return NOWHERE;
}

function anyMove(field: Field, side: Side, random: Random): number {
  const { empties, emptyCount } = field;
  const first = Math.floor(random() * emptyCount);
  for (let i = 0; i < emptyCount; i++) {
    const at = read(empties, (first + i) % emptyCount);
    if (!field.isEye(at, side) && field.isLegal(at, side) && field.selfAtari(at, side) <= LARGEST_SACRIFICE) return at;
  }
  return NOWHERE;
}

function finalOwner(field: Field, at: number): number {
  if (field.isStone(at)) return field.colorAt(at);
  if (field.isEye(at, 1)) return 1;
  return field.isEye(at, -1) ? -1 : 0;
}

/** What quick games played out at random say about a position. */
export class Playouts {
  count = 0;
  private readonly scratch: Field;
  private readonly owned: Float64Array;
  /** Who played at each point first, in the running game. */
  private readonly firstBy: Int8Array;
  /** Per point, the games in which the side to move got there first, and his leads in them. */
  private readonly tries: Float64Array;
  private readonly leads: Float64Array;
  private totalLead = 0;

  constructor(
    private readonly field: Field,
    private readonly toMove: Side,
    private readonly random: Random,
  ) {
    this.scratch = field.clone();
    this.owned = new Float64Array(field.length);
    this.firstBy = new Int8Array(field.length);
    this.tries = new Float64Array(field.length);
    this.leads = new Float64Array(field.length);
  }

  run(games: number): this {
    for (let game = 0; game < games; game++) {
      this.playOut();
      this.tally();
    }
    return this;
  }

  /** From 1, always black's in the end, to -1, always white's. */
  ownership(at: number): number {
    return read(this.owned, at) / this.count;
  }

  /** The points that the side to move gained by getting there first; little while there are few such games. */
  gain(at: number): number {
    const tries = read(this.tries, at);
    return (read(this.leads, at) - (tries * this.totalLead) / this.count) / (tries + 10);
  }

  private playOut(): void {
    const { random, firstBy } = this;
    const field = this.scratch.copyFrom(this.field);
    firstBy.fill(0);
    let side = this.toMove;
    let last = NOWHERE;
    for (let moves = 0, passes = 0; passes < 2 && moves < field.points.length * MOVES_PER_POINT; moves++) {
      last = answerTo(field, last, side) || anyMove(field, side, random);
      passes = last ? 0 : passes + 1;
      if (last) field.play(last, side);
      else field.ko = NOWHERE;
      if (!firstBy[last]) firstBy[last] = side;
      side = -side;
    }
  }

  private tally(): void {
    const { scratch, owned, tries, leads, toMove } = this;
    let lead = 0;
    for (const at of scratch.points) {
      const owner = finalOwner(scratch, at);
      owned[at] = read(owned, at) + owner;
      lead += owner * toMove;
    }
    for (const at of scratch.points) {
      if (this.firstBy[at] !== toMove) continue;
      tries[at] = read(tries, at) + 1;
      leads[at] = read(leads, at) + lead;
    }
    this.totalLead += lead;
    this.count++;
  }
}
