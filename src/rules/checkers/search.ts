import { FCKEval } from './evaluation/evaluator.ts';
import { FCKGame } from './game.ts';
import { type CheckersQuestion, CK_COLOR, CK_PIECE } from './model.ts';
import { MOVEL, type Position } from './position.ts';

const LOSE = -200_000;
const INF = 400_000;

const MEN_TO_A_KING = 3;

/** How many men that side is ahead. */
export function materialLead(position: Position, color: CK_COLOR): number {
  const lead = (white: CK_PIECE, black: CK_PIECE) => position.count(white) - position.count(black);
  const forWhite = lead(CK_PIECE.WP, CK_PIECE.BP) + MEN_TO_A_KING * lead(CK_PIECE.WK, CK_PIECE.BK);
  return color === CK_COLOR.WHITE ? forWhite : -forWhite;
}

/** Full-width alpha-beta to a fixed depth. Of equal moves it keeps the first generated. */
class FCKSearch {
  /** Where the best root move lies in the list of level 0. */
  bestAt = 0;
  private readonly evaluator: Pick<FCKEval, 'evalboard'>;

  constructor(private readonly game: FCKGame) {
    const { position, is64 } = game;
    // The evaluator knows the large board only.
    this.evaluator = is64 ? { evalboard: (color) => materialLead(position, color) } : new FCKEval(position);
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

/** The text of the computer's move; empty when there is no legal move. */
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
