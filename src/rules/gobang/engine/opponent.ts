import type { Opponent, ThinkEnv } from '../../opponent.ts';
import { GobangColor, type GobangPoint, type GobangQuestion, type GobangRule } from '../model.ts';
import { Board } from './board.ts';
import { CENTRE } from './candidates.ts';
import { getIndex, indexGetX, indexGetY, R } from './grid.ts';
import { Search } from './search.ts';

/** The computer's side of one game. */
export class AiPlayer {
  readonly board: Board;

  constructor(
    private readonly deepLevel: number,
    black: R,
    rule: GobangRule,
    private readonly env: ThinkEnv,
  ) {
    this.board = new Board(black, rule, env.random);
  }

  /** A pass places nothing. */
  set(x: number, y: number, role: R): void {
    const index = getIndex(x, y);
    if (index >= 0) this.board.put(this.board.stepAt(index, role));
  }

  /** The computer's point, which is not put on the board. */
  begin(): GobangPoint | undefined {
    const { board } = this;
    const index =
      board.grid.count === 0 ? CENTRE : new Search(board, this.env.now).negamax(R.com, this.deepLevel)?.index;
    return index === undefined ? undefined : { x: indexGetX(index), y: indexGetY(index) };
  }

  turn(x: number, y: number): GobangPoint | undefined {
    this.set(x, y, R.hum);
    return this.begin();
  }
}

/** Gives no point when it has none that it may play. */
export const gobangOpponent: Opponent<GobangQuestion, GobangPoint | undefined> = (question, env) => {
  const player = new AiPlayer(question.level, question.color === GobangColor.BLACK ? R.com : R.hum, question.rule, env);
  for (const { pt, color } of question.stones) player.set(pt.x, pt.y, color === question.color ? R.com : R.hum);
  return player.begin();
};
