import { type DGameEnd, ServerColor, VOID_GAME } from '#protocol/game.ts';

/** How a game ended for one player. `UNKNOWN` is a game that still runs, or one that does not count. */
export enum GameResult {
  UNKNOWN = 0,
  WIN = 1,
  DRAW = 2,
  LOSS = 3,
}

/** The winner, or a draw. */
export type Outcome = ServerColor | 'draw';

const OUTCOMES = new Map<string | undefined, Outcome>([
  ['1-0', ServerColor.White],
  ['0-1', ServerColor.Black],
  ['1/2-1/2', 'draw'],
]);

/** Reads a result such as "1-0". */
export const outcomeOf = (rs: string | undefined): Outcome | undefined => OUTCOMES.get(rs);

export function resultFor(color: ServerColor, outcome: Outcome | undefined): GameResult {
  if (outcome === undefined) return GameResult.UNKNOWN;
  if (outcome === 'draw') return GameResult.DRAW;
  return outcome === color ? GameResult.WIN : GameResult.LOSS;
}

export function getResultByDGameEnd({ rs, tgs }: DGameEnd, color: ServerColor): GameResult {
  return tgs === VOID_GAME ? GameResult.UNKNOWN : resultFor(color, outcomeOf(rs));
}

export function scoreChange({ sc }: DGameEnd, color: ServerColor): number | undefined {
  const scores = sc?.split(',') ?? [];
  const score = Number.parseFloat(scores[color] ?? '');
  return scores.length === 2 && Number.isFinite(score) ? score : undefined;
}
