/*
 * Makes capture puzzles on small boards by letting two sides scuffle at random and then asking for
 * the shortest way to take a set number of stones. A search object finds the winning first moves,
 * quiet nets being tried before longer wins by atari, and the key with its length decides the
 * motif. The solution is then played out against the server's own replies, and the puzzle is
 * dropped if that game does not last as long as the search said. Cheap tests on size, quota and
 * ataris come before the costly reading.
 */
import { ServerColor } from '#protocol/game.ts';
import { Field, type Side } from '#rules/go/engine/field.ts';
import { GoColor } from '#rules/go/model.ts';
import { type Random, shuffled } from '#rules/opponent.ts';
import { pointToSgfCoord } from '#rules/sgf/coords.ts';
import { colorToSign, signToColor } from '#rules/stones/model.ts';
import { CaptureGame, type CaptureTask } from '#server/puzzles/go/capture/game.ts';
import { CaptureSearch, pressed } from '#server/puzzles/go/capture/search.ts';
import { startOf } from '#server/puzzles/go/position.ts';
import { type Find, type IsWanted, numeral, type Recipe } from './frame.ts';
import { goDiagram } from './go.ts';

const LONGEST = 6;
const NET_LENGTHS = [3, 4];
/**
 * Applies to wins of more than two moves; shorter ones must have a single key.
 */
const MAX_KEYS = 2;
const BUDGET = 60_000;

const NAMES = { take: '提子', double: '双打吃', chase: '打吃方向', run: '连续打吃', ladder: '征子', net: '封锁' };
type Motif = keyof typeof NAMES;

const SIZES: Record<Motif, readonly number[]> = {
  take: [6, 7],
  chase: [6, 7],
  double: [7, 8],
  run: [7, 8, 9],
  ladder: [8, 9],
  net: [7, 8, 9],
};

/** Both sides play in turn next to what stands, and neither captures nor gives stones away. */
function skirmish(size: number, stones: number, random: Random): Field {
  const field = new Field(size);
  // An odd size varies the first stone: on 7 it lands on 2 or 3.
  const middle = Math.floor(size / 2 - random());
  field.play(field.indexOf({ x: middle, y: middle }), 1);
  // The turn passes even when no point fits, so the field can end up with fewer stones than asked
  // for.
  for (let count = 1, side = -1; count < stones; count++, side = -side) {
    const captures = pressed(field, -side, 1);
    const isFit = (at: number) => field.isLegal(at, side) && !field.selfAtari(at, side) && !captures.includes(at);
    const isInner = (at: number) => field.sides.every((step) => field.isOnBoard(at + step));
    const touches = (at: number) => field.sides.some((step) => field.colorAt(at + step) === -side);
    // Points on the edge are kept one time in ten, which holds most of the fight in the middle.
    const near = field.points.filter((at) => touches(at) && (isInner(at) || random() < 0.1));
    // Four times in five the side looks to its own pressed chains first, and only then to the
    // shuffled neighbours of enemy stones.
    const at = [...(random() < 0.8 ? pressed(field, side, 1) : []), ...shuffled(near, random)].find(isFit);
    if (at) field.play(at, side);
  }
  return field;
}

function chainsInAtari(field: Field, side: Side): number {
  // A chain is counted at its head alone, so its size does not matter.
  return field.points.filter((at) => field.colorAt(at) === side && field.headOf(at) === at && field.lastLiberty(at))
    .length;
}

function motifOf(field: Field, side: Side, key: number, moves: number): Motif {
  // The key is played on a copy, because the caller still reads the stones of the position before
  // it.
  const after = field.clone();
  after.play(key, side);
  const ataris = chainsInAtari(after, -side);
  if (moves === 1) return 'take';
  // This comes before the tests on length: a key of four moves that gives no atari is a net, while
  // one that gives atari is a ladder.
  if (ataris === 0) return 'net';
  if (moves === 2) return ataris > 1 ? 'double' : 'chase';
  return moves === 3 ? 'run' : 'ladder';
}

/** The win as it goes against the server's computer. */
function lineOf(task: CaptureTask, key: number, moves: number): string[] | undefined {
  const game = new CaptureGame(task);
  const side = colorToSign(task.color);
  for (let left = moves; left > 0 && !game.isWon; left--) {
    const field = Field.of(game.board, side);
    const reader = new CaptureSearch(side, BUDGET);
    // Without a win by atari, as in a net, the moves still left serve as the limit.
    const shortest = reader.distance(field, game.needs, left) ?? left;
    const wins = (at: number) => reader.winsBy(field, at, game.needs, shortest);
    const at = left === moves ? key : pressed(field, -side, 2).find(wins);
    if (!at) return undefined;
    game.play({ pt: field.pointOf(at), color: task.color });
    // No reply follows the winning move, so a win in 3 moves leaves 2 * 3 - 1 = 5 plays. A
    // computer that loses sooner leaves fewer, and the line is refused.
    if (!game.isWon) game.play(game.reply());
  }
  const isWhole = game.isWon && game.plays.length === 2 * moves - 1;
  return isWhole ? game.plays.map(({ pt }) => pointToSgfCoord(pt)) : undefined;
}

function search(random: Random, isWanted: IsWanted): Find | undefined {
  const size = 6 + Math.floor(random() * 4);
  const target = 1 + Math.floor(random() * 3);
  const fits = ([motif, sizes]: [string, readonly number[]]) => sizes.includes(size) && isWanted(`${motif}${target}`);
  if (!Object.entries(SIZES).some(fits)) return undefined;
  // For size 7 and target 2 this asks for 9 to 17 stones.
  const field = skirmish(size, 3 + 3 * target + Math.floor(random() * (size + 2)), random);
  const side = random() < 0.7 ? 1 : -1;
  if (chainsInAtari(field, side) > 0) return undefined;

  const needs = { hunter: target, prey: target };
  const reader = new CaptureSearch(side, BUDGET);
  const byAtari = reader.distance(field, needs, LONGEST);
  // Unless the win is immediate, an enemy chain already in atari spoils the position.
  if (byAtari !== 1 && chainsInAtari(field, -side) > 0) return undefined;
  const liberties = pressed(field, -side, 2);
  const keysAmong = (tried: Iterable<number>, moves: number) => {
    const keys = [...tried].filter((at) => reader.winsBy(field, at, needs, moves));
    // Undefined rather than an empty list lets the ??= below go on to the next length.
    return keys.length ? { keys, moves } : undefined;
  };
  const loose = new Set(liberties.flatMap((at) => field.sides.map((step) => at + step)));
  // A net counts only when it is shorter than the win by atari: with byAtari 4 just length 3 is
  // tried, and with none both 3 and 4 are.
  const nets = isWanted(`net${target}`) ? NET_LENGTHS.filter((moves) => moves < (byAtari ?? LONGEST)) : [];
  let found: ReturnType<typeof keysAmong>;
  for (const moves of nets) found ??= keysAmong(loose, moves);
  if (byAtari) found ??= keysAmong(liberties, byAtari);
  if (!found) return undefined;
  const { keys, moves } = found;
  const [key] = keys;
  // Exhaustion is tested after the last use of the reader, since a search cut short may have
  // missed other keys.
  if (!key || keys.length > (moves > 2 ? MAX_KEYS : 1) || reader.isExhausted) return undefined;
  const motif = motifOf(field, side, key, moves);
  // The first test only showed that some motif could fit; now the actual one must suit this size
  // and still be wanted.
  if (!fits([motif, SIZES[motif]])) return undefined;

  const stones = field.points.filter((at) => field.isStone(at));
  const setUp = stones.map((at) => ({ pt: field.pointOf(at), color: signToColor(field.colorAt(at)) }));
  const task = { size, setUp, color: signToColor(side), target };
  const line = lineOf(task, key, moves);
  // Three moves with 14 stones give a difficulty of 44. Positions with the same motif, size, line
  // and number of stones count as one.
  return (
    line && {
      kind: `${motif}${target}`,
      player: task.color === GoColor.BLACK ? ServerColor.Black : ServerColor.White,
      start: startOf(task),
      line,
      terms: [target],
      difficulty: 10 * moves + stones.length,
      identity: `${motif} ${size} ${line} ${stones.length}`,
      names: NAMES[motif],
      task: `吃${numeral(target)}子`,
    }
  );
}

/**
 * Chapters are filled in order from the easiest finds, so of the eight chase2 puzzles the first
 * chapter gets the easier four.
 */
export const captureRecipe: Recipe = {
  chapters: {
    初学提子: { take1: 6, take2: 4, take3: 3, chase1: 8, chase2: 4 },
    左右开弓: { double1: 10, chase2: 4, chase3: 4, double2: 4, run1: 3 },
    穷追不舍: { run1: 5, run2: 5, run3: 3, ladder1: 8, ladder2: 4 },
    天罗地网: { net1: 9, net2: 5, ladder2: 4, net3: 2, ladder3: 5 },
  },
  daily: [{}, {}, {}],
  search,
  diagram: goDiagram,
};
