/*
 * Takes five-in-a-row puzzles from games between two weak computer players. Each game is walked
 * backwards from near its end, and a threat search measures the shortest win of the side to move
 * until the attack is no longer there. The positions collected this way are then tried from the
 * longest win down, and the first with few keys, a complete line and a wanted kind is returned.
 * Wins that depend on black's forbidden points form kinds of their own and come from games under
 * the competition rule.
 */
import { ServerColor } from '#protocol/game.ts';
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { judgeFoul } from '#rules/gobang/judge.ts';
import {
  FoulVerdict,
  GOBANG_SIZE,
  GobangColor,
  type GobangPoint,
  GobangRule,
  type GobangStone,
  pointEqual,
} from '#rules/gobang/model.ts';
import { CENTRE_POINT, isOnBoard } from '#rules/gobang/opening.ts';
import { endingOf, isOccupied } from '#rules/gobang/play.ts';
import type { Random } from '#rules/opponent.ts';
import { COORD_LETTERS, pointToSgfCoord } from '#rules/sgf/coords.ts';
import { alternating, type GobangTask, startOf, taskOf } from '#server/puzzles/gobang/position.ts';
import { ThreatSearch } from '#server/puzzles/gobang/proof.ts';
import type { Row } from '#server/puzzles/table.ts';
import { type Find, type IsWanted, numeral, type Recipe } from './frame.ts';

const LENGTHS = [2, 3, 4, 5, 6, 7];
/**
 * Counts the centre stone, so the next three are placed at random around it.
 */
const RANDOM_STONES = 4;
const MIN_STONES = 10;
const MAX_STONES = 44;
const MAX_KEYS = 2;
/**
 * Given to each threat search separately; an exhausted one yields no puzzle.
 */
const BUDGET = 120_000;

const NAMES =
  '连珠成线 步步紧逼 左右逢源 一气呵成 双管齐下 星罗棋布 环环相扣 纵横交错 先声夺人 妙手连环 珠联璧合 水到渠成 穿针引线 声东击西 草蛇灰线 柳暗花明 势如破竹 画龙点睛 暗藏玄机 一子定音';
const FOUL_NAMES = '巧抓禁手 请君入瓮 作茧自缚 画地为牢';

/**
 * Black has made the first move, so an even number of stones means that black is to play. This
 * holds only for lists that contain every move so far.
 */
const colorAfter = (stones: readonly GobangStone[]) => (stones.length % 2 ? GobangColor.WHITE : GobangColor.BLACK);

/** A game between two hasty players, who now and then just play near the last stone. */
function selfPlay(rule: GobangRule, random: Random): GobangStone[] {
  const stones: GobangStone[] = [{ pt: CENTRE_POINT, color: GobangColor.BLACK }];
  // Gives a whole number from -2 to 2.
  const step = () => Math.round((random() - 0.5) * 4);
  const near = ({ x, y }: GobangPoint) => ({ x: x + step(), y: y + step() });
  while (stones.length < MAX_STONES) {
    const color = colorAfter(stones);
    const pt =
      stones.length < RANDOM_STONES || random() < 0.08
        ? near(stones.at(-1)?.pt ?? CENTRE_POINT)
        : gobangOpponent({ stones, color, level: 2, rule }, { random, now: () => 0 });
    if (!pt) break;
    // A random point may be off the board or taken; the same side then tries again.
    if (!isOnBoard(pt) || isOccupied(stones, { pt, color })) continue;
    // The move that would end the game is not added, so every position returned is still open.
    if (endingOf(stones, { pt, color }, rule)) break;
    stones.push({ pt, color });
  }
  return stones;
}

/** The same under every turn, reflection and shift of the board. */
function identityOf(stones: readonly GobangStone[]): string {
  const images = [0, 1, 2, 3, 4, 5, 6, 7].map((symmetry) => {
    const turned = stones.map(({ pt, color }) => {
      // The three bits of symmetry make eight images: 4 swaps the axes, 1 mirrors x and 2 mirrors
      // y. With 5, the point 3,7 becomes 7,3 and then -7,3.
      const [x, y] = symmetry & 4 ? [pt.y, pt.x] : [pt.x, pt.y];
      return { x: symmetry & 1 ? -x : x, y: symmetry & 2 ? -y : y, color };
    });
    const left = Math.min(...turned.map(({ x }) => x));
    const top = Math.min(...turned.map(({ y }) => y));
    // Sorting removes the order of play, and the offsets from left and top remove the shift.
    return turned
      .map(({ x, y, color }) => `${x - left},${y - top},${color}`)
      .sort()
      .join(' ');
  });
  return images.sort()[0] ?? '';
}

/** Whether white's five is made on a point that black was not allowed to take, and would not have come otherwise. */
function winsByFoul({ stones, color, rule }: GobangTask, line: readonly string[], length: number): boolean {
  if (color !== GobangColor.WHITE || rule !== GobangRule.competition) return false;
  const plays = alternating(line, color);
  const five = plays.at(-1);
  // The last two plays, black's final reply and the five, are taken away to ask whether black
  // could have played on the five's point instead.
  if (!five || judgeFoul([...stones, ...plays.slice(0, -2)], five.pt) === FoulVerdict.success) return false;
  // If white wins as fast where nothing is forbidden, the foul was not what decided it.
  return !new ThreatSearch(stones, color, GobangRule.public, BUDGET).winsWithin(length);
}

function puzzleFrom(task: GobangTask, threats: ThreatSearch, length: number): Find | undefined {
  const { stones, color, rule } = task;
  if (threats.facesFour || threats.keys(length).length > MAX_KEYS) return undefined;
  const line = threats.line(length)?.map(pointToSgfCoord);
  // Tested after the keys and the line have been searched, since both draw on the same search.
  if (!line || threats.isExhausted) return undefined;
  const isFoul = winsByFoul(task, line, length);
  return {
    kind: `${isFoul ? 'foul' : 'win'}${length}`,
    player: color === GobangColor.BLACK ? ServerColor.Black : ServerColor.White,
    start: startOf(stones),
    line,
    terms: [rule],
    difficulty: stones.length,
    identity: identityOf(stones),
    names: isFoul ? FOUL_NAMES : NAMES,
    task: `${numeral(length)}手胜`,
  };
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  const onlyFouls = !LENGTHS.some((length) => isWanted(`win${length}`));
  // Once only foul kinds are lacking, the competition rule is forced, because winsByFoul accepts
  // no other.
  const rule = onlyFouls || random() < 0.4 ? GobangRule.competition : GobangRule.public;
  const game = selfPlay(rule, random);
  const isSought = (length: number) => isWanted(`win${length}`) || isWanted(`foul${length}`);
  // Shorter lengths stay in even when unwanted, so that the first hit is the true shortest win. If
  // 5 is the longest sought, 2, 3, 4 and 5 are tried.
  const lengths = LENGTHS.slice(0, LENGTHS.findLastIndex(isSought) + 1);
  // Proving that there is no win is what takes time, so the winner's attack is followed back only to where it began.
  const wins: { task: GobangTask; threats: ThreatSearch; length: number }[] = [];
  // Steps of two keep the same side to move: a game of 31 stones is read at 29, 27 and so on down
  // to 11. For fouls both sides' turns are read.
  for (let count = game.length - 2; count >= MIN_STONES; count -= onlyFouls ? 1 : 2) {
    const stones = game.slice(0, count);
    const task = { stones, color: colorAfter(stones), rule };
    const threats = new ThreatSearch(stones, task.color, rule, BUDGET);
    // A five that can be made at once is no puzzle, but the attack may reach further back.
    if (threats.winsWithin(1)) continue;
    const length = lengths.find((each) => threats.winsWithin(each));
    if (!length && !onlyFouls) break;
    if (length && isSought(length)) wins.push({ task, threats, length });
  }
  for (const { task, threats, length } of wins.sort((a, b) => b.length - a.length)) {
    // Whether the win is a foul is known only now, so the kind must be checked once more.
    const find = puzzleFrom(task, threats, length);
    if (find && isWanted(find.kind)) return find;
  }
  return undefined;
}

function diagram(row: Row): string {
  const { stones } = taskOf(row);
  const letters = [...COORD_LETTERS.slice(0, GOBANG_SIZE)];
  const face = (pt: GobangPoint) => {
    const stone = stones.find((each) => pointEqual(each.pt, pt));
    if (!stone) return '.';
    return stone.color === GobangColor.BLACK ? 'X' : 'O';
  };
  const rows = letters.map((letter, y) => [letter, ...letters.map((_, x) => face({ x, y }))]);
  return [[' ', ...letters], ...rows].map((cells) => cells.join(' ')).join('\n');
}

/**
 * The daily mixes are filled before the chapters, and win3 needs 10 + 18 + 30 = 58 finds in all.
 */
export const gobangRecipe: Recipe = {
  chapters: {
    初学连珠: { win2: 10, win3: 10 },
    四三取胜: { win3: 18, foul3: 2 },
    步步为先: { foul3: 2, win4: 33 },
    连环攻势: { win4: 4, foul4: 2, win5: 14 },
    深谋远虑: { win5: 16, win6: 4 },
    五子宗师: { win6: 16, win7: 4 },
  },
  daily: [{ win3: 30 }, { win4: 30 }, { win5: 30 }],
  search,
  diagram,
};
