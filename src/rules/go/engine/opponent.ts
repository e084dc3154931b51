import type { ThinkEnv } from '../../opponent.ts';
import { colorToSign, NO_POINT } from '../../stones/model.ts';
import type { FGoBoard } from '../board.ts';
import type { GoColor, GoPoint } from '../model.ts';
import { Field, NOWHERE, type Side } from './field.ts';
import { Playouts } from './playouts.ts';
import { areaOf, livingStones } from './score.ts';

export interface GoQuestion {
  board: FGoBoard;
  color: GoColor;
  komi: number;
  /** From 1 to 9. */
  level: number;
  /** The other side's move; `NO_POINT` for a pass, none at the start. */
  last?: GoPoint;
}

const FEWEST_GAMES = 60;
const GAMES_PER_LEVEL = 150;
const MILLIS_PER_LEVEL = 6;
const BATCH = 10;
const TOP_LEVEL = 9;
/** A point this surely one side's is not worth a move. */
const SETTLED = 0.7;
/** With fewer open points than this share of the board, a pass is answered with a pass by the side that leads. */
const NEARLY_OVER = 0.2;
/** The opening lasts until this share of the points is taken. */
const OPENING_SHARE = 0.08;
const LONGEST_LADDER = 60;
/** While the board is open, in points, by the distance from the edge. */
const LINE_VALUES = [-8, -3, 3, 3];

/** Whether the chain, to move and in atari, is taken however it runs. */
function isCaught(field: Field, stone: number, budget = { moves: LONGEST_LADDER }): boolean {
  const side = field.colorAt(stone);
  const exit = field.lastLiberty(stone);
  const canTakeAChaser = field
    .chain(stone)
    .some((at) => field.sides.some((step) => field.colorAt(at + step) === -side && field.lastLiberty(at + step)));
  if (!exit || canTakeAChaser || budget.moves-- <= 0) return false;
  if (!field.isLegal(exit, side)) return true;
  const run = field.clone();
  run.play(exit, side);
  const liberties = run.liberties(stone);
  if (liberties.length !== 2) return liberties.length < 2;
  return liberties.some((at) => catchesAt(run, at, stone, budget));
}

function catchesAt(field: Field, at: number, stone: number, budget?: { moves: number }): boolean {
  const chaser = -field.colorAt(stone);
  if (!field.isLegal(at, chaser)) return false;
  const chased = field.clone();
  chased.play(at, chaser);
  return isCaught(chased, stone, budget);
}

/** Weighs the moves of one position, roughly in points. */
class Judgement {
  private readonly living: readonly number[];
  private readonly urgent = new Map<number, number>();

  constructor(
    private readonly field: Field,
    private readonly side: Side,
    private readonly playouts: Playouts,
    private readonly last: GoPoint | undefined,
  ) {
    this.living = livingStones(field, playouts);
    for (const at of field.points) if (field.isStone(at) && field.headOf(at) === at) this.readFight(at);
  }

  isWorthPlaying(at: number): boolean {
    const { field, side, living } = this;
    if (!field.isLegal(at, side)) return false;
    if ((this.urgent.get(at) ?? 0) > 0) return true;
    if (field.isEye(at, side) || field.selfAtari(at, side)) return false;
    const touches = (color: Side) => field.sides.some((step) => living[at + step] === color);
    return Math.abs(this.playouts.ownership(at)) < SETTLED || (touches(side) && touches(-side));
  }

  valueOf(at: number): number {
    const { field, playouts, last } = this;
    const { x, y } = field.pointOf(at);
    const openness = (field.emptyCount / field.points.length) ** 4;
    const [across = 0, down = 0] = [x, y].map((place) => Math.min(place, field.size - 1 - place));
    const line = Math.min(across, down);
    const isCorner = line >= 2 && Math.max(across, down) <= 3;
    const room = Math.min(4, this.distanceToStones(x, y));
    const opening = (LINE_VALUES[line] ?? 0) + (line >= 2 ? room : 0) + (isCorner && room === 4 ? 6 : 0);
    const isReply = last && last.x >= 0 && Math.abs(last.x - x) + Math.abs(last.y - y) <= 2;
    const contested = 1 - Math.abs(playouts.ownership(at));
    const wide = (field.size / 13) * openness;
    // On a nearly empty board random games tell nothing, and their noise would drown corners and sides.
    const trust = Math.min(1, (1 - field.emptyCount / field.points.length) / OPENING_SHARE) ** 2;
    return (
      trust * playouts.gain(at) + opening * wide + (2 + (isReply ? 3 : 0)) * contested + (this.urgent.get(at) ?? 0)
    );
  }

  private distanceToStones(x: number, y: number): number {
    const { field } = this;
    let nearest = field.size;
    for (const at of field.points) {
      if (!field.isStone(at)) continue;
      const stone = field.pointOf(at);
      nearest = Math.min(nearest, Math.max(Math.abs(stone.x - x), Math.abs(stone.y - y)));
    }
    return nearest;
  }

  /** Captures, escapes and ladders of one chain. */
  private readFight(stone: number): void {
    const { field, side } = this;
    const worth = 10 + 3 * field.chainSize(stone);
    const liberties = field.liberties(stone);
    const [exit = NOWHERE] = liberties;
    if (field.colorAt(stone) !== side) {
      if (liberties.length === 1) this.urge(exit, worth);
      if (liberties.length !== 2 || !this.living[stone]) return;
      for (const at of liberties)
        if (!field.selfAtari(at, side) && catchesAt(field, at, stone)) this.urge(at, worth / 2);
    } else if (liberties.length === 1) {
      const isLost = field.selfAtari(exit, side) > 0 || isCaught(field, stone);
      this.urge(exit, isLost ? -worth : worth);
      for (const at of field.chain(stone).flatMap((own) => field.sides.map((step) => own + step))) {
        if (field.colorAt(at) === -side) this.urge(field.lastLiberty(at), worth);
      }
    }
  }

  private urge(at: number, worth: number): void {
    this.urgent.set(at, (this.urgent.get(at) ?? 0) + worth);
  }
}

/** `NO_POINT` passes. It thinks for some tens of milliseconds at most. */
export function chooseGoMove({ board, color, komi, level, last }: GoQuestion, { random, now }: ThinkEnv): GoPoint {
  const side = colorToSign(color);
  const field = Field.of(board, side);
  const until = now() + level * MILLIS_PER_LEVEL;
  const playouts = new Playouts(field, side, random).run(FEWEST_GAMES);
  while (playouts.count < level * GAMES_PER_LEVEL && now() < until) playouts.run(BATCH);

  const judgement = new Judgement(field, side, playouts, last);
  const moves = field.points.filter((at) => judgement.isWorthPlaying(at));
  if (last && last.x < 0 && moves.length < field.points.length * NEARLY_OVER) {
    const { black, white } = areaOf(field, playouts);
    if ((black - white - komi) * side > 0) return NO_POINT;
  }
  const carelessness = Math.max(0, TOP_LEVEL - level) / 2;
  const [best] = moves
    .map((at) => ({ at, value: judgement.valueOf(at) + random() * carelessness }))
    .sort((a, b) => b.value - a.value);
  return best ? field.pointOf(best.at) : NO_POINT;
}
