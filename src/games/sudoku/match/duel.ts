/*
 * Sends a typed digit to the server and puts the verdict on the board. reqMove sends the entry and
 * raises a guard against quick repeats; the MOVE listener set up by start passes the reply to
 * onMove, which updates scores and clock, then either draws the digit to stay or flashes it and
 * shows a tip. A reply that fails checkPlayed takes back the digits still awaiting a verdict.
 * Sending and receiving share the isMoving flag.
 */
import { observable } from '#engine/observable.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { Side } from '#play/screen/player-panel.tsx';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameMove, otherColor, ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { SudokuProgress } from '#protocol/sudoku-match.ts';
import { type Placement, readCommand, writeCommand } from '#rules/sudoku/notation.ts';
import { uicenter } from '#ui/uicenter.ts';
import { inkOf, type UICellItem } from '../board/cell.ts';
import { SIDE_NAMES, sudokuColor } from './colors.ts';
import type { CSudoku } from './controller.ts';

/**
 * Lowers the guard even when no reply comes; a reply to the player's own entry lowers it sooner.
 */
const ENTRY_GUARD_MS = 500;
const WRONG_DIGIT_MS = 250;
const TIP_MS = 2000;

/** The entries that the server judges one by one. A typed digit stands in a cell that still counts as empty. */
export class Duel {
  @observable scores = { [ServerColor.Black]: 0, [ServerColor.White]: 0 };
  /** Shown beside the player who gains by the other's mistake. */
  @observable tips: Partial<Record<Side, string>> = {};
  private isMoving = false;

  constructor(private readonly game: CSudoku) {}

  start(): void {
    const { game } = this;
    game.hear(GameOp.MOVE, (move, message, _, instant) => {
      if (!game.isLoaded || !game.checkGame(message)) return;
      if (!game.checkPlayed(message)) this.withdrawTyped();
      else if (move) this.onMove(message, move, instant);
    });
  }

  renderScores({ bscore = 0, wscore = 0 }: SudokuProgress = {}): void {
    this.scores = { [ServerColor.Black]: bscore, [ServerColor.White]: wscore };
  }

  /** False, with a word to the player, while his last entry is on its way. */
  checkPace(): boolean {
    if (this.isMoving) uicenter.createWaitBox('请勿过快点击');
    return !this.isMoving;
  }

  reqMove(cell: UICellItem): void {
    const { game } = this;
    const cmd = writeCommand({ digit: cell.number, ...cell.cellPoint });
    // The order matters: without a game no pace message appears, and nothing is sent while the
    // guard is up. If any of the three conditions fails, the typed digit is removed, as no verdict
    // will come for it.
    if (game.gameId && this.checkPace() && CSocket.reqMove({ cmd }, game.gameKind, game.gameId)) {
      this.isMoving = true;
      game.after(ENTRY_GUARD_MS, this.dropGuard);
    } else {
      game.board.resetOneCell(cell);
    }
  }

  withdrawTyped(): void {
    const { board } = this.game;
    this.dropGuard();
    for (const cell of board.cellArray) if (cell.isEmpty && cell.number) board.resetOneCell(cell);
  }

  /**
   * An arrow function keeps `this` bound when game.after calls it.
   */
  private readonly dropGuard = () => {
    this.isMoving = false;
  };

  private onMove(message: DGameResp, move: DGameMove, instant: boolean): void {
    const { game } = this;
    const { top, bottom } = game.seats;
    const entry = readCommand(move.cmd);
    const byBottom = message.from_id === bottom.player?.id;
    const { color = ServerColor.Black } = byBottom ? bottom : top;
    if (!entry || !bottom.player) return;
    if (game.isFromSelf(message)) this.dropGuard();
    this.renderScores(move);
    if (!game.isPlayRecord && move.t !== undefined) game.clock.renderTimer(move.t);

    if (move.result === 0 || game.isSolo) {
      game.board.showMovedCell(entry.digit, entry.x, entry.y, sudokuColor(color), true);
    } else if (!instant) {
      // With the mover at the bottom, any nonzero result gives the top side a tip. With the mover
      // at the top, only result 1 does, so a 2 shows nothing.
      const tell = () => (byBottom || move.result === 1) && this.showErrTip(byBottom ? 'top' : 'bottom', color);
      if (game.isPlayRecord || game.isFromSelf(message)) this.flash(entry, color, tell);
      else tell();
    }
  }

  /** The other side may fill the cell meanwhile, and that digit stays. */
  private flash({ digit, x, y }: Placement, color: ServerColor, done: () => unknown): void {
    const { game } = this;
    const cell = game.board.cellAt(x, y);
    if (cell?.isEmpty) cell.setNum(digit, inkOf(sudokuColor(color)));
    game.after(WRONG_DIGIT_MS, () => {
      // If a 7 is flashed and a 4 is typed over it within the 250 ms, the numbers differ and the 4
      // stays. The tip follows in either case.
      if (cell?.isEmpty && cell.number === digit) game.board.resetOneCell(cell);
      done();
    });
  }

  private showErrTip(side: Side, mover: ServerColor): void {
    // A further mistake within the 2000 ms neither changes the tip nor prolongs it.
    if (this.tips[side]) return;
    this.tips = { ...this.tips, [side]: `${SIDE_NAMES[mover]}错误${SIDE_NAMES[otherColor(mover)]}得分` };
    this.game.after(TIP_MS, () => (this.tips = { ...this.tips, [side]: undefined }));
  }
}
