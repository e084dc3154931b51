import { playsUpTo, type StonePlay } from '../sgf/plays.ts';
import { FSgf } from '../sgf/reader.ts';
import { movesFrom } from '../stones/line.ts';
import { NO_POINT, type StonePoint } from '../stones/model.ts';
import type { FGoBoard } from './board.ts';
import { FGTP } from './gtp.ts';
import { handicapBoard } from './handicap.ts';
import { GoColor } from './model.ts';

export type GoPlay = StonePlay;

export interface GoRecord {
  readonly size: number;
  readonly handicap: number;
  readonly komi: number | undefined;
  readonly setUp: readonly GoPlay[];
  /** The main line. */
  readonly plays: readonly GoPlay[];
}

export const DEFAULT_SIZE = 19;
const LARGEST_SIZE = 25;

const isOnBoard = ({ x, y }: StonePoint, size: number) => [x, y].every((at) => at >= 0 && at < size);

/** A known size stands in where the text names none; a known handicap holds over the text's. */
export function readGoRecord(text: string, known: { size?: number; handicap?: number } = {}): GoRecord {
  const sgf = new FSgf(text);
  const last = sgf.analysisGame();
  const named = sgf.getWholeNumber('SZ') ?? known.size ?? DEFAULT_SIZE;
  const size = named >= 2 && named <= LARGEST_SIZE ? named : DEFAULT_SIZE;
  return {
    size,
    handicap: known.handicap ?? sgf.getWholeNumber('HA') ?? 0,
    komi: sgf.getDecimal('KM'),
    setUp: movesFrom(last?.init),
    // Older writers put a pass off the board, at "tt".
    plays: playsUpTo(last).map(({ color, pt }) => ({ color, pt: isOnBoard(pt, size) ? pt : NO_POINT })),
  };
}

/** Nothing for a text that names no colour, or a point off the board. */
export function readGoMove(cmd: string, size: number): GoPlay | undefined {
  const command = new FGTP(size);
  const words = cmd.trim().toLowerCase().split(' ');
  if (words[0] !== 'play' || !command.decode(cmd.trim())?.succeed || command.color === GoColor.EMPTY) return undefined;
  const { color, pt } = command;
  return isOnBoard(pt, size) || words[2] === 'pass' ? { color, pt } : undefined;
}

export function playOn(board: FGoBoard, plays: readonly GoPlay[]): FGoBoard {
  return plays.reduce((before, { pt, color }) => before.move(pt.x, pt.y, color), board);
}

export function startBoard({ size, handicap, setUp }: Pick<GoRecord, 'size' | 'handicap' | 'setUp'>): FGoBoard {
  return playOn(handicapBoard(size, handicap), setUp);
}
