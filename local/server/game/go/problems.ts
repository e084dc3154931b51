import { randomInt } from 'node:crypto';
import { ServerColor } from '#protocol/game.ts';
import type { GoPoint } from '#rules/go/model.ts';
import { pointToSgfCoord } from '#rules/sgf/coords.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';

export const PROBLEM_SIZE = 9;

export interface Problem {
  title: string;
  sgf: string;
  /** The side to play, and the one point that solves it. */
  color: ServerColor;
  answer: GoPoint;
}

/** A corner with a group O closed in by X. Whoever takes the vital point * decides whether it lives. */
const SHAPES: Record<string, string> = {
  直三: '.*.OX OOOOX XXXXX',
  曲三: '*.OX .OOX OOXX XXX.',
  丁四: 'O.*.OX OO.OOX XOOOXX XXXXX.',
  刀把五: '.*.OX ..OOX OOOXX XXXX.',
  梅花五: 'OO.OOX O.*.OX OO.OOX XOOOXX XXXXX.',
  葡萄六: 'O..OOX O.*.OX OO.OOX XOOOXX XXXXX.',
};

/** These can be made to live in more than one way. */
const ONLY_KILLED = ['刀把五', '葡萄六'];

/** In any corner, for either side, to kill or to live. */
function pose(name: string, shape: string): Problem {
  const [mirrorsX, mirrorsY, isBlack] = [0, 1, 2].map(() => randomInt(2) === 1);
  const kills = ONLY_KILLED.includes(name) || randomInt(2) === 1;
  const place = (at: number, mirrors?: boolean) => (mirrors ? PROBLEM_SIZE - 1 - at : at);
  const marks = shape
    .split(' ')
    .flatMap((row, y) => [...row].map((mark, x) => ({ mark, x: place(x, mirrorsX), y: place(y, mirrorsY) })));
  const pointsOf = (wanted: string) => marks.filter(({ mark }) => mark === wanted).map(({ x, y }) => ({ x, y }));
  const run = (mark: string) => `[${pointsOf(mark).map(pointToSgfCoord).join('][')}]`;
  const [AB, AW] = kills === isBlack ? [run('X'), run('O')] : [run('O'), run('X')];
  const [answer] = pointsOf('*');
  if (!answer) throw new Error(`${name} has no vital point`);
  return {
    title: `${name}${kills ? '杀棋' : '做活'}`,
    sgf: `${SGF_HEADER}${propertiesToSgf({ SZ: PROBLEM_SIZE, AB, AW })})`,
    color: isBlack ? ServerColor.Black : ServerColor.White,
    answer,
  };
}

/** From easy to hard. */
export function drawProblems(count: number): Problem[] {
  const shapes = Object.entries(SHAPES);
  while (shapes.length > count) shapes.splice(randomInt(shapes.length), 1);
  return shapes.map(([name, shape]) => pose(name, shape));
}
