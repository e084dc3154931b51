import { SOCKET_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { bodyAs, checkCode } from '#modes/exams/attempt/reply-check.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { DCEatEnd, DCEatMove, DCEatQuestion, DCEatReconnection } from '#protocol/go-capture.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp, type MessageOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.eat;
/** Other exams use the same operations. */
const OWN_KINDS = [kind, GameKind.go, GameKind.unknown];

/** The play screen, as its controller sees it. */
export interface EatBoard {
  initUIFromData(question: DCEatQuestion): void;
  movePieceFromCmd(cmd: string): void;
  stopTimeNum(): void;
  showEnd(end: DCEatEnd): void;
  showAnwerUI(): void;
  close(): void;
}

/** One showing of capture go. The server makes every move, and says when the game is over. */
export class CEatGo extends Owner {
  @observable data: DCEatQuestion | undefined = undefined;

  constructor(private readonly board: EatBoard) {
    super();
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.reqExamReconnection());
    this.hear<DCEatReconnection>(GameOp.EXAM_RECONNECTION, (game) => this.reqQuestion(game.bigCode, game.smallCode));
    this.hear<DCEatQuestion>(GameOp.EXAM_QUESTION, (question) => {
      this.data = question;
      board.initUIFromData(question);
    });
    this.hear<DCEatMove>(GameOp.EXAM_MOVE, ({ cmd, captureNum, aiCaptureNum, surplusNum, aiSurplusNum }) => {
      this.data &&= { ...this.data, captureNum, aiCaptureNum, surplusNum, aiSurplusNum };
      board.movePieceFromCmd(cmd);
    });
    for (const op of [GameOp.EXAM_SUBMIT, GameOp.EXAM_END] as const) {
      this.hear<DCEatEnd>(op, (end) => {
        board.stopTimeNum();
        board.showEnd(end);
      });
    }
  }

  reqQuestion(bigCode: string | undefined, smallCode: string | undefined): void {
    uicenter.lock(true);
    CSocket.reqQuestion({ bigCode, smallCode }, kind);
  }

  reqExamReconnection(): void {
    CSocket.reqExamReconnection({}, kind);
  }

  /** False when nothing went out. */
  reqExamMove(bigCode: string, smallCode: string, cmd: string): boolean {
    return CSocket.reqExamMove({ bigCode, smallCode, cmd }, kind) !== '';
  }

  reqExamSubmit(): void {
    CSocket.reExamSubmit({}, kind);
  }

  onDisable(): void {
    this.release();
    this.data = undefined;
    uicenter.lock(false);
  }

  private hear<Body>(op: MessageOp, use: (body: Body) => void): void {
    this.listen(CSocket, FConst.gameEvent.get(op), (message, from) => {
      if (!OWN_KINDS.includes(from)) return;
      if (op === GameOp.EXAM_QUESTION) uicenter.lock(false);
      if (checkCode(message, () => this.board.close(), '游戏已经结束')) {
        const body = bodyAs<Body>(op, message);
        if (body) use(body);
      } else if (op === GameOp.EXAM_MOVE) {
        this.board.showAnwerUI();
      }
    });
  }
}
