import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { GOBANG_SIZE, GobangColor, type GobangPoint, GobangRule, type GobangStone } from '#rules/gobang/model.ts';
import { candidateRefusal, distanceFromCentre } from '#rules/gobang/opening.ts';
import { isOccupied } from '#rules/gobang/play.ts';
import { NO_POINT } from '#rules/stones/model.ts';
import { HOUSE_ENV, pick } from '../chance.ts';

/** A search this shallow can run on the main loop. */
const HOUSE_DEPTH = 2;

/** From the centre outwards. */
const POINTS: readonly GobangPoint[] = Array.from({ length: GOBANG_SIZE ** 2 }, (_, index) => ({
  x: index % GOBANG_SIZE,
  y: Math.floor(index / GOBANG_SIZE),
})).sort((a, b) => distanceFromCentre(a) - distanceFromCentre(b));

/** A pass when there is no point that it may play. */
export function bestPoint(stones: readonly GobangStone[], color: GobangColor, rule: GobangRule): GobangPoint {
  return gobangOpponent({ stones, color, rule, level: HOUSE_DEPTH }, HOUSE_ENV) ?? NO_POINT;
}

/** Any free point of the frame, so that the openings vary. */
export function framedPoint(stones: readonly GobangStone[], color: GobangColor): GobangPoint {
  const free = POINTS.filter((pt) => distanceFromCentre(pt) <= stones.length && !isOccupied(stones, { pt, color }));
  return pick(free) ?? NO_POINT;
}

/** The best fifth move, then those nearest the centre. */
export function candidatePoints(stones: readonly GobangStone[], count: number): GobangPoint[] {
  const chosen: GobangPoint[] = [];
  for (const point of [bestPoint(stones, GobangColor.BLACK, GobangRule.competition), ...POINTS]) {
    if (chosen.length < count && !candidateRefusal(stones, chosen, point)) chosen.push(point);
  }
  return chosen;
}

/** Leaves black the stone that lies farthest out. */
export function pickedPoint(candidates: readonly GobangPoint[]): GobangPoint {
  return candidates.reduce((worst, pt) => (distanceFromCentre(pt) > distanceFromCentre(worst) ? pt : worst));
}
