/*
 * Collects exam positions from games that a shallow engine plays against itself. `gobangPositions`
 * starts game after game for a rank until each task has its quota, and takes at most one position
 * from each. `selfPlay` yields the board after every move, and `suits` decides whether a task has
 * a clear answer there. Positions leave as move lists in playing order, from which the colours
 * follow.
 */
import { EGoBangExamRank, GOBANG_EXAM_RANKS } from '#protocol/exams.ts';
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { judgeFoul } from '#rules/gobang/judge.ts';
import { FoulVerdict, GobangColor, type GobangPoint, GobangRule, type GobangStone } from '#rules/gobang/model.ts';
import { CENTRE_POINT, isOnBoard } from '#rules/gobang/opening.ts';
import { endingOf, isOccupied } from '#rules/gobang/play.ts';
import type { Random } from '#rules/opponent.ts';
import { pointToSgfCoord } from '#rules/sgf/coords.ts';
import { otherColor } from '#rules/stones/model.ts';
import { colorToMove, meetsTask, shapesOf, type Task } from '#server/exams/gobang/tasks.ts';

/**
 * The order is a priority: a position that suits several unfilled tasks goes to the first of them.
 */
const TASKS: readonly Task[] = ['foul', 'fourThree', 'block', 'five'];
/**
 * The chance that a move after the third stone is picked at random among the points touching a
 * stone.
 */
const CARELESS = 0.25;

/** How many positions of each task a group gets, and the fewest stones on their boards. */
const GROUPS: Record<EGoBangExamRank, Record<Task, number> & { stones: number }> = {
  [EGoBangExamRank.TEN]: { five: 7, block: 5, fourThree: 0, foul: 0, stones: 8 },
  [EGoBangExamRank.NINE]: { five: 5, block: 5, fourThree: 2, foul: 0, stones: 12 },
  [EGoBangExamRank.EIGHT]: { five: 3, block: 4, fourThree: 4, foul: 1, stones: 16 },
  [EGoBangExamRank.SEVEN]: { five: 2, block: 3, fourThree: 4, foul: 3, stones: 20 },
  [EGoBangExamRank.SIX]: { five: 1, block: 2, fourThree: 5, foul: 4, stones: 26 },
};
/**
 * A group takes boards from its fewest stones up to this many more: 8 to 18 for TEN, 26 to 36 for
 * SIX, which stays below the 40 at which `selfPlay` stops.
 */
const STONES_SPREAD = 10;

/**
 * Distance counts diagonal steps as one, so a reach of 1 means the eight neighbours. Index 17
 * becomes x 2, y 1.
 */
function freePointsNear(stones: readonly GobangStone[], reach: number): GobangPoint[] {
  const isNear = ({ x, y }: GobangPoint) =>
    stones.some(({ pt }) => Math.max(Math.abs(pt.x - x), Math.abs(pt.y - y)) <= reach);
  return Array.from({ length: 225 }, (_, index) => ({ x: index % 15, y: Math.floor(index / 15) })).filter(
    (pt) => isOnBoard(pt) && isNear(pt) && !isOccupied(stones, { pt, color: GobangColor.EMPTY }),
  );
}

/** The positions of a game between two shallow players who now and then play anywhere nearby. */
function* selfPlay(random: Random): Generator<GobangStone[]> {
  const stones: GobangStone[] = [{ pt: CENTRE_POINT, color: GobangColor.BLACK }];
  const rule = GobangRule.competition;
  while (stones.length < 40) {
    const color = colorToMove(stones);
    const near = freePointsNear(stones, 1);
    // The second and third stones are always random. The engine's clock stands still, so the speed
    // of the machine cannot sway its choice.
    const pt =
      stones.length < 3 || random() < CARELESS
        ? near[Math.floor(random() * near.length)]
        : gobangOpponent({ stones, color, rule, level: 2 }, { random, now: () => 0 });
    // A move that would end the game is not placed, so every yielded board is still undecided.
    if (!pt || endingOf(stones, { pt, color }, rule)) return;
    stones.push({ pt, color });
    // A copy, because the next move is pushed onto the same array.
    yield [...stones];
  }
}

/** A position suits a task when the task has an answer, and no other move would plainly be better. */
function suits(task: Task, stones: readonly GobangStone[]): boolean {
  const color = colorToMove(stones);
  const points = freePointsNear(stones, 2);
  const keys = points.filter((pt) => meetsTask(task, stones, pt));
  const isFoul = (pt: GobangPoint) => color === GobangColor.BLACK && judgeFoul(stones, pt) !== FoulVerdict.success;
  // One answer that is a foul for Black spoils the position, even if others are legal.
  if (keys.length === 0 || keys.some(isFoul)) return false;
  if (task === 'five') return true;
  const own = points.map((pt) => ({ pt, ...shapesOf(stones, { pt, color }) }));
  // From here on the mover must not have a five at hand, since that would beat any other answer.
  if (own.some(({ five }) => five)) return false;
  if (task === 'block') return keys.length === 1;
  // The opponent's five would have to be stopped first, so a four-three or a foul task cannot have
  // it pending.
  if (points.some((pt) => shapesOf(stones, { pt, color: otherColor(color) }).five)) return false;
  if (own.some(({ openFour }) => openFour)) return false;
  // A point that makes two fours at once would rival the four-three.
  if (task === 'fourThree') return own.every(({ fours }) => fours < 2);
  // The board needs a tempting wrong move: a point that makes a four but is a foul. `isFoul` is
  // false for White, so these positions have Black to move.
  return own.some(({ pt, fours }) => fours > 0 && isFoul(pt));
}

/** A game gives one position at most. */
export function gobangPositions(random: Random) {
  const found = GOBANG_EXAM_RANKS.map((rank) => {
    const { stones: fewest, ...wanted } = GROUPS[rank];
    const positions: { task: Task; moves: string }[] = [];
    const open = () => TASKS.filter((task) => positions.filter((each) => each.task === task).length < wanted[task]);
    while (open().length > 0) {
      for (const stones of selfPlay(random)) {
        // Stones are only ever added, so the rest of this game would be too full as well.
        if (stones.length > fewest + STONES_SPREAD) break;
        const task = stones.length >= fewest && open().find((each) => suits(each, stones));
        if (!task) continue;
        positions.push({ task, moves: stones.map(({ pt }) => pointToSgfCoord(pt)).join(' ') });
        break;
      }
    }
    return [rank, positions];
  });
  return Object.fromEntries(found);
}
