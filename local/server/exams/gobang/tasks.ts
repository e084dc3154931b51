import { judgeFoul } from '#rules/gobang/judge.ts';
import { FoulVerdict, GobangColor, type GobangPoint, type GobangStone } from '#rules/gobang/model.ts';
import { isOnBoard } from '#rules/gobang/opening.ts';
import { sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { otherColor } from '#rules/stones/model.ts';

export type Task = 'five' | 'block' | 'fourThree' | 'foul';

export const TASK_TEXTS: Record<Task, string> = {
  five: '请走一步，连成五子',
  block: '对方即将连五，请防守',
  fourThree: '请走一步，同时形成冲四和活三',
  foul: '请走一步冲四，注意避开禁手点',
};

const DIRECTIONS: readonly GobangPoint[] = [
  { x: 1, y: 0 },
  { x: 0, y: 1 },
  { x: 1, y: 1 },
  { x: 1, y: -1 },
];

export const colorToMove = (stones: readonly GobangStone[]) =>
  stones.length % 2 ? GobangColor.WHITE : GobangColor.BLACK;

/** The line through a stone, five points to either side: "x" is of its colour, "." is free, "o" is anything else. */
function linesThrough(stones: readonly GobangStone[], { pt, color }: GobangStone): string[] {
  const signAt = (x: number, y: number) => {
    if (x === pt.x && y === pt.y) return 'x';
    const stone = stones.find((each) => each.pt.x === x && each.pt.y === y);
    if (stone) return stone.color === color ? 'x' : 'o';
    return isOnBoard({ x, y }) ? '.' : 'o';
  };
  return DIRECTIONS.map(({ x, y }) =>
    Array.from({ length: 11 }, (_, index) => signAt(pt.x + (index - 5) * x, pt.y + (index - 5) * y)).join(''),
  );
}

/** Whether the middle stone is part of the shape, or would be with one more stone on the line. */
const holds = (line: string, shape: string) => line.slice(6 - shape.length, 5 + shape.length).includes(shape);
const nearlyHolds = (line: string, shape: string) =>
  [...line].some((sign, at) => sign === '.' && holds(`${line.slice(0, at)}x${line.slice(at + 1)}`, shape));

/** What a stone would make, counted in lines. */
export function shapesOf(stones: readonly GobangStone[], stone: GobangStone) {
  const lines = linesThrough(stones, stone);
  const fours = lines.filter((line) => nearlyHolds(line, 'xxxxx'));
  return {
    five: lines.some((line) => holds(line, 'xxxxx')),
    fours: fours.length,
    openFour: lines.some((line) => holds(line, '.xxxx.')),
    threes: lines.filter((line) => !fours.includes(line) && nearlyHolds(line, '.xxxx.')).length,
  };
}

/** Any free point that does what the task asks is right. */
export function meetsTask(task: Task, stones: readonly GobangStone[], pt: GobangPoint): boolean {
  const color = colorToMove(stones);
  const { five, fours, threes } = shapesOf(stones, { pt, color: task === 'block' ? otherColor(color) : color });
  if (task === 'fourThree') return fours > 0 && threes > 0;
  if (task === 'foul') return fours > 0 && judgeFoul(stones, pt) === FoulVerdict.success;
  return five;
}

/** From the points of a game in their order: "hh ih gf". */
export function stonesOf(moves: string): GobangStone[] {
  return moves.split(' ').map((text, index) => ({
    pt: sgfCoordToPoint(text),
    color: index % 2 ? GobangColor.WHITE : GobangColor.BLACK,
  }));
}
