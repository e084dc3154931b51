/*
 * Defines local chess games: the rules that the common local game plays by, how a new game is set
 * up, and the opponent used in a browser. Moves travel as SAN text and positions as game lines.
 * The abstract class holds what both kinds of opponent share, above all when a move may be taken
 * back; subclasses supply the thinking and may replace the undo itself.
 */
import { Sounds } from '#core/sound/sounds.ts';
import { LocalGame, type LocalRules } from '#play/local/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { GameResult } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ChessDataMgr, ChessLevel } from '#rules/chess/model.ts';
import { decodePgn } from '#rules/chess/native-move.ts';
import { searchDepth } from '#rules/chess/question.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { MoveTaker } from '../board/input.ts';
import { ChessComputer } from '../computer.ts';
import { CHESS_COLORS, playSan, readLine } from '../line.ts';
import { ChessUtils } from './utils.ts';

const MOVE_PAUSE_MS = 1000;
const LEVELS = [ChessLevel.Level_Simple, ChessLevel.Level_Middle, ChessLevel.Level_Super];

export const chessLocalRules: LocalRules = {
  kind: GameKind.chess,
  colors: CHESS_COLORS,
  moveSound: Sounds.piece.chess_move,
  computerName: ChessDataMgr.getAINickName(),
  levelNames: Object.fromEntries(LEVELS.map((level) => [level, ChessDataMgr.getDiffcultShowContent(level)])),
  pauseMs: { player: MOVE_PAUSE_MS, computer: MOVE_PAUSE_MS },
  read: (text) => readLine(decodePgn(text)),
  // A refused move gives a message instead of a result, so callers tell the two apart by testing
  // for a string.
  play: (line, san) => playSan(line, san) ?? '非法走棋',
};

export const newGameRule = (level: number): RoomRule => ({ level, pgn: '', color: ChessUtils.randomColor() });

/** What a game against the app's own opponent and one against the phone's engine share. */
export abstract class FGameChessLocal extends LocalGame {
  readonly targetsOf: MoveTaker['targetsOf'];

  constructor() {
    super(chessLocalRules);
  }

  /** The colours are drawn anew. */
  override restart(): void {
    this.start(newGameRule(this.level));
  }

  override undoMove(): boolean {
    // Undoing goes back two half-moves, the computer's reply and the player's own move, so at step
    // 1 it is refused with a notice.
    const isAllowed = this.canPlay && this.step >= 2;
    if (isAllowed) this.takeBack();
    else uicenter.createWaitBox('当前阶段不能悔棋');
    // True means that the undo was accepted; on a phone the board changes only once the engine has
    // replied.
    return isAllowed;
  }

  /**
   * Kept apart from the check above so that NativeChessGame can replace the undo and still share
   * the conditions.
   */
  protected takeBack(): void {
    super.undoMove();
  }
}

/** In a browser, the app's own rules and opponent play. */
export class ScriptChessGame extends FGameChessLocal {
  private readonly computer = new ChessComputer();

  override stop(): void {
    super.stop();
    // Also sets the running evaluation back to 0, so the next game does not inherit this one's.
    this.computer.stop();
  }

  protected async think(line: GameLine): Promise<string | undefined> {
    // Undefined when the opponent has no move. After stop a pending search never settles, so no
    // late move arrives.
    return (await this.computer.makeBestMove(line, searchDepth(this.level)))?.san;
  }

  /** The player may resign at any moment. */
  protected override mayConcede(result: GameResult): boolean {
    return result === GameResult.LOSS || super.mayConcede(result);
  }
}
