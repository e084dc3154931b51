import type { GameLine } from '#play/model/line.ts';
import { createChessOpponent } from '#play/opponents.ts';
import type { PrettyMove } from '#rules/chess/constants.ts';

/** The app's own chess opponent, with the running evaluation that it carries from move to move. */
export class ChessComputer {
  private readonly opponent = createChessOpponent();
  private globalSum = 0;

  /** For the side to move; null when it has no move. */
  async makeBestMove({ start, moves }: GameLine, depth: number): Promise<PrettyMove | null> {
    const answer = await this.opponent.ask({ fen: start, moves, depth, globalSum: this.globalSum });
    this.globalSum = answer.globalSum;
    return answer.move;
  }

  /** Ends the game: a search under way never answers. */
  stop(): void {
    this.opponent.dispose();
    this.globalSum = 0;
  }
}
