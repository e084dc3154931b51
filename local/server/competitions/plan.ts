import { type EntrantSex, EVENT_PLATFORM, type FeeType } from '#protocol/competitions.ts';
import { type GameRecord, type GameSetup, TWO_GAME_MATCH } from '#protocol/game.ts';
import { GameGt, type PlayableKind } from '#protocol/kinds.ts';
import type { DifficultyLevel, DMatchEntryForm } from '#protocol/replies/competitions.ts';
import { MINUTE } from '../calendar.ts';
import type { Terms } from '../game/game.ts';
import { usualTerms } from '../game/join-rules.ts';
import { pluginOf } from '../game/plugins.ts';
import type { Level } from '../game/sudoku/rounds.ts';

/** `swiss`: the organiser pairs. `queue`: the players seek opponents. `speed`: each solves the same puzzles alone. */
export type Format = 'swiss' | 'queue' | 'speed';

/** A competition that is held again and again; each time is an edition. */
export interface Plan {
  key: string;
  title: string;
  /** One line on its cover. */
  motto: string;
  kind: PlayableKind;
  format: Format;
  /** Where the lobby lists it. A group of the series is listed only there. */
  tab: 'official' | 'cooperation' | 'series';
  recommended?: boolean;
  /** Join the usual terms of its game. */
  setup?: GameSetup;
  extra?: GameRecord;
  /** Moves for two house players, where the game's own samples are for another board. */
  samples?: readonly (readonly string[])[];
  levels?: readonly (Level & { title: string })[];
  fee?: { type: FeeType; amount: number };
  /** Who runs it, if not we. */
  host?: 'eventPlatform' | 'partner';
  needs?: 'realName' | 'athlete';
  form?: readonly DMatchEntryForm[];
  /** The form is asked for after signing up, not with it. */
  formComesLater?: boolean;
  sex?: EntrantSex;
  /** A group of the series; its ages are those reached in the present year. */
  group?: { name: string; ages?: readonly [youngest: number, oldest: number] };
  undertaking?: string;
  notice?: string;
  broadcast?: readonly string[];
  full?: boolean;
  /** Held once, this many days ago, among the house players. */
  daysAgo?: number;
}

export const FIRST_ROUND_AFTER = MINUTE;
export const BETWEEN_ROUNDS = 20_000;
export const QUEUE_GAMES = 3;
export const PLACES = 64;

/** `open` is how long a round can be entered, `lasts` how long it is expected to take. */
export const FORMATS: Record<Format, { rounds: number; open: number; lasts: number }> = {
  swiss: { rounds: 3, open: 10 * MINUTE, lasts: 25 * MINUTE },
  queue: { rounds: 1, open: 20 * MINUTE, lasts: 20 * MINUTE },
  speed: { rounds: 3, open: 10 * MINUTE, lasts: 25 * MINUTE },
};

export const gamesInPairing = ({ extra }: Plan) => (extra?.gameRule === TWO_GAME_MATCH ? 2 : 1);

export function termsOfRound(plan: Plan, round: number): Terms {
  const usual = usualTerms(pluginOf(plan.kind), GameGt.MATCH);
  return {
    ...usual,
    title: `${plan.title} 第${round}轮`,
    setup: { ...usual.setup, ...plan.setup },
    extra: { nr: 1, aj: 1, ...plan.extra },
    competitionType: competitionTypeOf(plan),
  };
}

export const competitionTypeOf = ({ host }: Plan) => (host === 'eventPlatform' ? EVENT_PLATFORM.competitionType : 0);

export function difficultyRuleOf({ levels }: Plan): string | undefined {
  const offered = levels?.map(
    ({ title, count, setup }): DifficultyLevel => ({
      title,
      count,
      questions: setup.scores?.split(',').map((win) => ({ win: Number(win) })),
    }),
  );
  return offered && JSON.stringify(offered);
}
