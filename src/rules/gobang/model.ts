import type { StoneColor, StoneMove, StonePoint } from '../stones/model.ts';

export {
  /** @public */
  StoneAction as GobangAction,
  StoneColor as GobangColor,
  type StoneMove as GobangMove,
  /** @public */
  StoneMoveType as GobangMoveType,
  type StonePoint as GobangPoint,
  StoneResult as GobangResult,
} from '../stones/model.ts';

export const GOBANG_SIZE = 15;

/** The kinds of symmetry among the candidate points of the competition opening. */
export enum eSymType {
  centrosymmetry = 1,
  hsymmetry = 2,
  vsymmetry = 3,
  dsymmetry = 4,
}

export enum GobangRule {
  /** Five or more wins and nothing is forbidden. */
  public = 0,
  /** Black may make no overline, double four or double three. */
  competition = 1,
}

/** What each rule has beside the five in a row. */
export const GOBANG_TERMS: Readonly<Record<GobangRule, { fouls: boolean; opening: boolean }>> = {
  [GobangRule.public]: { fouls: false, opening: false },
  [GobangRule.competition]: { fouls: true, opening: true },
};

/** The one reading of a rule's number, which rooms, records and puzzles all carry. An unknown one forbids the most. */
export function gobangRuleOf(value: number | undefined): GobangRule {
  if (!value) return GobangRule.public;
  return value in GobangRule ? value : GobangRule.competition;
}

export enum FoulVerdict {
  success = 1,
  /** Six or more in a row. */
  cl = 3,
  four_f = 4,
  three_t = 5,
}

export type GobangStone = Readonly<Pick<StoneMove, 'pt' | 'color'>>;

export interface GobangQuestion {
  /** Set-up stones and moves in order, as plain data: without the links of a move record. */
  readonly stones: readonly GobangStone[];
  /** The colour that the computer plays. */
  readonly color: StoneColor;
  /** The search depth: 2, 4 or 6. */
  readonly level: number;
  readonly rule: GobangRule;
}

export const pointEqual = (a: StonePoint, b: StonePoint): boolean => a.x === b.x && a.y === b.y;
