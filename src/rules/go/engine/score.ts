import { seededRandom } from '../../opponent.ts';
import { colorToSign } from '../../stones/model.ts';
import type { FGoBoard } from '../board.ts';
import type { GoColor } from '../model.ts';
import { Field } from './field.ts';
import { Playouts } from './playouts.ts';

const GAMES = 200;
/** Ownerships: against a chain that is dead, of a point that is as good as decided, and of one that leans. */
const DEAD = 0.3;
const DECIDED = 0.6;
const LEANING = 0.3;

export interface Score {
  /** Row by row from the top: 1 black's, -1 white's, 0 nobody's. A stone on the other side's point is dead. */
  readonly owners: readonly number[];
  /** Stones and territory, without komi. */
  readonly black: number;
  readonly white: number;
}

const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
const beyond = (value: number, threshold: number) => (Math.abs(value) > threshold ? Math.sign(value) : 0);

/** By index, the colour of every stone that is not given up for dead. */
export function livingStones(field: Field, playouts: Playouts): number[] {
  const living = new Array<number>(field.length).fill(0);
  for (const head of field.points.filter((at) => field.isStone(at) && field.headOf(at) === at)) {
    const chain = field.chain(head);
    const side = field.colorAt(head);
    if (mean(chain.map((at) => playouts.ownership(at))) * side > -DEAD) for (const at of chain) living[at] = side;
  }
  return living;
}

function scoreOf(owners: readonly number[]): Score {
  const count = (side: number) => owners.filter((owner) => owner === side).length;
  return { owners, black: count(1), white: count(-1) };
}

/** The points that can be reached from `start` without crossing a living stone, and the colours met on the way. */
function regionAt(field: Field, living: readonly number[], start: number) {
  const points = new Set([start]);
  const borders = new Set<number>();
  for (const at of points) {
    for (const step of field.sides) {
      const side = living[at + step];
      if (side) borders.add(side);
      else if (field.isOnBoard(at + step)) points.add(at + step);
    }
  }
  return { points, borders: [...borders] };
}

export function areaOf(field: Field, playouts: Playouts): Score {
  const living = livingStones(field, playouts);
  const owners = new Map<number, number>();
  for (const start of field.points) {
    if (living[start] || owners.has(start)) continue;
    const { points, borders } = regionAt(field, living, start);
    const encloser = borders.length === 1 ? borders[0] : undefined;
    // A gap left in a wall does not cost the whole territory behind it.
    for (const at of points) owners.set(at, encloser ?? beyond(playouts.ownership(at), DECIDED));
  }
  return scoreOf(field.points.map((at) => living[at] || (owners.get(at) ?? 0)));
}

/** Always with the same chances, so that one position always gives one answer. */
function study(board: FGoBoard, toMove: GoColor): [Field, Playouts] {
  const side = colorToSign(toMove) || 1;
  const field = Field.of(board, side);
  return [field, new Playouts(field, side, seededRandom(1)).run(GAMES)];
}

/** Area counting after taking off the stones that look dead. The sides share the points that are nobody's. */
export function countArea(board: FGoBoard, toMove: GoColor): Score {
  const { owners, black, white } = areaOf(...study(board, toMove));
  const shared = (owners.length - black - white) / 2;
  return { owners, black: black + shared, white: white + shared };
}

/** Whose each point is likely to become, in a game that is still open. */
export function estimate(board: FGoBoard, toMove: GoColor): Score {
  const [field, playouts] = study(board, toMove);
  const living = livingStones(field, playouts);
  const owners = field.points.map((at) => {
    if (field.isStone(at)) return living[at] || -field.colorAt(at);
    const around = field.sides.map((step) => at + step).filter((other) => field.isOnBoard(other));
    const own = playouts.ownership(at);
    const smoothed = (own + mean(around.map((other) => playouts.ownership(other)))) / 2;
    return Math.abs(own) < LEANING / 2 ? 0 : beyond(smoothed, LEANING);
  });
  return scoreOf(owners);
}

/** "B+3.75", "W+0.5" or "0". The margin is in stones, each worth two points. */
export function resultText({ black, white }: Pick<Score, 'black' | 'white'>, komi: number): string {
  const margin = (black - white - komi) / 2;
  return margin === 0 ? '0' : `${margin > 0 ? 'B' : 'W'}+${Math.abs(margin)}`;
}
