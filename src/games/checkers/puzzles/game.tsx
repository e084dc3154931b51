/*
 * Holds what the daily puzzle and the level have in common: a task, a local game against the
 * simple computer player, and a tally of the player's captures and moves. Each move reported by
 * the local game sets how long it is still being shown. If it was the player's, it is added to the
 * tally and put to the subclass's judge. The engine can also end the puzzle by itself, when the
 * game is over under the rules.
 */
import { clock } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import { LocalPuzzle, type Posed, sideLabel, sideOfPlayer } from '#modes/puzzles/local-puzzle.tsx';
import { localColor } from '#play/model/colors.ts';
import { GameResult } from '#play/model/result.ts';
import type { BoardView } from '#play/screen/face.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CheckersAILevel } from '#rules/checkers/model.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CheckersBoard } from '../board/board.tsx';
import { LineBoard, RouteChoice } from '../board/line-board.tsx';
import { MovePicker } from '../board/move-picker.ts';
import { LEG_MS } from '../board/play-board.ts';
import { CHECKERS_COLORS, controlOf } from '../line.ts';

export interface CheckersTask extends Posed {
  /** How many pieces the player must take. */
  reachLimit?: number;
  /**
   * The most moves the player should need. When absent it counts as 0, in the notes as in the
   * judging.
   */
  stepLimit?: number;
}

/** The player's own captures and moves. */
export interface Tally {
  readonly eatCount: number;
  readonly MoveCount: number;
}

export const NO_MOVES: Tally = { eatCount: 0, MoveCount: 0 };

export const taskNotes = (task: CheckersTask): string[] => [
  sideLabel(task),
  `吃子数：${task.reachLimit ?? 0}`,
  `步数：${task.stepLimit ?? 0}`,
];

export const tallyLabels = ({ eatCount, MoveCount }: Tally) => ({
  label_eat_count: `当前吃子数：${eatCount}`,
  label_move_count: `当前步数：${MoveCount}`,
});

/** Take enough pieces in few enough moves, or leave the computer without a move. */
export abstract class CheckersPuzzle<Task extends CheckersTask> extends LocalPuzzle<Task> {
  readonly kind = GameKind.checkers;
  readonly skinStyle = undefined;
  @observable tally = NO_MOVES;
  private readonly picker = new MovePicker();
  /**
   * The clock time at which the last move will have been shown in full. It stays at 0 until a move
   * is made.
   */
  private stillAt = 0;

  /** After each move of the player's. None while the game goes on. */
  protected abstract judge(reachLimit: number, stepLimit: number): GameResult | undefined;

  /** How long the last move is still being shown. */
  get msUntilStill(): number {
    return Math.max(0, this.stillAt - clock.now);
  }

  override start(task: Task): void {
    // The reset precedes super.start because a subclass may restore a saved tally while setting
    // up.
    this.tally = NO_MOVES;
    this.listen(this.local.events, 'moved', (_effect, byComputer) => this.onMoved(task, byComputer));
    super.start(task);
  }

  override overlay() {
    return <RouteChoice picker={this.picker} />;
  }

  /**
   * A subclass may pass a saved record as pgn. Undefined falls back to the task's own position,
   * but the colour comes from the task either way.
   */
  protected setUp(task: Task, pgn = task.chessBook): void {
    const color = localColor(CHECKERS_COLORS, sideOfPlayer(task));
    this.begin(() => this.local.initRobot({ level: CheckersAILevel.Level_Simple, color, pgn }));
  }

  protected onMoved({ reachLimit = 0, stepLimit = 0 }: Task, byComputer: boolean): void {
    const taken = controlOf(this.local.line).moveHistory.at(-1)?.capturedpieces.length ?? 0;
    // One leg for each piece taken, and one for a quiet move: a capture of three lasts 3 * LEG_MS.
    this.stillAt = clock.now + Math.max(1, taken) * LEG_MS;
    // The computer's move has to be waited for too, but it neither counts nor is judged.
    if (byComputer) return;
    // A new object each time: the tally may be the shared NO_MOVES, which must stay at zero.
    this.tally = { eatCount: this.tally.eatCount + taken, MoveCount: this.tally.MoveCount + 1 };
    const result = this.judge(reachLimit, stepLimit);
    if (result !== undefined) this.end(result);
  }

  protected override onEngineEnd(result: GameResult): void {
    uicenter.popStack(UILayer.dialog);
    // Whatever is not a win fails the puzzle, a draw included.
    this.end(result === GameResult.WIN ? result : GameResult.LOSS);
  }

  protected record(): string {
    return this.local.line.text;
  }

  protected draw(view: BoardView | undefined) {
    return view ? <LineBoard picker={this.picker} view={view} /> : <CheckersBoard board={this.picker.board} />;
  }
}
