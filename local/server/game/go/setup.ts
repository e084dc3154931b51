/*
 * Settles the terms a go game can be played on: the hall's join rules, the setup that follows from
 * each, and the setup that a client asks for in its own parameters. It also translates between the
 * server's colours and the engine's stones, which `GoRules` needs for every move and turn.
 */
import { DRAWN_COLOR, type GameSetup, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { getHandicapXY } from '#rules/go/handicap.ts';
import { GoColor } from '#rules/go/model.ts';
import { DEFAULT_SIZE } from '#rules/go/replay.ts';
import type { Params } from '../../params.ts';
import { refuse } from '../../reply.ts';
import { joinRules } from '../join-rules.ts';
import { PROBLEM_SIZE } from './problems.ts';

export const EVEN_KOMI = 7.5;
const SIZES = [9, 13, 19];
const BYOYOMI = { byoyomi: 30, countdownCount: 3 };

/** The hall takes the first rule of the game time that the player chose. */
export const JOIN_RULES = joinRules(GameKind.go, [
  { gt: 5, gameTime: 300, ...BYOYOMI },
  { gt: 10, gameTime: 600, ...BYOYOMI },
  { gt: 30, gameTime: 1800, ...BYOYOMI },
  { gt: GameGt.RANK, gameTime: 1200, ...BYOYOMI },
  { gt: GameGt.SOLVE, stepTime: 60, qn: 5, mn: 2, tf: 50, bot: 200 },
]);

/**
 * The reverse of `sideOf`. Anything but black becomes white, so a drawn colour must be settled
 * before it comes here.
 */
export const stoneOf = (color: ServerColor) => (color === ServerColor.Black ? GoColor.BLACK : GoColor.WHITE);

export const sideOf = (color: GoColor) => (color === GoColor.BLACK ? ServerColor.Black : ServerColor.White);

export function setupOf({ gt }: JoinRule): GameSetup {
  return { bs: gt === GameGt.SOLVE ? PROBLEM_SIZE : DEFAULT_SIZE, km: EVEN_KOMI, ha: 0 };
}

export function readSetup(params: Params): GameSetup {
  const bs = params.has('bs') ? params.oneOf('bs', SIZES) : DEFAULT_SIZE;
  const ha = params.optionalInt('ha', { min: 0 }) ?? 0;
  // A handicap for which the board has no full set of points gives a list of another length, and
  // is refused.
  if (getHandicapXY(ha, bs).length !== ha) refuse('该棋盘不支持此让子数');
  // Without a komi in the request, a handicap of 3 gives a komi of 3 and an even game 7.5. Only
  // whole and half points pass the check below: 6.5 does, 6.25 does not.
  const km = params.has('km') ? params.number('km', { min: 0, max: bs * bs }) : ha || EVEN_KOMI;
  // White begins only where there is both a handicap and a komi.
  if (!Number.isInteger(km * 2) || (ha > 0 && km === 0)) refuse('贴目设置有误');
  const c = params.has('c') ? params.oneOf('c', [ServerColor.Black, ServerColor.White, DRAWN_COLOR]) : undefined;
  return { bs, ha, km, c };
}
