import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { getJson } from '#core/util/objects.ts';
import { observable } from '#engine/observable.ts';
import { Said } from '#net/socket/said.ts';
import type { DGame } from '#play/model/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { ServerColor } from '#protocol/game.ts';
import { type SolveGameInfo, type SolveNotice, SolveNoticeType } from '#protocol/go-contest.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { DEFAULT_SIZE, readGoMove } from '#rules/go/replay.ts';
import { readGoLine, sizeOfLine, withNodes } from '../line.ts';
import type { CGo } from './controller.ts';

declare module '#core/events.ts' {
  interface DispatcherEvents {
    [UI_EVENT.SOLVE_TIME_OUT]: [notice: SolveNotice];
  }
}

function readContest(text: string | undefined): SolveGameInfo | undefined;
function readContest(text: string | undefined): unknown {
  return getJson(text) ?? undefined;
}

function resized(cmd: string, from: number, to: number): string {
  const play = readGoMove(cmd, from);
  return play ? encodeGoMove(play.color, play.pt, to) : cmd;
}

/** The life-and-death contest: the controller's line is the problem that the player is on, with his answer so far. */
export class Contest {
  @observable solveCurIndex = 0;
  readonly answers: Said;

  constructor(private readonly game: CGo) {
    this.answers = new Said(game);
  }

  get isOn(): boolean {
    return this.game.gameInfo?.gt === GameGt.SOLVE;
  }

  get line(): GameLine | undefined {
    const problem = this.game.gameInfo?.sgi?.subject[this.solveCurIndex];
    if (!problem) return undefined;
    const turn = problem.color === ServerColor.Black ? ServerColor.Black : ServerColor.White;
    return { ...readGoLine(withNodes(problem.sgf, problem.opt?.[DUser.playerId])), turn };
  }

  /** On the wire, rows are counted on the game's board, whatever the problem's size. */
  toWire(cmd: string): string {
    return resized(cmd, sizeOfLine(this.game.line), this.wireSize);
  }

  fromWire(cmd: string): string {
    return this.isOn ? resized(cmd, this.wireSize, sizeOfLine(this.game.line)) : cmd;
  }

  start(): void {
    this.solveCurIndex = 0;
    this.answers.forget();
    this.game.hear(GameOp.SOLVE_TIME_OUT, (notice, message) => {
      if (this.isOn && this.game.checkCode(message) && notice) this.onSolveTimeOut(notice);
    });
  }

  /** A contest's record carries its problems as JSON in place of moves. */
  read(record: DGame): DGame {
    if (record.gt !== GameGt.SOLVE) return record;
    const sgi = readContest(record.b);
    this.solveCurIndex = sgi?.ci[DUser.playerId] ?? this.solveCurIndex;
    return { ...record, sgi };
  }

  announce(): void {
    if (this.game.gameInfo?.sgi) Dispatcher.dispatch(UI_EVENT.SOLVE_REFRESH);
  }

  /** The record after a login shows whether the server has heard it. */
  answer(send: () => string): string {
    const { solveCurIndex: index, game } = this;
    const step = game.currentStep;
    const stillStands = () => index === this.solveCurIndex && step === game.currentStep;
    const requestId = this.answers.say(GameOp.MOVE, send, stillStands);
    // It is taken off the board.
    if (!requestId) this.answers.forget();
    return requestId;
  }

  /** Puts the current problem on the board, as the last record has it. */
  renderBoard(): void {
    this.game.line = this.line ?? this.game.line;
    this.game.awaitsEcho = false;
  }

  private get wireSize(): number {
    return this.game.gameInfo?.bs ?? DEFAULT_SIZE;
  }

  private onSolveTimeOut(notice: SolveNotice): void {
    const next = notice.data?.ci ?? -1;
    if (notice.playerId === DUser.playerId && notice.type !== SolveNoticeType.TimedOut && next >= 0) {
      this.solveCurIndex = next;
      this.renderBoard();
    }
    Dispatcher.dispatch(UI_EVENT.SOLVE_TIME_OUT, notice);
  }
}
