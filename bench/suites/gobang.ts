/*
 * Measures the gobang engine by its reply times at levels 2, 4 and 6 and by a match of level 6
 * against level 2. Positions are lines of SGF points whose order gives the colours, so the number
 * of stones also tells whose turn it is.
 */
import { gobangOpponent } from '#rules/gobang/engine/opponent.ts';
import { findFive } from '#rules/gobang/judge.ts';
import { GobangColor, GobangRule, type GobangStone } from '#rules/gobang/model.ts';
import type { ThinkEnv } from '#rules/opponent.ts';
import { sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { benchEnv, type Figure, matchFigure, replyFigures } from '../frame.ts';

const MIDDLE_GAMES = [
  'hh hi ii gg',
  'hh ig gi gg hg hf ie',
  'hh hg ig gi ih gh gg ii hi jg',
  'hh ii ig gi hi hg gh ih jf ke fh eh',
  'hh gh gg ii hf hg if gf ig ih jh ge fi ej ji jj',
];
/** The search's own limit of 100 s is only a safety net, so it is held to the budget of a search without one. */
const BUDGET = 3000;

/**
 * Black has the even indexes. With two stones on the board the next index is 2, so black moves.
 */
const colorOfMove = (index: number) => (index % 2 === 0 ? GobangColor.BLACK : GobangColor.WHITE);
const stonesOf = (line: string) =>
  line.split(' ').map((text, i) => ({ pt: sgfCoordToPoint(text), color: colorOfMove(i) }));

function reply(stones: readonly GobangStone[], level: number, env: ThinkEnv) {
  return gobangOpponent({ stones, color: colorOfMove(stones.length), level, rule: GobangRule.competition }, env);
}

function playGame(topSide: number, env: ThinkEnv): number {
  // A random second stone beside the centre one varies the games, which would otherwise share one
  // opening.
  const stones = stonesOf(`hh ${['hg', 'ig', 'gi', 'ih'][Math.floor(env.random() * 4)]}`);
  for (;;) {
    const topToMove = stones.length % 2 === topSide;
    const pt = reply(stones, topToMove ? 6 : 2, env);
    if (!pt) return 0.5;
    stones.push({ pt, color: colorOfMove(stones.length) });
    // The turn was worked out before the stone was added, so a five belongs to the side that has
    // just moved.
    if (findFive(stones)) return Number(topToMove);
  }
}

export function* figures(): Iterable<Figure> {
  for (const level of [2, 4, 6]) {
    yield* replyFigures(
      `level ${level}`,
      MIDDLE_GAMES,
      (line) => reply(stonesOf(line), level, benchEnv(level)),
      BUDGET,
    );
  }
  yield matchFigure(6, playGame);
}
