/*
 * Runs a room of online go on top of the shared stones game, and adds counting, estimates, the
 * computer opponent and the life-and-death contest through four helpers that are each given this
 * object. A record passes through the contest first, which may put its current problem in place of
 * the line. In a contest, moves have their rows converted between the problem's board and the
 * wire, in both directions. `awaitsEcho` keeps the board shut after a move until a move, a refusal
 * or a record settles it.
 */
import { Logger } from '#core/log/log.ts';
import { audio } from '#core/sound/audio.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { DCache } from '#core/storage/cache.ts';
import { Emitter } from '#engine/emitter.ts';
import type { DGame } from '#play/model/game.ts';
import type { GameLine } from '#play/model/line.ts';
import type { GameAdapter, MoveEffect } from '#play/online/adapter.ts';
import { HOLD_SECONDS, recordHead, StonesOnline, tellOfPass } from '#play/stones/online.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { DGameEnd, DGameMove, MoveRequest, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { GoBoardPoints } from '#rules/go/model.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { boardOfLine, goNotation, passOf, recordOfLine } from '../line.ts';
import { ServerComputer } from './computer.ts';
import { Contest } from './contest.ts';
import { Counting } from './counting.ts';
import { roomRules } from './room-rules.ts';
import { Territory } from './territory.ts';

export const goAdapter: GameAdapter = {
  kind: GameKind.go,
  notation: goNotation,
  screens: {
    group: uiCreateGroup.go,
    game: 'GoGame',
    result: 'GoResult',
    roomCreated: 'GoCreateRoomSuccess',
    confirmJoin: 'UIConfimJoin',
  },
  moveSound: Sounds.piece.go_move,
  roomRules,
  afterRefusedRematch: 'review',
  secondGameDisplaces: false,
  relays: 'eleBoards',
  refetchesOutOfStep: false,
  closesGoneRoom: false,
  leavesRefusedMatch: false,
  unnamedColor: undefined,
  showsMoveMessage: false,
  masksRefereeWait: true,
  rewardsAgreedDraw: false,
  countsLateWatchers: true,
  keepsCreatedRooms: true,
  creatorAnswers: false,
  followsPartner: false,
};

export interface BoardEvents {
  /** `territory.territoryData` holds the figures. */
  estimated: [points: GoBoardPoints];
}

/** One room of online go: a game, or a life-and-death contest. */
export class CGo extends StonesOnline {
  readonly boardEvents = new Emitter<BoardEvents>();
  readonly counting = new Counting(this);
  readonly territory = new Territory(this);
  readonly computer = new ServerComputer(this);
  readonly contest = new Contest(this);

  constructor() {
    // The helpers above are made only after this returns, so no method that the base constructor
    // might call can use them.
    super(goAdapter);
  }

  /** The stones that each side has taken. */
  get captureInfo() {
    return boardOfLine(this.line).captures;
  }

  getColorName(color: ServerColor, otherwise = ''): string {
    return this.seats.ofColor(color)?.player?.nn ?? otherwise;
  }

  /** A contestant answers at his own pace. */
  override isSelfTurn(): boolean {
    // In a contest the colour to move only has to be known; whose it is does not matter.
    return this.contest.isOn ? this.isPlay && this.currentColor !== undefined : super.isSelfTurn();
  }

  protected override reqMove(move: MoveRequest, gameId: string): string {
    if (!this.contest.isOn) return super.reqMove(move, gameId);
    const answer = { ...move, cmd: this.contest.toWire(move.cmd) };
    // The sending is handed over as a function, because `Contest` passes it on together with a
    // test whether the answer still stands.
    return this.contest.answer(() => super.reqMove(answer, gameId));
  }

  passCall(): void {
    this.sendMove({ cmd: passOf(this.line) });
  }

  override drawCall(): void {
    if (this.isSelfTurn()) super.drawCall();
  }

  override takeRecord(record: DGame): void {
    // The contest reads the record first: it parses the problems and sets the current one, which
    // `readLine` then needs.
    super.takeRecord(this.contest.read(record));
    this.contest.announce();
    // Set last, so a new record opens the board unless the contest's answers say otherwise.
    this.awaitsEcho = this.contest.answers.repeat();
  }

  protected override get screenName() {
    return this.contest.isOn ? 'GoSolveGame' : super.screenName;
  }

  protected override addEvent(): void {
    // Before the refusal ends the search, and this controller with it.
    this.hear(GameOp.QUICK_JOIN, (_, message) => this.checkGame(message, true) && this.offerCoins(message));
    super.addEvent();
    this.counting.start();
    this.contest.start();
    this.listen(this.events, 'moved', (move, effect) => this.onMoved(move, effect));
  }

  protected override readLine(game: DGame): GameLine {
    // The contest's line is undefined outside a contest, and also when the index has no problem,
    // so that the ordinary reading takes over. It looks at `gameInfo` and not at `game`, so
    // `gameInfo` has to be set by then.
    return this.contest.line ?? super.readLine(game);
  }

  protected override onGameChanged(game: DGame): void {
    super.onGameChanged(game);
    this.computer.takeSeat(game);
  }

  protected override onMove(message: DGameResp, move: DGameMove | undefined): void {
    // Drops the rival's answers, which would otherwise be played on this contestant's problem. A
    // message without a sender goes on.
    if (this.contest.isOn && message.from_id && !this.isFromSelf(message)) return;
    if (message.code === GameRespCode.SUCCESS)
      super.onMove(message, move && { ...move, cmd: this.contest.fromWire(move.cmd) });
    else this.onMoveRefused(message);
  }

  protected override conclude(end: DGameEnd, agreed: boolean): void {
    // Runs first, while the line and the id are those of the game that ends.
    this.saveGame(end.rs);
    super.conclude(end, agreed);
  }

  private offerCoins({ code }: DGameResp): void {
    if (code !== GameRespCode.ENTRY_TOO_DEAR) return;
    const okCall = () => uicenter.show('Mall', UILayer.sceneTop, { data: { gameType: GameKind.go, tab: 'coin' } });
    uicenter.showSystemTip({ tip: '金币不足，去补充点吧', okTxt: '确定', cancelTxt: '取消', okCall });
  }

  private onMoveRefused({ code, msg = '' }: DGameResp): void {
    // A held move stays on the board until the next record.
    this.awaitsEcho &&= code === GameRespCode.MOVE_HELD;
    // An illegal point or a held move says nothing against the position, so only a message is
    // shown. After another failure the record is asked for, to bring the board back in line with
    // the server.
    if (code === GameRespCode.ILLEGAL_MOVE) {
      uicenter.createWaitBox('无效落子');
    } else if (code === GameRespCode.MOVE_HELD) {
      uicenter.createWaitBox(msg, HOLD_SECONDS);
    } else {
      if (code === GameRespCode.SYSTEM_TIP) uicenter.showSystemTip({ tip: msg, okTxt: '确定', onlyConfirm: true });
      else if (msg && !this.contest.isOn) uicenter.createWaitBox(msg);
      this.reqGame();
    }
  }

  private onMoved(move: DGameMove, effect: MoveEffect | undefined): void {
    // A move by either side opens the board, the rival's as well as the echo.
    this.awaitsEcho = false;
    if (effect === 'capture') audio.playPiece(Sounds.tip.go_eat);
    tellOfPass(this, move);
  }

  private saveGame(result: string | undefined): void {
    const sgf = recordOfLine(this.line, recordHead(this, result));
    Logger.debug(this, sgf);
    // The game id is the key, so without one the text is only logged.
    if (this.gameId) DCache.setLocalDataByString(this.gameId, sgf);
  }
}
