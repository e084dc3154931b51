/*
 * Fits the daily puzzle screens to Chinese chess: the hall, the history, the game itself and its
 * result. The shared daily classes do the work and read their settings from the tables and fields
 * here. An attempt passes through readPuzzle into a CChessPuzzle when it is played, while a
 * submitted answer is read into a line and watched on a board of its own.
 */
import { offerPuzzle } from '#halls/books/offer.ts';
import { DailyHall, type DailyHallTable } from '#modes/daily/hall.tsx';
import { DailyHistory } from '#modes/daily/history.tsx';
import { type DailyLabels, DailyPlay, type DailyPlayTable } from '#modes/daily/play.tsx';
import { DailyResult } from '#modes/daily/result.tsx';
import { withoutLineMarks } from '#modes/puzzles/game.ts';
import { readRecord, readStart } from '#play/model/record.ts';
import { ServerColor } from '#protocol/game.ts';
import type { DailyAttempt } from '#protocol/replies/daily.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { FEN_DEFAULT } from '#rules/cchess/notation.ts';
import { BgmType } from '#ui/layers.ts';
import { UICChessBoard } from '../board/play-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { cchessNotation } from '../line.ts';
import { kind } from './challenge.ts';
import { type CChessPosition, CChessPuzzle } from './game.tsx';

export class UICchessDailyHall extends DailyHall {
  protected readonly table: DailyHallTable = {
    kind,
    music: BgmType.cchess,
    showsAuthor: true,
    submit: (hall) => offerPuzzle(hall, kind),
    frameField: 'headBox',
    needsAnswer: false,
    refusesGiftsInCourt: false,
    // The moves of both sides count: three by the player with two replies between them make five
    // steps.
    countSteps: (answer) => readRecord(answer).moves.length,
  };
}

export class UICchessDailyErr extends DailyHistory {
  protected readonly kind = kind;
}

/** Only the book's position counts, and a player with black moves first whatever it says. */
function readPuzzle({ chessBook, playerColor }: DailyAttempt): CChessPosition {
  // The line marks have to go before the record is read. A book that yields no start falls back to
  // the usual opening position.
  const fen = readStart(withoutLineMarks(chessBook)) || FEN_DEFAULT;
  // The side to move stays as the book has it, so with b in the position the computer opens. The
  // empty book leaves hints and replies to the search from the first move.
  if (playerColor !== ServerColor.Black) return { fen, color: CCColor.RED, book: [] };
  // Turns "... w - - 0 1" into "... b - - 0 1". The leading space keeps the match off the piece
  // letters, where r is a rook, and a position that already says b is left alone.
  return { fen: fen.replace(/ [wr]\b/, ' b'), color: CCColor.BLACK, book: [] };
}

export class UICchessDailyGame extends DailyPlay {
  protected readonly game = new CChessPuzzle(readPuzzle);
  /**
   * Apart from the board inside the puzzle, so watching an answer does not draw over the game.
   */
  private readonly answerBoard = new UICChessBoard();

  protected readonly table: DailyPlayTable = {
    kind,
    hasMenuInTry: false,
    tellsOfEnds: true,
    readAnswer: (answer) => cchessNotation.read(withoutLineMarks(answer), {}),
    // The player's colour is at the bottom, as in the game, and the view refuses every move.
    watchBoard: (line) => {
      const bottom = this.isBlack ? ServerColor.Black : ServerColor.White;
      return <LineBoard board={this.answerBoard} view={{ line, bottom, canMove: false, play: () => false }} />;
    },
  };

  private get isBlack(): boolean {
    return this.data.playerColor === ServerColor.Black;
  }

  protected labels(): DailyLabels {
    // While an answer is watched the label follows the step on view; otherwise it counts the moves
    // made in the game.
    const step = this.review?.curStep ?? this.game.steps;
    return {
      title: this.data.showName,
      notes: [],
      facts: { label_type: `${this.isBlack ? '黑' : '红'}先`, label_step: `第${step}手` },
    };
  }
}

export class UICchessDailyOver extends DailyResult {
  protected readonly picturesDraws = false;
}
