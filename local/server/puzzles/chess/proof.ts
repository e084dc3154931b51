/*
 * Lets the general mate search run on a chess position. Every callback works on the one position
 * made from the FEN, so each move that was made has to be undone before its siblings are tried.
 */
import { FCGame } from '#rules/chess/game.ts';
import { MoveList } from '#rules/chess/moves.ts';
import { capturedOf } from '#rules/chess/packed.ts';
import { PieceType } from '#rules/chess/piece.ts';
import { writeSan } from '#rules/chess/san.ts';
import { MateSearch } from '../mate-search.ts';

export function chessMates(fen: string): MateSearch {
  const pos = new FCGame(fen).position;
  const list = new MoveList(pos);
  return new MateSearch({
    stalemateLoses: false,
    moves: () => list.generate(false).toArray(),
    // The side is read first because making the move passes the turn. A move that leaves its own
    // king in check is taken back here, so after false the caller must not undo.
    make(move) {
      const { side } = pos;
      pos.make(move);
      if (!pos.inCheck(side)) return true;
      pos.undo();
      return false;
    },
    undo: () => pos.undo(),
    inCheck: () => pos.inCheck(),
    isCapture: (move) => capturedOf(move) !== PieceType.NO_PIECE_TYPE,
    write: (move) => writeSan(pos, move),
  });
}
