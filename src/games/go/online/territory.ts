import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type GameLine, isSameLine } from '#play/model/line.ts';
import { recordHead } from '#play/stones/online.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { TerritoryEstimate } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { pointsOfEstimate } from '../estimates.ts';
import { recordOfLine, sizeOfLine } from '../line.ts';
import type { CGo } from './controller.ts';

const ANSWER_WAIT_MS = 10_000;

/** The server's estimate of who holds which points. */
export class Territory {
  @observable territoryData: TerritoryEstimate | undefined = undefined;
  private closeTerritoryWait = true;
  /** Asked for without an answer so far. It may be paid for. */
  private unanswered: GameLine | undefined;

  constructor(private readonly game: CGo) {}

  /** The answer was lost: the same position can be asked for again without a further kit. */
  isOwed(line = this.game.line): boolean {
    return !!this.unanswered && isSameLine(this.unanswered, line);
  }

  /** For the game's own position, or for a reviewed or tried `line`. An empty board has nothing to estimate. */
  territoryCall(line?: GameLine): void {
    const { gameId, currentStep: s } = this.game;
    if (!gameId || !(line ? line.moves.length : s)) return;
    const requestId = line
      ? CSocket.reqTerritoryBySgf(gameId, recordOfLine(line, recordHead(this.game)))
      : CSocket.reqTerritory({ s }, GameKind.go, gameId);
    if (requestId) this.unanswered = line ?? this.game.line;
    this.closeTerritoryWait = false;
    const onOver = (timedOut: boolean) => timedOut && uicenter.createWaitBox('网络繁忙，请稍后再试');
    uicenter.createCallBackWaitBox('计算中...', () => this.closeTerritoryWait, onOver, ANSWER_WAIT_MS);
  }

  /** A finished game is still studied, so the screen that shows it lends its own life. */
  hearAnswers(owner: Owner): void {
    this.game.hear(GameOp.TERRITORY, (estimate, message) => this.onTerritory(message, estimate), owner);
  }

  private onTerritory(message: DGameResp, estimate: TerritoryEstimate | undefined): void {
    const { game } = this;
    if (!game.checkGame(message)) return;
    this.unanswered = undefined;
    this.closeTerritoryWait = true;
    stageBus.event(UI_EVENT.DTERRITORY_CALL);
    if (!game.checkCode(message)) return;
    this.territoryData = estimate;
    if (estimate?.t) game.boardEvents.event('estimated', pointsOfEstimate(estimate, sizeOfLine(game.line)));
  }
}
