/*
 * Turns a move's wire text into a stone and decides whether a stone ends the game. Reading only
 * checks form and board limits; whether the point is free is a separate question, to be settled
 * before `endingOf`, whose foul check expects an empty point.
 */
import { isPass } from '../sgf/plays.ts';
import { otherColor } from '../stones/model.ts';
import { FGTP } from './gtp.ts';
import { findFive, judgeFoul } from './judge.ts';
import {
  FoulVerdict,
  GOBANG_SIZE,
  GOBANG_TERMS,
  GobangColor,
  type GobangRule,
  type GobangStone,
  pointEqual,
} from './model.ts';
import { isOnBoard } from './opening.ts';

export const OCCUPIED = '此处已有落子';
export const NO_EARLY_PASS = '五步以内不能停一手';

export interface Ending {
  /** `EMPTY` in a draw. */
  readonly winner: GobangColor;
  readonly reason: 'five' | 'fullBoard' | Exclude<FoulVerdict, FoulVerdict.success>;
}

/** Nothing for a text that names no colour, or a point off the board. */
export function readGobangMove(cmd: string): GobangStone | undefined {
  const command = new FGTP();
  const [word, , point] = cmd.toLowerCase().split(' ');
  if (word !== 'play' || !command.decode(cmd)?.succeed || command.color === GobangColor.EMPTY) return undefined;
  const { color, pt } = command;
  // An off-board point gets through only when the third word is literally "pass"; other unreadable
  // points give undefined.
  return isOnBoard(pt) || point === 'pass' ? { color, pt } : undefined;
}

export function isOccupied(stones: readonly GobangStone[], stone: GobangStone): boolean {
  return !isPass(stone) && stones.some(({ pt }) => pointEqual(pt, stone.pt));
}

/** How the stone ends the game, if it does. `before` may hold passes. */
export function endingOf(before: readonly GobangStone[], stone: GobangStone, rule: GobangRule): Ending | undefined {
  if (isPass(stone)) return undefined;
  if (GOBANG_TERMS[rule].fouls && stone.color === GobangColor.BLACK) {
    // Judged on the board without the new stone, and before the search for a five, so an overline
    // that is a foul cannot win.
    const foul = judgeFoul(before, stone.pt);
    if (foul !== FoulVerdict.success) return { winner: otherColor(stone.color), reason: foul };
  }
  // Passes must go, or the count below would reach 225 before the board is full.
  const stones = [...before, stone].filter((each) => !isPass(each));
  if (findFive(stones)) return { winner: stone.color, reason: 'five' };
  return stones.length === GOBANG_SIZE ** 2 ? { winner: GobangColor.EMPTY, reason: 'fullBoard' } : undefined;
}
