import { FCKEval } from './evaluation/evaluator.ts';
import { FCKGame } from './game.ts';
import type { CheckersQuestion } from './model.ts';
import { MOVEL } from './position.ts';

const LOSE = -200_000;
const INF = 400_000;

/** Full-width alpha-beta to a fixed depth. Of equal moves it keeps the first generated. */
class FCKSearch {
  /** Where the best root move lies in the list of level 0. */
  bestAt = 0;
  private readonly evaluator: FCKEval;

  constructor(private readonly game: FCKGame) {
    this.evaluator = new FCKEval(game.position);
  }

  albeta(floor: number, beta: number, ply: number, depth: number): number {
    const { position, generator } = this.game;
    const color = position.playerColor;
    if (ply >= depth) return generator.hasMove(ply, color) ? this.evaluator.evalboard(color, floor, beta) : LOSE;
    const { records, count } = generator.move_list(ply, color);
    if (count === 0) return LOSE;
    let alpha = floor;
    for (let at = 0; at < count * MOVEL; at += MOVEL) {
      position.apply(records, at);
      const value = -this.albeta(-beta, -alpha, ply + 1, depth);
      position.revert(records, at);
      if (value >= beta) return value;
      if (value <= alpha) continue;
      alpha = value;
      if (ply === 0) this.bestAt = at;
    }
    return alpha;
  }
}

/** The text of the computer's move on the large board; empty when there is no legal move. */
export function aiPlay(game: FCKGame, depth: number): string {
  const moves = game.generator.move_list(0, game.playerColor);
  if (moves.count === 0) return '';
  const search = new FCKSearch(game);
  if (moves.count > 1) search.albeta(-INF, INF, 0, depth);
  return game.describe(moves.records.subarray(search.bestAt)).cmd;
}

export function checkersOpponent({ fen, moves, depth, isExam = false }: CheckersQuestion): string {
  const game = FCKGame.start({ fen });
  game.setIsExam(isExam);
  for (const cmd of moves) if (!game.play(cmd)) throw new Error(`Illegal draughts move: ${cmd}`);
  return aiPlay(game, depth);
}
