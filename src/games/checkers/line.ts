import { Logger } from '#core/log/log.ts';
import type { ColorTable } from '#play/model/colors.ts';
import type { GameLine } from '#play/model/line.ts';
import type { Notation } from '#play/online/adapter.ts';
import { isSmallBoard, ServerColor } from '#protocol/game.ts';
import { CK_COLOR } from '#rules/checkers/model.ts';
import { FCheckersPlayControl, type RecordStart } from '#rules/checkers/play-control.ts';

export const CHECKERS_COLORS: ColorTable<CK_COLOR> = {
  black: CK_COLOR.BLACK,
  white: CK_COLOR.WHITE,
  none: CK_COLOR.COLOR_NONE,
};

/** A line's start names the board and the rules with the position, so no board can draw it at the wrong size. */
export const startOf = ({ start }: Pick<GameLine, 'start'>): RecordStart => JSON.parse(start);

export function lineOf(control: FCheckersPlayControl): GameLine {
  const turn = control.game.playerColor === CK_COLOR.WHITE ? ServerColor.White : ServerColor.Black;
  return { start: JSON.stringify(control.start), moves: control.moves, turn, text: control.getPgnStr() };
}

/** The game at the end of a line. */
export const controlOf = (line: GameLine) => new FCheckersPlayControl(startOf(line), line.moves);

/** An unreadable text counts as a new game. */
export function readLine(text: string, rules: Partial<Omit<RecordStart, 'fen'>> = {}): GameLine {
  try {
    return lineOf(FCheckersPlayControl.startData(text, rules));
  } catch (error) {
    Logger.warn('CCheckers', 'unreadable record', error);
    return lineOf(new FCheckersPlayControl(rules));
  }
}

export const checkersNotation: Notation = {
  read: (text, game) => readLine(text, { is64: isSmallBoard(game) }),

  play(line, { cmd }) {
    const control = controlOf(line);
    return control.addMove(cmd) && { line: lineOf(control) };
  },
};
