/*
 * Runs the board and the turns of a chess puzzle and leaves the position, the judging and the
 * reply to a subclass. Starting sets the player's side, turns the board, connects input and loads
 * the position, then gives the computer its turn if it is to move. Each accepted move is judged
 * and then answered after a pause. The turn is read from the control's line and not stored.
 */
import { observable } from '#engine/observable.ts';
import { PuzzleGame } from '#modes/puzzles/game.ts';
import { insist } from '#play/local/insist.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { ChessBoard } from '../board/board.tsx';
import { takeMoves } from '../board/input.ts';
import { PromotionPanel } from '../board/promotion-panel.tsx';
import { UITeachChessBoard } from '../board/teach-board.tsx';
import { FChessPlayControl } from '../record/play-control.ts';

const REPLY_MS = 1000;
const SEARCH_DEPTH = 2;

/** The board and the turns of a chess puzzle. A mode says how moves are judged and answered. */
export abstract class ChessPuzzle<Puzzle extends { playerColor: number }> extends PuzzleGame<Puzzle> {
  readonly kind = GameKind.chess;
  readonly boardAspect = 1;
  readonly skinStyle = undefined;
  private readonly chessBoard = new UITeachChessBoard();
  /**
   * Field initialisers run from top to bottom, so the board has to be declared above the control
   * that takes it.
   */
  protected readonly control = new FChessPlayControl(this.chessBoard);
  @observable private isRunning = false;
  @observable private playerColor = ServerColor.White;

  /** Starts `control` on the puzzle's position. */
  protected abstract setUp(puzzle: Puzzle): void;

  /** The player's move is on the board. The computer replies unless this ends the puzzle. */
  protected abstract judgeOwnMove(san: string): void;

  protected abstract reply(): Promise<void>;

  get canMove(): boolean {
    return this.isRunning && this.control.line.turn === this.playerColor;
  }

  get answer(): string {
    return this.control.getPgnStr();
  }

  start(puzzle: Puzzle): void {
    const { chessBoard, control } = this;
    // Any colour other than Black is treated as White.
    const isBlack = puzzle.playerColor === ServerColor.Black;
    this.playerColor = isBlack ? ServerColor.Black : ServerColor.White;
    this.isRunning = true;
    chessBoard.mineColor = isBlack ? ICColor.BLACK : ICColor.WHITE;
    chessBoard.flipRefresh();
    // The game is passed as a function, so input asks for the control's current one even if
    // loading a position replaces it.
    takeMoves(chessBoard, { game: () => control.game, play: (san) => this.play(san) });
    this.setUp(puzzle);
    // Must follow setUp, because whose turn it is comes from the loaded position. A player with
    // Black and a position with White to move makes the computer open.
    this.awaitReply();
  }

  override stop(): void {
    super.stop();
    this.isRunning = false;
    this.control.onDestroy();
    this.chessBoard.canTouch = false;
  }

  /** Plays the computer's own choice, if it has one. */
  protected async search(): Promise<void> {
    const move = await this.own(this.control.makeBestMove(SEARCH_DEPTH));
    // Without a move the board stays as it is, and the subclass judges that position.
    if (move) this.control.chessMove(move.san);
  }

  private play(san: string): void {
    // A move out of turn or one that the control refuses is dropped here, so it is neither judged
    // nor answered.
    if (!this.canMove || !this.control.chessMove(san)) return;
    this.judgeOwnMove(san);
    this.awaitReply();
  }

  private awaitReply(): void {
    // Both conditions matter: a puzzle stopped while the move was judged gets no reply, and
    // nothing is scheduled on the player's own turn.
    if (this.isRunning && !this.canMove) this.after(REPLY_MS, () => void insist(this, () => this.reply()));
  }

  board() {
    return <ChessBoard board={this.chessBoard} />;
  }

  override overlay() {
    return <PromotionPanel board={this.chessBoard} />;
  }
}
