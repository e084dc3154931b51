import { eSymType, GOBANG_SIZE, GobangColor, type GobangPoint, type GobangStone, pointEqual } from './model.ts';

/** The steps of the competition opening, in their order, and then ordinary play. */
export type Stage = 'framed' | 'count' | 'fourth' | 'candidates' | 'pick' | 'play';

export const CENTRE_POINT: GobangPoint = { x: 7, y: 7 };
export const MOST_CANDIDATES = 8;
export const USUAL_CANDIDATES = 2;

/** `step` stones have been played. */
export function stageOf(step: number, done: { count?: number; candidates?: string }): Stage {
  if (step < 3) return 'framed';
  if (step === 3) return done.count ? 'fourth' : 'count';
  if (step === 4) return done.candidates ? 'pick' : 'candidates';
  return 'play';
}

/** Who acts, which is not always the colour of the stone. In ordinary play the sides alternate. */
export const ACTOR: Record<Stage, GobangColor | undefined> = {
  framed: GobangColor.BLACK,
  count: GobangColor.BLACK,
  fourth: GobangColor.WHITE,
  candidates: GobangColor.BLACK,
  pick: GobangColor.WHITE,
  play: undefined,
};

export const isOnBoard = ({ x, y }: GobangPoint) => [x, y].every((at) => at >= 0 && at < GOBANG_SIZE);

/** The first three stones lie within 0, 1 and 2 of the centre. */
export function distanceFromCentre({ x, y }: GobangPoint): number {
  return Math.max(Math.abs(x - CENTRE_POINT.x), Math.abs(y - CENTRE_POINT.y));
}

type Mapping = (offset: GobangPoint) => GobangPoint;

const MAPPINGS: Record<eSymType, readonly Mapping[]> = {
  [eSymType.centrosymmetry]: [({ x, y }) => ({ x: -x, y: -y })],
  [eSymType.hsymmetry]: [({ x, y }) => ({ x, y: -y })],
  [eSymType.vsymmetry]: [({ x, y }) => ({ x: -x, y })],
  [eSymType.dsymmetry]: [({ x, y }) => ({ x: y, y: x }), ({ x, y }) => ({ x: -y, y: -x })],
};

/** Where the symmetries of the position take a point, leaving out what falls off the board. */
export function symmetricImages(stones: readonly GobangStone[], point: GobangPoint): GobangPoint[] {
  // Whatever maps the stones onto themselves keeps their mean in place.
  const mean = (axis: 'x' | 'y') => stones.reduce((sum, { pt }) => sum + pt[axis], 0) / stones.length;
  const [x, y] = [mean('x'), mean('y')];
  const aboutMean = (mapping: Mapping) => (pt: GobangPoint) => {
    const offset = mapping({ x: pt.x - x, y: pt.y - y });
    return { x: x + offset.x, y: y + offset.y };
  };
  const keepsStones = (map: Mapping) =>
    stones.every(({ pt, color }) => stones.some((other) => other.color === color && pointEqual(other.pt, map(pt))));
  const symmetries = Object.values(MAPPINGS).flat().map(aboutMean).filter(keepsStones);
  return symmetries.map((map) => map(point)).filter(isOnBoard);
}

/** Why the point cannot join the candidates for the fifth move. */
export function candidateRefusal(
  stones: readonly GobangStone[],
  others: readonly GobangPoint[],
  point: GobangPoint,
): string | undefined {
  const isAmong = (points: readonly GobangPoint[]) => (pt: GobangPoint) => points.some((p) => pointEqual(p, pt));
  const taken = [...others, ...stones.map(({ pt }) => pt)];
  if (!isOnBoard(point) || isAmong(taken)(point)) return '落子失败';
  return symmetricImages(stones, point).some(isAmong(others)) ? '当前为对称点，不能落子' : undefined;
}
