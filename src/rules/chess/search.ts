/*
 * Chooses a move by looking a fixed number of moves ahead on the game's own position, making and
 * undoing each one it tries. A running sum, counted for the computer, is carried down and updated
 * per move, so a leaf just returns it. The move lists are allocated once per level and refilled,
 * so a list holds good only until its level is generated again.
 */
import type { Random } from '../opponent.ts';
import { evaluateBoard } from './evaluation.ts';
import type { FCGame } from './game.ts';
import { MoveList } from './moves.ts';
import { toRaw } from './packed.ts';
import { ICColor } from './piece.ts';
import type { ChessAnswer } from './question.ts';

/**
 * Fisher-Yates over the first entries, as many as the length says; whatever the array holds beyond
 * them stays put.
 */
function shuffle({ moves, length }: MoveList, random: Random): void {
  for (let i = length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    const move = moves[i] ?? 0;
    moves[i] = moves[j] ?? 0;
    moves[j] = move;
  }
}

/** A fixed-depth alpha-beta search for the side to move; chance decides among equal moves. The game is left as it was. */
export function makeBestMove(game: FCGame, depth: number, globalSum: number, random: Random): ChessAnswer {
  const pos = game.position;
  const computer = pos.side;
  // By the depth left. A node's moves are listed before it is entered, since its evaluation needs them.
  const lists = Array.from({ length: depth + 1 }, () => new MoveList(pos));
  let positionCount = 0;
  let bestMove = 0;

  function minimax(left: number, floor: number, ceiling: number, sum: number): number {
    positionCount++;
    const list = lists[left];
    const replies = left > 0 ? lists[left - 1] : undefined;
    if (!list?.length || !replies) return sum;
    shuffle(list, random);
    const mover = pos.side;
    const maximizing = mover === computer;
    let alpha = floor;
    let beta = ceiling;
    let best = maximizing ? -Infinity : Infinity;
    for (let i = 0; i < list.length && alpha < beta; i++) {
      const move = list.moves[i] ?? 0;
      pos.make(move);
      // Fills the list that the call below walks, and tells the evaluation whether the opponent
      // has a reply.
      const stuck = replies.generate().length === 0;
      const value = minimax(left - 1, alpha, beta, evaluateBoard(pos, stuck, move, mover, sum, computer));
      pos.undo();
      // An equal value does not replace the best, so the first in shuffled order wins a tie.
      if (maximizing ? value <= best : value >= best) continue;
      best = value;
      if (left === depth) bestMove = move;
      if (maximizing) alpha = Math.max(alpha, value);
      else beta = Math.min(beta, value);
    }
    return best;
  }

  lists[depth]?.generate();
  minimax(depth, -Infinity, Infinity, computer === ICColor.BLACK ? globalSum : -globalSum);
  // Still 0 when the side to move has no legal move; the sum then goes back unchanged.
  if (bestMove === 0) return { move: null, globalSum, positionCount };
  return {
    move: game.make_pretty(toRaw(bestMove, computer)),
    globalSum: evaluateBoard(pos, false, bestMove, computer, globalSum, computer),
    positionCount,
  };
}
