/*
 * Runs one online room of Chinese chess on top of the shared CGameOnline. The adapter gives the
 * shared code the notation, the screen names and the switches for this game, while CNChess adds
 * colours, the sending of moves and appeals. Moves leave as text through sendMove; the reply to an
 * appeal comes back through the handler set in addEvent.
 */
import { Sounds } from '#core/sound/sounds.ts';
import { CSocket } from '#net/socket/socket.ts';
import { localColor } from '#play/model/colors.ts';
import { type DGame, recordText } from '#play/model/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { tryReadRecord } from '#play/model/record.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { CGameOnline } from '#play/online/controller.ts';
import { stepTimeRules } from '#play/online/room-rules.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type EleBookTime, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CCColor, type RowFirstPoint } from '#rules/cchess/model.ts';
import { pointsToStringWithBar } from '#rules/cchess/notation.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CCHESS_COLORS, cchessNotation } from '../line.ts';

/**
 * The server knows black and white, and CCHESS_COLORS maps white to red, so White as the unnamed
 * colour means red.
 */
export const cchessAdapter: GameAdapter = {
  kind: GameKind.cchess,
  notation: cchessNotation,
  screens: {
    group: uiCreateGroup.cnchess,
    game: 'CChessGame',
    result: 'CChessResult',
    roomCreated: 'CChessCreateRoomSuccess',
    confirmJoin: 'UICCConfimJoin',
    drawOffer: 'CChessSummationApply',
  },
  moveSound: Sounds.piece.cchess_move,
  roomRules: stepTimeRules,
  afterRefusedRematch: 'review',
  secondGameDisplaces: false,
  relays: 'eleBoards',
  refetchesOutOfStep: false,
  closesGoneRoom: true,
  leavesRefusedMatch: true,
  unnamedColor: ServerColor.White,
  showsMoveMessage: true,
  masksRefereeWait: false,
  rewardsAgreedDraw: false,
  countsLateWatchers: true,
  keepsCreatedRooms: false,
  creatorAnswers: false,
  followsPartner: true,
};

/**
 * Used for the first appeal and, with an addition, for a repeated one.
 */
const ARBITRATION = '裁判将于对局结束后进行仲裁';

/** One room of online Chinese chess. */
export class CNChess extends CGameOnline {
  constructor() {
    super(cchessAdapter);
  }

  /** The side at the bottom of the board. */
  get mineColor(): CCColor {
    // Worked out anew at each read, so it follows the bottom seat when the colours change.
    return localColor(CCHESS_COLORS, this.seats.bottom.color);
  }

  /**
   * Turns two points into text such as H2-E2, the same form that cchessNotation gives to incoming
   * moves.
   */
  actualPlay(from: RowFirstPoint, to: RowFirstPoint): void {
    this.sendMove({ cmd: pointsToStringWithBar(from, to) });
  }

  /** Reports the opponent of a competition game for using software. */
  applySmartJudge(): void {
    // Before there is a game id the call does nothing. The outcome is shown by onSmartJudge when
    // the reply arrives.
    if (this.gameId) CSocket.reqSmartJudge(this.gameId, this.gameKind);
  }

  protected override addEvent(): void {
    // Keeps the handlers of the base class; without this call the room would hear nothing but
    // replies to appeals.
    super.addEvent();
    this.hear(GameOp.SMART_JUDGE, (_, message) => this.onSmartJudge(message));
  }

  /** An unreadable record leaves the board as it is. */
  protected override readLine(game: DGame): GameLine {
    // The text is tried first, and the base class reads the record only if that works. Otherwise
    // the current line is returned, so a bad snapshot does not wipe out moves already played.
    return tryReadRecord(recordText(game)) ? super.readLine(game) : this.line;
  }

  protected override eleColor({ colorType }: EleBookTime): ServerColor {
    // An electronic board names its clocks by CCColor, so they are turned into server colours
    // here; whatever is not black counts as white.
    return colorType === CCColor.BLACK ? ServerColor.Black : ServerColor.White;
  }

  /**
   * Success and a repeated appeal have their own wording. Other codes show the server's message,
   * and without one nothing appears.
   */
  private onSmartJudge({ code, msg }: DGameResp): void {
    if (code === GameRespCode.SUCCESS) {
      uicenter.createNotify('申诉提交成功', ARBITRATION);
    } else if (code === GameRespCode.ALREADY_APPEALED) {
      const content = `${ARBITRATION}，若其他方面申诉请比赛结束后在结算页点击申诉进行说明。`;
      uicenter.show('CChessNotify', UILayer.sceneTop, { data: { title: '您的申诉已提交', content, onlyOneBtn: true } });
    } else if (msg) {
      uicenter.createWaitBox(msg);
    }
  }
}
