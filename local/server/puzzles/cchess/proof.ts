/*
 * Lets the general mate search work on a Chinese chess position. All the callbacks share one
 * board, so each `make` must be undone before its sibling is tried.
 */
import { BOARD_SQUARES, DST } from '#rules/cchess/geometry.ts';
import { MoveList } from '#rules/cchess/moves.ts';
import { move2Iccs } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { MateSearch } from '../mate-search.ts';

export function cchessMates(fen: string): MateSearch {
  const pos = new F_CCPos(fen);
  const list = new MoveList(pos.squares);
  return new MateSearch({
    stalemateLoses: true,
    moves() {
      list.generate(pos.sdPlayer, false, BOARD_SQUARES);
      // Several times faster than `generateMoves`, whose copy would take most of a deep search's time.
      const moves: number[] = [];
      // The copy is needed because a deeper call generates into the same list.
      for (let i = 0; i < list.length; i++) moves.push(list.mvs[i] ?? 0);
      return moves;
    },
    make: (move) => pos.makeMove(move),
    undo: () => pos.undoMakeMove(),
    inCheck: () => pos.inCheck(),
    // Must be asked before the move is made, while the target square still shows what stood there.
    isCapture: (move) => pos.checkHasPeice(DST(move)),
    write: move2Iccs,
  });
}
