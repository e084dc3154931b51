import { DEFAULT_POSITION } from './constants.ts';
import { validateFen } from './fen.ts';
import { FCGame } from './game.ts';

export const START_PLACEMENT = 'rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR';

/** The FEN that a record's tag stands for. One that stops short is completed; anything unreadable is the usual start. */
export function startOf(tag = START_PLACEMENT): string {
  const [placement, side = 'w', rights = placement === START_PLACEMENT ? 'KQkq' : '-', ep = '-'] = tag
    .trim()
    .split(/\s+/);
  return (
    [tag, `${placement} ${side} ${rights} ${ep} 0 1`, `${placement} ${side} - - 0 1`].find(
      (fen) => validateFen(fen).valid,
    ) ?? DEFAULT_POSITION
  );
}

/** The game after these SAN moves, up to the first that cannot be read. */
export function playThrough(moves: readonly string[], fen = DEFAULT_POSITION): FCGame {
  const game = new FCGame(fen);
  for (const san of moves) {
    const move = game.move_from_san(san);
    if (!move) break;
    game.make_move(move);
  }
  return game;
}
