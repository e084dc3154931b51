/*
 * Plays a local game whose truth lies in the phone's engine. Each action is sent as a command, and
 * its reply becomes the new report, which is stored before the line is brought into step with it.
 * The line serves the board and the app's own rules; when its position differs from the engine's,
 * it is replaced by a bare line from the engine's position. The board stays closed while a move or
 * an undo awaits its reply.
 */
import { Logger } from '#core/log/log.ts';
import { observable } from '#engine/observable.ts';
import type { Played } from '#play/local/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { outcomeOf } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { boardBefore, fenOfBoard } from '#rules/chess/native-board.ts';
import { ChessMove } from '#rules/chess/native-move.ts';
import { ICColor, Piece, type_of_piece } from '#rules/chess/piece.ts';
import { chessReplayNode, NATIVE_PIECE_NAME } from '#rules/chess/replay.ts';
import { type ChessPoint, squareToString, transPointToSquare, transSquareToChessPoint } from '#rules/chess/squares.ts';
import { gameOf, readLine } from '../line.ts';
import { FGameChessLocal } from './local.ts';
import { NativeEngine } from './native-engine.ts';

type Report = Pick<ChessMove, 'board' | 'halfRound' | 'pgn' | 'result' | 'isGeneral'>;

const NO_REPORT: Report = { board: [], halfRound: 0, pgn: '', result: '', isGeneral: false };

/**
 * Compares only the first two FEN fields: "8/8/8/8/8/8/8/8 w - - 0 1" becomes "8/8/8/8/8/8/8/8,w".
 * Differences in castling rights, en passant or counters thus do not replace the line.
 */
const placementAndSide = (fen: string) => fen.split(' ', 2).join();
const lineAt = (fen: string) => readLine(`[FEN "${fen}"]`);

/** On a phone its engine keeps the game: position, count, moves and result. The line only mirrors it. */
export class NativeChessGame extends FGameChessLocal {
  private readonly engine = new NativeEngine();
  /**
   * Keeps stop from sending exitGame when no game was started, as in the first call of start,
   * which begins by stopping.
   */
  private isStarted = false;
  /** The engine's last word on the game. The record is in its own form, which it takes back on resuming. */
  @observable private reported = NO_REPORT;

  /**
   * An arrow field, because the screen passes it on detached from the game. A failed command gives
   * undefined and an empty reply an empty list. Empty parts are dropped before the conversion, as
   * Number('') would give a false square 0.
   */
  override readonly targetsOf = async ({ x, y }: ChessPoint): Promise<ChessPoint[] | undefined> => {
    const payload = await this.own(this.engine.callNative('getCanMoves', { point: transPointToSquare(x, y) }));
    return payload
      ?.split(',')
      .filter(Boolean)
      .map((square) => transSquareToChessPoint(Number(square)));
  };

  override get step(): number {
    // Counted by the engine, not by the line, whose moves are lost when it gives way to a bare
    // position.
    return this.reported.halfRound;
  }

  override start(rule: RoomRule): void {
    const { level = 1, color = ICColor.WHITE, pgn = '' } = rule;
    this.stop();
    // Clears the last game's board and result but keeps the record to be resumed, so that a save
    // before the engine's first reply still holds it.
    this.reported = { ...NO_REPORT, pgn };
    super.start(rule);
    this.isStarted = true;
    void this.own(this.engine.callNative('start', { level, playerColor: color, pgn })).then((record) => {
      // Without a reply the game is not taken up. Otherwise the report comes first, since mirrored
      // compares the line with it, and the inherited takeUp follows, since the override here does
      // nothing.
      if (!record) return;
      const { board, halfRound } = new ChessMove(record);
      this.reported = { ...this.reported, board, halfRound };
      this.line = this.mirrored(this.line);
      super.takeUp();
    });
  }

  override stop(): void {
    super.stop();
    if (this.isStarted) this.engine.exitGame();
    this.isStarted = false;
  }

  override playerMove(san: string): boolean {
    // The app's rules try the move first, so one they turn down returns false and never reaches
    // the engine.
    const pretty = this.canPlay ? gameOf(this.line).move(san) : null;
    const move = pretty && chessReplayNode(pretty).move;
    if (!move) return false;
    const order = { from: move.from, to: move.to, promotionTo: move.promoteTo ?? Piece.NO_PIECE };
    void this.onceAgreed(this.engine.callNative('play', order), (record) => {
      // Stored before the move is played on the line, because played reads check and result from
      // it.
      this.reported = new ChessMove(record);
      super.playerMove(san);
    });
    // Says that the move was sent, not that the engine has agreed to it.
    return true;
  }

  protected override takeBack(): void {
    void this.onceAgreed(this.engine.callNative('undoMove', {}), (payload) => {
      // The reply has three parts joined by "$": the last move, the one before it, and the record
      // that remains.
      const [last = '', beforeLast = '', pgn = ''] = payload.split('$');
      // Goes backwards, newest move first, as each move can be taken off only the board that it
      // led to.
      const board = [last, beforeLast].reduce(boardBefore, this.reported.board);
      // The old report is still in place while this is built, so step 6 gives 4. Result and check
      // fall back to none.
      this.reported = { ...NO_REPORT, board, halfRound: this.step - 2, pgn };
      // A line that has given way to a bare position may hold fewer than two moves: with one, 1 -
      // 2 is raised to 0, and mirrored then settles the position.
      this.line = this.mirrored(this.rewind(Math.max(0, this.line.moves.length - 2)));
      this.reqSave();
    });
  }

  /** Not before the engine has answered the start. */
  protected override takeUp(): void {}

  protected override lineFrom(start: string): GameLine {
    return lineAt(start);
  }

  protected async think(line: GameLine): Promise<string> {
    const record = new ChessMove((await this.own(this.engine.callNative('aiPlay', {}))) ?? '');
    const { move, promotion } = record;
    // A failed command arrives here as an empty record and is turned into an error.
    if (!move) throw new Error('The engine made no move');
    this.reported = record;
    const squares = { from: squareToString(move.first), to: squareToString(move.second) };
    const letter = NATIVE_PIECE_NAME[type_of_piece(promotion ?? Piece.NO_PIECE)];
    // An empty string when the app's rules refuse the engine's move; played then falls back to the
    // engine's position.
    return gameOf(line).move({ ...squares, promotion: letter })?.san ?? '';
  }

  protected override played(san: string): Played | string {
    const played = super.played(san);
    const { isGeneral, result } = this.reported;
    // The engine has the last word: if the rules refuse the move, the current line is compared
    // with the report instead, and gives way to it if they differ.
    const line = this.mirrored(typeof played === 'string' ? this.line : played.line);
    return { line, effect: isGeneral ? 'check' : undefined, outcome: outcomeOf(result) };
  }

  protected override savedGame(): object {
    return { ...super.savedGame(), pgn: this.reported.pgn };
  }

  /** A line that does not lead to the engine's position gives way to that position. */
  private mirrored(line: GameLine): GameLine {
    const fen = fenOfBoard(this.reported.board, this.reported.halfRound);
    if (placementAndSide(gameOf(line).fen()) === placementAndSide(fen)) return line;
    Logger.warn(this, 'the line does not lead to the position of the engine', fen);
    return lineAt(fen);
  }

  /** The board waits for the engine; after a refusal it is the player's turn again. */
  private async onceAgreed(request: Promise<string | undefined>, apply: (payload: string) => void): Promise<void> {
    // Stops a second move or undo from being sent while this one is pending. The turn is given
    // back before apply runs, and a failed or empty reply leaves line and report as they were.
    this.canPlay = false;
    const payload = await this.own(request);
    this.canPlay = true;
    if (payload) apply(payload);
  }
}
