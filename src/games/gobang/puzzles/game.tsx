/*
 * Plays a gobang puzzle against the local computer, for daily puzzles and levels alike. `setUp`
 * starts the local game from the puzzle's record, the base class carries the play and the ending,
 * and `record` joins question and moves into the answer. The pad and the drawn board work on one
 * shared board object, so a choice made on the board is the one the pad confirms.
 */
import { LocalPuzzle, type Posed, sideLabel, sideOfPlayer } from '#modes/puzzles/local-puzzle.tsx';
import { localColor } from '#play/model/colors.ts';
import { type GameLine, lineUpTo } from '#play/model/line.ts';
import type { GameResult } from '#play/model/result.ts';
import type { BoardView } from '#play/screen/face.ts';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GobangRule, gobangRuleOf } from '#rules/gobang/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIGobangBoard } from '../board/gobang-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { FGoBangLocal, LEVELS } from '../game/local.ts';
import { readGobangLine } from '../line.ts';

interface GobangTask extends Posed {
  gobangRule?: number;
}

/**
 * Stands in when `draw` gets no view: an empty board on which `play` refuses every move.
 */
const BARE: BoardView = { line: readGobangLine(''), bottom: ServerColor.Black, canMove: false, play: () => false };

const RULE_NAMES: Record<GobangRule, string> = {
  [GobangRule.public]: '大众规则',
  [GobangRule.competition]: '专业规则',
};

export const typeLabel = (task: GobangTask): string =>
  `${sideLabel(task)}（${RULE_NAMES[gobangRuleOf(task.gobangRule)]}）`;

/** Make five against the strongest computer, or drive it to a foul. */
export class GobangPuzzleGame<Task extends GobangTask> extends LocalPuzzle<Task> {
  readonly kind = GameKind.gobang;
  readonly skinStyle = 'style0';
  protected readonly local = new FGoBangLocal();
  private readonly stones = new UIGobangBoard();

  override pad() {
    return <ConfirmPad board={this.stones} />;
  }

  override onGroundTouch(): void {
    // A touch on the ground drops the choice shown on the board; no move is made.
    this.stones.hideChoice();
  }

  /** Before the answer's first move stands the question itself, with its own first move if it has one. */
  override watchBoard(line: GameLine, task: Posed) {
    // An answer line without moves would show only the set-up stones. For a question such as
    // `(;AB[dh];B[fh];W[ea])` the board then shows the set-up with B[fh], but not yet W[ea].
    return super.watchBoard(line.moves.length > 0 ? line : lineUpTo(readGobangLine(task.chessBook), 1), task);
  }

  protected override onEngineEnd(result: GameResult): void {
    uicenter.hideWaitBox();
    super.onEngineEnd(result);
  }

  /**
   * The user plays the puzzle's side at the highest level of the computer. The level subclass
   * passes its saved record as `progress`; without one, play begins from the question alone.
   */
  protected setUp(task: Task, progress?: string): void {
    const color = localColor(STONE_COLORS, sideOfPlayer(task));
    const gobangRule = gobangRuleOf(task.gobangRule);
    this.begin(() =>
      this.local.startFromRecord({ sgf: task.chessBook, color, level: LEVELS.high, gobangRule, progress }),
    );
  }

  protected record(): string {
    // The question's closing parenthesis is cut off and the played part brings its own:
    // `(;AB[dh])` and `;B[gh])` give `(;AB[dh];B[gh])`. The question must therefore end in exactly
    // that character.
    return this.chessBook.slice(0, -1) + this.local.gameEndGameWholeSgf;
  }

  protected draw(view = BARE) {
    return <LineBoard board={this.stones} view={view} skinStyle={this.skinStyle} />;
  }
}
