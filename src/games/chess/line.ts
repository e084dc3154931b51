import type { Played } from '#play/local/game.ts';
import { type ColorTable, svrColor } from '#play/model/colors.ts';
import type { GameLine } from '#play/model/line.ts';
import { readRecord } from '#play/model/record.ts';
import type { Notation } from '#play/online/adapter.ts';
import { otherColor, ServerColor } from '#protocol/game.ts';
import type { FCGame } from '#rules/chess/game.ts';
import { judge } from '#rules/chess/judge.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { playThrough, startOf } from '#rules/chess/record.ts';
import { withMove } from '#rules/pgn/writer.ts';

export const CHESS_COLORS: ColorTable<ICColor> = {
  black: ICColor.BLACK,
  white: ICColor.WHITE,
  none: ICColor.COLOR_NONE,
};

/** The game at the end of a line, whose start is a FEN and whose moves are SAN. */
export const gameOf = ({ start, moves }: GameLine): FCGame => playThrough(moves, start);

/** The line ends before the first move that cannot be read. */
export function readLine(text: string): GameLine {
  const { fen, moves } = readRecord(text);
  const start = startOf(fen);
  const game = playThrough(moves, start);
  const turn = game.position.side === ICColor.WHITE ? ServerColor.White : ServerColor.Black;
  return { start, moves: game.pgnMoveHistory(), turn, text };
}

/** Nothing for a text that is no move here. */
export function playSan(line: GameLine, text: string): Played | undefined {
  const game = gameOf(line);
  const move = game.move_from_san(text);
  if (!move) return undefined;
  const { san } = game.ugly_move(move);
  const { start, moves, turn } = line;
  const verdict = judge(game);
  return {
    line: { start, moves: [...moves, san], turn: otherColor(turn), text: withMove(line.text, moves.length, san) },
    effect: game.in_check() ? 'check' : undefined,
    outcome: verdict && (svrColor(CHESS_COLORS, verdict.winner) ?? 'draw'),
  };
}

export const chessNotation: Notation = { read: readLine, play: (line, { cmd }) => playSan(line, cmd) };
