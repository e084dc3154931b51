import { observable } from '#engine/observable.ts';
import { PuzzleGame, withoutLineMarks } from '#modes/puzzles/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { readRecord } from '#play/model/record.ts';
import { GameResult, resultFor } from '#play/model/result.ts';
import type { MoveEffect } from '#play/online/adapter.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { type CCColor, CChessLevel } from '#rules/cchess/model.ts';
import { FEN_DEFAULT, playableMoves } from '#rules/cchess/notation.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { UICChessBoard } from '../board/play-board.ts';
import { LineBoard } from '../game/line-board.tsx';
import { cchessLocalRules, FGameCCLocal, recordFromFen } from '../game/local.ts';
import { positionOf } from '../line.ts';

const REPLY_MS = 1000;

/** Follows a book for as long as every move has come from it, and searches from then on. */
class PuzzleRobot extends FGameCCLocal {
  /** Emptied once the game has left it. */
  book: readonly string[] = [];

  constructor() {
    super({ ...cchessLocalRules, pauseMs: { player: REPLY_MS, computer: 0 } });
  }

  protected override async think(line: GameLine): Promise<string> {
    if (line.moves.length === 0 && line.turn !== this.playerColor) await this.delay(REPLY_MS);
    const move = this.book[line.moves.length];
    if (move !== undefined && typeof this.rules.play(line, move) !== 'string') return move;
    this.book = [];
    return super.think(line);
  }
}

export interface CChessPosition {
  fen: string;
  color: CCColor;
  /** Both sides' moves, for hints and the replies to them. Playing it to its end wins. */
  book: readonly string[];
}

export function readBook(chessBook: string): Omit<CChessPosition, 'color'> {
  const { fen, moves } = readRecord(withoutLineMarks(chessBook));
  return { fen: fen || FEN_DEFAULT, book: playableMoves(moves) };
}

/** A position against the computer's easiest level. */
export class CChessPuzzle<Puzzle> extends PuzzleGame<Puzzle> {
  readonly kind = GameKind.cchess;
  readonly boardAspect = 736 / 816;
  readonly skinStyle = undefined;
  /** A hint is on its way: the board takes no move by hand. */
  @observable private isHinting = false;
  private readonly robot = new PuzzleRobot();
  private readonly playBoard = new UICChessBoard();

  constructor(private readonly read: (puzzle: Puzzle) => CChessPosition) {
    super();
  }

  get canMove(): boolean {
    return this.robot.canPlay && !this.isHinting;
  }

  /** The moves of both sides. */
  get steps(): number {
    return this.robot.line.moves.length;
  }

  get answer(): string {
    const { start, moves } = this.robot.line;
    return writeBook('Chinese Chess', start, moves);
  }

  start(puzzle: Puzzle): void {
    const { robot } = this;
    const { fen, color, book } = this.read(puzzle);
    this.isHinting = false;
    this.listen(robot.events, 'moved', this.onMoved);
    this.listen(robot.events, 'ended', this.end);
    robot.book = book;
    robot.initRobot({ pgn: recordFromFen(fen), color, level: CChessLevel.Level_Simple });
  }

  override stop(): void {
    super.stop();
    this.robot.stop();
  }

  /** Plays the player's next move for him, if `pay` succeeds and the puzzle still runs. */
  async hint(pay: () => Promise<boolean>): Promise<void> {
    if (!this.canMove) return;
    this.isHinting = true;
    try {
      if (await this.own(pay())) await this.robot.AIReplacePlayMove();
    } finally {
      this.isHinting = false;
    }
  }

  /** Even the book's own move leaves the book, unless it is the whole of it. */
  private playByHand(cmd: string): boolean {
    const { robot } = this;
    const { book } = robot;
    if (book.length !== 1 || book[0] !== cmd) robot.book = [];
    const isTaken = robot.playerMove(cmd);
    if (!isTaken) robot.book = book;
    return isTaken;
  }

  private onMoved(effect: MoveEffect | undefined): void {
    if (effect) this.playBoard.flash.show(effect);
    const { line, book, playerColor } = this.robot;
    // A badly set position may let a king be taken.
    const [placement = ''] = positionOf(line).toFen().split(' ');
    if (!placement.includes('k')) this.end(resultFor(playerColor, ServerColor.White));
    else if (!placement.includes('K')) this.end(resultFor(playerColor, ServerColor.Black));
    else if (line.moves.length === book.length) this.end(GameResult.WIN);
  }

  board() {
    const { line, playerColor: bottom } = this.robot;
    const play = (cmd: string) => this.playByHand(cmd);
    return <LineBoard board={this.playBoard} view={{ line, bottom, canMove: this.canMove, play }} />;
  }
}
