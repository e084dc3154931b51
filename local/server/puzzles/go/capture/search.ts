import type { FGoBoard } from '#rules/go/board.ts';
import { Field, NOWHERE, type Side } from '#rules/go/engine/field.ts';
import type { GoColor, GoPoint } from '#rules/go/model.ts';
import { colorToSign, NO_POINT, otherColor } from '#rules/stones/model.ts';

/** How many more stones the hunter has to capture, and how many his prey. */
export interface Needs {
  readonly hunter: number;
  readonly prey: number;
}

const REPLY_DEPTH = 6;
const REPLY_BUDGET = 12_000;

/** Reads forced captures: ataris, one after another, against every defence. */
export class CaptureSearch {
  private readonly spares: Field[] = [];

  constructor(
    private readonly hunter: Side,
    /** Moves that may be tried. After them nothing more is found. */
    private budget: number,
  ) {}

  get isExhausted(): boolean {
    return this.budget <= 0;
  }

  /** The fewest moves in which the hunter, who is to move, wins. */
  distance(field: Field, needs: Needs, most: number): number | undefined {
    for (let moves = 1; moves <= most; moves++) if (this.wins(field, needs, moves)) return moves;
    return undefined;
  }

  /** Whether that move, which need be no atari, wins within so many. */
  winsBy(field: Field, at: number, needs: Needs, moves: number): boolean {
    if (this.isExhausted || !field.isLegal(at, this.hunter)) return false;
    const { next, taken } = this.after(field, at, this.hunter, 2 * moves);
    if (taken >= needs.hunter) return true;
    if (moves === 1) return false;
    const hunter = needs.hunter - taken;
    const losesWith = (reply: number) => {
      const answered = this.after(next, reply, -this.hunter, 2 * moves - 1);
      const left = { hunter, prey: needs.prey - answered.taken };
      return left.prey > 0 && this.distance(answered.next, left, moves - 1) !== undefined;
    };
    const urgent = [...pressed(next, -this.hunter, 1), ...pressed(next, this.hunter, 1)];
    const replies = [...new Set([...urgent, ...next.points])].filter((reply) => next.isLegal(reply, -this.hunter));
    return replies.every(losesWith) && losesWith(NOWHERE);
  }

  /** Positions are reused: the one of a `slot` holds until that slot is asked for again. */
  after(field: Field, at: number, side: Side, slot: number): { next: Field; taken: number } {
    this.budget--;
    this.spares[slot] ??= new Field(field.size);
    const next = this.spares[slot].copyFrom(field);
    if (at === NOWHERE) next.ko = NOWHERE;
    else next.play(at, side);
    return { next, taken: at === NOWHERE ? 0 : next.emptyCount + 1 - field.emptyCount };
  }

  private wins(field: Field, needs: Needs, moves: number): boolean {
    return pressed(field, -this.hunter, Math.min(2, moves)).some((at) => this.winsBy(field, at, needs, moves));
  }
}

/** The liberties of that side's chains that have at most so many. */
export function pressed(field: Field, side: Side, most: number): number[] {
  const heads = field.points.filter((at) => field.colorAt(at) === side && field.headOf(at) === at);
  const few = heads.map((at) => (most > 1 ? field.liberties(at) : [field.lastLiberty(at)].filter(Boolean)));
  return [...new Set(few.filter(({ length }) => length <= most).flat())];
}

/** Captures first, then escapes, then ataris, then contact; never gladly into atari or an own eye. */
function byAppeal(field: Field, side: Side): number[] {
  const wishes = [pressed(field, -side, 1), pressed(field, side, 1), pressed(field, side, 2), pressed(field, -side, 2)];
  const appeal = (at: number) => {
    const wish = wishes.findIndex((points) => points.includes(at));
    const around = field.sides.map((step) => field.colorAt(at + step));
    const room = around.filter((color) => color === 0).length + (around.includes(-side) ? 3 : 0);
    const harm = 25 * Math.sign(field.selfAtari(at, side)) + (field.isEye(at, side) ? 20 : 0);
    return (wish < 0 ? 0 : 10 * (wishes.length - wish)) + room - harm;
  };
  const rated = field.points.filter((at) => field.isLegal(at, side)).map((at) => ({ at, appeal: appeal(at) }));
  return rated.sort((a, b) => b.appeal - a.appeal).map(({ at }) => at);
}

/** The computer of capture go: it wins if it can, else gets away, else holds out longest. It draws no lots. */
export function chooseCaptureMove(board: FGoBoard, color: GoColor, needs: Needs): GoPoint {
  const side = colorToSign(color);
  const field = Field.of(board, side);
  const search = new CaptureSearch(colorToSign(otherColor(color)), REPLY_BUDGET);
  const moves = byAppeal(field, side);
  const winning = moves.find((at) => search.after(field, at, side, 0).taken >= needs.prey);
  if (winning) return field.pointOf(winning);
  let best = { pt: NO_POINT, distance: 0 };
  for (const at of moves) {
    const { next, taken } = search.after(field, at, side, 0);
    const distance = search.distance(next, { ...needs, prey: needs.prey - taken }, REPLY_DEPTH);
    if (search.isExhausted && best.distance) break;
    if (distance === undefined) return field.pointOf(at);
    if (distance > best.distance) best = { pt: field.pointOf(at), distance };
  }
  return best.pt;
}
