import { localColor } from '#play/model/colors.ts';
import { continues, type GameLine } from '#play/model/line.ts';
import type { Notation } from '#play/online/adapter.ts';
import { STONE_COLORS, sideOf } from '#play/stones/board.tsx';
import { otherColor, ServerColor } from '#protocol/game.ts';
import type { FGoBoard } from '#rules/go/board.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { GoColor } from '#rules/go/model.ts';
import { type GoPlay, readGoMove, readGoRecord, startBoard } from '#rules/go/replay.ts';
import { playsToSgf, setUpRun, stonesToSgf } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER, type SgfProperties } from '#rules/sgf/writer.ts';
import { NO_POINT, otherColor as otherStone } from '#rules/stones/model.ts';

// A go line starts with the root properties of its SGF: size, handicap, komi and set-up stones.

const recordOfStart = (start: string) => readGoRecord(`(;${start})`);

export const sizeOfLine = ({ start }: GameLine) => recordOfStart(start).size;

/** The game's own handicap and komi hold over the text's; its size stands in where the text, perhaps empty, has none. */
export function readGoLine(text: string, game: { bs?: number; ha?: number; km?: number } = {}): GameLine {
  const { size, handicap, komi, setUp, plays } = readGoRecord(text, { size: game.bs, handicap: game.ha });
  const AB = setUpRun(setUp, GoColor.BLACK);
  const AW = setUpRun(setUp, GoColor.WHITE);
  const last = plays.at(-1);
  const first = handicap > 1 ? ServerColor.White : ServerColor.Black;
  const line = {
    start: propertiesToSgf({ SZ: size, HA: handicap, KM: game.km ?? komi, AB, AW }),
    moves: plays.map(({ color, pt }) => encodeGoMove(color, pt, size)),
    turn: last ? otherColor(sideOf(last.color)) : first,
    text,
  };
  return { ...line, text: sgfOfLine(line) };
}

/** The record of just these moves, also of a line that a review has cut short. */
export function sgfOfLine(line: GameLine, properties: SgfProperties = {}, write = playsToSgf): string {
  const size = sizeOfLine(line);
  const plays = line.moves.flatMap((cmd) => readGoMove(cmd, size) ?? []);
  return `${SGF_HEADER}${line.start}${propertiesToSgf(properties)}${write(plays)})`;
}

/** The form in which a line is sent or stored: its passes are left out. */
export function recordOfLine(line: GameLine, head: SgfProperties): string {
  return sgfOfLine(line, head, stonesToSgf);
}

/** Appends the nodes of an answer to a problem's record. */
export function withNodes(problem: string, answer: string | undefined): string {
  const end = problem.lastIndexOf(']') + 1;
  return answer && end > 1 ? `${problem.slice(0, end)};${answer.replace(/^;/, '')}${problem.slice(end)}` : problem;
}

export function lineAfter(line: GameLine, { color, pt }: GoPlay): GameLine {
  const moves = [...line.moves, encodeGoMove(color, pt, sizeOfLine(line))];
  const longer = { ...line, moves, turn: otherColor(sideOf(color)) };
  return { ...longer, text: sgfOfLine(longer) };
}

/** The colour to play: passes that a record leaves out may break the alternation. */
export function colorAfter(line: GameLine): GoColor {
  const last = readGoMove(line.moves.at(-1) ?? '', sizeOfLine(line));
  return last ? otherStone(last.color) : localColor(STONE_COLORS, line.turn);
}

export const passOf = (line: GameLine): string =>
  encodeGoMove(localColor(STONE_COLORS, line.turn), NO_POINT, sizeOfLine(line));

/** Finds the positions of lines, and keeps them: stepping through one game plays each move once. */
export class LinePositions {
  private known: GameLine | undefined;
  private boards: FGoBoard[] = [];
  private plays: GoPlay[] = [];

  of(line: GameLine): { board: FGoBoard; plays: readonly GoPlay[] } {
    const { known } = this;
    if (!known || !continues(known, line)) {
      if (!known || !continues(line, known)) {
        this.boards = [];
        this.plays = [];
      }
      this.known = line;
    }
    const count = line.moves.length;
    let board = this.boards[Math.min(count, this.plays.length)] ?? this.begin(line);
    for (const cmd of line.moves.slice(this.plays.length)) {
      const play = readGoMove(cmd, board.width);
      if (!play) break;
      board = board.move(play.pt.x, play.pt.y, play.color);
      this.plays.push(play);
      this.boards.push(board);
    }
    return { board, plays: this.plays.slice(0, count) };
  }

  private begin({ start }: GameLine): FGoBoard {
    const board = startBoard(recordOfStart(start));
    this.boards = [board];
    return board;
  }
}

const positions = new LinePositions();

export const boardOfLine = (line: GameLine): FGoBoard => positions.of(line).board;

export const goNotation: Notation = {
  /** The game's own settings decide on the handicap and on who begins, whatever its text says. */
  read(text, { bs, ha = 0, km }) {
    const line = readGoLine(text, { bs, ha, km });
    const first = ha > 0 && km !== undefined && km > 0 ? ServerColor.White : ServerColor.Black;
    return line.moves.length ? line : { ...line, turn: first };
  },

  play(line, { cmd }) {
    const before = boardOfLine(line);
    const play = readGoMove(cmd, before.width);
    if (!play) return undefined;
    const longer = lineAfter(line, play);
    const captures = boardOfLine(longer).colorCapture(play.color) > before.colorCapture(play.color);
    return { line: longer, effect: captures ? 'capture' : undefined };
  },
};
