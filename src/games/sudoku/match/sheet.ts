import { observable } from '#engine/observable.ts';
import { Said } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DGame } from '#play/model/game.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { MatchMode, type PlayerProgress, type SudokuEntry } from '#protocol/sudoku-match.ts';
import { type Grid, gridOf, variantGrid } from '#rules/sudoku/grid.ts';
import { SudokuColor } from '#rules/sudoku/model.ts';
import { readCommand, writeCommand } from '#rules/sudoku/notation.ts';
import type { UICellItem } from '../board/cell.ts';
import { FSudokuPlayControl } from '../board/play-control.ts';
import { sudokuColor } from './colors.ts';
import type { CSudoku } from './controller.ts';

/** The puzzle on the board, and the entries of the games in which a player fills it alone and hands it in. */
export class Sheet {
  /** Variant games. */
  @observable private progress: readonly PlayerProgress[] = [];
  /** The answers to several puzzles are in, and their result is not. */
  @observable isWaitingForResult = false;
  private readonly control: FSudokuPlayControl;
  private maxNum = 0;
  /** Sends the last report of each puzzle; the one written on last comes last. */
  private readonly reports = new Map<number | undefined, () => unknown>();
  private readonly submission: Said;
  /** The game of those reports. */
  private writtenIn: string | undefined;
  /** The game whose puzzle is on the board. */
  private drawnIn: string | undefined;

  constructor(private readonly game: CSudoku) {
    this.submission = new Said(game);
    // Only a player's own notes and moves are kept on the device.
    this.control = new FSudokuPlayControl(game.board, {
      get gameId() {
        return game.takesPart ? game.gameId : undefined;
      },
    });
  }

  get canSubmit(): boolean {
    const { game } = this;
    if (!game.takesPart || !(game.isSolo || game.isVariant)) return false;
    return this.hasSeveral ? game.topics.moreTopicEnd() : game.board.checkWinEnd();
  }

  private get hasSeveral(): boolean {
    return this.game.matchMode === MatchMode.MoreSpeed;
  }

  start(): void {
    const { game } = this;
    const { board } = game;
    board.input.qucikClickPosCall = (cell) => (board.isPK ? game.duel.reqMove(cell) : this.showMovedCell(cell));
    board.input.clearCall = (cell) => board.isPK || this.hideCell(cell);

    game.hearOwn(GameOp.SUDO_SPEED_MOVE, (entry) => this.draw(entry, SudokuColor.BLUE));
    game.hearOwn(GameOp.SUDO_CLEAR_MOVE, (entry) => this.draw(entry));
    game.hearOwn(GameOp.SUDO_SPECIAL_MOVE, (entry) => game.isPlayRecord && this.draw(entry, sudokuColor(game.color)));
    game.hearOwn(GameOp.SUDO_CANCEL_OPT, (left) => left?.bmoveList && board.cancelOptResume(left.bmoveList));
    game.hearOwn(GameOp.SUDO_SPECIAL_MOVE_PROGRESS, (progress = []) => (this.progress = progress));
    for (const op of [GameOp.SUDO_SPECIAL_SUBMIT, GameOp.SUDO_CONFIRM] as const) {
      game.hear(op, (_, message) => {
        if (game.checkGame(message) && !game.checkPlayed(message)) this.isWaitingForResult = false;
      });
    }
  }

  /** The share of the blanks that a player of a variant game has filled. */
  progressOf(playerId: string | undefined): number {
    return (this.progress.find((entry) => entry.playerId === playerId)?.progressNumber ?? 0) / (this.maxNum || 1);
  }

  /** Draws a record's puzzle, with what has been written on it. */
  renderRecord(record: DGame): void {
    const { game, control } = this;
    const { b, specialMode, sudokuGameInfoDTO } = record;
    this.progress = sudokuGameInfoDTO?.progressVOs ?? (game.gameId === this.drawnIn ? this.progress : []);
    this.isWaitingForResult = false;
    // The game would be over if the answer had arrived.
    this.submission.repeat();
    // The record knows only what was reported before it was asked for, and the player may have written on.
    if (game.takesPart && game.gameId === this.writtenIn) return;
    if (this.hasSeveral) {
      game.topics.initTopic(record);
    } else if (b) {
      const { input } = game.board;
      const tool = input.touchType;
      this.renderBoard(game.isSolo ? gridOf() : variantGrid(specialMode), b);
      // A player who is making notes does not notice a reconnection.
      if (game.gameId === this.drawnIn) input.touchType = tool;
      this.drawnIn = game.gameId;
      control.refreshBoard(sudokuGameInfoDTO);
      if (game.isSolo) control.loadLocal();
    }
  }

  renderBoard({ gong, mode }: Grid, puzzle: string, moveList?: string): void {
    const { game, control } = this;
    const { board } = game;
    board.initGameBoard(gong, mode);
    control.initBoard(puzzle);
    control.showMoveStr(moveList);
    this.maxNum = control.getMaxNum(puzzle);
    this.isWaitingForResult = false;
    board.isPK = !game.isSolo && !game.isVariant;
    board.isUnaided = game.roomType === RoomType.MATCH && game.matchMode === MatchMode.Speed;
    board.setPlayColor(sudokuColor(game.color));
    board.canPlay = game.takesPart;
  }

  /** Takes the last entry back. */
  onCancelMove(): void {
    const entry = this.control.cancelMoveList();
    if (!entry) return;
    this.control.showEntry(entry);
    this.reqUpdate();
  }

  allClear(): void {
    this.control.allClear();
    // The next report may be of another puzzle, and this one would be marked as it stood before.
    if (this.hasSeveral) this.reqUpdate();
  }

  submit(): void {
    const { game } = this;
    const { gameId, gameKind, board, isSolo } = game;
    if (!gameId || !this.canSubmit) return;
    const request = isSolo ? CSocket.reqSudoConfirmAnswer : CSocket.reqSpecialSubmit;
    const [answer, operation] = [board.getBoardNum(), this.control.totalMoveList.join()];
    const send = () => {
      const requestId = request(answer, operation, gameKind, gameId);
      this.isWaitingForResult = !!requestId && this.hasSeveral;
      return requestId;
    };
    // Whoever has changed it since hands it in himself.
    const stillStands = () => game.takesPart && board.getBoardNum() === answer;
    this.submission.say(isSolo ? GameOp.SUDO_CONFIRM : GameOp.SUDO_SPECIAL_SUBMIT, send, stillStands);
  }

  /** Before the game is fetched again: what was written without a connection must be in it. */
  repeatReports(): void {
    for (const send of this.reports.values()) send();
  }

  /** The game is over. */
  close(): void {
    const { board, duel } = this.game;
    this.reports.clear();
    this.submission.forget();
    this.writtenIn = undefined;
    duel.withdrawTyped();
    board.canPlay = false;
    board.input.reset();
  }

  private showMovedCell(cell: UICellItem): void {
    this.sendVariantMove(cell.number, cell);
    this.control.fill(cell);
    this.reqUpdate();
  }

  private hideCell(cell: UICellItem): void {
    this.sendVariantMove(0, cell);
    this.control.erase(cell);
    this.reqUpdate();
  }

  private sendVariantMove(digit: number, { cellPoint }: UICellItem): void {
    const { gameId, gameKind, isVariant } = this.game;
    if (gameId && isVariant) CSocket.reqSpecialMove({ cmd: writeCommand({ digit, ...cellPoint }) }, gameKind, gameId);
  }

  private reqUpdate(): void {
    const { gameId, gameKind, board, topics } = this.game;
    const operation = this.control.totalMoveList.join();
    if (this.hasSeveral) topics.keep(operation);
    const num = this.hasSeveral ? topics.selectTopicNum : undefined;
    const answer = board.getBoardNum();
    const send = () => gameId && CSocket.reqSudokuUpdate(answer, operation, gameKind, gameId, num);
    this.reports.delete(num);
    this.reports.set(num, send);
    this.writtenIn = gameId;
    send();
  }

  /** Shows an entry that was made elsewhere. Without a colour, or with the digit 0, it empties its cell. */
  private draw(entry: SudokuEntry | undefined, color?: SudokuColor): void {
    const { board, clock, isPlayRecord } = this.game;
    const placement = readCommand(entry?.cmd ?? '');
    if (!placement) return;
    const { digit, x, y } = placement;
    if (entry?.t !== undefined && !isPlayRecord) clock.renderTimer(entry.t);
    if (digit && color !== undefined) board.showMovedCell(digit, x, y, color, true);
    else board.hideCell(x, y);
  }
}
