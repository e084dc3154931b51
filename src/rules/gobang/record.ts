import type { FSgf } from '../sgf/reader.ts';
import { moveToSgf, propertiesToSgf, SGF_HEADER, type SgfProperties } from '../sgf/writer.ts';
import { getFirstMove } from '../stones/line.ts';
import { GOBANG_SIZE, GobangColor, type GobangMove } from './model.ts';

export interface GobangCfg {
  boardsize: number;
  ab: string;
  aw: string;
  /** The rule; 1 is the competition rule. */
  rl?: number;
  color: GobangColor;
  /** Whether white has swapped. */
  ch: boolean;
  /** The fifth-move candidates: see `decodeCandidates`. */
  ht?: string;
  /** How many candidates were declared. */
  bh?: number;
}

export function getCfg(record: FSgf): GobangCfg {
  return {
    boardsize: GOBANG_SIZE,
    ...record.getAWAB(),
    rl: record.getWholeNumber('RL'),
    color: GobangColor.EMPTY,
    ch: record.getCfgAny('CH') !== 'false',
    ht: record.getCfgAny('HT'),
    bh: record.getWholeNumber('BH'),
  };
}

/** The whole line through the move, with the moves that follow it. */
export function save(move: GobangMove | undefined, properties: SgfProperties = {}): string {
  return SGF_HEADER + saveEndGameWhole(move, properties);
}

/** The line played in a puzzle, after the puzzle's set-up stones. */
export function saveEndGame(puzzle: FSgf, move: GobangMove | undefined, properties: SgfProperties = {}): string {
  const { ab, aw } = puzzle.getAWAB();
  return save(move, { AB: ab, AW: aw, ...properties });
}

/** A continuation, to be appended to a puzzle's own text less its final ")". */
export function saveEndGameWhole(move: GobangMove | undefined, properties: SgfProperties = {}): string {
  return `${propertiesToSgf(properties)}${moveToSgf(getFirstMove(move))})`;
}
