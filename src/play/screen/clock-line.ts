/*
 * Turns clock numbers into labelled texts, and for a player's own clock also tells which number
 * runs out first.
 */
import { formatSeconds } from '#core/time/time.ts';
import { ClockType, type EleBookTime } from '#protocol/game.ts';
import type { DGamePlayer } from '../model/player.ts';

export interface ClockLine {
  parts: readonly (readonly [label: string, value: string])[];
  /** Seconds on the clock that runs out first. */
  left?: number;
}

type Times = Pick<DGamePlayer, 'tp' | 'gameTime' | 'stepTime' | 'seconds' | 'secondsCnt'>;

const timed = (label: string, seconds: number) => [label, formatSeconds(seconds)] as const;
const byoyomi = (periods: number, seconds: number) => [`${periods}次`, `${seconds}秒`] as const;

export function playerClock({ tp, gameTime, stepTime, seconds, secondsCnt }: Times): ClockLine | undefined {
  if (tp === ClockType.None) return undefined;
  const periods = seconds > 0 ? [byoyomi(secondsCnt, seconds)] : [];
  // With the main time used up only the periods count: `seconds` 30 and `secondsCnt` 3 give `3次`
  // and `30秒`, with 30 left. Without periods there is no clock to show.
  if (gameTime <= 0) return seconds > 0 ? { parts: periods, left: seconds } : undefined;
  const main = timed('局时', gameTime);
  // A step time of 0 still counts as one; a negative value means there is none, and the periods
  // follow the main time instead.
  if (stepTime >= 0) return { parts: [main, timed('步时', stepTime)], left: stepTime };
  return { parts: [main, ...periods], left: gameTime };
}

/** The clock of an electronic board is only shown, never counted down. */
export function eleClock({ timeLeft = 0, timesLeft = 0 }: EleBookTime): ClockLine | undefined {
  if (timesLeft > 0) return { parts: [byoyomi(timesLeft, timeLeft)] };
  return timeLeft > 0 ? { parts: [timed('局时', timeLeft)] } : undefined;
}
