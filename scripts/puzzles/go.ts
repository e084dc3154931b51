/*
 * Draws a random walled-in group at the edge of the board and keeps it when killing it or making
 * it live takes a forced line of wanted length. Inside the wall, points and stones are bits of one
 * number, which the enclosure search reads; wall points are kept as coordinates. The line follows
 * the player's only moves through the longest resistance, and its length gives the kind.
 * Everything stays in the upper left orientation until the end, when one placement turns wall,
 * stones and line alike into board points.
 */
import { ServerColor } from '#protocol/game.ts';
import { GoColor, type GoPoint } from '#rules/go/model.ts';
import { startBoard } from '#rules/go/replay.ts';
import type { Random } from '#rules/opponent.ts';
import { COORD_LETTERS, pointToSgfCoord } from '#rules/sgf/coords.ts';
import { otherColor } from '#rules/stones/model.ts';
import { startOf, taskOf } from '#server/puzzles/go/position.ts';
import {
  bit,
  Enclosure,
  opponentOf,
  partsOf,
  pointsOf,
  type Side,
  STRIDE,
  type Stones,
} from '#server/puzzles/go/proof.ts';
import type { Row } from '#server/puzzles/table.ts';
import type { Find, IsWanted, Recipe } from './frame.ts';

const SIZE = 11;
/**
 * Lengths are odd because a line begins and ends with the player's move.
 */
const LENGTHS = [1, 3, 5, 7];
/**
 * Bounds on the empty points inside the wall, a number that also serves as the difficulty.
 */
const OPEN_POINTS = { least: 4, most: 9 };
/** More could live without the main chain. */
const LOOSE_STONES = 3;

const NAMES: Record<Side, string> = {
  attacker: '一击中的 釜底抽薪 直捣黄龙 十面埋伏 瓮中捉鳖 图穷匕见 攻其要害 天罗地网 一剑封喉 暗度陈仓',
  defender: '绝处逢生 柳暗花明 枯木逢春 别有洞天 化险为夷 起死回生 安身立命 转危为安 峰回路转 妙手回春',
};

interface Shape {
  readonly isCorner: boolean;
  /**
   * Lies outside area, and its x is -1 on the left of a group away from the corner.
   */
  readonly wall: readonly GoPoint[];
  readonly area: number;
  /**
   * The points of area with a neighbour outside it, where most of the defender's stones go.
   */
  readonly rim: number;
  /**
   * Both sides' stones within area, on separate points; the wall is not among them.
   */
  readonly stones: Stones;
}

const count = (set: number) => pointsOf(set).length;

function pointOf(single: number): GoPoint {
  // The highest set bit gives the index: for 8, clz32 is 28 and the index 3.
  const index = 31 - Math.clz32(single);
  return { x: index % STRIDE, y: Math.floor(index / STRIDE) };
}

/** A group along the upper edge, with gaps and a few stones inside, in a solid wall. */
function drawShape(random: Random): Shape {
  const roll = (least: number, most: number) => least + Math.floor(random() * (most - least + 1));
  const isCorner = random() < 0.65;
  const width = isCorner ? roll(3, 6) : roll(5, 7);
  // Wider shapes are kept lower, so the area stays at 21 points or fewer: 7 by 3, 5 by 4 or 4 by 4
  // at most.
  const height = roll(width > 4 ? 2 : 3, width > 5 ? 3 : 4);
  const [from, to] = [isCorner ? 0 : roll(0, 2), width - roll(0, 2)];
  // Columns outside from and to are one lower, but at least 2 high. With height 3, width 6, from 1
  // and to 5, columns 0 and 5 have height 2.
  const heightAt = (x: number) => (x >= from && x < to ? height : Math.max(2, height - 1));
  const isInside = (x: number, y: number) => x >= 0 && x < width && y >= 0 && y < heightAt(x);
  // Points beyond the board's edge are neither inside nor outside, so no wall is put there and
  // they make no rim.
  const isOutside = (x: number, y: number) => y >= 0 && (x >= 0 || !isCorner) && !isInside(x, y);
  const steps = [-1, 0, 1];
  const wall: GoPoint[] = [];
  const sets = { area: 0, rim: 0, attacker: 0, defender: 0 };
  for (let y = 0; y <= height; y++) {
    for (let x = -1; x <= width; x++) {
      // Diagonal neighbours count too, which leaves no gap at the wall's corners.
      if (isOutside(x, y) && steps.some((dx) => steps.some((dy) => isInside(x + dx, y + dy)))) wall.push({ x, y });
      if (!isInside(x, y)) continue;
      const isRim = steps.some((step) => isOutside(x + step, y) || isOutside(x, y + step));
      // On the first line a rim point is filled only 40 times in 100, which leaves ways to crawl
      // in or extend.
      const ownChance = isRim ? (y === 0 ? 0.4 : 0.86) : 0.17;
      sets.area |= bit(x, y);
      if (isRim) sets.rim |= bit(x, y);
      if (random() < ownChance) sets.defender |= bit(x, y);
      else if (random() < 0.16) sets.attacker |= bit(x, y);
    }
  }
  const { area, rim, ...stones } = sets;
  return { isCorner, wall, area, rim, stones };
}

/** The player's only moves, against the resistance that asks for most of them. A stone given away is no resistance. */
function lineOf(search: Enclosure, stones: Stones, side: Side, room: number, lastReply = 0): number[] {
  // Finding no single winning move gives an empty line, and the caller then drops the reply that
  // led here.
  const move = search.onlyMove(stones, side);
  const other = opponentOf(side);
  // If the player's move took the stone just played, its bit is missing from the opponent's stones
  // and the reply counts for nothing.
  if (!move || lastReply & ~move.stones[other]) return [];
  // Each pair of moves uses two of room. From 7 the line can hold four moves of the player and
  // three replies, and with room 1 no reply is tried.
  const sequels = pointsOf(room > 1 ? search.empty(move.stones) : 0).map((point) => {
    const reply = search.play(move.stones, other, point);
    // Replies that start a ko are left out of the line.
    const rest = reply && !reply.isKo ? lineOf(search, reply.stones, side, room - 2, point) : [];
    return rest.length ? [point, ...rest] : [];
  });
  return [move.point, ...(sequels.sort((a, b) => b.length - a.length)[0] ?? [])];
}

/** Puts the shape on any edge of the board, either way round. */
function placing({ isCorner }: Shape, random: Random): (point: GoPoint) => GoPoint {
  // Drawn once, so that wall, stones and line all undergo the same change.
  const [flipsX, flipsY, turns] = [random() < 0.5, random() < 0.5, isCorner && random() < 0.5];
  return (point) => {
    // A group away from the corner is shifted by two, which brings its left wall from x -1 to 1;
    // at width 7 the right wall lands on 9, still on the board.
    const along = point.x + (isCorner ? 0 : 2);
    const [x, y] = [flipsX ? SIZE - 1 - along : along, flipsY ? SIZE - 1 - point.y : point.y];
    return turns ? { x: y, y: x } : { x, y };
  };
}

/** Shapes whose solutions run alike count as one, whatever else stands around them. */
function identityOf({ isCorner, stones, rim }: Shape, side: Side, line: readonly number[]): string {
  // Short lines say little about a shape, so the attacker's stones off the rim are compared as
  // well.
  const points = [...line, ...pointsOf(line.length > 3 ? 0 : stones.attacker & ~rim)].map(pointOf);
  const [first = { x: 0, y: 0 }] = points;
  // In the corner the two images differ by swapping x and y. Along the edge x is measured from the
  // first point in both directions, so columns 3 and 5 read as 0 and 2 or 0 and -2.
  const images = isCorner
    ? [points.map(({ x, y }) => [x, y]), points.map(({ x, y }) => [y, x])]
    : [1, -1].map((way) => points.map(({ x, y }) => [way * (x - first.x), y]));
  return [side, isCorner, ...images.map(String).sort()].join(' ');
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  const shape = drawShape(random);
  const { stones } = shape;
  const [main = 0] = partsOf(stones.defender).sort((a, b) => count(b) - count(a));
  // The lowest bit of the main chain is one of its stones and stands for the whole.
  const enclosure = new Enclosure(shape.area, shape.rim, main & -main);
  const open = count(enclosure.empty(stones));
  const side = random() < 0.5 ? 'attacker' : 'defender';
  const aim = side === 'attacker' ? 'kill' : 'live';
  if (!LENGTHS.some((length) => isWanted(`${aim}${length}`))) return undefined;
  const isCalm = (owner: Side) =>
    partsOf(stones[owner]).every((chain) => enclosure.liberties(stones, owner, chain) > 1);
  if (open < OPEN_POINTS.least || open > OPEN_POINTS.most || !isCalm('attacker') || !isCalm('defender'))
    return undefined;
  if (count(main) < 4 || count(stones.defender & ~main) > LOOSE_STONES) return undefined;

  const line = lineOf(enclosure, stones, side, Math.max(...LENGTHS));
  const kind = `${aim}${line.length}`;
  // A position without an only move gives kill0 or live0, which no mix asks for, so it is dropped
  // here too.
  if (enclosure.isExhausted || !isWanted(kind)) return undefined;

  const place = placing(shape, random);
  const color = random() < 0.6 ? GoColor.BLACK : GoColor.WHITE;
  // The colour drawn is the player's; the wall takes it when he attacks and the other one when he
  // defends.
  const attacker = side === 'attacker' ? color : otherColor(color);
  const setUp = [
    ...[...shape.wall, ...pointsOf(stones.attacker).map(pointOf)].map((pt) => ({ pt: place(pt), color: attacker })),
    ...pointsOf(stones.defender).map((point) => ({ pt: place(pointOf(point)), color: otherColor(attacker) })),
  ];
  return {
    kind,
    player: color === GoColor.BLACK ? ServerColor.Black : ServerColor.White,
    start: startOf({ size: SIZE, setUp }),
    line: line.map((point) => pointToSgfCoord(place(pointOf(point)))),
    terms: [],
    difficulty: open,
    identity: identityOf(shape, side, line),
    names: NAMES[side],
    task: side === 'attacker' ? '杀棋' : '做活',
  };
}

export function goDiagram(row: Row): string {
  const task = taskOf(row);
  const letters = [...COORD_LETTERS.slice(0, task.size)];
  const { signMap } = startBoard({ ...task, handicap: 0 });
  // Signs -1, 0 and 1 become 0, 1 and 2, that is O, a dot and X.
  const rows = signMap.map((signs, y) => [letters[y], ...signs.map((sign) => 'O.X'.charAt(sign + 1))]);
  return [[' ', ...letters], ...rows].map((cells) => cells.join(' ')).join('\n');
}

/** Go has no daily puzzle: the three last mixes are the contest's. */
export const goRecipe: Recipe = {
  chapters: {
    初识死活: { live1: 10, kill1: 9, live3: 3, kill3: 3 },
    眼位要点: { live3: 12, kill3: 13 },
    手筋妙用: { live3: 7, kill3: 6, live5: 6, kill5: 6 },
    生死玄机: { live5: 10, kill5: 12, live7: 1, kill7: 2 },
  },
  daily: [
    { live1: 10, kill1: 10 },
    { live3: 10, kill3: 10 },
    { live3: 3, kill3: 4, live5: 6, kill5: 7 },
  ],
  search,
  diagram: goDiagram,
};
