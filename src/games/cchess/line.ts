import type { ColorTable } from '#play/model/colors.ts';
import type { GameLine } from '#play/model/line.ts';
import { readRecord } from '#play/model/record.ts';
import type { MoveEffect, Notation } from '#play/online/adapter.ts';
import { otherColor, ServerColor } from '#protocol/game.ts';
import { CCColor, type CChessPointPair, type RowFirstPoint } from '#rules/cchess/model.ts';
import { coordPosToMvpos, iccs2Move, mvToCoord, playableMoves, START_FEN, withBar } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { withMove } from '#rules/pgn/writer.ts';

export const CCHESS_COLORS: ColorTable<CCColor> = { black: CCColor.BLACK, white: CCColor.RED, none: CCColor.EMPTY };

/** The position at the end of a line, whose start is a FEN and whose moves are ICCS text. */
export function positionOf({ start, moves }: GameLine): F_CCPos {
  const position = new F_CCPos(start);
  for (const move of moves) position.tryMove(iccs2Move(move));
  return position;
}

/** A move that leaves the king in check is offered too, so that the player is told why it fails. */
export function getAllCanMove(line: GameLine, point: RowFirstPoint): CChessPointPair[] {
  return positionOf(line).generateMoves(undefined, coordPosToMvpos(point)).map(mvToCoord);
}

export function withCmd(line: GameLine, cmd: string): GameLine {
  const text = withMove(line.text, line.moves.length, cmd);
  return { start: line.start, moves: [...line.moves, cmd], turn: otherColor(line.turn), text };
}

/** The effect of the move just made; a check outweighs a capture. */
export function effectOf(position: F_CCPos, isCheck: boolean): MoveEffect | undefined {
  if (isCheck) return 'check';
  return position.captured() ? 'capture' : undefined;
}

export const cchessNotation: Notation = {
  read(text) {
    const { fen, moves: tokens } = readRecord(text);
    const moves = playableMoves(tokens);
    const start = fen || START_FEN;
    const first = start.split(' ')[1] === 'b' ? ServerColor.Black : ServerColor.White;
    return { start, moves, turn: moves.length % 2 ? otherColor(first) : first, text };
  },

  play(line, { cmd, c }) {
    const position = positionOf(line);
    const move = withBar(cmd);
    if (!position.tryMove(iccs2Move(move))) return undefined;
    return { line: withCmd(line, move), effect: effectOf(position, c === 1) };
  },
};
