import { ServerColor } from '#protocol/game.ts';
import { GobangColor, type GobangRule, type GobangStone, gobangRuleOf } from '#rules/gobang/model.ts';
import { pointToSgfCoord, sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { otherColor } from '#rules/stones/model.ts';
import type { Row } from '../table.ts';

export interface GobangTask {
  readonly stones: readonly GobangStone[];
  /** The player's; he moves first. */
  readonly color: GobangColor;
  readonly rule: GobangRule;
}

/** Points in SGF's letters, played by each side in turn. */
export function alternating(coords: readonly string[], first: GobangColor): GobangStone[] {
  return coords.map((coord, ply) => ({ pt: sgfCoordToPoint(coord), color: ply % 2 ? otherColor(first) : first }));
}

/** A row's start is the game that led to it: two letters a stone, from black's first. */
export const startOf = (stones: readonly GobangStone[]): string => stones.map(({ pt }) => pointToSgfCoord(pt)).join('');

export function taskOf({ start, player, terms: [rule] }: Omit<Row, 'title'>): GobangTask {
  return {
    stones: alternating(start.match(/../g) ?? [], GobangColor.BLACK),
    color: player === ServerColor.Black ? GobangColor.BLACK : GobangColor.WHITE,
    rule: gobangRuleOf(rule),
  };
}
