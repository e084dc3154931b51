import { playsUpTo, type StonePlay } from '../sgf/plays.ts';
import { FSgf } from '../sgf/reader.ts';
import { movesFrom } from '../stones/line.ts';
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

/** `known` stands in for what the text does not say. */
export function readGoRecord(text: string, known: { size?: number; handicap?: number } = {}): GoRecord {
  const sgf = new FSgf(text);
  const last = sgf.analysisGame();
  const size = sgf.getWholeNumber('SZ') ?? known.size ?? DEFAULT_SIZE;
  return {
    size: size >= 2 && size <= LARGEST_SIZE ? size : DEFAULT_SIZE,
    handicap: sgf.getWholeNumber('HA') ?? known.handicap ?? 0,
    komi: sgf.getDecimal('KM'),
    setUp: movesFrom(last?.init),
    plays: playsUpTo(last),
  };
}

/** Nothing for a text that names no colour, or a point off the board. */
export function readGoMove(cmd: string, size: number): GoPlay | undefined {
  const command = new FGTP(size);
  const words = cmd.trim().toLowerCase().split(' ');
  if (words[0] !== 'play' || !command.decode(cmd.trim())?.succeed || command.color === GoColor.EMPTY) return undefined;
  const { color, pt } = command;
  const onBoard = [pt.x, pt.y].every((at) => at >= 0 && at < size);
  return onBoard || words[2] === 'pass' ? { color, pt } : undefined;
}

export function playOn(board: FGoBoard, plays: readonly GoPlay[]): FGoBoard {
  return plays.reduce((before, { pt, color }) => before.move(pt.x, pt.y, color), board);
}

export function startBoard({ size, handicap, setUp }: Pick<GoRecord, 'size' | 'handicap' | 'setUp'>): FGoBoard {
  return playOn(handicapBoard(size, handicap), setUp);
}
