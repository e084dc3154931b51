import { batch } from '@preact/signals';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { sayInGame } from '#play/chat/say.ts';
import { localColor } from '#play/model/colors.ts';
import { type GameLine, lineUpTo } from '#play/model/line.ts';
import { STONE_COLORS } from '#play/stones/board.tsx';
import { MsgType } from '#protocol/chat.ts';
import type { SgfProperties } from '#rules/sgf/writer.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIGoBoard } from '../board/go-board.ts';
import { boardOfLine, colorAfter, lineAfter, recordOfLine } from '../line.ts';

export interface TryStart {
  gameId: string;
  /** The whole line, and the move of it to show first: by default its last. */
  line: GameLine;
  step?: number;
  /** Where the review goes on afterwards. */
  returnStep?: number;
  /** A problem says whose turn it is, and its own moves stay in reach. */
  isProblem?: boolean;
}

/** A line of the player's own, branched off a game that stays as it is. The screen draws `line` while there is one. */
export class FGoTry extends Owner {
  @observable selectStep = 0;
  /** Stays readable after `clear`. */
  returnStep = 0;
  @observable private whole: GameLine | undefined = undefined;
  /** The move after which his own begin. While he is still choosing it, the move from which he started. */
  private branchStep = 0;
  /** How far back he may go. */
  private firstStep = 0;
  private isWaiting = true;
  private isProblem = false;
  private gameId = '';

  constructor(private readonly board: UIGoBoard) {
    super();
  }

  get tryEnable(): boolean {
    return this.whole !== undefined;
  }

  get line(): GameLine | undefined {
    return this.whole && lineUpTo(this.whole, this.selectStep);
  }

  get lastStep(): number {
    return this.whole?.moves.length ?? 0;
  }

  startTryGame(start: TryStart | undefined): void {
    if (!start) {
      uicenter.createWaitBox('无法试下');
      return;
    }
    const { gameId, line, step = line.moves.length, returnStep = step, isProblem = false } = start;
    this.release();
    this.gameId = gameId;
    this.returnStep = returnStep;
    this.branchStep = step;
    // The position before the first move can only be started from.
    this.firstStep = Math.min(1, step);
    this.isWaiting = true;
    this.isProblem = isProblem;
    this.onRelease(this.board.takeTaps((x, y) => this.clickPos(x, y)));
    this.select(line, step);
  }

  clickPos(x: number, y: number): void {
    const { line } = this;
    if (!line) return;
    const color = this.isProblem ? localColor(STONE_COLORS, line.turn) : colorAfter(line);
    if (!boardOfLine(line).canMove(x, y, color)) {
      uicenter.createWaitBox('当前位置无法下棋');
      return;
    }
    if (this.isWaiting) {
      this.branchStep = this.selectStep;
      if (!this.isProblem) this.firstStep = this.selectStep;
    }
    this.isWaiting = false;
    this.select(lineAfter(line, { pt: { x, y }, color }), this.selectStep + 1);
  }

  /** False at that end of the line. */
  transStep(delta: number): boolean {
    const from = this.selectStep;
    this.goTo(from + (delta < 0 ? -1 : 1));
    return this.selectStep !== from;
  }

  transFirstStep(): void {
    this.goTo(0);
  }

  transLastStep(): void {
    this.goTo(Number.POSITIVE_INFINITY);
  }

  /** Stores the line, and links to it in the game's chat. */
  async sendTry(head: SgfProperties): Promise<void> {
    const { line, gameId, selectStep, branchStep } = this;
    if (!line) return;
    const reply = await this.own(LHttpAPI.reqUploadTry(gameId, DUser.playerId, selectStep, recordOfLine(line, head)));
    if (!reply.ok) return tellFailure(reply);
    const u = String(reply.data);
    const link = {
      ct: `第${branchStep}手试下分支`,
      t: MsgType.URL,
      u,
      rk: DUser.goRank,
      s: String(branchStep),
      r: 'try',
    };
    if (await sayInGame(gameId, link, ({ url }) => url === u)) uicenter.createWaitBox('发送成功');
  }

  clear(): void {
    this.release();
    this.whole = undefined;
  }

  private goTo(step: number): void {
    if (this.whole) this.select(this.whole, Math.max(this.firstStep, step));
  }

  private select(line: GameLine, step: number): void {
    batch(() => {
      this.whole = line;
      this.selectStep = Math.min(step, line.moves.length);
    });
  }
}
