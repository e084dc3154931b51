import type { Point } from '#engine/stage.ts';
import { clamp } from './clamp.ts';

const HEAD_EDGE = 100;
const HEAD_HALF_ANGLE = (25 * Math.PI) / 180;
/** From this length on the head has its full size; a shorter arrow's shrinks with it, down to half. */
const FULL_LENGTH = 500;

const midpoint = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** The six corners of a tapering arrow, as x, y pairs. */
export function canvasArrows(startX: number, startY: number, endX: number, endY: number): number[] {
  const direction = Math.atan2(endY - startY, endX - startX);
  const scale = clamp(Math.hypot(endX - startX, endY - startY) / FULL_LENGTH, 0.5, 1);
  const barb = (side: 1 | -1): Point => {
    const angle = direction + side * HEAD_HALF_ANGLE * scale;
    return { x: endX - HEAD_EDGE * scale * Math.cos(angle), y: endY - HEAD_EDGE * scale * Math.sin(angle) };
  };
  const left = barb(-1);
  const right = barb(1);
  const neck = midpoint(left, right);
  const corners = [midpoint(left, neck), left, { x: endX, y: endY }, right, midpoint(right, neck)];
  return [...corners.flatMap(({ x, y }) => [x, y]), startX, startY];
}
