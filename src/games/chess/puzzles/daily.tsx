/*
 * Builds the daily chess puzzle on the shared daily screens for hall, history, play and result.
 * ChessDailyGame loads the book, then judges the board after the player's move and again after the
 * computer's searched reply. UIChessDailyGame shows that game, or steps through a submitted answer
 * on a second board.
 */
import { observable } from '#engine/observable.ts';
import { offerPuzzle } from '#halls/books/offer.ts';
import { DailyHall, type DailyHallTable } from '#modes/daily/hall.tsx';
import { DailyHistory } from '#modes/daily/history.tsx';
import { type DailyLabels, DailyPlay, type DailyPlayTable } from '#modes/daily/play.tsx';
import { DailyResult } from '#modes/daily/result.tsx';
import type { DailyPlayData } from '#modes/daily/ways.ts';
import { withoutLineMarks } from '#modes/puzzles/game.ts';
import { readRecord } from '#play/model/record.ts';
import { GameResult } from '#play/model/result.ts';
import { enterRoom } from '#play/model/room.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import type { DailyAttempt } from '#protocol/replies/daily.ts';
import { BgmType } from '#ui/layers.ts';
import { UIChessBoard } from '../board/chess-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { readLine } from '../line.ts';
import { ChessPuzzle } from './game.tsx';

const kind = GameKind.chess;

export class UIChessDailyHall extends DailyHall {
  protected readonly table: DailyHallTable = {
    kind,
    music: BgmType.chess,
    showsAuthor: true,
    submit: (hall) => offerPuzzle(hall, kind),
    frameField: 'headBox',
    needsAnswer: false,
    refusesGiftsInCourt: false,
    // Moves of either side count singly, so `1. e4 e5` makes 2 steps.
    countSteps: (answer) => readRecord(answer).moves.length,
  };
}

export class UIChessDailyErr extends DailyHistory {
  protected readonly kind = kind;
}

/** The book's moves are set-up, the computer searches, and only a mate wins. */
class ChessDailyGame extends ChessPuzzle<DailyAttempt> {
  /** 0 until a move is played; from then on the set-up moves count too. */
  @observable steps = 0;

  /**
   * The whole book is loaded, moves included. With two book moves the control already stands at
   * step 2 while the label shows 0, and the player's first move brings it to 3.
   */
  protected setUp({ chessBook }: DailyAttempt): void {
    this.steps = 0;
    this.control.startData(withoutLineMarks(chessBook));
  }

  /**
   * Judged right after the player's move, so a mate found here is the player's.
   */
  protected judgeOwnMove(): void {
    this.judge(GameResult.WIN);
  }

  /**
   * A mate that appears after the search is the computer's, so the same ending now loses.
   */
  protected async reply(): Promise<void> {
    await this.search();
    this.judge(GameResult.LOSS);
  }

  /**
   * The count is brought up to date before the puzzle ends, so it includes the last move. Any
   * ending other than checkmate loses, whoever brought it about: Qg6 with stalemate fails the
   * puzzle.
   */
  private judge(ifMate: GameResult): void {
    const end = this.control.gameOver();
    this.steps = this.control.maxStep;
    if (end) this.end(end === 'Checkmate' ? ifMate : GameResult.LOSS);
  }
}

export class UIChessDailyGame extends DailyPlay {
  protected readonly game = new ChessDailyGame();
  /**
   * Separate from the game's own board, so stepping through an answer leaves the puzzle's position
   * alone.
   */
  private readonly answerBoard = new UIChessBoard();

  protected readonly table: DailyPlayTable = {
    kind,
    hasMenuInTry: true,
    tellsOfEnds: true,
    readAnswer: readLine,
    // Read-only: moving is off and play refuses whatever it is given. White is at the bottom even
    // for a player with Black.
    watchBoard: (line) => (
      <LineBoard
        board={this.answerBoard}
        view={{ line, bottom: ServerColor.White, canMove: false, play: () => false }}
        marksStepBack
      />
    ),
  };

  /**
   * The room type is set before the base class loads the data, so whatever that starts already
   * sees it.
   */
  override onLoadCompleted(data: DailyPlayData): void {
    enterRoom(RoomType.UNKNOW);
    super.onLoadCompleted(data);
  }

  protected labels(): DailyLabels {
    const { showName, playerColor } = this.data;
    // With `??` a review at step 0 shows 0 and does not fall through to the game's count.
    const step = this.review?.curStep ?? this.game.steps;
    return {
      title: showName,
      notes: [],
      facts: { label_type: `${playerColor === ServerColor.Black ? '黑' : '白'}先`, label_step: `第${step}手` },
    };
  }
}

export class UIChessDailyOver extends DailyResult {
  protected readonly picturesDraws = false;
}
