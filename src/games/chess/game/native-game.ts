import type { Played } from '#play/local/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { outcomeOf } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { ChessMove } from '#rules/chess/native-move.ts';
import { ICColor, Piece, type_of_piece } from '#rules/chess/piece.ts';
import { chessReplayNode, NATIVE_PIECE_NAME } from '#rules/chess/replay.ts';
import { type ChessPoint, squareToString, transPointToSquare, transSquareToChessPoint } from '#rules/chess/squares.ts';
import { gameOf } from '../line.ts';
import { FGameChessLocal } from './local.ts';
import { NativeEngine } from './native-engine.ts';

/** On a phone its engine keeps the game: it rules on every move and on the result. The line only mirrors it. */
export class NativeChessGame extends FGameChessLocal {
  private readonly engine = new NativeEngine();
  private isStarted = false;
  /** The engine's last word on the game. The record is in its own form, which it takes back on resuming. */
  private reported = { pgn: '', result: '' };

  override readonly targetsOf = async ({ x, y }: ChessPoint): Promise<ChessPoint[] | undefined> => {
    const payload = await this.own(this.engine.callNative('getCanMoves', { point: transPointToSquare(x, y) }));
    return payload
      ?.split(',')
      .filter(Boolean)
      .map((square) => transSquareToChessPoint(Number(square)));
  };

  override start(rule: RoomRule): void {
    const { level = 1, color = ICColor.WHITE, pgn = '' } = rule;
    this.stop();
    this.reported = { pgn, result: '' };
    void this.engine.callNative('start', { level, playerColor: color, pgn });
    super.start(rule);
    this.isStarted = true;
  }

  override stop(): void {
    super.stop();
    if (this.isStarted) this.engine.exitGame();
    this.isStarted = false;
  }

  override playerMove(san: string): boolean {
    const pretty = this.canPlay ? gameOf(this.line).move(san) : null;
    const move = pretty && chessReplayNode(pretty).move;
    if (!move) return false;
    const order = { from: move.from, to: move.to, promotionTo: move.promoteTo ?? Piece.NO_PIECE };
    void this.onceAgreed(this.engine.callNative('play', order), (record) => {
      this.reported = new ChessMove(record);
      super.playerMove(san);
    });
    return true;
  }

  protected override takeBack(): void {
    void this.onceAgreed(this.engine.callNative('undoMove', {}), (payload) => {
      const [, , pgn = ''] = payload.split('$');
      this.reported = { pgn, result: '' };
      super.takeBack();
    });
  }

  protected async think(line: GameLine): Promise<string> {
    const record = new ChessMove((await this.own(this.engine.callNative('aiPlay', {}))) ?? '');
    const { move, promotion } = record;
    if (!move) throw new Error('The engine made no move');
    this.reported = record;
    const squares = { from: squareToString(move.first), to: squareToString(move.second) };
    const letter = NATIVE_PIECE_NAME[type_of_piece(promotion ?? Piece.NO_PIECE)];
    return gameOf(line).move({ ...squares, promotion: letter })?.san ?? '';
  }

  protected override played(san: string): Played | string {
    const played = super.played(san);
    return typeof played === 'string' ? played : { ...played, outcome: outcomeOf(this.reported.result) };
  }

  protected override savedGame(): object {
    return { ...super.savedGame(), pgn: this.reported.pgn };
  }

  /** The board waits for the engine; after a refusal it is the player's turn again. */
  private async onceAgreed(request: Promise<string | undefined>, apply: (payload: string) => void): Promise<void> {
    this.canPlay = false;
    const payload = await this.own(request);
    this.canPlay = true;
    if (payload) apply(payload);
  }
}
