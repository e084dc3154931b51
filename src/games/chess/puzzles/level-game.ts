/*
 * Judges a chess level against its book line. The line is read in full, but the board starts from
 * its first position; the player's moves are compared with it by index and the computer plays the
 * entries in between. The control's maxStep serves as the index, so no separate place in the line
 * is kept. With an empty line the computer searches. Progress is stored after a reply that does
 * not end the level.
 */
import { GAMES } from '#core/games.ts';
import { DCache } from '#core/storage/cache.ts';
import { observable } from '#engine/observable.ts';
import { withoutLineMarks } from '#modes/puzzles/game.ts';
import { lineUpTo } from '#play/model/line.ts';
import { GameResult } from '#play/model/result.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { readLine } from '../line.ts';
import { ChessPuzzle } from './game.tsx';

export const PROGRESS_KEY = GAMES[GameKind.chess].endgameKey;

export type ChessLevel = Pick<DEndgameGame, 'bigPointCode' | 'smallPointCode' | 'chessBook' | 'playerColor'>;

/** The player must keep to the level's line, which the computer plays too; without a line it searches. */
export class ChessLevelGame extends ChessPuzzle<ChessLevel> {
  /** The player's own moves. */
  @observable steps = 0;
  @observable firstMover = ServerColor.White;
  /** In the engine's own spelling, like the player's moves. */
  private solution: readonly string[] = [];
  /**
   * Kept from setUp for the progress record that reply writes.
   */
  private codes = { bigPointCode: '', smallPointCode: '' };

  protected setUp({ bigPointCode, smallPointCode, chessBook }: ChessLevel): void {
    // Reading the book replays it, which respells its moves: Ra8 in the book becomes Ra8+ if it
    // gives check. The plain string comparison in judgeOwnMove relies on this.
    const line = readLine(withoutLineMarks(chessBook));
    this.codes = { bigPointCode, smallPointCode };
    this.solution = line.moves;
    // The line's own turn is that of its end, so it is cut back to no moves to find who starts.
    this.firstMover = lineUpTo(line, 0).turn;
    this.steps = 0;
    this.control.startFen(line.start);
  }

  protected judgeOwnMove(san: string): void {
    const end = this.control.endGameOver();
    // maxStep already includes this move: after the first it is 1 and the entry is solution[0].
    // Past the end of the line the move is compared with itself and passes.
    const expected = this.solution[this.control.maxStep - 1] ?? san;
    this.steps++;
    // The ending is checked before the line, so a mate that is not in the book still wins.
    if (end) this.end(end === 'Draw' ? GameResult.LOSS : GameResult.WIN);
    else if (san !== expected) this.end(GameResult.LOSS);
  }

  protected async reply(): Promise<void> {
    const { control, solution } = this;
    // The next entry is the computer's. With a two-move line and a third move by the player,
    // solution[3] is undefined and the level is won.
    const next = solution[control.maxStep];
    if (solution.length === 0) {
      await this.search();
      // After a searched move any ending loses, a draw included.
      if (control.endGameOver()) return this.end(GameResult.LOSS);
    } else if (next === undefined) {
      return this.end(GameResult.WIN);
    } else {
      control.chessMove(next);
    }
    const progress = { ...this.codes, chessBook: this.answer, MoveCount: this.steps };
    DCache.setNativeDataByString(PROGRESS_KEY, JSON.stringify(progress));
  }
}
